using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Explains a mode page by page: a picture and a few words. It closes behind the last page.</summary>
public sealed class Popup_Help : UIPopup
{
    /// <summary>Their pages are words alone.</summary>
    private static readonly string[] WithoutPictures = ["SquidGame", "SquidGame_Battle"];

    /// <summary>Only the first is used: it shows the page.</summary>
    public Cell_HelpPage[] cells = [];

    public Text txtPage = null!;
    public Button btBack = null!,
        btNext = null!;

    private string _mode = "";
    private string[] _pages = [];
    private int _page = 1;
    private Action? _callback;

    /// <param name="mode">What to explain: the part of the texts' keys that names it.</param>
    /// <param name="callback">Runs when the player has closed the help.</param>
    public void Initialize(string mode, Action? callback)
    {
        Debug.Log(mode);
        _mode = mode;
        _callback = callback;
        _pages = Localizer.Get().GetList($"Popup_Help_Desc_{mode}", first: 0);
        OnPage(0);
    }

    /// <summary>Turns that many pages on.</summary>
    public void OnPage(int offset)
    {
        var target = _page + offset;
        if (target > _pages.Length)
        {
            Hide(null);
            return;
        }
        _page = Math.Max(1, target);
        txtPage.Text = $"{_page}/{_pages.Length}";
        btBack.Interactable = _page > 1;
        btNext.Label = LocalizerUtility.L(_page < _pages.Length ? "Popup_Help_Next" : "Hint_Close");
        foreach (var view in GameObject.GetComponentsInChildren<ScrollView>())
            view.ScrollToTop();

        var text = _pages[_page - 1];
        if (WithoutPictures.Contains(_mode))
        {
            cells[0].ShowAlone(text);
            return;
        }
        var standIn = Utility.LoadResource<Sprite>($"HelpImages/{_mode}");
        var address = ServerAddresses.Content is { } server ? $"{server}images/HelpImages/{_mode}{_page - 1:0000}.png" : null;
        cells[0].ShowWithPicture(text, address, standIn);
    }

    public override void Hide(Action? callback)
    {
        base.Hide(callback);
        _callback?.Invoke();
    }
}
