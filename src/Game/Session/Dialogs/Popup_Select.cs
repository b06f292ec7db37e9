using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Offers a list of choices.</summary>
public class Popup_Select : UIPopup
{
    public Text txtTitle = null!;
    public Text txtDesc = null!;
    public Button prefabButton = null!;

    /// <summary>In the template of a choice. The layout for long lists has none.</summary>
    public Text? txtNote;

    public Button btCancel = null!;

    private Callback? _callback;

    /// <param name="index">The choice, or -1 when the player wants none.</param>
    public delegate void Callback(int index);

    /// <summary>Opens it in the layout for long lists.</summary>
    public static Popup_Select ShowScrolling() =>
        (Popup_Select)GameManager.Get().ShowPopupWithPrefab(Host.Current.Templates.Find("Popups/Popup_Select_Scroll")!)!;

    /// <param name="notes">What to know of each choice.</param>
    public void Initialize(string title, string desc, IReadOnlyList<string> items, Callback? callback, IReadOnlyList<string>? notes = null)
    {
        txtTitle.Text = title;
        txtDesc.Text = desc;
        txtDesc.SetActive(desc != "");
        _callback = callback;
        btCancel.SetActive(cancelable);
        prefabButton.SetActive(false);
        for (var i = 0; i < Math.Min(items.Count, Utility.MaxRows); i++)
        {
            var index = i;
            txtNote?.Text = notes?.GetSafe(i) ?? "";
            txtNote?.SetActive(txtNote.Text != "");
            var choice = prefabButton.Clone(prefabButton.Transform.Parent, active: true);
            choice.Label = items[i];
            choice.Clicked.Set(() => Choose(index));
        }
    }

    public override void OnCancel()
    {
        PlayClick();
        if (cancelable)
            Choose(-1);
    }

    private void Choose(int index)
    {
        _callback?.Invoke(index);
        Hide(null);
    }
}
