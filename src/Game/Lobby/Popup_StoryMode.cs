/*
 * Lets the player pick a story episode, then create a room for it or join one. Initialize stores
 * the mode lists, selects the first tab and asks for the player's progress. RefreshMode fills the
 * table with the episodes of the selected tab and picks a default; a click on a row changes
 * selectedMode, and Refresh redraws the details. The locks, on the rows as well as the buttons,
 * come from comparing clearEpisode with what the map requires.
 */
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>The story episodes, normal and hard. Players create a room for one, or join any.</summary>
[PopupFolder("GameMode")]
public sealed class Popup_StoryMode : StagePicker
{
    /// <summary>Each tab has a range of mode ids this wide.</summary>
    private const int IDsPerTab = RoomMode.STORY_HARD_BASE - RoomMode.STORY_BASE;

    public GameObject objModeGradation_Normal = null!,
        objModeGradation_Hard = null!,
        objButton_CreateRoom = null!,
        objLimitLevel = null!;

    private IReadOnlyList<int> storyDatas = [],
        devDatas = [];

    /// <summary>The last episode that the player has finished.</summary>
    [RuntimeState]
    public int clearEpisode { get; private set; }

    [RuntimeState]
    public IReadOnlyList<int> devStoryDatas { get; private set; } = [];

    public bool IsNormalMode => selectedMode < RoomMode.STORY1_HARD;

    protected override bool ShowsHardStage => !IsNormalMode;

    /// <param name="devModes">Modes that are announced and cannot be played yet.</param>
    public void Initialize(IReadOnlyList<int> storyDatas, IReadOnlyList<int> devStoryDatas, IReadOnlyList<int> devModes)
    {
        this.storyDatas = storyDatas;
        this.devStoryDatas = devStoryDatas;
        devDatas = devModes;
        // The tabs are of use only if the list has a hard episode; without one they stay hidden
        // and the first tab is used.
        tab.SetActive(storyDatas.Any(static mode => mode >= RoomMode.STORY1_HARD));
        // The lists are stored before this, because RefreshMode reads them to fill the table of
        // the selected tab.
        tab.OnClick(0);
        // clearEpisode changes only in this callback; until then locks are judged by the value it
        // already holds.
        AskForProgress<GetStoryModeInfo.Result>(new GetStoryModeInfo(), progress => clearEpisode = progress.clearEpisode);
    }

    public override void Release()
    {
        base.Release();
        storyDatas = devStoryDatas = devDatas = [];
    }

    public override void RefreshMode()
    {
        if (tab.selected < 0)
            return;
        var episodes = OfTab(storyDatas);
        var unplayable = OfTab(devDatas);
        // The first playable episode of the tab, or 0 if there is none. It is chosen before the
        // table is filled, since Fill hands selectedMode to each cell.
        selectedMode = Array.Find(episodes, mode => !unplayable.Contains(mode));
        tableModes.Initialize(episodes.Length, (row, cell) => Fill(cell.GetComponent<Cell_StoryMode_Type>()!, episodes[row], unplayable));
        tableModes.ScrollsToTop();
        Refresh();
    }

    public override void Refresh()
    {
        base.Refresh();
        objModeGradation_Normal.SetActive(IsNormalMode);
        objModeGradation_Hard.SetActive(!IsNormalMode);
    }

    public void OnClickToMode(int mode, IReadOnlyList<int> devModes)
    {
        PlayClick_Default();
        // An announced mode only brings up a message, and the earlier selection stays.
        if (devModes.Contains(mode))
        {
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_StoryMode_ComingSoon_Alert"));
            return;
        }
        selectedMode = mode;
        Refresh();
    }

    public void RefreshButton(ResourceMap resMap)
    {
        var isLocked = IsLocked(resMap);
        objButton_CreateRoom.SetActive(!isLocked);
        objButton_QuckStart.SetActive(!isLocked);
        objButton_Lock.SetActive(isLocked);
    }

    public void OnCreateRoom()
    {
        if (SelectedMap == null)
            return;
        Play_Sub();
        RoomDoor.OpenCreation(selectedMode);
    }

    public void OnQuickJoin()
    {
        if (SelectedMap != null)
            JoinAnyRoom();
    }

    protected override void ShowAccess(ResourceMap resMap)
    {
        objLimitLevel.SetActive(IsLocked(resMap));
        textLimitLevel_1.Text = textLimitLevel_2.Text = LocalizerUtility.L($"StoryMode_Check_Episode_{resMap.requiredClearEpisode}");
        RefreshButton(resMap);
    }

    protected override void HideAccess()
    {
        base.HideAccess();
        objButton_CreateRoom.SetActive(false);
        objLimitLevel.SetActive(false);
    }

    private int[] OfTab(IEnumerable<int> modes)
    {
        // Both bounds are exclusive. Tab 0 takes the ids between STORY_BASE and STORY_HARD_BASE;
        // for tab 1 the sum gives STORY_HARD_BASE itself, so it takes the equally wide range above
        // that.
        var below = RoomMode.STORY_BASE + IDsPerTab * tab.selected;
        return [.. modes.Where(mode => mode > below && mode < below + IDsPerTab)];
    }

    /// <summary>
    /// Having finished exactly the required episode is enough: with 3 required, a clearEpisode of 2
    /// locks the map and 3 opens it.
    /// </summary>
    private bool IsLocked(ResourceMap map) => clearEpisode < map.requiredClearEpisode;

    private void Fill(Cell_StoryMode_Type cell, int mode, int[] unplayable)
    {
        cell.Initialize(mode, unplayable, selectedMode, OnClickToMode);
        // A mode without a map counts as locked too; the pattern binds map only if there is one,
        // so IsLocked never gets null.
        cell.objLocked.SetActive(unplayable.Contains(mode) || ModeInfo.MapOf(mode) is not { } map || IsLocked(map));
    }
}
