using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A line for everybody on all servers, in a colour that the player chooses.</summary>
public sealed class Popup_BuyMegaphone : UIPopup
{
    public Text txtTitle = null!,
        txtDesc = null!;
    public InputField input = null!;
    public Button btOK = null!;

    /// <summary>Stays hidden; each colour has a copy of it.</summary>
    public Button prefabColor = null!;

    /// <summary>Hears that the line is out.</summary>
    [RuntimeState]
    public Action? sent;

    public string okText
    {
        set => btOK.Label = value;
    }
    public string placeholder
    {
        set => input.Placeholder = value;
    }

    public void Initialize(string title, string text)
    {
        txtTitle.Text = title;
        input.Text = text;
        RefreshOK();
    }

    public void SetDesc(string desc)
    {
        txtDesc.SetActive(true);
        txtDesc.Text = desc;
    }

    public override void OnOK()
    {
        GameManager.Get().PlayFX("click");
        var text = input.Text.Trim();
        if (text == "" || !Prompts.IsClean(text))
            return;
        WorldClient
            .Get()
            .Ask<BuyMegaphone.Result>(new BuyMegaphone { text = text, color = Utility.ToColor(input.Ink ?? Color.White) }, _ =>
            {
                Hide(sent);
                GameManager.Get().ShowToast(LocalizerUtility.L("Popup_BuyMegaphone_Sent")); // the chat window covers where it appears
            });
    }

    public void OnNo()
    {
        GameManager.Get().PlayFX("click");
        Hide(null);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        txtDesc.SetActive(false);
        prefabColor.SetActive(false);
        input.Changed.Add(_ => RefreshOK());
        foreach (var value in GameData.Get().GetIntArray("MegaphoneColors") ?? [])
            AddSwatch(Utility.ColorFrom((uint)value));
    }

    private void RefreshOK() => btOK.Interactable = input.Text.Trim() != "";

    private void AddSwatch(Color color)
    {
        var swatch = prefabColor.Clone(prefabColor.Transform.Parent, active: true);
        swatch.Color = color;
        swatch.SetOnClick(() =>
        {
            input.Ink = color;
            input.Focus(); // the click has taken the caret away
        });
    }
}
