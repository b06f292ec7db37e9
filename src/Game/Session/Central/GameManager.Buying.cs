namespace Hubbub.Game.Session;

// What is offered to a player who has run out of something.
public sealed partial class GameManager
{
    /// <summary>Offers an item. Of the extra stamina there is only so much each day, and the player reads how much is left.</summary>
    /// <param name="isAskedFor">False for a player who only wants to play on. Whoever goes on pressing Return does not buy it.</param>
    public void ShowPopupCheckCurrency(int idx, bool isAskedFor = true)
    {
        if (ResourceItem.Get(idx) is not { } item)
            return;
        var popup = SpawnPopup_Normal<Popup_BuyItem>();
        popup.Initialize(item);
        popup.buttonOk.IsDefault = isAskedFor;
        if (idx == ItemIDs.DAILY_BUY_ITEM_STAMINA)
            popup.ShowRemaining(() => LocalizerUtility.L("Candy_Remaining", Math.Max(0, item.param1 - CountBoughtToday(idx)), item.param1));
    }

    private int CountBoughtToday(int dataID)
    {
        var today = Utility.ToSeconds(WorldClient.Get().serverDateTime.Date);
        return myPlayer?.GetItemByDataID(dataID, checkUntilAt: false, checkCount: false) is { } had && had.untilAt > today ? had.param2 : 0;
    }
}
