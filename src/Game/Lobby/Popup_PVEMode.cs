using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The stages in PvE. Each opens the next one, and its own hard version; a match costs stamina.</summary>
[PopupFolder("GameMode")]
public sealed class Popup_PVEMode : StagePicker
{
    public Text start_Stamina = null!;

    private IReadOnlyList<int> pveDatas = [],
        pveHardDatas = [];

    /// <summary>How many stages the player has won.</summary>
    [RuntimeState]
    public int clearStage { get; private set; }

    public void Initialize(IReadOnlyList<int> pveDatas, IReadOnlyList<int> pveHardDatas)
    {
        (this.pveDatas, this.pveHardDatas) = (pveDatas, pveHardDatas);
        start_Stamina.Text = Utility.ToMoneyNum(GameData.Get().GetPVE_Use_StaminaQuantity());
        tabBar.selected = 0;
        WorldClient
            .Get()
            .SendPacket(new GetGreatEscapeInfo(), reply =>
            {
                if (reply?.Get<GetGreatEscapeInfo.Result>() is { status: >= StatusCode.SUCCESS } result)
                    TakeProgress(result.clearStage);
            });
    }

    public void OnQuickJoin()
    {
        var stamina = MyPlayer.Get()?.GetItemCountByDataID(ItemIDs.STAMINA, checkUntilAt: false, checkCount: false) ?? 0;
        if (stamina >= GameData.Get().GetPVE_Use_StaminaQuantity())
            JoinAnyRoom();
        else
            GameManager.Get().ShowPopupCheckCurrency(ItemIDs.DAILY_BUY_ITEM_STAMINA);
    }

    protected override IEnumerable<int> StagesOf(bool hard) =>
        hard
            ? pveHardDatas.Where(static mode => mode is > RoomMode.PVE_HARD_BASE and < RoomMode.PVE_HARD_MAX)
            : pveDatas.Where(static mode => mode is > RoomMode.PVE_BASE and < RoomMode.PVE_MAX);

    protected override string? LockOf(ResourceMap map)
    {
        // A normal stage needs the one before it, a hard one its normal version.
        var needed = RoomMode.isPVEHardMode(map.id) ? map.id - RoomMode.PVE_HARD_BASE : map.id - RoomMode.PVE_BASE - 1;
        if (clearStage >= needed)
            return null;
        var (chapter, half) = ((needed + 1) / 2, needed % 2 == 0 ? "_2" : "");
        return LocalizerUtility.L($"PVEMode_Check_Chapter_{chapter}{half}");
    }

    private void TakeProgress(int cleared)
    {
        clearStage = cleared;
        ShowChange();
    }
}
