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
    public Toggle prefabColor = null!;

    private Color _color = Color.White;

    public string okText
    {
        set => btOK.Label = value;
    }
    public string placeholder
    {
        set => input.Placeholder = value;
    }

    public void Initialize(string title, string text) => (txtTitle.Text, input.Text) = (title, text);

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
        WorldClient.Get().Ask<BuyMegaphone.Result>(new BuyMegaphone { text = text, color = Utility.ToColor(_color) }, _ => Hide(null));
    }

    public void OnNo()
    {
        GameManager.Get().PlayFX("click");
        Hide(null);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        txtDesc.SetActive(txtDesc.Text != "");
        prefabColor.SetActive(false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var value in GameData.Get().GetIntArray("MegaphoneColors") ?? [])
        {
            var (swatch, color) = (prefabColor.Clone(prefabColor.Transform.Parent, active: true), Utility.ColorFrom((uint)value));
            swatch.Color = swatch.OnColor = color;
            swatch.SetOnClick(() => Choose(color));
        }
    }

    private void Choose(Color color)
    {
        GameManager.Get().Play_Sub();
        (_color, input.Ink) = (color, color);
    }
}
