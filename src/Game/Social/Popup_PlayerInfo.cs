/*
 * Shows one player's profile in two steps: the parameterless Initialize resets the popup, then
 * Initialize with an ID asks the server for that player. The reply goes through HandleProfile,
 * which fills what both tabs share and calls Refresh to draw the selected tab. The field playerID
 * changes at once but tplayer only with the reply, so replies are checked with Shows before they
 * touch the popup. Events later renew the marks, the local player's own data and the premium
 * display without another profile request.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A player's profile and guestbook. On their own profile players edit name, title, introduction and logo.</summary>
public sealed partial class Popup_PlayerInfo : UIPopup_Base
{
    private const int ProfileTab = 0,
        GuestbookTab = 1,
        LongestIntroduction = 255;
    private const string ReportAddress = "Request_URL";

    public UITabBar tab = null!;

    // Name, introduction and logo are on both tabs; the second of each is the guestbook's
    public Text txtName = null!,
        txtName2 = null!,
        txtIntroduction = null!,
        txtIntroduction2 = null!;
    public Image imgLogo = null!,
        imgLogo2 = null!;
    public Sprite spriteDefaultLogo = null!;

    public Text txtLevel = null!,
        txtTitle = null!,
        txtPlayerId = null!;
    public GameObject titleObject = null!;
    public Bar sliderExp = null!;
    public Image imgNametag = null!;

    public Image imgRedSoulPremiumIcon = null!;
    public Text imgRedSoulPremiumTxt = null!,
        txtRedSoulAddBonus = null!,
        txtRedSoulUsage = null!;

    public GameObject imgGuestbookNew = null!,
        imgChangeIntroduction = null!,
        objChangeLogo = null!;
    public Button btAddFriend = null!,
        btMessageFriend = null!,
        btReport = null!,
        btNameChange = null!;
    public Dropdown dropTitles = null!;

    /// <summary>The local player's choices; the first is "no title".</summary>
    private readonly List<ResourceItem?> titles = [null];

    /// <summary>
    /// Null until the first profile has come; Refresh draws nothing before that.
    /// </summary>
    private TPlayer? tplayer;
    private long playerID;

    /// <summary>
    /// Also false while there is no local player, because an ID never equals null.
    /// </summary>
    private bool IsOwn => playerID == MyPlayer.Get()?.id;

    public static void Open(long playerID) => GameManager.Get().SpawnPopup_Normal<Popup_PlayerInfo>().Initialize(playerID);

    /// <summary>Opens a profile in the place of all that are open.</summary>
    public static void OpenAlone(long playerID)
    {
        GameManager.Get().HideAllPopups<Popup_PlayerInfo>();
        Open(playerID);
    }

    public override void Initialize()
    {
        base.Initialize();
        contents!.SetActive(false); // it still shows the player of the last opening
        imgUnit.SetActive(false);
        isZombieAvatar = false;
        InitTitles();
        tableGuestbooks.SetActive(false);
        inputGuestbook.OrNull()?.SetWithoutNotify("");
        // Back to the profile tab, where HandleTabChanged asks for no guestbook.
        tab.OnClick(ProfileTab);
        if (MyPlayer.Get() is { } me)
            me.RequestPremiumServiceInfo(() => ShowPremium(me.premiumLevel, me.premiumScore, (decimal)me.premiumRate), withLoading: true);
    }

    /// <summary>Loads a player's profile, also again after a change.</summary>
    public void Initialize(long playerID)
    {
        // Set before all else: IsOwn reads it for the buttons below, and Shows compares it with
        // the ID of each reply.
        this.playerID = playerID;
        txtPlayerId.Text = $"ID : {playerID}";
        btNameChange.SetActive(IsOwn);
        dropTitles.SetActive(IsOwn);
        imgChangeIntroduction.SetActive(IsOwn);
        objChangeLogo.SetActive(IsOwn);
        btReport.SetActive(!IsOwn && Links.Has(ReportAddress));
        // Hidden until ShowName knows from the reply whether there is a title to show.
        titleObject.SetActive(false);
        WorldClient
            .Get()
            .Ask<GetPlayerInfo.Result>(
                new GetPlayerInfo { playerID = playerID, visit = true },
                withLoading: true,
                judge: Judge.None,
                onReply: result =>
                {
                    // The parameter keeps the ID that was asked for. If the popup has moved from
                    // player 5 to player 8, the reply for 5 is dropped.
                    if (Shows(playerID))
                        HandleProfile(result);
                }
            );
    }

    public override void Refresh()
    {
        base.Refresh();
        if (tplayer == null)
            return;
        RefreshMarks();
        if (tab.selected == GuestbookTab)
            ShowGuestbook();
        else if (tab.selected == ProfileTab)
            ShowAvatar(tplayer);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (!GameManager.Get().IsOpen(this))
            return;
        if (e.type is GameEventType.FRIEND_LIST_CHANGED or GameEventType.MY_PLAYER_UPDATED)
            RefreshMarks();
        // The contents are hidden from the reset until a profile arrives, so the own record is not
        // drawn into an unfilled window.
        if (e.type == GameEventType.MY_PLAYER_UPDATED && IsOwn && contents!.ActiveSelf)
            ShowOwn();
        if (IsOwn && PremiumTier.HasChanged(e, this) && MyPlayer.Get() is { } me)
            ShowPremium(me.premiumLevel, me.premiumScore, (decimal)me.premiumRate);
    }

    public override void Release()
    {
        base.Release();
        // The stage is only switched off, so that the next opening can use it again.
        panelUnitContainer.OrNull()?.GameObject.SetActive(false);
    }

    public void OnAddFriend()
    {
        Play_Sub();
        FriendManager.Get().AddFriendAndTell(playerID, withLoading: true);
    }

    public void OnMessageFriend()
    {
        Play_Sub();
        // Asked before the profiles are hidden, so that a refusal leaves them open.
        if (!Popup_GlobalChats.CanOpen())
            return;
        GameManager.Get().HideAllPopups<Popup_PlayerInfo>();
        Popup_GlobalChats.OpenChatWith(playerID);
    }

    public void OnClickToReport()
    {
        Play_Sub();
        Links.Open(ReportAddress);
    }

    public void OnChangeName()
    {
        Play_Sub();
        var popup = GameManager.Get().SpawnPopup_Normal<Popup_ChangeName>();
        popup.SetOpen(Popup_ChangeName.OpenType.UserNickName);
        popup.Refresh();
        popup.action = Reload;
    }

    public void OnChangeIntroduction()
    {
        Play_Sub();
        if (!IsOwn)
            return;
        var dialog = ShowPopup<Popup_Input>();
        dialog.placeholder = LocalizerUtility.L("Player_Introduction_Default");
        dialog.allowsEmpty = true;
        // The new text is not written into tplayer. It appears when Reload has fetched the profile
        // again.
        dialog.Initialize(
            LocalizerUtility.L("Popup_ChangeIntroduction"),
            tplayer?.details?.introduction ?? "",
            text => dialog.Send<ChangeIntroduction.Result>(new ChangeIntroduction { text = text }, onEnd: Reload),
            LongestIntroduction,
            setFocus: false
        );
    }

    /// <summary>Wears the chosen title. For "no title" the worn one is used again, which takes it off.</summary>
    public void OnChooseTitle(int index)
    {
        if (MyPlayer.Get() is not { } player || !IsOwn)
            return;
        var chosen = titles.GetSafe(index);
        var worn = player.@public.title;
        // This also ends the case of no title chosen and none worn. Below, a null choice therefore
        // means that a title is worn, which is why worn can be used without a check.
        if (chosen?.id == worn?.dataID)
            return;
        // With title 12 worn and "no title" chosen, 12 is sent again; with title 15 chosen, 15 is
        // sent.
        var isSent = player.SendUseCashItemByDataID(
            chosen?.id ?? worn!.dataID,
            () =>
            {
                player.@public.title = chosen == null ? null : player.GetItemByDataID(chosen.id, checkUntilAt: false, checkCount: false);
                GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
            },
            withLoading: false,
            onEnd: ShowWorn
        );
        if (!isSent)
            ShowWorn(); // it was sold meanwhile

        // Sets the dropdown back to the title in the local record, so that a choice that failed
        // does not stay selected.
        void ShowWorn()
        {
            if (Shows(player.id))
                ShowName(player.@public);
        }
    }

    protected override void OnCreate()
    {
        // The tab listener belongs here and not in Initialize, which runs at each opening and
        // would add it again.
        base.OnCreate();
        tab.onChanged.Add(HandleTabChanged);
        tableGuestbooks.Initialize(new GuestbookTableViewDelegate(this));
        InitEmblems();
    }

    /// <summary>False for a reply that comes after the popup was closed or given to another player.</summary>
    private bool Shows(long id) => IsAlive && GameManager.Get().IsOpen(this) && playerID == id;

    private void Reload()
    {
        // Compares the field with itself, so only a closed popup stops the reload; an open one
        // loads whichever player it shows now.
        if (Shows(playerID))
            Initialize(playerID);
    }

    private void InitTitles()
    {
        // The null at index 0 stays. Titles and options must keep the same order, as OnChooseTitle
        // finds the title by the option's index: two titles in the bag make three options, at 0, 1
        // and 2.
        titles.RemoveRange(1, titles.Count - 1);
        foreach (var item in MyPlayer.Get()?.bag ?? [])
            if (item.GetData() is { type: ResourceItem.Type.TITLE } title)
                titles.Add(title);
        dropTitles.Options = [.. titles.Select(static row => row?.name is { Length: > 0 } name ? name : LocalizerUtility.L("(None)"))];
    }

    private void HandleTabChanged()
    {
        if (tab.selected == GuestbookTab)
            RequestGetGuestbook();
    }

    /// <summary>
    /// A null result means that the request failed, and the popup just closes. A result without a
    /// player closes it too, but with an alert.
    /// </summary>
    private void HandleProfile(GetPlayerInfo.Result? result)
    {
        if (result == null)
        {
            Hide();
            return;
        }
        contents!.SetActive(true);
        if (result.player == null)
        {
            OnClickToCancel();
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_DeleteAccount_7"));
            return;
        }
        // Must be set before Refresh below, which draws the avatar from it.
        tplayer = result.player;
        ShowLogo(tplayer);
        ShowName(tplayer.@public ?? new TPlayerPublic());
        ShowLevel(tplayer.@public?.level ?? 0, tplayer.details?.exp ?? 0);
        txtIntroduction.Text = txtIntroduction2.Text = tplayer.details?.introduction ?? "";
        ShowPremium(result.premiumLevel, result.premiumScore, (decimal)MyPlayer.PercentOf(result.premiumRate, result.premiumLevel));
        tableEmblems.ReloadData();
        Refresh();
    }

    /// <summary>The own record says everything but the introduction, which changes only here.</summary>
    private void ShowOwn()
    {
        var me = MyPlayer.Get()!;
        ShowName(me.@public);
        // The own record counts experience from the start of the level, while ShowLevel expects
        // the total. With a base of 1000 and 50 gained, 1050 is passed on.
        ShowLevel(me.@public.level, GameData.Get().GetBaseEXP(me.@public.level) + me.@private.exp);
        tableEmblems.ReloadData();
    }

    private void ShowName(TPlayerPublic player)
    {
        txtName.Text = txtName2.Text = GlobalUtility.ColorfyName(player.name, player.nameColor);
        GameUtility.LayoutNametag(player.nametag?.GetData(), imgNametag, 0.6f);
        var title = player.title?.GetData();
        txtTitle.Text = title?.name ?? "";
        // On the own profile the dropdown shows the title instead.
        titleObject.SetActive(!IsOwn && txtTitle.Text != "");
        // Without a title, null matches the first row; a title that is not in the list gives -1,
        // which Math.Max turns into 0. Setting it without notice keeps OnChooseTitle from running.
        dropTitles.SetWithoutNotify(Math.Max(0, titles.FindIndex(row => row?.id == title?.id)));
    }

    private void ShowLevel(int level, long exp)
    {
        txtLevel.Text = $"{level}";
        var needed = GameData.Get().GetEXPToRise(level);
        // With a base of 1000, 400 needed and a total of 1100, the bar stands at 0.25. The cast
        // avoids whole-number division, and a level that needs nothing leaves the bar empty
        // instead of dividing by zero.
        sliderExp.Value = needed > 0 ? Math.Clamp((exp - GameData.Get().GetBaseEXP(level)) / (float)needed, 0, 1) : 0;
    }

    private void ShowPremium(int tier, long score, decimal percent)
    {
        PremiumTier.ShowSign(tier, imgRedSoulPremiumIcon, imgRedSoulPremiumTxt);
        txtRedSoulAddBonus.Text = PremiumTier.BonusText(tier);
        txtRedSoulUsage.Text = PremiumTier.UsageText(score, percent);
    }

    private void RefreshMarks()
    {
        var friends = FriendManager.Get();
        // Not offered again while a request to this player is still open, that is, when the local
        // player follows them already.
        btAddFriend.SetActive(!IsOwn && !friends.IsFriend(playerID) && !friends.IsFollowing(playerID));
        btMessageFriend.SetActive(!IsOwn && friends.IsFriend(playerID));
        var hasNew = IsOwn && HasNew();
        // Must come before the mark is set below: the mark's old state tells whether the news is
        // new. Once it is on, the Refresh that follows the reply does not ask again.
        if (hasNew && !imgGuestbookNew.ActiveSelf && tab.selected == GuestbookTab)
            AskForGuestbook(withLoading: false); // somebody wrote into it while it is open
        imgGuestbookNew.SetActive(hasNew);
    }
}
