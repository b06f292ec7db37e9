/*
 * Walks a fallen player from the offer of a recovery to the packet that brings him back.
 * RefreshRecovery decides from the room, isDead and the static fields of Popup_Dead whether the
 * panel shows, and what its labels say. A press asks for confirmation first; then Recover buys the
 * item through the WorldClient, and the hashID of that purchase goes to the EdgeClient as proof.
 * An emergency recovery priced at 0 skips the purchase and sends a fixed word instead.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// A player who has fallen in a story can pay to revive himself or the whole party.
public sealed partial class Scene_Game
{
    /// <summary>The receipt for what costs nothing.</summary>
    private const string Free = "FREE";

    public GameObject panelRecovery = null!;
    public Button btTeamRecovery = null!;
    public Button btEmergencyRecovery = null!;

    /// <summary>
    /// An item that is not found counts as 0 here, the same as one that costs nothing at this
    /// count.
    /// </summary>
    private static int EmergencyPrice(ResourceItem? soup) => soup?.stepCashPrice.Get(Popup_Dead.requiredItemCnt, 0) ?? 0;

    public void OnTeamRecovery() => AskToRecover(() => Recover(room.modeManager.teamRecoveryItemID, count: 1));

    public void OnEmergencyRecovery() =>
        AskToRecover(() =>
        {
            // This runs after the yes, so price and count follow requiredItemCnt as it stands
            // then, not as it stood when the label was drawn.
            var soup = room.modeManager.roomRecoveryItemID;
            if (EmergencyPrice(ResourceItem.Get(soup)) > 0)
                Recover(soup, Popup_Dead.requiredItemCnt);
            else
                SendRecovery(Free);
        });

    private void RefreshRecovery()
    {
        panelRecovery.SetActive(isDead && room is { isStoryMode: true, troom.state: Room.State.PLAYING } && Popup_Dead.canRespawn);
        if (panelRecovery.ActiveSelf)
            ShowRecoveryOffers();
        // From here on the player lives: what the last fall left behind is cleared, and the
        // buttons are unlocked for the next one.
        if (isDead)
            return;
        Popup_Dead.canRespawn = false;
        Popup_Dead.Open?.OnCancel();
        SetRecoverable(true);
    }

    private void ShowRecoveryOffers()
    {
        var lunch = ResourceItem.Get(room.modeManager.teamRecoveryItemID);
        var soup = ResourceItem.Get(room.modeManager.roomRecoveryItemID);
        btTeamRecovery.Label = Offer(lunch, lunch?.cashPrice ?? 0);
        btEmergencyRecovery.Label = Offer(soup, EmergencyPrice(soup));

        static string Offer(ResourceItem? item, int price) =>
            $"{item?.name}\n{(price != 0 ? LocalizerUtility.L("CashMoney_F", price) : LocalizerUtility.L("Free"))}";
    }

    private void AskToRecover(Action recover)
    {
        var question = LocalizerUtility.L("Alert_Sure_Recovery", MyPlayer.Get()!.wallet.redSoul);
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, question, answer =>
            {
                if (answer != 1 || !isDead)
                    return; // he may have slept long enough
                // Locked before anything is sent, so a second press cannot buy twice. A failed
                // purchase unlocks them; after a success they stay locked until RefreshRecovery
                // finds the player alive.
                SetRecoverable(false);
                recover();
            });
    }

    private void Recover(int itemID, int count) =>
        WorldClient
            .Get()
            .Ask<BuyCashItem.Result>(
                new BuyCashItem
                {
                    itemID = itemID,
                    requestHashID = true,
                    cnt = count,
                    roomID = room.id,
                },
                judge: Judge.None,
                onReply: result =>
                {
                    // The reply may come after the scene has gone. The buttons are touched only if
                    // it still lives, while a paid receipt is sent in either case.
                    if (Popup_BuyItem.HandleBuyCashItemResult(result))
                        SendRecovery(result!.hashID);
                    else if (this.IsAlive())
                        SetRecoverable(true);
                }
            );

    private static void SendRecovery(string receipt) =>
        EdgeClient.Get().SendPacket(new SelectUnitDeadReply { respawn = true, hashID = receipt });

    private void SetRecoverable(bool isOn) => btTeamRecovery.Interactable = btEmergencyRecovery.Interactable = isOn;
}
