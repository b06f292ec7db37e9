/*
 * Offers the skills as cells cloned from a template, with a tab bar holding the selection.
 * Initialize hides the game controls, keeps the offer's hashID and builds the cells; OnOK sends
 * that hashID back with the chosen skill. Hide brings the controls back, so closing has to go
 * through it.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The server offers some skills; the player takes one along.</summary>
public sealed class Popup_SelectSkill : UIPopup
{
    private const float FadeDelay = 1,
        FadeSeconds = 1.5f;
    private const int MaxChoices = 9; // each has a digit

    public Cell_Skill cellTemplate = null!;

    public UITabBar tabBar = null!;
    public Text txtDesc = null!;
    public CanvasGroup canvasGroup = null!;

    /// <summary>
    /// Runs parallel to _dataIDs: cell i shows skill i, and tab i selects it.
    /// </summary>
    private readonly List<Cell_Skill> _cells = [];
    private IReadOnlyList<int> _dataIDs = [];
    private int _hashID;

    /// <summary>
    /// Gives 0 when the selected tab has no entry in the list.
    /// </summary>
    private int Chosen => _dataIDs.ElementAtOrDefault(tabBar.selected);

    public void Initialize(ShowSelectSkill l)
    {
        canvasGroup.Alpha = 0;
        // Invisible for the first second, then fully opaque after 2.5 seconds.
        canvasGroup.TweenAlpha(1, FadeSeconds).Delay(FadeDelay);
        ShowControls(false);
        _hashID = l.hashID;
        Show(l.dataIDs);
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e.type == GameEventType.LANGUAGE_CHANGED)
            Refresh();
    }

    public override void Refresh()
    {
        foreach (var (i, cell) in _cells.Index())
            cell.Show(ResourceSkill.Get(_dataIDs[i]));
        ShowChoice();
    }

    public override void OnOK()
    {
        EdgeClient.Get().SendPacket(new SelectSkill { dataID = Chosen, hashID = _hashID });
        Hide(null);
    }

    public override void Hide(Action? callback)
    {
        base.Hide(callback);
        ShowControls(true);
    }

    private void Show(IReadOnlyList<int> dataIDs)
    {
        // Stored before the cells are made, as Refresh looks up each cell's skill here. Ids past
        // the ninth are dropped.
        _dataIDs = dataIDs = [.. dataIDs.Take(MaxChoices)];
        cellTemplate.GameObject.SetActive(false);
        // The first cell gets Digit1 and a ninth Digit9. Building the list also fills _cells.
        tabBar.buttons = [.. dataIDs.Select((_, i) => AddCell(Key.Digit1 + i))];
        tabBar.onChanged.Add(ShowChoice);
        tabBar.Initialize();
        Refresh();
    }

    private Button AddCell(Key key)
    {
        // Cloned inactive, so that the cell has its own key before it is switched on.
        var cell = cellTemplate.Clone(cellTemplate.Transform.Parent, active: false);
        cell.keyCap.key = key;
        cell.GameObject.SetActive(true);
        _cells.Add(cell);
        return cell.GetComponent<Button>()!;
    }

    private void ShowChoice()
    {
        txtDesc.Text = ResourceSkill.Get(Chosen)?.desc ?? "";
        for (var i = 0; i < _cells.Count; i++)
            _cells[i].objChosen.SetActive(i == tabBar.selected);
    }

    private static void ShowControls(bool visible)
    {
        // Without a game scene there are no controls to switch.
        if (Scene_Game.Get() is not { } scene)
            return;
        scene.panelController.visibleController = visible;
        scene.Refresh();
    }
}
