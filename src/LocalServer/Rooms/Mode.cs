using System.Collections.Frozen;

namespace Hubbub.LocalServer.Rooms;

/// <summary>What the rooms of a mode are like.</summary>
/// <param name="Maps">Rows of the clients' map table. Rooms take them in turn.</param>
internal sealed record Mode(int ID, int MaxPlayers, params int[] Maps)
{
    public const int Town = 8,
        ClanHome = 10,
        JumpCourse = 16,
        HideAndSeek = 20,
        Custom = 10000;

    private static readonly FrozenDictionary<int, Mode> Known = new Mode[]
    {
        new(1, 16, 1, 3),
        new(6, 16, 6),
        new(7, 16, 7),
        new(Town, 30, 8),
        new(9, 12, 9),
        new(ClanHome, 20, 10),
        new(11, 16, 11),
        new(12, 20, 12, 13),
        new(14, 20, 14),
        new(15, 20, 15),
        new(JumpCourse, 20, 16),
        new(HideAndSeek, 12, 20),
        new(10001, 1, 10001),
        new(Custom, 8, 10000),
    }.ToFrozenDictionary(mode => mode.ID);

    public static Mode? Find(int id) =>
        id switch
        {
            // Stages in PvE and stories: a map of their own for each
            (> 500 and <= 510) or (> 600 and <= 610) or (> 1000 and <= 1003) or (> 2000 and <= 2003) => new Mode(id, 4, id),
            _ => Known.GetValueOrDefault(id),
        };
}
