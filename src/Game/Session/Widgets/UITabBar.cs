using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>A page of a <see cref="UITabBar"/> that wants to know when its tab is chosen.</summary>
public interface IUITabBarPage
{
    void OnTabEnabled();
}

/// <summary>
/// Tabs that switch pages. It sits on something that holds both, where <c>id="buttons[0]"</c> finds the first tab and <c>id="pages[0]"</c>
/// what it shows. Every list may be shorter than that of the tabs or have gaps.
/// </summary>
[Rectangle]
public sealed class UITabBar : Component
{
    private const string ClanTabs = "Clan_Tab";

    /// <summary>The tabs of a clan can be closed by the tuning values.</summary>
    public string Type = "";

    public Button?[] buttons = [];

    /// <summary>Up to two pages for each tab. One that several tabs share shows with any of them.</summary>
    public RectTransform?[] pages = [],
        pages2 = [];

    public Graphic?[] bottomLines = [];
    public GameObject?[] badges = [];

    /// <summary>The tab to begin with.</summary>
    public int defaultPage;

    /// <summary>Paints the words on the tabs; toggles have colours of their own for that.</summary>
    public bool enableSetTextColor;

    public Color colorNormalText = Color.Black,
        colorSelectedText = Color.White;

    private int _selected = -1,
        _shown = -1;
    private bool _initialize;

    public Signal onChanging { get; } = new();
    public Signal onChanged { get; } = new();

    /// <summary>-1 before the first choice. Setting it does what a click does.</summary>
    [RuntimeState]
    public int selected
    {
        get => _selected;
        set => OnClick(value);
    }

    public GameObject? selectedPage => pages.GetSafe(_selected)?.GameObject;

    public void OnClick(int index)
    {
        onChanging.Invoke();
        GameManager.Get().Play_Sub();
        _selected = index;
        if (IsClosed(index))
        {
            MarkButtons();
            return;
        }
        pages.GetSafe(index)?.GameObject.GetComponent<IUITabBarPage>()?.OnTabEnabled();
        onChanged.Invoke();
        Refresh();
    }

    public void BadgeActive(int position, bool active) => badges.GetSafe(position)?.SetActive(active);

    /// <summary>Shows or hides a tab. Who stands on one that goes is led to another.</summary>
    public void Offer(int index, bool isOpen, int other)
    {
        buttons.GetSafe(index).SetActive(isOpen);
        if (!isOpen && _selected == index)
            OnClick(other);
    }

    /// <summary>Shows what belongs to the chosen tab, and only that.</summary>
    public void Refresh()
    {
        _shown = _selected;
        MarkButtons();
        for (var i = 0; i < buttons.Length; i++)
        {
            var isChosen = i == _selected;
            bottomLines.GetSafe(i).SetActive(isChosen);
            pages.GetSafe(i).SetActive(isChosen);
            pages2.GetSafe(i).SetActive(isChosen);
        }
        pages.GetSafe(_selected).SetActive(true);
        pages2.GetSafe(_selected).SetActive(true);
    }

    /// <summary>What belongs to the chosen tab did not come. No tab is lit, so that a click on any of them tries it.</summary>
    public void ShowNone()
    {
        _shown = -1;
        MarkButtons();
    }

    /// <summary>Wires the buttons and shows the first page, once.</summary>
    public void Initialize()
    {
        if (_initialize)
            return;
        _initialize = true;
        foreach (var (i, button) in buttons.Index())
            button?.Clicked.Add(() => HandleClick(i));
        if (_selected < 0)
            OnClick(defaultPage);
        else
            Refresh();
    }

    protected override void OnStart() => Initialize();

    private void HandleClick(int index)
    {
        if (index == _shown)
        {
            MarkButtons(); // the toggle went off
            return;
        }
        OnClick(index);
        if (selectedPage is { } page)
            DialogKeys.EnterField(page);
    }

    private bool IsClosed(int index) => Type == ClanTabs && GameData.Get().GetIntArray(ClanTabs).GetSafe(index, 1) != 1;

    /// <summary>A toggle changes by its click alone, whether that led to another page or not.</summary>
    private void MarkButtons()
    {
        for (var i = 0; i < buttons.Length; i++)
            if (buttons[i] is { IsAlive: true } button)
                Mark(button, i == _shown);
    }

    private void Mark(Button button, bool isChosen)
    {
        if (button is Toggle toggle)
            toggle.SetWithoutNotify(isChosen);
        else
            button.Interactable = !isChosen;
        if (enableSetTextColor)
            button.LabelText?.Color = isChosen ? colorSelectedText : colorNormalText;
    }
}
