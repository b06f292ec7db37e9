using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>Counts down to the next point of stamina, and is hidden while stamina is full.</summary>
[Rectangle]
public sealed class Stamina_Timer : EventBehaviour
{
    /// <summary>What shows only while there is something to wait for.</summary>
    public GameObject backGround = null!;

    public Text text = null!;

    private TItem? tItem;
    private int _staminaMax;
    private int _shown = -1;

    /// <summary>The most that a player can have.</summary>
    public static int StaminaMax => GameData.Get().GetIntArray("Stamina_Max") is [_, var most, ..] ? most : 0;

    private bool IsRefilling => tItem?.count < _staminaMax;

    public override void Refresh()
    {
        if (MyPlayer.Get() is not { } player)
            return;
        tItem = player.GetItemByDataID(ItemIDs.STAMINA, checkUntilAt: false, checkCount: false);
        _staminaMax = StaminaMax;
        SetActiveTimerImage();
        OnUpdate();
    }

    public void SetActiveTimerImage() => backGround.SetActive(IsRefilling);

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.CURRENCY_UPDATED or GameEventType.MY_PLAYER_UPDATED)
            Refresh();
    }

    protected override void OnUpdate()
    {
        if (!IsRefilling)
            return;
        var left = (int)Math.Clamp(tItem!.untilAt - Math.Floor(WorldClient.Get().serverTime), 0, int.MaxValue);
        if (left == _shown)
            return;
        _shown = left;
        text.Text = Utility.BeautyTime(left);
    }
}
