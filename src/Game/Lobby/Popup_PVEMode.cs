/*
 * Lists the normal or hard PvE stages, shows whether the selected one is open and starts a match
 * if the stamina suffices. Initialize takes both lists, picks the first tab and asks the server
 * for clearStage, the progress on which all locks rest. RefreshMode rebuilds the list for the
 * chosen difficulty, and ShowAccess updates the texts and buttons for the selected map.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The PvE stages. Each opens the next one and its own hard version; a match costs stamina.</summary>
[PopupFolder("GameMode")]
public sealed class Popup_PVEMode : StagePicker
{
    /// <summary>
    /// The distance of the last hard stage from the base, which is also the number of the last
    /// stage.
    /// </summary>
    private const int LastStage = RoomMode.PVE_HARD_05_2 - RoomMode.PVE_HARD_BASE;

    public Switch switchHard = null!;
    public Text start_Stamina = null!,
        txtStart = null!;

    /// <summary>Shows the player's stamina by itself.</summary>
    public RectTransform currency = null!;

    private IReadOnlyList<int> pveDatas = [],
        pveHardDatas = [];
    private bool isHardMode,
        isImpassableJoinCheck;

    public UITabBar DifficultyTab => tab;

    /// <summary>How many stages the player has won.</summary>
    [RuntimeState]
    public int clearStage { get; private set; }

    protected override bool ShowsHardStage => isHardMode;

    public void Initialize(IReadOnlyList<int> pveDatas, IReadOnlyList<int> pveHardDatas)
    {
        // The lists must be in place before the tab is chosen, as RefreshMode reads them.
        this.pveDatas = pveDatas;
        this.pveHardDatas = pveHardDatas;
        isHardMode = false;
        tab.SetActive(pveHardDatas.Count > 0);
        tab.OnClick(0);
        // The answer comes later. Until then a new popup has a clearStage of 0, so stages that
        // need an earlier win are locked.
        AskForProgress<GetGreatEscapeInfo.Result>(new GetGreatEscapeInfo(), progress => clearStage = progress.clearStage);
    }

    public override void Release()
    {
        base.Release();
        pveDatas = pveHardDatas = [];
    }

    public void OnChangeHard()
    {
        isHardMode = !isHardMode;
        RefreshMode();
    }

    public override void RefreshMode()
    {
        // No tab is chosen yet, so there is nothing to list.
        if (tab.selected < 0)
            return;
        // Both bounds are exclusive: the base and the maximum are markers and not stages.
        int[] stages = isHardMode
            ? [.. pveHardDatas.Where(static mode => mode is > RoomMode.PVE_HARD_BASE and < RoomMode.PVE_HARD_MAX)]
            : [.. pveDatas.Where(static mode => mode is > RoomMode.PVE_BASE and < RoomMode.PVE_MAX)];
        // Chosen before the cells are filled, because Fill hands it to each of them. An empty list
        // gives 0.
        selectedMode = stages.FirstOrDefault();
        // Without notifying, since OnChangeHard would flip the difficulty back.
        switchHard.SetWithoutNotify(isHardMode);
        tableModes.Initialize(stages.Length, (row, cell) => Fill(cell.GetComponent<Cell_PVEMode_Type>()!, stages[row]));
        tableModes.ScrollsToTop();
        Refresh();
    }

    public void OnClickToMode(int mode)
    {
        PlayClick_Default();
        selectedMode = mode;
        Refresh();
    }

    public void LockText(ResourceMap resMap)
    {
        // A map that requires nothing falls back to the last stage.
        var stage = RequiredStage(resMap) is > 0 and var required ? required : LastStage;
        var secondHalf = stage % 2 == 0 ? "_2" : "";
        // Two stages make a chapter. Stage 3 gives chapter 2 without a suffix, and stage 4 gives
        // (4 + 1) / 2 = 2 with "_2".
        textLimitLevel_2.Text = LocalizerUtility.L($"PVEMode_Check_Chapter_{(stage + 1) / 2}{secondHalf}");
    }

    public void RefreshButton(ResourceMap resMap)
    {
        // Kept for OnQuickJoin, which refuses a locked stage by this flag.
        isImpassableJoinCheck = IsLocked(resMap);
        objButton_QuckStart.SetActive(!isImpassableJoinCheck);
        objButton_Lock.SetActive(isImpassableJoinCheck);
        txtStart.Text = LocalizerUtility.L(IsCleared(selectedMode) ? "Popup_PVEMode_Again" : "Popup_SelectMode_Play");
        start_Stamina.Text = Utility.ToMoneyNum(GameData.Get().GetPVE_Use_StaminaQuantity());
    }

    public void OnQuickJoin()
    {
        if (isImpassableJoinCheck || SelectedMap == null)
            return;
        // Without a player the stamina counts as 0. Having exactly the cost is enough to join;
        // with less, the popup for buying stamina opens instead.
        var stamina = MyPlayer.Get()?.GetItemCountByDataID(ItemIDs.STAMINA, checkUntilAt: false, checkCount: false) ?? 0;
        if (stamina >= GameData.Get().GetPVE_Use_StaminaQuantity())
            JoinAnyRoom();
        else
            GameManager.Get().ShowPopupCheckCurrency(ItemIDs.DAILY_BUY_ITEM_STAMINA, isAskedFor: false);
    }

    protected override void ShowAccess(ResourceMap resMap)
    {
        textLimitLevel_1.Text = resMap.shortDesc;
        LockText(resMap);
        RefreshButton(resMap);
    }

    /// <summary>A normal stage needs the one before it, a hard one its normal version. Maps on other rows are open.</summary>
    private static int RequiredStage(ResourceMap map) =>
        map.id switch
        {
            >= RoomMode.PVE_01_1 and <= RoomMode.PVE_05_2 => map.id - RoomMode.PVE_01_1,
            >= RoomMode.PVE_HARD_01_1 and <= RoomMode.PVE_HARD_05_2 => map.id - RoomMode.PVE_HARD_BASE,
            _ => 0,
        };

    /// <summary>
    /// With a clearStage of 3, a stage that requires 3 is open and one that requires 4 is locked.
    /// </summary>
    private bool IsLocked(ResourceMap map) => clearStage < RequiredStage(map);

    /// <summary>The progress does not tell which hard stages the player has won.</summary>
    private bool IsCleared(int mode) => !isHardMode && mode - RoomMode.PVE_BASE <= clearStage;

    private void Fill(Cell_PVEMode_Type cell, int mode)
    {
        cell.Initialize(mode, selectedMode, OnClickToMode);
        // A mode without a map counts as locked.
        var isLocked = ModeInfo.MapOf(mode) is not { } map || IsLocked(map);
        cell.objLocked.SetActive(isLocked);
        cell.objCleared.SetActive(IsCleared(mode));
        // IsCleared is false for every hard stage, so the difficulty is checked here as well, or
        // all open hard stages would be marked as new.
        cell.objNew.SetActive(!isHardMode && !isLocked && !IsCleared(mode));
    }
}
