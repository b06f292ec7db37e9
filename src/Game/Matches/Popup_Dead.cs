/*
 * Offers a dead player a vaccine and sends the server at most one reply per popup. Handle stores
 * each ShowUnitDead, then opens a popup for it or closes the open one. Initialize shows the choice
 * only if there is a vaccine in the bag and the room's recovery item has a price; otherwise it
 * declines at once. The button, the countdown and the news that the unit lives all end in Answer,
 * which sends the reply and calls Leave.
 */
using System.Globalization;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Where dying is not the end, a vaccine brings the player back at once.</summary>
public sealed class Popup_Dead : UIPopup
{
    private const int SecondsToDecide = 10;

    private static readonly HostLocal<ShowUnitDead> Offer = new(() => new ShowUnitDead());
    private static readonly HostLocal<Popup_Dead?> Current = new();

    public Text txtVaccineCount = null!;
    public Button btRespawn = null!;
    public Text txtTimer = null!;

    private bool _isAnswered;

    /// <summary>What the server last offered.</summary>
    public static bool canRespawn
    {
        get => Offer.Value.canRespawn;
        set => Offer.Value.canRespawn = value;
    }

    /// <summary>How many helpings it takes this time.</summary>
    public static int requiredItemCnt
    {
        get => Offer.Value.cnt;
        set => Offer.Value.cnt = value;
    }

    /// <summary>The one on the screen.</summary>
    public static Popup_Dead? Open => Current.Value.OrNull();

    /// <summary>
    /// Trial vaccines are checked for expiry, ordinary ones are not. Without a player the count is
    /// 0.
    /// </summary>
    private static int Vaccines =>
        MyPlayer.Get() is not { } player
            ? 0
            : player.GetItemCountByDataID(ItemIDs.VACCINE, checkUntilAt: false, checkCount: true)
                + player.GetItemCountByDataID(ItemIDs.VACCINE_TRIAL, checkUntilAt: true, checkCount: true);

    public static void Handle(ShowUnitDead offer)
    {
        // Stored first, since Initialize reads requiredItemCnt from it.
        Offer.Value = offer;
        var open = Current.Value.OrNull();
        if (offer.close && open != null)
            open.OnCancel();
        else if (offer.close)
            Scene_Game.Get()?.Refresh();
        else
        {
            open?.Leave(); // a new offer takes its place: the old one needs no answer
            GameManager.Get().ShowPopup<Popup_Dead>().Initialize(offer);
        }
    }

    public void Initialize(ShowUnitDead l)
    {
        Current.Value = this;
        var recovery = Room.Get() is { } room ? ResourceItem.Get(room.modeManager.roomRecoveryItemID) : null;
        // Without a room or a recovery item the price is null, and null > 0 is false, so the offer
        // is declined.
        if (Vaccines > 0 && recovery?.stepCashPrice.Get(requiredItemCnt, 0) > 0)
            Show(l.canRespawn, Vaccines);
        else
            OnCancel();
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e.type == GameEventType.MY_PLAYER_UPDATED && MyPlayerUnit.Get() is { tunit.dead: false })
            OnCancel();
    }

    /// <summary>Up again.</summary>
    public void OnUseVaccine()
    {
        PlayClick();
        var player = MyPlayer.Get();
        // Trial vaccines go first, and || leaves the ordinary ones alone if that worked. If
        // neither can be used, the reply is a refusal.
        var used =
            player != null
            && (
                player.UseItemByDataID(ItemIDs.VACCINE_TRIAL, 1, sendSync: true, checkUntilAt: true)
                || player.UseItemByDataID(ItemIDs.VACCINE, 1, sendSync: true, checkUntilAt: false)
            );
        Answer(used);
    }

    public override void OnCancel()
    {
        PlayClick();
        Answer(respawn: false);
    }

    private void Show(bool canRespawn, int vaccines)
    {
        btRespawn.SetActive(canRespawn);
        txtVaccineCount.Text = $"x{vaccines}";
        Run(CountDown());
        Scene_Game.Get()?.Refresh();
    }

    private IEnumerator<Wait?> CountDown()
    {
        // Shows 10 down to 1, a second each, and then declines.
        for (var left = SecondsToDecide; left > 0; left--)
        {
            txtTimer.Text = left.ToString(CultureInfo.InvariantCulture);
            yield return Wait.Seconds(1);
        }
        OnCancel();
    }

    private void Answer(bool respawn)
    {
        // Several paths can arrive here for the same popup, such as a press and an update that
        // finds the unit alive; only the first one sends.
        if (_isAnswered)
            return;
        EdgeClient.Get().SendPacket(new SelectUnitDeadReply { respawn = respawn });
        Leave();
        if (!respawn)
            Scene_Game.Get()?.Refresh();
    }

    /// <summary>
    /// Marks the popup as answered even if no reply was sent, so that one replaced by a new offer
    /// can't send a late refusal.
    /// </summary>
    private void Leave()
    {
        _isAnswered = true;
        Current.Value = null;
        Hide(null);
    }
}
