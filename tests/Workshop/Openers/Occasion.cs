using Hubbub.LocalServer.Handlers;
using network;

namespace Hubbub.Workshop;

/// <summary>Where a player can ask a server for something, and how to get there.</summary>
/// <param name="Popup">The screen that is open; none for the scene itself.</param>
/// <param name="Scene">Where the player is.</param>
/// <param name="Prepare">What has happened before.</param>
/// <param name="Open">For a popup that does not open in its usual way.</param>
public sealed record Occasion(
    string? Popup,
    string Scene,
    RoomChoice Room = default,
    Action<Preview>? Prepare = null,
    Action<Preview>? Open = null
)
{
    /// <summary>Every popup as it usually opens, and who else a player may be or meet.</summary>
    public static IReadOnlyList<Occasion> All { get; } =
    [
        .. Screens
            .Popups.Keys.Where(static name => Screens.ClassOf(name) != null && name is not (nameof(Popup_Loading) or nameof(Popup_Drawing)))
            .Order()
            .Select(static name => new Occasion(name, Openers.For(name).Scene, new RoomChoice(Openers.For(name).Mode, IsWaiting: true))),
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
        new(Popup: null, Scenes.Lobby),
        new(Popup: null, Scenes.Rooms),
        new(Popup: null, Scenes.Rooms, Prepare: OfferVideos),
        new(nameof(Popup_LevelUp), Scenes.Game, new RoomChoice(RoomMode.PVE_01_1), OfferVideos),
        new(nameof(Popup_Pause), Scenes.Game, new RoomChoice(RoomMode.PVE_01_1)),
        new(nameof(Popup_Dead), Scenes.Game, new RoomChoice(RoomMode.STORY1)),
        new(Popup: null, Scenes.Game, new RoomChoice(RoomMode.STORY1), Fall),
        new(Popup: null, Scenes.Game, new RoomChoice(RoomMode.CLAN_HOME)),
    ];

    private static Occasion In<T>(Action<Preview>? prepare = null, Action<Preview>? open = null) =>
        new(typeof(T).Name, Scenes.Lobby, Prepare: prepare, Open: open);

    private static void LeaveClan(Preview preview) => Clans.Retire(preview.Server.Server, preview.Server.Player);

    private static void OfferVideos(Preview preview) => Videos.Offer();

    private static void LinkWallet(Preview preview)
    {
        OutsideServices.Wallet = new Wallet { Address = "0x00f5b1c0" };
        OutsideServices.Accounts[LoginType.GOOGLE_PLAY] = new Accounts("somebody");
    }

    private static void Fall(Preview preview)
    {
        MyPlayerUnit.Get()!.tunit.dead = true;
        preview.Server.Push(new ShowUnitDead { canRespawn = true, cnt = 1 });
    }

    private static TPlayer Stranger(Preview preview) =>
        preview.Server.Server.Players.Bots.Find(static bot => !FriendManager.Get().IsFriend(bot.ID))!.Data;

    private static void Meet(TPlayer player) => Popup_FriendMenu.Show(player, null, null, btChatEnabled: true, null);
}
