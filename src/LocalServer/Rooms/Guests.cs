using network;

namespace Hubbub.LocalServer.Rooms;

/// <summary>The server's own people, so that nobody plays alone.</summary>
internal sealed class Guests
{
    private static readonly int[] Avatars = [100, 101, 102, 103, 104, 106];

    public static readonly string[] Names =
    [
        "Mina", "Bao", "Otto", "Juno", "Grub", "Moss", "Mari", "Jerome", "Nilo", "Pebble", "Turnip", "Captain Sock", "Waffle", "Dizzy",
        "민아", "보리", "감자", "콩떡", "하루", "もち", "たぬき", "ハル", "そら", "ラムネ",
    ];

    private long _next = -1; // players' ids are positive

    /// <param name="others">Those who are there already: he has another name.</param>
    public TPlayer Make(IReadOnlyList<TPlayer> others)
    {
        var free = Names.Where(name => !others.Any(other => other.@public?.name == name)).ToArray();
        return new TPlayer
        {
            id = _next--, game = new TPlayerGame(), clothes = new TUnitClothes(),
            @public = new TPlayerPublic
            {
                name = Pick(free.Length > 0 ? free : Names), level = Random.Shared.Next(1, 40), avatar = new TItem { dataID = Pick(Avatars) },
            },
        };
    }

    private static T Pick<T>(T[] choices) => choices[Random.Shared.Next(choices.Length)];
}
