/*
 * Offers a fallen player in a running story two ways to get up, each behind a yes/no question.
 * Refresh decides whether the panel shows, and has to run first, since the items and prices come
 * from the room it stores. A yes buys the item, and a successful purchase sends its hashID on as
 * the receipt for the respawn. The emergency offer skips the purchase when its price is 0.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A player who has fallen in a story can pay to get up at once, alone or with the whole party.</summary>
[Rectangle]
public sealed class Panel_Recovery : Component
{
    /// <summary>The receipt for what costs nothing.</summary>
    private const string Free = "FREE";

    public Button btTeamRecovery = null!;
    public Button btEmergencyRecovery = null!;

    private Room? _room;

    /// <summary>Whether to pay. A friend may help the player up before it is answered.</summary>
    private Popup_Alert? _question;

    /// <summary>
    /// Without a unit the player counts as standing.
    /// </summary>
    private static bool IsDown => MyPlayerUnit.Get()?.tunit.dead == true;

    private ModeManagerBase Mode => _room!.modeManager;

    private int TeamPrice => ResourceItem.Get(Mode.teamRecoveryItemID)?.cashPrice ?? 0;

    /// <summary>
    /// The price depends on the step that requiredItemCnt selects. An unknown item gives 0, which
    /// is offered as free.
    /// </summary>
    private int EmergencyPrice => ResourceItem.Get(Mode.roomRecoveryItemID)?.stepCashPrice.Get(Popup_Dead.requiredItemCnt, 0) ?? 0;

    public void Refresh(Room room)
    {
        _room = room;
        GameObject.SetActive(IsDown && room is { isStoryMode: true, troom.state: Room.State.PLAYING } && Popup_Dead.canRespawn);
        if (GameObject.ActiveSelf)
            ShowOffers();
        else
            _question?.Hide();
        // Once the player is up, what this fall left behind is cleared, and buttons that a
        // purchase had locked can be pressed at the next one.
        if (IsDown)
            return;
        Popup_Dead.canRespawn = false;
        Popup_Dead.Open?.OnCancel();
        SetRecoverable(true);
    }

    public void RecoverTeam() => AskToRecover(Mode.teamRecoveryItemID, TeamPrice, () => Recover(Mode.teamRecoveryItemID, count: 1));

    public void RecoverAtOnce() => AskToRecover(Mode.roomRecoveryItemID, EmergencyPrice, () =>
        {
            // Read when the question is answered, not when it is asked, so the price of that
            // moment decides.
            if (EmergencyPrice > 0)
                Recover(Mode.roomRecoveryItemID, Popup_Dead.requiredItemCnt);
            else
                SendRecovery(Free);
        });

    private void ShowOffers()
    {
        btTeamRecovery.Label = Offer(Mode.teamRecoveryItemID, TeamPrice);
        btEmergencyRecovery.Label = Offer(Mode.roomRecoveryItemID, EmergencyPrice);

        static string Offer(int item, int price) =>
            $"{ResourceItem.Get(item)?.name}\n{(price != 0 ? LocalizerUtility.L("CashMoney_F", price) : LocalizerUtility.L("Free"))}";
    }

    private void AskToRecover(int item, int price, Action recover)
    {
        var question =
            $"{ResourceItem.Get(item)?.name}\n" + LocalizerUtility.L("Alert_Sure_Recovery", MyPlayer.Get()!.wallet.redSoul, price);
        _question = GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, question, answer =>
            {
                if (answer != 1)
                    return;
                // Locked before the request, or a second press could buy again. A failed purchase
                // unlocks the buttons, and so does Refresh once the player is up.
                SetRecoverable(false);
                recover();
            });
        _question.AddCallback_Hide(_ => _question = null); // the pool may use it for another question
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
                    roomID = _room!.id,
                },
                judge: Judge.None,
                onReply: result =>
                {
                    // The receipt goes out even if the panel is gone by now, because the purchase
                    // has been made. Only the buttons need a living panel.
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
