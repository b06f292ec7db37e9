/*
 * Makes up a signed-in player, friends, a chat and a guestbook for screens that run without a
 * server. SignIn prepares the lobby samples, then hands its player to the game as the result of a
 * login and passes the friends on. The other samples are built anew at each read through Person
 * and Line, so people are the same only by id, and a change to one copy does not reach the others.
 */
namespace Hubbub.Game.Social;

/// <summary>People and their words, for screens that somebody builds without a server.</summary>
internal static class SocialSamples
{
    /// <summary>
    /// Fixed, so that messages and entries carry the same stamp in each run; it must stay within
    /// the range of uint, to which the guestbook casts it.
    /// </summary>
    private const long Today = 1_800_000_000;

    /// <summary>Signs somebody in, so that there is a player whom the screens are about.</summary>
    public static void SignIn()
    {
        LobbySamples.Prepare();
        // Chat repeats the id 1001 for the line that Pip writes, so the two have to change
        // together.
        var me = Person(1001, "Pip", ItemIDs.AVATAR_1, 27, role: ClanRole.MASTER);
        (me.@public!.clanID, me.@public.clanName) = (7, "Tofu Club");
        me.@private = new TPlayerPrivate { gameMoney = 12_480 };
        me.privateBag = new TPlayerPrivateBag();
        // The bag has to exist before this. Each item uses one number as both its own id and its
        // data id, so a number listed twice would give two items with one id.
        foreach (var owned in (int[])[4601, 65001, 65003, ItemIDs.CLAN_POINT])
            me.privateBag.items.Add(
                new TItem
                {
                    id = owned,
                    dataID = owned,
                    count = 90,
                }
            );
        GameManager.Get().HandleLoginResult(new LoginResult { player = me });
        FriendManager.Get().Take(Friends);
    }

    public static TPlayer Mina => Person(2, "민아", 102, 19, "놀랄 준비 됐어요. 언제나요!");
    public static IEnumerable<TPlayer> People =>
        [Person(1, "Bao", 101, 12), Mina, Person(3, "Grub", 2001, 7), Person(4, "Otto", 103, 23, isOnline: false)];

    public static GetFriends.Result Friends
    {
        get
        {
            var result = new GetFriends.Result();
            result.friends.AddRange(People);
            result.followers.Add(Person(5, "ジュノ", 104, 31));
            result.followings.Add(Person(6, "Waffle", 106, 3, isOnline: false));
            return result;
        }
    }

    public static ChatManager.Chat Chat
    {
        get
        {
            var chat = new ChatManager.Chat(
                new TChat
                {
                    id = 1,
                    type = TChat.Type.Edge,
                    edgeServerID = 1,
                }
            );
            chat.UpdateMessages([
                Line(1, null, "A new day on the square. The pigeons are up already."),
                Line(2, Mina, "멜론 조심해! 굴러온다!!"),
                Line(
                    3,
                    Person(1, "Bao", 101, 12),
                    "Fresh bread in five minutes! Whoever comes first gets the crust, whoever comes last gets the story about the crust."
                ),
                Line(4, Person(1001, "Pip", 100, 27), "I am coming! Is there butter?"),
                Line(5, Person(3, "Grub", 2001, 7), "brains?"),
            ]);
            return chat;
        }
    }

    public static List<TGuestbook> Guestbook =>
        [
            new TGuestbook
            {
                id = 1,
                player = Person(1, "Bao", 101, 12),
                text = "You forgot your umbrella in my bakery. It is a baguette now.",
                createdAt = (uint)Today,
            },
            new TGuestbook
            {
                id = 2,
                player = Person(4, "Otto", 103, 23),
                text = "Best hiding place ever!",
                createdAt = (uint)Today,
                reply = new TGuestbook { text = "Thank you. I am still in it." },
            },
        ];

    /// <summary>
    /// Without a writer, as in the first line of the chat, the sender is 0 and has no name.
    /// </summary>
    private static TChatMessage Line(long id, TPlayer? writer, string text) =>
        new()
        {
            id = id,
            senderID = writer?.id ?? 0,
            senderName = writer?.@public?.name,
            text = text,
            createdAt = Today,
        };

    /// <summary>
    /// Derives the numbers from the level: level 12 gives 480 experience above the base of that
    /// level, 6000 donated and 120 contributed. It reads GameData, which therefore has to be
    /// available first.
    /// </summary>
    public static TPlayer Person(
        long id,
        string name,
        int costume,
        int level,
        string introduction = "",
        bool isOnline = true,
        int role = 0
    ) =>
        new()
        {
            id = id,
            details = new TPlayerDetails { introduction = introduction, exp = (int)GameData.Get().GetBaseEXP(level) + 40 * level },
            clothes = new TUnitClothes(),
            clan = new TPlayerClan
            {
                role = role,
                donate = 500 * level,
                contribution = 10 * level,
            },
            @public = new TPlayerPublic
            {
                name = name,
                level = level,
                online = isOnline,
                avatar = new TItem { dataID = costume },
            },
        };
}
