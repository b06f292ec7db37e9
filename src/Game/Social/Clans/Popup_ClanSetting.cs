/*
 * Changes the clan's join type and name, dissolves it or leaves it, depending on the player's
 * role. The opener must call Set before Refresh, because the clan is read from the clan window
 * each time. Initialize wires the toggles, Refresh draws them, and OnUpdate compares the window's
 * clan with the one last drawn to redraw or hide. Hiding runs the opener's callback.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>The master sets the join type, renames the clan and dissolves it here. Everybody else can leave.</summary>
public sealed class Popup_ClanSetting : UIPopup_Base
{
    /// <summary>One for each join type, in the order of their numbers.</summary>
    public Toggle[] toggleJoinTypes = [];

    /// <summary>The check marks of those.</summary>
    public GameObject[] objChecks = [];

    public GameObject objClanChangeNameActive = null!,
        objClanChangeNameInactive = null!,
        objClanLeaveButton = null!,
        objClanDestroyButton = null!;

    private Popup_Clan? popupClan;
    private Action? onCloseEvent;
    /// <summary>
    /// The clan at the last Refresh, by which OnUpdate notices that the window holds another.
    /// </summary>
    private TClan? _shown;
    /// <summary>
    /// Keeps a repeated Initialize from adding second handlers, which would send each choice twice.
    /// </summary>
    private bool _areTogglesWired;

    public static bool isMaster => ClanPanel.IsMaster;

    public void Set(Popup_Clan popupClan, Action? onCloseEvent)
    {
        this.popupClan = popupClan;
        this.onCloseEvent = onCloseEvent;
    }

    public override void Initialize()
    {
        base.Initialize();
        if (_areTogglesWired)
            return;
        _areTogglesWired = true;
        // The position in the array is the join type: the toggle at index 2 sends 2. objChecks
        // needs an entry for each toggle, or the index fails.
        foreach (var (joinType, toggle) in toggleJoinTypes.Index())
            toggle.Changed.Add(isOn =>
            {
                objChecks[joinType].SetActive(isOn);
                // A toggle that goes off only loses its check mark. Moving the choice from one to
                // another thus sends one request, not two.
                if (isOn)
                    ClanRequests.SetJoinType(popupClan, joinType, () => this.OrNull()?.Refresh());
            });
    }

    public override void Refresh()
    {
        _shown = popupClan?.tclan;
        foreach (var (joinType, toggle) in toggleJoinTypes.Index())
        {
            toggle.Allow(isMaster, "Hint_LeaderOnly");
            // Drawing must not notify, or the handler would send the clan's own join type back as
            // a request. The check mark is therefore set by hand below. Without a clan no toggle
            // is on.
            toggle.SetWithoutNotify(popupClan?.tclan?.joinType == joinType);
            objChecks[joinType].SetActive(toggle.IsOn);
        }
        objClanChangeNameActive.SetActive(isMaster);
        objClanDestroyButton.SetActive(isMaster);
        objClanChangeNameInactive.SetActive(!isMaster);
        objClanLeaveButton.SetActive(!isMaster);
    }

    /// <summary>The window loads the clan again when the player gets another role in it, or none.</summary>
    protected override void OnUpdate()
    {
        // While nothing has changed, a null clan on both sides included, there is no work to do in
        // this update.
        if (popupClan?.tclan == _shown)
            return;
        if (popupClan?.tclan == null)
            Hide();
        else
            Refresh();
    }

    public void OnClickToChangeClanName()
    {
        if (!isMaster)
            return;
        GameManager.Get().Play_Sub();
        Popup_ChangeName.OpenForClan(HandleRenamed);
    }

    private void HandleRenamed(Packet? reply)
    {
        if (reply?.Get<ChangeClanName.Result>() is not { } result)
            return;
        // The message is replaced before HandleCommonStatus receives the result. Other statuses
        // keep the message that came with them.
        result.message = result.status switch
        {
            StatusCode.ALREADY_EXIST_NAME => LocalizerUtility.L("Popup_Clan_Name_Overlap"),
            StatusCode.NAME_TOO_LONG => LocalizerUtility.L("Popup_Clan_Name_Long"),
            _ => result.message,
        };
        if (GameManager.Get().HandleCommonStatus(result))
            ClanRequests.Reload(popupClan);
    }

    public void OnClickToLeaveClan() => Prompts.Confirm(LocalizerUtility.L("Alert_LeaveClan"), () =>
        {
            PlayClick_Default();
            // Hiding comes first, so the opener's callback runs before the request to leave is
            // made.
            Hide();
            ClanRequests.Leave(popupClan);
        });

    public void OnClickToDestroyClan()
    {
        if (!isMaster)
            return;
        Prompts.ConfirmForGood(LocalizerUtility.L("Alert_DestroyClan"), () =>
        {
            Hide();
            ClanRequests.Destroy(popupClan);
        });
    }

    public void OnClickToClose()
    {
        PlayClick();
        Hide();
    }

    public override void Hide()
    {
        base.Hide();
        onCloseEvent?.Invoke();
    }
}
