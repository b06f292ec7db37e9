/*
 * Runs the lobby's tabs, header, badges and menu buttons. OnStart readies the tab bar, ends early
 * if Welcome returns false, and otherwise loads the backdrop, hooks the tab changes and goes on to
 * notices and the last room. From then on HandleEvent and tab changes lead to Refresh, which
 * redraws everything from the current player. The selected tab decides whether the avatar tries on
 * shop selections, whether the chat shows and what Back does. The selections lie in ShopPreview,
 * so handlers clear them there before they refresh.
 */
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>
/// The flat lobby: the list of rooms stands open beside the avatar, who tries on what the shop behind the other tab offers. Its layout is
/// <c>Scene_Rooms</c>, and no flow leads there: players see <see cref="Scene_NewLobby"/>.
/// </summary>
public sealed partial class Scene_Lobby : Scene_LobbyBase
{
    public const int TAB_SHOP = 0,
        TAB_ROOMS = 1;

    /// <summary>
    /// Held for the host and not the scene, so that coming back to the lobby does not bring the
    /// notice up again.
    /// </summary>
    private static readonly HostLocal<bool> ShowedNotice = new();

    public UITabBar tabBar = null!;

    public Text txtTitle = null!,
        txtName = null!,
        txtClanName = null!,
        txtLevel = null!,
        txtEXP = null!;
    public Image imgNametag = null!;
    public Bar sliderEXP = null!;

    /// <summary>The edge server whose rooms these are; a click leads to the others.</summary>
    public Button txtSelectedChannel = null!;

    public GameObject panelLobbyChat = null!;

    public GameObject imgCraftNew = null!,
        imgEventNew = null!,
        imgMailboxNew = null!,
        imgProfileNew = null!,
        imgAchievementBadge = null!,
        imgTraitBadge = null!;
    public Bar sliderAchievements = null!;

    /// <summary>Counts the days in which the picture of the season can still be finished.</summary>
    public GameObject panelPuzzlePass = null!;

    public Text txtPuzzlePassDay = null!;

    /// <summary>The community of the player's language.</summary>
    public GameObject btCafe = null!,
        btFacebook = null!,
        btTwitter = null!;

    /// <summary>None while another scene runs.</summary>
    public static Scene_Lobby? instance => GameManager.Get().scene.OrNull() as Scene_Lobby;

    public override void Refresh()
    {
        // Without a player there is nothing to draw, and the screen keeps what it showed.
        if (MyPlayer.Get() is not { } player)
            return;
        RefreshBadges();
        RefreshSeason();
        panelLobbyChat.SetActive(tabBar.selected != TAB_SHOP);
        txtSelectedChannel.Label = $"#{GameManager.Get().loginEdgeResult?.serverName}";
        RefreshHeader(player);
        RefreshAvatar();
        RefreshRooms(rooms);
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        switch (e.type)
        {
            case GameEventType.EDGE_PING_UPDATED:
                RefreshLatency();
                break;
            case GameEventType.MY_PLAYER_UPDATED or GameEventType.MY_ACHIEVEMENT_UPDATED or GameEventType.CHANGE_DAY:
            case GameEventType.EDGE_LOGINED: // another server has another name
                Refresh();
                break;
            case GameEventType.TAB_SHOP_ITEM_SELECTED:
                // Refresh comes first because it puts the avatar back into its costume; the
                // selections then go on top. Outside the shop tab, only PreviewSelections puts
                // them on.
                Refresh();
                PreviewSelections();
                break;
            case GameEventType.TAB_SHOP_ITEM_RESET:
                // Cleared before Refresh, which would otherwise try the old selections on again in
                // the shop tab. The forced dressing afterwards also renews what the avatar wears
                // already.
                ShopPreview.ClearSelections();
                Refresh();
                RefreshWithMyAccessory(forced: true);
                break;
            case GameEventType.EDGE_LATENCY_UPDATED:
                RefreshRooms(rooms);
                break;
            // Without a whole number as its first argument, the event matches no case here and is
            // ignored.
            case GameEventType.SHOW_SHOP when e.args[0] is int tab:
                SelectShop(tab);
                break;
        }
    }

    public override bool OnBackPressed()
    {
        // False if the base class has dealt with the key or a popup is open, so that one press
        // does not also change the tab or leave.
        if (base.OnBackPressed() || GameManager.Get().isPopupOpening)
            return false;
        // Back leads from the shop to the rooms, and from the rooms out of the game.
        if (tabBar.selected == TAB_ROOMS)
            OnMenu();
        else
            tabBar.selected = TAB_ROOMS;
        return true;
    }

    public void OnMenu() => ExitGame();

    public void OnSelectShop(int tab)
    {
        // Set before the tab changes, so that the refresh this causes falls back to the human
        // costume when no item is selected.
        showHumanOrZombie = true;
        SelectShop(tab);
    }

    public void OnCreateRoom()
    {
        PlayClick();
        tabBar.selected = TAB_ROOMS;
    }

    public void OnChat()
    {
        if (Popup_GlobalChats.CanOpen())
            Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.World);
    }

    public void OnEvents() => Open<Popup_Events_Old>();

    public void OnAchievements() => Open<Popup_Achievements>();

    public void OnFrame() => Open<Popup_Achievements>().tabBar.selected = Popup_Achievements.Frames;

    public void OnCloset()
    {
        GameManager.Get().ShowPopup<Popup_AccessoryDetails>();
        // The selections go and the human figure is set before the event, whose handler refreshes
        // the avatar from both. It then wears the player's own things.
        ShopPreview.ClearSelections();
        showHumanOrZombie = true;
        GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_SELECTED);
    }

    public void OnProfile()
    {
        PlayClick();
        Popup_PlayerInfo.Open(MyPlayer.Get()!.id);
    }

    public void OnCraft() => LobbyScreens.Spawn<Popup_Craft>();

    public void OnTraits() => Open<Popup_Traits>();

    public void OnMails() => LobbyScreens.Spawn<Popup_Mailbox>();

    public void OnMarket()
    {
        Links.Open("MarketURL_Android");
        Preferences.Set(Constants.Key.LOBBY_BUBBLE_LEVEL, 1);
        Preferences.Flush();
    }

    public void OnCafe() => Visit("CafeURL");

    public void OnTwitter() => Visit("TwitterURL");

    public void OnFacebook() => Visit("FacebookPageURL");

    protected override void OnCreate()
    {
        base.OnCreate();
        // These two are static and outlive the scene, so a new lobby must set them again or it
        // would start with the zombie or without menus.
        showHumanOrZombie = showMainOrCapture = true;
        var language = PlatformManager.GetLanguage();
        // At most one of the three shows: Korean leads to the cafe, Japanese to Twitter, any other
        // language to Facebook, and each needs its link to be configured.
        btCafe.SetActive(language == "Korean" && Links.Has("CafeURL"));
        btTwitter.SetActive(language == "Japanese" && Links.Has("TwitterURL"));
        btFacebook.SetActive(language is not ("Korean" or "Japanese") && Links.Has("FacebookPageURL"));
    }

    protected override void OnStart()
    {
        tabBar.Initialize();
        base.OnStart();
        // When Welcome returns false, the rest of the start is left out: no backdrop, no tab
        // handlers, no notices and no joining.
        if (!Welcome())
            return;
        Run(_LoadSceneAndActive(backdrop));
        // The login request hangs on both events, and TellEdgeOfShopping checks the tab that is
        // selected at that moment. Refresh hangs on onChanged alone, as it draws for the selected
        // tab.
        tabBar.onChanging.Add(TellEdgeOfShopping);
        tabBar.onChanged.Add(TellEdgeOfShopping);
        tabBar.onChanged.Add(Refresh);
        ShowPromotionNotices();
        JoinLastRoom();
    }

    /// <summary>The edge server reads what the player wears only at a login.</summary>
    private void TellEdgeOfShopping()
    {
        if (tabBar.selected == TAB_SHOP)
            LoginEdge(withLoading: true);
    }

    private void ShowPromotionNotices()
    {
        // If the rating prompt comes up, the notice is skipped without being marked as shown, so a
        // later start can still bring it.
        if (AskForRating() || ShowedNotice.Value)
            return;
        ShowedNotice.Value = true;
        OnNotice();
    }

    private void SelectShop(int tab)
    {
        // The tab is selected before the event goes out, so its listeners find the shop tab
        // selected already.
        tabBar.selected = TAB_SHOP;
        GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_SELECT_TAB, tab);
    }

    private T Open<T>()
        where T : UIPopup
    {
        PlayClick();
        return GameManager.Get().ShowPopup<T>();
    }

    private void Visit(string key)
    {
        PlayClick();
        Links.Open(key);
    }

    private void RefreshBadges()
    {
        imgCraftNew.SetActive(Popup_Craft.HasNew(-1));
        imgEventNew.SetActive(Popup_Events_Old.HasNew(-1));
        imgMailboxNew.SetActive(Popup_Mailbox.HasNew(-1));
        imgProfileNew.SetActive(Popup_PlayerInfo.HasNew());
        imgTraitBadge.SetActive(Popup_Traits.HasNew());
        var (completed, total, isClaimable) = Popup_Achievements.HasNew();
        // The cast keeps the fraction, so 3 of 12 gives 0.25 and not 0; the lower limit of 1
        // avoids dividing by zero when there are no achievements.
        sliderAchievements.Value = completed / (float)Math.Max(total, 1);
        imgAchievementBadge.SetActive(isClaimable);
    }

    private void RefreshHeader(MyPlayer player)
    {
        txtTitle.Text = player.@public.title?.GetData()?.name ?? "";
        // Without a title the text object is hidden and not just left empty.
        txtTitle.SetActive(txtTitle.Text != "");
        txtName.Text = GlobalUtility.ColorfyName(player.@public.name, player.@public.nameColor);
        txtClanName.Text = string.IsNullOrEmpty(player.@public.clanName) ? "" : $"<{player.@public.clanName}>";
        GameUtility.LayoutNametag(player.@public.nametag?.GetData(), imgNametag, 0.5f);
        txtLevel.Text = $"{player.@public.level}";
        txtEXP.Text = $"{player.@private.exp} / {player.@private.maxEXP}";
        // A maximum below 1 gives an empty bar instead of a division by zero; otherwise 50 of 200
        // fills a quarter.
        sliderEXP.Value = player.@private.maxEXP < 1 ? 0 : player.@private.exp / (float)player.@private.maxEXP;
    }

    private void RefreshSeason()
    {
        var now = WorldClient.Get().serverDateTime;
        // The latest end among the visible season frames. It is null if there are none, or none
        // has an end; null > now is false, so the panel hides and end.Value is not read.
        var end = ResourceManager
            .Get()
            .GetItemsByType(ResourceItem.Type.FRAME)
            .Where(static frame => frame.visible && frame.ContainsTag(Tag.SEASON_FRAME))
            .Max(static frame => frame.untilAt);
        panelPuzzlePass.SetActive(end > now);
        // Rounded to the nearest day, not up: 2.6 days left show as D-3, and 0.4 as D-0.
        if (end > now)
            txtPuzzlePassDay.Text = $"D-{Math.Round((end.Value - now).TotalDays)}";
    }
}
