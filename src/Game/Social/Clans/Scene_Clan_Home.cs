/*
 * Draws the main page of the clan window and starts what the player can do there. Refresh reads
 * the clan from the window and the rights from the player's role; most click handlers test the
 * role again before they act. Changes go to the server through ClanRequests or through the text
 * dialog of AskFor, and the page shows them once the clan has been loaded again. Initialize has to
 * run first, as it hands over the window and fills the dropdown.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>The clan's logo, level and texts, the ways to its chat and its room, and the buttons with which it is run.</summary>
public sealed class Scene_Clan_Home : ClanPanel
{
    /// <summary>
    /// RenamePrice is only shown on the dialog's button. The request carries just the name, so
    /// changing the number here changes no charge.
    /// </summary>
    private const int LongestInput = 255,
        RenamePrice = 300;

    public Image imgClanLogo = null!;
    public Sprite? spriteDefaultLogo;
    public Text txtClanName = null!,
        txtLevel = null!,
        txtEXP = null!,
        txtRank = null!,
        txtMaster = null!,
        txtMembers = null!;

    /// <summary>The notice for members, and the description that everybody reads.</summary>
    public Text txtIntroduction = null!,
        txtDesc = null!;

    public Bar sliderEXP = null!;
    public Dropdown dropdownJoinType = null!;
    public GameObject objInviteClan = null!,
        objEditLogo = null!,
        objEditNotice = null!,
        objEditDesc = null!;

    /// <summary>Shown to every role; the two for the master are greyed out for the others.</summary>
    public Button objClanLeaveButton = null!,
        objDestroyClanButton = null!,
        objChangeClanName = null!;

    public Button btClanRoom = null!;

    public override void Initialize(Popup_Clan popupClan)
    {
        base.Initialize(popupClan);
        // Options stand in the order of the join type numbers from 0, so an option's index is the
        // join type. Refresh and OnDropdownToEditJoinType depend on that.
        dropdownJoinType.Options = [.. Enumerable.Range(0, ClanJoinType.Count).Select(ClanLook.JoinType)];
        btClanRoom.IsDefault = Scenes.IsInLobby; // one Return too many would end a match
    }

    public override void Refresh()
    {
        if (popupClan?.tclan is not { } clan || MyPlayer.Get() == null)
            return;
        // A clan whose list has no master leaves the whole page as it was, not just the master's
        // name.
        if (clan.players.Find(static member => member.clan?.role == ClanRole.MASTER) is not { } master)
            return;
        // Without an address for images no URL is built, and null goes to ShowLogo together with
        // the default picture.
        ClanLook.ShowLogo(imgClanLogo, ServerAddresses.Images == null ? null : GlobalUtility.GetClanImageURL(clan.id), spriteDefaultLogo);
        txtClanName.Text = clan.name;
        txtLevel.Text = $"Lv{clan.level}";
        ShowExperience(clan);
        txtRank.Text = clan.rank < 1 ? "-" : Utility.ToMoneyNum(clan.rank);
        ShowRights();
        // Set without notifying, as otherwise drawing the page would count as a choice and send a
        // request.
        dropdownJoinType.SetWithoutNotify(clan.joinType);
        txtMaster.Text = master.@public?.name ?? "";
        txtMembers.Text = $"{clan.players.Count} / {clan.maxPlayers}";
        // The default text is for display only. The edit dialog starts from the clan's own notice,
        // so an empty one opens empty.
        txtIntroduction.Text = clan.notice == "" ? LocalizerUtility.L("Popup_Clan_Notice_Default") : clan.notice;
        txtDesc.Text = ClanLook.Description(clan.desc);
    }

    /// <summary>
    /// The callback draws the page again from the window's clan, so the dropdown ends on the clan's
    /// join type even if that is not the one picked.
    /// </summary>
    public void OnDropdownToEditJoinType() => ClanRequests.SetJoinType(popupClan, dropdownJoinType.Value, () => this.OrNull()?.Refresh());

    /// <summary>The leaders choose another picture, the others see it enlarged.</summary>
    public void OnClickToEditLogo()
    {
        GameManager.Get().PlayClick();
        // The upload runs on PlatformManager and not on this panel, so that it can reach its end
        // when the window is closed meanwhile.
        if (IsLeading)
            LogoUpload.Pick("Popup_Clan_SelectLogo", path => PlatformManager.Get().Run(UploadClanLogo(null, path)));
        else
            Popup_Zoom.Open(imgClanLogo.Sprite);
    }

    /// <summary>Run it on something that outlives the window: it hides the loading indicator at its end.</summary>
    /// <param name="bytes">The picture; without it the file at the path is sent.</param>
    public IEnumerator<Wait?> UploadClanLogo(byte[]? bytes, string path)
    {
        // The clan comes from the player and not from the window, so the upload needs no open
        // window. A player without a clan uploads nothing.
        if (MyPlayer.Get()?.tclan is not { } clan)
            yield break;
        // Disposed with this iterator, so the cleanup of the upload also runs when the iterator is
        // disposed before its end.
        using var upload = LogoUpload.Upload(
            bytes,
            path,
            $"clans/{clan.id}/logo",
            () => ClanRequests.Reload(popupClan),
            showsAnswer: false
        );
        while (upload.MoveNext())
            yield return upload.Current;
    }

    public void OnClickToClanRoom()
    {
        GameManager.Get().PlayClick();
        GameManager.Get().JoinRoom(RoomMode.CLAN_HOME + Constants.QUICK_JOIN_ROOM_ID);
    }

    public void OnClickToChat()
    {
        GameManager.Get().PlayClick();
        Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Clan);
    }

    public void OnClickToLeaveClan() => Prompts.Confirm(LocalizerUtility.L("Alert_LeaveClan"), () =>
        {
            PlayClick_Default();
            // The clan window closes before the request to leave is made. Dissolving the clan does
            // not close it here.
            GameManager.Get().HideAllPopups<Popup_Clan>();
            ClanRequests.Leave(popupClan);
        });

    public void OnClickToDestroyClan()
    {
        // The button is greyed out for others, but the role is tested again here because it can
        // change after the page was drawn.
        if (IsMaster)
            Prompts.ConfirmForGood(LocalizerUtility.L("Alert_DestroyClan"), () => ClanRequests.Destroy(popupClan));
    }

    public void OnClickToChangeClanName()
    {
        if (!IsMaster)
            return;
        // The dialog starts empty instead of with the present name, and AskFor returns it so that
        // the price can be put on its button.
        var dialog = AskFor<ChangeClanName.Result>("Popup_ChangeClanName", "", Limits.ClanName, static name => new ChangeClanName
        {
            name = name,
        });
        dialog.okText = LocalizerUtility.L("CashMoney_F", RenamePrice);
    }

    public void OnClickToChangeDesc() =>
        Edit<ChangeClanDesc.Result>("Alert_ChangeDesc", popupClan?.tclan?.desc, static text => new ChangeClanDesc { text = text });

    public void OnClickToChangeNotice() =>
        Edit<ChangeClanNotice.Result>("Alert_ChangeNotice", popupClan?.tclan?.notice, static text => new ChangeClanNotice { text = text });

    /// <summary>Opens the friend list to choose from.</summary>
    public void OnClickToInviteClan()
    {
        if (!IsLeading)
            return;
        // Declared before the call because Invite uses it from within the callback, which is
        // created before Open has returned. By the time a friend is confirmed it holds the opened
        // list.
        Popup_GlobalChats? chats = null;
        chats = Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend, Popup_GlobalChats.InviteType.INVITE_CLAN, friend =>
            Prompts.Confirm(LocalizerUtility.L("Alert_InviteClan", friend.@public?.name), () => Invite(friend))
        );

        // The request names the friend by name, not by number. The callback closes the list if it
        // is still there.
        void Invite(TPlayer friend) =>
            WorldClient
                .Get()
                .Ask<InviteClan.Result>(
                    new InviteClan { name = friend.@public?.name ?? "" },
                    _ => chats.OrNull()?.Hide(),
                    withLoading: true
                );
    }

    public void OnClickToOpenOption()
    {
        if (popupClan == null)
            return;
        var settings = GameManager.Get().SpawnPopup_Normal<Popup_ClanSetting>();
        // Set has to come before Refresh, which reads the clan from the window given here. The
        // callback runs whenever the settings hide, and draws this page again if it still exists.
        settings.Set(popupClan, () => this.OrNull()?.Refresh());
        settings.Refresh();
    }

    private void ShowExperience(TClan clan)
    {
        // The clan's experience is a total, so the base of its level is taken off. With a total of
        // 1200, a base of 1000 and a need of 500, the bar stands at 200 / 500 = 0.4 and the text
        // reads 200 / 500.
        var need = GameData.Get().GetClanEXP(clan.level);
        var exp = clan.exp - GameData.Get().GetBaseClanEXP(clan.level);
        // A need of 0 marks a level with nothing more to reach: the bar is full, and the division
        // by zero is avoided. The cast keeps the fraction, which whole numbers would lose.
        sliderEXP.Value = need == 0 ? 1 : exp / (float)need;
        txtEXP.Text = need == 0 ? "MAX" : $"{exp} / {need}";
    }

    /// <summary>
    /// Editing tools are hidden from those who do not lead, while the master's controls stay
    /// visible and give a hint. Called on each Refresh, so a new role shows with the next one.
    /// </summary>
    private void ShowRights()
    {
        objInviteClan.SetActive(IsLeading);
        objEditLogo.SetActive(IsLeading);
        objEditNotice.SetActive(IsLeading);
        objEditDesc.SetActive(IsLeading);
        foreach (var button in (ReadOnlySpan<Button>)[objDestroyClanButton, objChangeClanName, dropdownJoinType])
            button.Allow(IsMaster, "Hint_LeaderOnly");
    }

    /// <summary>
    /// Serves the description and the notice, which leaders may also clear; hence allowsEmpty. A
    /// null text, as when no clan is loaded, opens the dialog empty.
    /// </summary>
    private void Edit<T>(string title, string? text, Func<string, Message> request)
        where T : Message, new()
    {
        if (!IsLeading)
            return;
        var dialog = AskFor<T>(title, text ?? "", LongestInput, request, allowsEmpty: true);
        dialog.input.Limit = Limits.ClanText;
        // Each title passed in needs a second text under its key with this ending, such as
        // Alert_ChangeDesc_Placeholder.
        dialog.placeholder = LocalizerUtility.L(title + "_Placeholder");
    }

    private Popup_Input AskFor<T>(string title, string text, int longest, Func<string, Message> request, bool allowsEmpty = false)
        where T : Message, new()
    {
        var dialog = GameManager.Get().ShowPopup<Popup_Input>();
        dialog.allowsEmpty = allowsEmpty;
        // The request is built from the text only when the player submits it. Reload is given for
        // both callbacks of Send, so whichever runs, the clan is loaded again.
        dialog.Initialize(
            LocalizerUtility.L(title),
            text,
            typed => dialog.Send<T>(request(typed), Reload, Reload),
            longest,
            setFocus: false
        );
        return dialog;

        // The window is read when the reply arrives, not when the dialog opens.
        void Reload(T result) => ClanRequests.Reload(popupClan);
    }
}
