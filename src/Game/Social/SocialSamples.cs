using Hubbub.Game.Core;
using network;

namespace Hubbub.Game.Social;

/// <summary>People and their words, for screens that somebody builds without a server.</summary>
internal static class SocialSamples
{
    private const long Today = 1_800_000_000;

    public static TPlayer Mina => Person(2, "민아", 102, 19, "놀랄 준비 됐어요. 언제나요!");
    public static IEnumerable<TPlayer> People => [Person(1, "Bao", 101, 12), Mina, Person(3, "Grub", 2001, 7), Person(4, "Otto", 103, 23, isOnline: false)];

    public static List<TGuestbook> Guestbook =>
    [
        new TGuestbook { id = 1, player = Person(1, "Bao", 101, 12), text = "You forgot your umbrella in my bakery. It is a baguette now.", createdAt = (uint)Today },
        new TGuestbook
        {
            id = 2, player = Person(4, "Otto", 103, 23), text = "Best hiding place ever!", createdAt = (uint)Today,
            reply = new TGuestbook { text = "Thank you. I am still in it." },
        },
    ];

    public static TPlayer Person(long id, string name, int costume, int level, string introduction = "", bool isOnline = true, int role = 0) => new()
    {
        id = id, details = new TPlayerDetails { introduction = introduction }, clothes = new TUnitClothes(),
        clan = new TPlayerClan { role = role, donate = 500 * (int)id, contribution = 10 * (int)id },
        @public = new TPlayerPublic { name = name, level = level, online = isOnline, avatar = new TItem { dataID = costume } },
    };
}
