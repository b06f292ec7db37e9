/*
 * Shows either a list of tasks or the gallery of pictures, depending on the selected tab. A tab
 * change leads to Refresh, which picks the header and then fills one of the two tables; the task
 * tabs differ only in the filter given to AchievementList. The gallery keeps its pictures in
 * _frames, from which OnUpdate writes the page number and sets the arrows. A click on a picture
 * opens Popup_Frame, and that popup refreshes this one when it is cancelled.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>The tasks of the day and of the week, pictures to collect piece by piece, and while the big sale is on, its tasks.</summary>
public sealed class Popup_Achievements : AchievementPopup
{
    /// <summary>
    /// These are compared with tabBar.selected, so they have to follow the order of the tabs.
    /// </summary>
    public const int Daily = 0,
        Weekly = 1,
        Frames = 2,
        BlackDay = 3;

    public UITabBar tabBar = null!;
    public UITableView table = null!;
    public Text txtHeader = null!;
    public Button objTab_BlackDay = null!;

    /// <summary>The gallery: one picture on each page.</summary>
    public UITableView tableFrames = null!;

    public Text txtFramePage = null!;
    public Button btPrevious = null!,
        btNext = null!;

    /// <summary>A finished picture in its full beauty.</summary>
    public GameObject panelZoom = null!;

    public Image panelZoomImage = null!;

    /// <summary>
    /// Null until the gallery tab is first shown; OnUpdate does nothing before that.
    /// </summary>
    private ResourceItem[]? _frames;
    private bool _initedFrames;
    /// <summary>
    /// What the page label was last written for. No real page is -1, so the first update with
    /// pictures loaded writes it.
    /// </summary>
    private (int Page, int Count) _shownPage = (-1, 0);

    /// <summary>How many tasks of the day and the week are done, how many there are, and whether any reward waits.</summary>
    public static (int Completed, int Total, bool IsClaimable) HasNew()
    {
        // A record whose row is unknown passes, because null is not false. It can still count as a
        // waiting reward, but not as a task of the day or week.
        var records = (MyPlayer.Get()?.achievements ?? [])
            .Where(static record => ResourceAchievement.Get(record.id)?.visible != false)
            .ToArray();
        var tasks = records
            .Where(static record =>
                ResourceAchievement.Get(record.id)?.type is ResourceAchievement.Type.DAILY or ResourceAchievement.Type.WEEKLY
            )
            .ToArray();
        // The first number includes claimed tasks, as their state is past COMPLETED. The flag
        // wants exactly COMPLETED and looks at records of other types too, so it can be true with
        // nothing due today.
        return (
            tasks.Count(static record => record.state >= ResourceAchievement.State.COMPLETED),
            tasks.Length,
            records.Any(static record => record.state == ResourceAchievement.State.COMPLETED)
        );
    }

    public override void Refresh()
    {
        if (MyPlayer.Get() == null)
            return;
        txtHeader.Text = LocalizerUtility.L(HeaderOf(tabBar.selected));
        table.SetActive(tabBar.selected != Frames);
        if (tabBar.selected == Frames)
            ShowFrames();
        else
            Show(AchievementList.Of(FilterOf(tabBar.selected)));
    }

    public void RefreshCell(GameObject cell, ResourceAchievement row, TAchievement? record)
    {
        var view = cell.GetComponent<Cell_Achievement>()!;
        view.Show(row, record);
        view.OfferClaim(Claim);
    }

    /// <summary>To the next picture, or back.</summary>
    public void OnFrameCursor(int offset)
    {
        // A step beyond the first or last page is ignored; there is no wrapping round.
        if (tableFrames.Page + offset >= 0 && tableFrames.Page + offset < tableFrames.PageCount)
            tableFrames.GoToPage(tableFrames.Page + offset);
    }

    /// <summary>The album takes this screen's place.</summary>
    public void OnAlbum()
    {
        ShowPopup<Popup_Collection_List>();
        OnCancel();
    }

    public void OnCloseZoom() => panelZoom.SetActive(false);

    protected override void OnCreate()
    {
        base.OnCreate();
        panelZoom.SetActive(false);
        tabBar.onChanged.Add(Refresh);
        // Decided once, at creation. The filter asks again at each refresh, so a sale that ends
        // meanwhile leaves the tab in place with an empty list.
        objTab_BlackDay.SetActive(IsSaleOn);
    }

    protected override void OnUpdate()
    {
        // The page is polled, so it does not matter what turned it; the labels are touched only
        // when the page or the number of pictures has changed.
        if (_frames == null || _shownPage == (tableFrames.Page, _frames.Length))
            return;
        _shownPage = (tableFrames.Page, _frames.Length);
        txtFramePage.Text = $"{tableFrames.Page + 1} / {_frames.Length}";
        btPrevious.Interactable = tableFrames.Page > 0;
        btNext.Interactable = tableFrames.Page < _frames.Length - 1;
    }

    private static bool IsSaleOn => GameData.Get().IsEventDayEndTime(GameData.EndTimeTag.BlackDayEventEnd);

    private static string HeaderOf(int tab) =>
        tab switch
        {
            Weekly => "Weekly",
            Frames => "Frame",
            BlackDay => "Lobby_Tab_BlackFriday",
            _ => "Daily",
        };

    /// <summary>
    /// The word "or" joins the two types into one pattern, so visible is required for SEASON_DAILY
    /// as well. The sale's tasks are not asked for visible.
    /// </summary>
    private static Func<ResourceAchievement, bool> FilterOf(int tab) =>
        tab switch
        {
            Daily => static row => row.visible && row.type is ResourceAchievement.Type.DAILY or ResourceAchievement.Type.SEASON_DAILY,
            Weekly => static row => row.visible && row.type == ResourceAchievement.Type.WEEKLY,
            _ => static row => row.type == ResourceAchievement.Type.BLACKDAY && IsSaleOn,
        };

    /// <summary>
    /// The record is looked up when a cell is filled, not when the list is made.
    /// </summary>
    private void Show(List<ResourceAchievement> rows) =>
        table.Initialize(rows.Count, (row, cell) => RefreshCell(cell, rows[row], AchievementList.RecordOf(rows[row])));

    private void ShowFrames()
    {
        // The callbacks use the local array, so their row numbers fit the count given to the table
        // even after a later refresh replaces _frames. The id settles equal shopOrder values.
        var frames = _frames = ResourceManager
            .Get()
            .GetItemsByType(ResourceItem.Type.FRAME)
            .Where(static frame => frame.visible)
            .OrderBy(static frame => frame.shopOrder)
            .ThenBy(static frame => frame.id)
            .ToArray();
        tableFrames.Initialize(
            frames.Length,
            (row, cell) => cell.GetComponent<Cell_Frame>()!.Show(frames[row], Zoom),
            row => Open(frames[row])
        );
        // Only the first filling goes to the top; later refreshes, as after a claim, leave the
        // scroll position alone.
        if (!_initedFrames)
            tableFrames.ScroolsToY(0);
        _initedFrames = true;
    }

    private void Open(ResourceItem frame)
    {
        PlayClick();
        ShowPopup<Popup_Frame>().Initialize(frame);
        Refresh();
    }

    private void Zoom(ResourceItem frame)
    {
        panelZoomImage.Sprite = frame.sprite;
        panelZoom.SetActive(true);
    }
}
