/*
 * Lists the situations in which a player can send requests, and leads a preview into one of them.
 * All takes the usual place of each popup from Openers.For and adds sites with another past or
 * another way to open. Enter goes to the scene, runs Prepare and settles; Open is left to the
 * caller and belongs after it. The private helpers work directly on the preview's server, through
 * messages it pushes, or on the client's own singletons, so a step that reads the client after a
 * change on the server needs settling in between.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.Services;
using Hubbub.LocalServer.Handlers;
using Hubbub.LocalServer.Tables;
using network;

namespace Hubbub.Workshop;

/// <summary>Where a player can ask a server for something, and how to get there.</summary>
/// <param name="Popup">The screen that is open; none for the scene itself.</param>
/// <param name="Scene">Where the player is.</param>
/// <param name="Prepare">Brings about what has happened before.</param>
/// <param name="Open">For a popup that does not open in its usual way; without a popup, what the player does in the scene.</param>
public sealed record RequestSite(
    string? Popup,
    string Scene,
    RoomChoice Room = default,
    Action<Preview>? Prepare = null,
    Action<Preview>? Open = null
)
{
    /// <summary>What is typed into each empty field.</summary>
    public const string TypedWord = "Melon";

    /// <summary>Every popup as it usually opens, and who else a player may be or meet.</summary>
    public static IReadOnlyList<RequestSite> All { get; } =
    [
        .. Screens
            .Popups.Keys.Where(static name => Screens.ClassOf(name) != null && name is not (nameof(Popup_Loading) or nameof(Popup_Drawing)))
            .Order()
            .Select(static name => new RequestSite(name, Openers.For(name).Scene, new RoomChoice(Openers.For(name).Mode, IsWaiting: true))),
        In<Popup_Clan>(LeaveClan),
        In<Popup_CreateClan>(LeaveClan),
        In<Popup_Ad_FreeGolds>(OfferVideos),
        In<Popup_Shop>(OfferVideos),
        In<Popup_Events>(OfferVideos),
        In<Popup_SoulExchange>(LinkWallet),
        In<Popup_Menu>(LinkWallet),
        In<Popup_PlayerInfo>(open: static preview => Popup_PlayerInfo.Open(Stranger(preview).id)),
        In<Popup_FriendMenu>(open: static preview => Meet(Stranger(preview))),
        In<Popup_FriendMenu>(open: static _ => Meet(FriendManager.Get().followers[0])),
        In<Popup_FriendMenu>(LetAFriendPlay),
        In<Popup_GlobalChats>(LetAFriendPlay, static _ => Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend)),
        In<Popup_GlobalChats>(open: InviteIntoClan),
        In<Popup_Withdrawal>(ResignAndBeCalledWhatIsTyped),
        In<Popup_Inventory_SellItem>(open: ChooseWhatToSell),
        In<Popup_ItemTooltip>(static preview => preview.Server.Player.Give(Present, 1), static _ => Popup_ItemTooltip.Show(Owned(Present))),
        In<Popup_Collection_List>(EarnATitle, static preview => preview.Show<Popup_Collection_List>().tab.selected = Weekly),
        In<Popup_Events_Old>(RentAnAvatar, ShowAvatarsOfEvent),
        new(nameof(Popup_CreateAccount), Scenes.Login, Prepare: ComeAsANewcomer),
        new(Popup: null, Scenes.Lobby),
        new(Popup: null, Scenes.Lobby, Prepare: LeaveClan),
        new(Popup: null, Scenes.Rooms),
        new(Popup: null, Scenes.Rooms, Prepare: OfferVideos),
        new(Popup: null, Scenes.Rooms, Open: static _ => TurnShopTo(Tab_Shop.TAB_HUMAN)),
        new(Popup: null, Scenes.Rooms, Open: static _ => TurnShopTo(Tab_Shop.TAB_CURRENCY)),
        new(Popup: null, Scenes.Rooms, Prepare: WinABonus, Open: static _ => TurnShopTo(Tab_Shop.TAB_SPAWN)),
        new(nameof(Popup_Inventory), Scenes.Game, new RoomChoice(RoomMode.ZOMBIE_INFECTION), FillPockets),
        new(nameof(Popup_LevelUp), Scenes.Game, new RoomChoice(RoomMode.PVE_01_1), OfferVideos),
        new(nameof(Popup_Pause), Scenes.Game, new RoomChoice(RoomMode.PVE_01_1), Open: static _ =>
            Scene_Game.Get()!.OnClickToPauseButton()
        ),
        new(nameof(Popup_Dead), Scenes.Game, new RoomChoice(RoomMode.STORY1)),
        new(Popup: null, Scenes.Game, new RoomChoice(RoomMode.STORY1), Fall),
        new(Popup: null, Scenes.Game, new RoomChoice(RoomMode.CLAN_HOME)),
        new(Popup: null, Scenes.Game, new RoomChoice(RoomMode.CLAN_HOME), Open: static _ => LookForTheClan()),
        new(Popup: null, Scenes.Game, new RoomChoice(RoomMode.CLAN_HOME), Open: RingTheBell),
        new(Popup: null, Scenes.Game, new RoomChoice(RoomMode.CUSTOM), Open: static _ => LayATile()),
        new(Popup: null, Scenes.Game, new RoomChoice(RoomMode.PVE_01_1), Open: TurnIntoAZombie),
    ];

    /// <summary>Leads the player there. The popup is not open yet.</summary>
    public void Enter(Preview preview)
    {
        if (Popup != null)
            preview.EnterFor(Popup, Scene, Room);
        else
            preview.Enter(Scene, Room);
        // Prepare comes after the entry, because helpers such as Fall need the player's unit to
        // exist. Settling last lets what they began take effect before Open runs.
        Prepare?.Invoke(preview);
        preview.Settle();
    }

    /// <summary>Rows of the item table, and the week's task that brings a title.</summary>
    private const int Present = 7810,
        Sandwich = 3301,
        Hat = 51006,
        TaskForTitle = 204;

    private const int Weekly = 2,
        Coral = 17;

    /// <summary>
    /// Takes the lobby without asking Openers, so a popup that belongs over a match must be listed
    /// with its scene and room instead.
    /// </summary>
    private static RequestSite In<T>(Action<Preview>? prepare = null, Action<Preview>? open = null) =>
        new(typeof(T).Name, Scenes.Lobby, Prepare: prepare, Open: open);

    private static void LeaveClan(Preview preview) => Clans.Retire(preview.Server.Server, preview.Server.Player);

    private static void OfferVideos(Preview preview) => Videos.Offer();

    private static void LinkWallet(Preview preview)
    {
        OutsideServices.Wallet = new Wallet { Address = "0x00f5b1c0" };
        OutsideServices.Accounts[LoginType.GOOGLE_PLAY] = new Accounts("somebody");
    }

    /// <summary>
    /// The unit is marked dead before the message is pushed, as the popup of the dead closes at
    /// once over a living player.
    /// </summary>
    private static void Fall(Preview preview)
    {
        MyPlayerUnit.Get()!.tunit.dead = true;
        preview.Server.Push(new ShowUnitDead { canRespawn = true, cnt = 1 });
    }

    /// <summary>
    /// Picks the client's first friend but moves that player on the server, into the first town
    /// room that matches. The server must know the friend and such a room must exist, or this
    /// throws.
    /// </summary>
    private static void LetAFriendPlay(Preview preview)
    {
        var friend = preview.Server.Server.Players.Find(FriendManager.Get().friends[0].id)!;
        friend.Public.allowFollows = true;
        preview.Server.Server.Hall.Rooms.First(static room => room.Record is { mode: RoomMode.TOWN, secret: "" }).Enter(friend.Card);
    }

    private static void InviteIntoClan(Preview preview)
    {
        var clan = preview.Show<Popup_Clan>();
        // Scene_Clan_Home is looked up among the popup's children, so the popup gets time to build
        // them first.
        preview.Settle();
        clan.GameObject.GetComponentInChildren<Scene_Clan_Home>()!.OnClickToInviteClan();
    }

    /// <summary>The player leaves the clan, which a leader cannot, and has the name that is typed into each field.</summary>
    private static void ResignAndBeCalledWhatIsTyped(Preview preview)
    {
        LeaveClan(preview);
        preview.Server.Player.Public.name = TypedWord;
        preview.Server.Player.Changed();
    }

    private static void ChooseWhatToSell(Preview preview)
    {
        Openers.For(nameof(Popup_Inventory_SellItem)).Open(preview);
        preview.Settle();
        GameManager.Get().GetPopup<Popup_Inventory_SellItem>()!.OnClickToCardItem(Owned(Hat));
    }

    private static void EarnATitle(Preview preview)
    {
        // Counts 30 for every action, so nothing here depends on which one the task asks for. This
        // must come before the request, which claims the reward at once.
        foreach (var action in Enum.GetValues<AchievementAction>())
            Achievements.Count(preview.Server.Player, action, 30);
        WorldClient.Get().SendPacket(new GetAchievementReward { achievementID = TaskForTitle });
    }

    private static void RentAnAvatar(Preview preview)
    {
        // Looks for an avatar that the client's bag does not hold yet; First throws if the player
        // has them all.
        var row = ResourceManager
            .Get()
            .items.Values.First(static row =>
                row.ContainsTag(Tag.EVENT_INFINITE_AVATAR) && !MyPlayer.Get()!.bag.Any(item => item.dataID == row.id)
            );
        // untilAt gets the largest uint, the latest end it can hold, and both fields are set
        // before Changed is given the entry.
        var avatar = preview.Server.Player.Give(row.id, 1);
        (avatar.untilAt, avatar.param1) = (uint.MaxValue, row.eventInfiniteAvatarDays);
        preview.Server.Player.Changed(avatar);
    }

    private static void ShowAvatarsOfEvent(Preview preview)
    {
        var events = preview.Show<Popup_Events_Old>();
        preview.Settle();
        events.tabBar.selected = Popup_Events_Old.TAB_EVENT_INIFNITE_AVATARS;
    }

    private static void WinABonus(Preview preview)
    {
        var season = ResourceManager.Get().items.Values.First(static row => row.visible && row.ContainsTag(Tag.TAB_SHOP_SPAWN));
        var progress = preview.Server.Player.Give(season.id, 1);
        // Set on the entry that Give handed back, and before Changed is called with it, so that
        // what is passed on holds the new value.
        progress.param2 = 1;
        preview.Server.Player.Changed(progress);
    }

    private static void ComeAsANewcomer(Preview preview)
    {
        // The login type is stored before the scene is entered, so that it is there on the way in.
        // The wait below ends with the popup present, so this site has it before Open.
        Preferences.Set(Constants.Key.LOGIN_TYPE, (int)LoginType.GUEST);
        GameManager.Get().scene!.GoScene(Scenes.Login, forced: true);
        preview.Test.StepUntil(() => preview.Host.Objects.FindFirst<Popup_CreateAccount>() != null, "a name was asked for");
    }

    /// <summary>
    /// The lobby turns to its shop before the shop's own bar is set. The sites that use this are in
    /// Scenes.Rooms, so Scene_Lobby.instance has to exist there as well.
    /// </summary>
    private static void TurnShopTo(int tab)
    {
        Scene_Lobby.instance!.tabBar.selected = Scene_Lobby.TAB_SHOP;
        Scene_Lobby.instance.GameObject.GetComponentInChildren<Tab_Shop>()!.tabBar.selected = tab;
    }

    private static void FillPockets(Preview preview) => preview.Server.GiveGameItem(Sandwich);

    /// <summary>
    /// Clears only the client's copy of the clan. Unlike with LeaveClan, the membership on the
    /// server is not touched.
    /// </summary>
    private static void LookForTheClan()
    {
        MyPlayer.Get()!.tclan = null; // as for somebody who has just come
        Scene_Game.Get()!.panelTimer.Begin(Hubbub.Game.Matches.Room.Get()!);
    }

    private static void RingTheBell(Preview preview)
    {
        var bell = preview.Host.Objects.FindFirst<TouchObjectLoadingHitMark>()!;
        bell.Reset();
        preview.Wait(1); // it does not ask at every touch
        bell.OnHit(new DamagePackage { unit = MyPlayerUnit.Get()! });
    }

    /// <summary>
    /// With sendPacket the change is also sent to the server and does not stay in the client's
    /// terrain alone.
    /// </summary>
    private static void LayATile() =>
        Scene_Game.Get()!.terrain.PutBlock(new TGameMapTile { tileID = Coral }, new Vector3i(5, 5, 5), sendPacket: true);

    private static void TurnIntoAZombie(Preview preview)
    {
        // The gauge is filled before the key is pressed, or the press would find it short.
        MyPlayerUnit.Get()!.SetZombieGauge(MyPlayerUnit.MAX_ZOMBIE_GAUGE);
        preview.Test.Press(Key.Z);
    }

    /// <summary>
    /// Reads the client's bag and throws if the row is missing. For the tooltip, Prepare gives row
    /// 7810 on the server, Enter settles, and only then is this called.
    /// </summary>
    private static TItem Owned(int dataID) => MyPlayer.Get()!.bag.First(item => item.dataID == dataID);

    /// <summary>
    /// Holds the server's bots against the client's list of friends and takes the first who is not
    /// on it; there must be one.
    /// </summary>
    private static TPlayer Stranger(Preview preview) =>
        preview.Server.Server.Players.Bots.Find(static bot => !FriendManager.Get().IsFriend(bot.ID))!.Data;

    private static void Meet(TPlayer player) => Popup_FriendMenu.Show(player, null, null, btChatEnabled: true, null);
}
