/*
 * Builds the messages for the protocol race, from a single small move to a map of 200,000 tiles.
 * Each call creates a new object from fixed values, and the map draws from a seeded generator, so
 * content and size stay the same between runs. Update and Login get their depth from the helpers
 * Unit, Player and Item, while the map's bulk is one long list.
 */
using network;

namespace Hubbub.Bench;

/// <summary>Messages filled like those of a real match.</summary>
internal static class Samples
{
    /// <summary>
    /// The direction has length 1, as 0.36 + 0.64 = 1. The id and position are those of the unit in
    /// Update.
    /// </summary>
    public static UnitMove Move() =>
        new()
        {
            unitID = 81234,
            state = 9,
            posX = 12.5f,
            posY = 1.25f,
            posZ = -40.75f,
            timestamp = 1_790_000_000.125,
            velX = 3.5f,
            velZ = -1.5f,
            dirX = 0.6f,
            dirZ = -0.8f,
        };

    public static UnitAttacked Hit() =>
        new()
        {
            attackerID = 81234,
            targetID = 81240,
            dataSkillID = 10021,
            damage = 37,
            critical = true,
        };

    /// <summary>
    /// Carries the whole unit with clothes and buffs, so it is much larger than a move of the same
    /// unit.
    /// </summary>
    public static UnitUpdated Update() => new() { unit = Unit(), fixPosition = true };

    /// <summary>
    /// The bulk comes from repeated records: 300 achievements, 5 currencies and the 400 items in
    /// the player's bag.
    /// </summary>
    public static LoginResult Login()
    {
        var result = new LoginResult
        {
            snsID = "guest-5f2c9d1e7a",
            didSignup = true,
            player = Player(),
            edgeServers =
            {
                new()
                {
                    id = 1,
                    name = "Channel 1",
                    host = ":20011",
                },
            },
        };
        // One in three gets state 101, which makes 100 of the 300. The last entry has id 1299 and
        // param1 2,093.
        for (int i = 0; i < 300; i++)
            result.achievements.Add(
                new()
                {
                    id = 1000 + i,
                    state = i % 3 == 0 ? 101 : 0,
                    param1 = i * 7,
                }
            );
        for (int i = 1; i <= 5; i++)
            result.currencies.Add(new() { type = i, amount = i * 12_345 });
        return result;
    }

    public static TGameMap Map()
    {
        // The seed fixes the tiles, and so does the order of the draws: one more or one fewer call
        // to Next changes the tiles after it.
        var random = new Random(1);
        var map = new TGameMap
        {
            name = "Harbour",
            sizeX = 100,
            sizeY = 20,
            sizeZ = 100,
        };
        // The count has to agree with the sizes above: 100 x 20 x 100 = 200,000.
        for (int i = 0; i < 200_000; i++)
        {
            // Ground below, air with some blocks above.
            bool solid = i < 60_000 || random.Next(10) == 0;
            // The upper bounds are exclusive, so ids run from 1 to 399 and directions from 0 to 3.
            // About 14,000 of the 140,000 tiles after the ground are solid; the others are records
            // with nothing set.
            map.tiles.Add(solid ? new() { tileID = (uint)random.Next(1, 400), direction = random.Next(4) } : new());
        }
        return map;
    }

    /// <summary>
    /// The name mixes Hangul and Latin letters, so its 8 characters take 14 bytes in UTF-8 and the
    /// codecs have to deal with more than ASCII.
    /// </summary>
    private static TUnit Unit() =>
        new()
        {
            id = 81234,
            dataID = 1001,
            name = "모험가 Mina",
            nameColor = 3,
            posX = 12.5f,
            posY = 1.25f,
            posZ = -40.75f,
            dirX = 0.6f,
            dirZ = -0.8f,
            hp = 870,
            maxHP = 1000,
            moveSpeed = 1000,
            playerID = 550_123,
            teamTag = 1,
            dataNametagID = 4000,
            dataChatBalloonID = 4501,
            clothes = new()
            {
                hat = Item(1),
                weapon = Item(2),
                back = Item(3),
                avatar = Item(4),
            },
            buffs = new()
            {
                buffs =
                {
                    new()
                    {
                        dataID = 301,
                        untilAt = 1_790_000_030,
                        level = 2,
                    },
                },
            },
        };

    private static TPlayer Player()
    {
        var player = new TPlayer
        {
            id = 550_123,
            @public = new()
            {
                name = "모험가 Mina",
                level = 34,
                clanID = 77,
                clanName = "Lanterns",
                imageURL = "https://example.test/p/550123.png",
                avatar = Item(4),
            },
            @private = new()
            {
                gameMoney = 1_250_000,
                exp = 4200,
                maxEXP = 9800,
                traitMoney = 12,
            },
            privateBag = new(),
            details = new() { introduction = "Hello from the harbour.", exp = 210_000 },
        };
        for (int i = 0; i < 400; i++)
            player.privateBag.items.Add(Item(i));
        return player;
    }

    /// <summary>
    /// Different remainders of i make neighbouring items differ. For i = 7 the count is 3, the
    /// level 7, the grade 1 and the statID 7; for i = 0 the last three are 0. The ids lie beyond
    /// the range of 32 bits.
    /// </summary>
    private static TItem Item(int i) =>
        new()
        {
            id = 9_000_000_000 + i,
            dataID = 2000 + i,
            count = 1 + i % 5,
            level = i % 10,
            grade = i % 6,
            options =
            {
                new() { statID = (uint)(i % 12), value = 1.5f },
            },
        };
}
