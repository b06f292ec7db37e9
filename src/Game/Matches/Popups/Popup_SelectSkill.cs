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
    private const int MostChoices = 9; // each has a digit

    /// <summary>A choice, with "Icon", "Name", and the mark "Cell_on", which has "On_Name".</summary>
    public Button cellTemplate = null!;

    public UITabBar tabBar = null!;
    public Text txtDesc = null!;
    public CanvasGroup canvasGroup = null!;

    private readonly List<GameObject> cells_on = [];
    private IReadOnlyList<int> _dataIDs = [];
    private int _hashID;

    private int Chosen => _dataIDs.ElementAtOrDefault(tabBar.selected);

    public void Initialize(ShowSelectSkill l)
    {
        canvasGroup.Alpha = 0;
        canvasGroup.TweenAlpha(1, FadeSeconds).Delay(FadeDelay);
        ShowControls(false);
        _hashID = l.hashID;
        Show(l.dataIDs);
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
        _dataIDs = dataIDs = [.. dataIDs.Take(MostChoices)];
        cellTemplate.SetActive(false);
        tabBar.buttons = [.. dataIDs.Select((id, i) => AddCell(id, Key.Digit1 + i))];
        tabBar.onChanged.Add(ShowChoice);
        tabBar.Initialize();
    }

    private Button AddCell(int dataID, Key key)
    {
        var cell = cellTemplate.Clone(cellTemplate.Transform.Parent, active: false);
        cell.GetComponentInChildren<KeyCap>(includeInactive: true)!.key = key;
        cell.SetActive(true);
        var row = ResourceSkill.Get(dataID);
        cell.Get<Text>("Name")!.Text = cell.Get<Text>("On_Name")!.Text = row?.name ?? "";
        cell.Get<Image>("Icon")!.Sprite = row?.sprite;
        cells_on.Add(cell.Get("Cell_on")!);
        return cell;
    }

    private void ShowChoice()
    {
        txtDesc.Text = ResourceSkill.Get(Chosen)?.desc ?? "";
        for (var i = 0; i < cells_on.Count; i++)
            cells_on[i].SetActive(i == tabBar.selected);
    }

    private static void ShowControls(bool visible)
    {
        if (Scene_Game.Get() is not { } scene)
            return;
        scene.visibleController = visible;
        scene.Refresh();
    }
}
