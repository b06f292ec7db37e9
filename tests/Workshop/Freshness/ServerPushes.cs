using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.LocalServer;
using Hubbub.LocalServer.Handlers;
using Hubbub.LocalServer.Players;
using Hubbub.LocalServer.Social;
using Hubbub.LocalServer.Tables;
using network;

namespace Hubbub.Workshop;

/// <summary>What may happen to a player while a screen is open, without a click.</summary>
public static class ServerPushes
{
    public const string NewFriend = "a new friend";

    /// <summary>How long a client has to be signed in: a connection that is lost sooner is not opened again.</summary>
    public const float SecondsToTrustASignIn = 6;

    private const int Fortune = 1_000_000;
    private const string Language = "another language",
        Rent = "the end of a rent";

    private static readonly int[] Goods = [51004, 53002, 3301, 61001, 61003, 6005, 64001, 32005, 82000];

    public static IReadOnlyDictionary<string, Action<Preview>> All { get; } =
        new Dictionary<string, Action<Preview>>
        {
            ["all money goes"] = static preview => ChangeMoney(preview.Server.Player, -Fortune),
            ["money comes"] = static preview => ChangeMoney(preview.Server.Player, Fortune),
            ["things come"] = static preview => Array.ForEach(Goods, thing => preview.Server.Player.Give(thing, 2)),
            ["things go"] = static preview => TakeThings(preview.Server.Player),
            ["a level"] = static preview => preview.Server.Player.Learn(2_000),
            ["tasks done"] = static preview => DoTasks(preview.Server.Player),
            ["a letter"] = static preview => WriteLetter(preview.Server.Server, preview.Server.Player),
            ["an entry in the guestbook"] = static preview =>
                Profiles.Sign(preview.Server.Server, preview.Server.Player, preview.Server.Server.Players.Bots[0], "What a pond!"),
            ["a line from a friend"] = static preview => WriteLine(preview.Server.Server, preview.Server.Player),
            ["a friend less"] = static preview => PartFromAFriend(preview.Server.Server, preview.Server.Player),
            [NewFriend] = static preview => MakeAFriend(preview.Server.Server, preview.Server.Player),
            ["somebody asks"] = static preview => HearAStranger(preview.Server.Server, preview.Server.Player),
            ["a gift to the clan"] = static preview => GiveToTheClan(preview.Server.Server, preview.Server.Player),
            ["goods in the clan's shop"] = static preview => StockTheClan(preview.Server.Server, preview.Server.Player),
            ["a member more in the clan"] = static preview => LetIntoTheClan(preview.Server.Server, preview.Server.Player),
            ["a member less in the clan"] = static preview => LeaveTheClan(preview.Server.Server, preview.Server.Player),
            ["somebody asks to join the clan"] = static preview => AskToJoinTheClan(preview.Server.Server, preview.Server.Player),
            ["the clan has another head"] = static preview => HandTheClanOver(preview.Server.Server, preview.Server.Player),
            [Rent] = EndRent,
            ["a new day"] = static preview => BeginDay(preview),
            [Language] = ChangeLanguage,
        };

    /// <summary>Events after which something that the player has chosen may be gone.</summary>
    public static IReadOnlySet<string> Losses { get; } = new HashSet<string> { "things go", "a friend less" };

    /// <summary>No event, for a look at what has happened already.</summary>
    public static IReadOnlyDictionary<string, Action<Preview>> Nothing { get; } =
        new Dictionary<string, Action<Preview>> { ["in the end"] = static _ => { } };

    /// <summary>
    /// All events on one day, in the end in a window that was turned. That takes far less time, but a screen that follows any of them seems
    /// to follow the right ones.
    /// </summary>
    public static IReadOnlyDictionary<string, Action<Preview>> AtOnce { get; } =
        new Dictionary<string, Action<Preview>>
        {
            ["all at once"] = static preview =>
            {
                foreach (var (name, happen) in All)
                    if (name != Language) // after which everything is drawn anew
                        happen(preview);
                if (!IsMenuOpen(preview))
                    TurnWindow(preview);
            },
        };

    public static IReadOnlyDictionary<string, Action<Preview>> AnotherLanguage { get; } =
        new Dictionary<string, Action<Preview>> { [Language] = ChangeLanguage };

    /// <summary>
    /// What the world server alone does at once, and so goes on beside a match that stands still, whether the player hears of it or not.
    /// </summary>
    public static IEnumerable<Action<Preview>> OfTheAccount =>
        All.Where(static each => each.Key is not (Language or Rent)).Select(static each => each.Value);

    /// <summary>
    /// All events while the world server is lost. A match goes on without it; in a lobby the player would have to sign in anew.
    /// </summary>
    public static IReadOnlyDictionary<string, Action<Preview>> WhileAway { get; } =
        new Dictionary<string, Action<Preview>>
        {
            ["the world server lost while all that happened"] = static preview =>
            {
                preview.IsTimeStopped = false;
                preview.Test.StepSeconds(SecondsToTrustASignIn);
                preview.IsTimeStopped = true;
                preview.Server.Network.Break(PreparedServer.WorldPort);
                foreach (var happen in OfTheAccount)
                    happen(preview);
                preview.Test.Step();
                preview.Test.StepUntil(static () => WorldClient.Get().signedIn, "the world server was back");
            },
        };

    /// <summary>What may happen to the window. After that things have to be in their places, too.</summary>
    public static IReadOnlyDictionary<string, Action<Preview>> OfTheWindow { get; } =
        new Dictionary<string, Action<Preview>>
        {
            ["the window turned"] = TurnWindow,
            ["the window turned and back"] = static preview =>
            {
                TurnWindow(preview);
                preview.Test.Step(3);
                TurnWindow(preview);
            },
            ["a shorter window"] = static preview => StretchWindow(preview, 0.75f),
            ["a longer window"] = static preview => StretchWindow(preview, 1.5f),
        };

    /// <summary>The changes of the window and the language in one, which is quicker for a match.</summary>
    public static IReadOnlyDictionary<string, Action<Preview>> InAMatch { get; } =
        new Dictionary<string, Action<Preview>>
        {
            ["another language and a turned window"] = static preview =>
            {
                ChangeLanguage(preview);
                TurnWindow(preview);
            },
        };

    /// <summary>The next match, in which nothing of the last one may show.</summary>
    public static IReadOnlyDictionary<string, Action<Preview>> AnotherMatch { get; } =
        new Dictionary<string, Action<Preview>>
        {
            ["the next match"] = static preview =>
            {
                preview.IsTimeStopped = false;
                TwinMatch.BeginNextMatch(preview);
                preview.IsTimeStopped = true;
            },
        };

    public static void TurnWindow(Preview preview) => preview.WindowSize = new Size(preview.WindowSize.Height, preview.WindowSize.Width);

    private static void StretchWindow(Preview preview, float by)
    {
        var (width, height) = (preview.WindowSize.Width, preview.WindowSize.Height);
        preview.WindowSize = width > height ? new Size((int)(width * by), height) : new Size(width, (int)(height * by));
    }

    /// <summary>A menu at the pointer is open. It closes with the turn, and nothing would be left to compare.</summary>
    private static bool IsMenuOpen(Preview preview) =>
        preview
            .Host.Objects.FindAll<Component>()
            .Exists(static part => part is Popup_FriendMenu or Popup_ClanPlayerMenu or Popup_ItemTooltip);

    /// <summary>
    /// Changes all that the player can pay with. What the player's record does not hold comes last, so that nobody hears of it by way of
    /// the record.
    /// </summary>
    private static void ChangeMoney(Player player, int amount)
    {
        foreach (
            var currency in (CurrencyType[])[CurrencyType.GOLD, CurrencyType.TRAIT_POINT, CurrencyType.STORY_POINT, CurrencyType.RED_SOUL]
        )
            player.Earn(currency, Math.Max(amount, -player.Balance(currency)));
    }

    private static void TakeThings(Player player)
    {
        foreach (var kind in player.Bag.Where(static item => item.count > 0).GroupBy(static item => Item.Find(item.dataID)?.Kind).ToArray())
            if (kind.Last() is var last && !Wardrobe.IsWorn(player, last))
                player.Take(last);
    }

    private static void DoTasks(Player player)
    {
        foreach (var action in Enum.GetValues<AchievementAction>())
            Achievements.Count(player, action, 5);
    }

    private static void WriteLetter(Server server, Player player) =>
        server.Post.Send(player, "Mina", "The melon is back. It asks for you.", ItemIDs.COIN, 300, server.Now);

    private static void WriteLine(Server server, Player player)
    {
        if (server.Players.Bots.Find(bot => server.SocialStore.AreFriends(player.ID, bot.ID)) is { } friend)
            Chats.Say(server, server.SocialStore.Open(TChat.Type.Direct, player.ID, friend.ID), friend, "Melons?");
    }

    private static void PartFromAFriend(Server server, Player player)
    {
        var friends = server.Players.Bots.FindAll(bot => server.SocialStore.AreFriends(player.ID, bot.ID));
        if (friends.Count < 2) // screens are opened for the first one
            return;
        var friend = friends[^1];
        server.SocialStore.CircleOf(player.ID).Asked.Remove(friend.ID);
        server.SocialStore.CircleOf(friend.ID).Asked.Remove(player.ID);
        player.World?.Send(new DataChanged { friend = true, friendRemove = true });
    }

    /// <summary>Makes a friend of the last of the bots, so that the first friend stays the first.</summary>
    private static void MakeAFriend(Server server, Player player)
    {
        if (server.Players.Bots.FindLast(bot => !server.SocialStore.AreFriends(player.ID, bot.ID)) is not { } friend)
            return;
        server.SocialStore.CircleOf(player.ID).Asked.Add(friend.ID);
        server.SocialStore.CircleOf(friend.ID).Asked.Add(player.ID);
        server.SocialStore.CircleOf(player.ID).Unread.Add(friend.ID);
        player.World?.Send(new DataChanged { friend = true });
    }

    private static void HearAStranger(Server server, Player player)
    {
        if (server.Players.Bots.FindLast(bot => !server.SocialStore.CircleOf(bot.ID).Asked.Contains(player.ID)) is not { } stranger)
            return;
        server.SocialStore.CircleOf(stranger.ID).Asked.Add(player.ID);
        server.SocialStore.CircleOf(player.ID).Unread.Add(stranger.ID);
        player.World?.Send(new DataChanged { friend = true });
    }

    private static void GiveToTheClan(Server server, Player player)
    {
        if (server.SocialStore.ClanOf(player.ID) is not { } clan)
            return;
        clan.Add(new Clan.Gift("Mina", 500, 0, server.Now));
        clan.Money += 500;
        player.World?.Send(clan.ToHistory());
    }

    private static void StockTheClan(Server server, Player player)
    {
        if (
            server.SocialStore.ClanOf(player.ID) is not { } clan
            || Item.Rows.FirstOrDefault(row => row.ClanRent.Money > 0 && !clan.Shop.ContainsKey(row.ID)) is not { } goods
        )
            return;
        clan.Money += goods.ClanRent.Money;
        ClanShop.Rent(server, clan, server.Players.Find(clan.Members.MaxBy(static member => member.Role)!.ID)!, goods);
    }

    private static void LetIntoTheClan(Server server, Player player)
    {
        if (server.SocialStore.ClanOf(player.ID) is { } clan && server.Players.Bots.Find(bot => !IsInAClan(server, bot)) is { } newcomer)
            Clans.Belong(server, newcomer, clan);
    }

    /// <summary>Takes the last member out of the clan, so that the first stays the one for whom screens are opened.</summary>
    private static void LeaveTheClan(Server server, Player player)
    {
        if (server.SocialStore.ClanOf(player.ID) is { Members: { Count: > 3 } members })
            Clans.Retire(server, server.Players.Find(members[^1].ID)!);
    }

    private static void AskToJoinTheClan(Server server, Player player)
    {
        if (
            server.SocialStore.ClanOf(player.ID) is { } clan
            && server.Players.Bots.FindLast(bot => !IsInAClan(server, bot)) is { } newcomer
        )
            Clans.Apply(server, clan, newcomer);
    }

    private static bool IsInAClan(Server server, Player player) => server.SocialStore.ClanOf(player.ID) != null;

    private static void HandTheClanOver(Server server, Player player)
    {
        if (
            server.SocialStore.ClanOf(player.ID) is not { Members.Count: > 1 } clan
            || clan.Find(player.ID) is not { Role: ClanRole.MASTER } master
        )
            return;
        var heir = clan.Members.First(member => member != master);
        (master.Role, heir.Role) = (ClanRole.NORMAL, ClanRole.MASTER);
        Clans.ShowMembership(server, player);
        Clans.Crown(server, clan, heir);
    }

    /// <summary>Lets the rent of something run out: the last thing that is not worn.</summary>
    private static void EndRent(Preview preview)
    {
        const int seconds = 3;
        var player = preview.Server.Player;
        if (player.Bag.FindLast(item => item.count > 0 && Wardrobe.CanWear(item) && !Wardrobe.IsWorn(player, item)) is not { } rented)
            return;
        rented.untilAt = (uint)preview.Server.Server.Now + seconds;
        player.Changed(rented);
        preview.IsTimeStopped = false;
        preview.Test.StepSeconds(2 * seconds);
        preview.IsTimeStopped = true;
    }

    /// <summary>Chooses another language where the way to the settings is open. Most screens lie over it.</summary>
    private static void ChangeLanguage(Preview preview)
    {
        Popup_ItemTooltip.HideAllItemTooltip(); // as the click on the way there does
        var isInMatch = Scene_Game.Get() != null && DialogKeys.Get().Top == null; // where Escape leads to them
        if (!isInMatch && !preview.Touchable().Exists(LeadsToSettings))
            return;
        var languages = Localizer.Languages.Select(static language => language.Name).ToList();
        GameManager.Get().SetLanguage(languages[(languages.IndexOf(Localizer.Get().GetLanguage()) + 1) % languages.Count]);
    }

    private static bool LeadsToSettings(GameObject thing) =>
        thing.GetComponentInParent<Popup_Menu>() != null
        || thing.GetComponent<Panel>()?.Icon == "gear" && thing.GetComponentInParent<Lobby_Main_Manager>() != null
        || thing.Name == "Menu";

    private static void BeginDay(Preview preview)
    {
        if (Room.Get() != null)
            return; // a match does not last that long
        preview.IsTimeStopped = false;
        PremiumService.Treat(preview.Server.Player, preview.Server.Server.UtcNow); // of which only so much comes in a day
        preview.Test.StepSeconds(1);
        var midnight = preview.Server.Server.UtcNow.Date.AddDays(1);
        preview.Server.SkipTo(midnight);
        preview.Test.Calendar.SetBack(preview.Test.Calendar.GetUtcNow().UtcDateTime - midnight);
        preview.Test.StepSeconds(4); // until the next ping
        preview.IsTimeStopped = true;
    }
}
