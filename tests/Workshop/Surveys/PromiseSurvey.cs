/*
 * Plays short matches on a server of its own and compares what the player can do in them, to learn
 * which item stats change nothing. FindIdleStats measures a player without extras first, then one
 * more player for each stat, dressed by Wear, and reports the stats whose numbers all come out the
 * same. Measure and DamageWith differ only in what they look at; both leave the setting up to
 * Play. The comparison is exact, so it holds only as long as two runs with equal equipment draw
 * the same chances.
 */
using Hubbub.LocalServer;
using Hubbub.LocalServer.Matches;
using Hubbub.LocalServer.Players;
using Hubbub.LocalServer.Rooms;
using Hubbub.LocalServer.Tables;
using Hubbub.Testing;
using network;
using Match = Hubbub.LocalServer.Matches.Match;

namespace Hubbub.Workshop;

/// <summary>Whether what players own for its effect in a match has one.</summary>
public static class PromiseSurvey
{
    private const int Blows = 2000,
        Hat = 51001,
        Monster = 301;

    /// <summary>Stats that are up to clients, everywhere or in the kitchen; and nobody turns into a zombie in a story.</summary>
    private static readonly (StatKind Stat, int Mode)[] Elsewhere =
    [
        (StatKind.STONE_BIGGER_PERCENT, RoomMode.PVE_01_2),
        (StatKind.STONE_BIGGER_PERCENT, RoomMode.STORY1),
        (StatKind.DEC_ATTACK_COOL_PERCENT, RoomMode.PVE_01_2),
        (StatKind.DEC_SKILL_COOL_PERCENT, RoomMode.PVE_01_2),
        (StatKind.DEC_CHANGE_COOL_PERCENT, RoomMode.STORY1),
    ];

    /// <summary>The stats of the item table that change nothing in that mode, with the least value that a row gives.</summary>
    public static IEnumerable<string> FindIdleStats(int mode)
    {
        // The player without extras. It is measured once per call, and in the same mode, because
        // the numbers of two modes could not be compared.
        var usual = Measure(mode, static _ => { });
        foreach (var stats in Item.Rows.SelectMany(static row => row.Stats).GroupBy(static stat => Enum.Parse<StatKind>(stat.Name)))
        {
            // The weakest value has to show by itself: of 3, 5 and 10 only 3 is tried.
            var least = stats.Min(static stat => stat.Value);
            // The exceptions are looked up first, so that no match is played for them.
            if (!Elsewhere.Contains((stats.Key, mode)) && Measure(mode, player => Wear(player, stats.Key, least)).SequenceEqual(usual))
                yield return $"{stats.Key} {least}";
        }
    }

    /// <summary>What a blow does with that weapon.</summary>
    public static int DamageWith(int weapon, int mode, int level = 1) =>
        Play(
            mode,
            player =>
            {
                var item = player.Give(weapon, 1);
                item.level = level;
                Wardrobe.PutOn(player, item);
            },
            static (match, me, foe) => match.Rules.DamageOf(me, foe, 0)
        );

    /// <summary>
    /// The usual player wears no hat, so the hat's own row must not touch the measured numbers.
    /// Otherwise no stat would ever seem idle.
    /// </summary>
    private static void Wear(Player player, StatKind stat, float value)
    {
        var hat = player.Give(Hat, 1);
        hat.options.Add(new TItemOption { statID = (uint)stat, value = value });
        Wardrobe.PutOn(player, hat);
    }

    /// <summary>Chance is the same each time, so only what the player wears makes a difference.</summary>
    private static double[] Measure(int mode, Action<Player> equip) => Play(mode, equip, static (match, me, foe) =>
        {
            var rules = match.Rules;
            // ToArray strikes the blows here and once. Left lazy, they would be struck again for
            // each sum below, after the reward and the step.
            var blows = Enumerable
                .Range(0, Blows)
                .Select(_ =>
                    (
                        rules.DamageOf(me, foe, 0),
                        rules.DamageOf(me, foe, SkillIDs.THROW_STONE),
                        rules.DamageOf(foe, me, 0),
                        rules.CanReach(foe, me, 0)
                    )
                )
                .ToArray();
            rules.Reward(me, Rules.Humans);
            var (health, speed) = (me.Unit.maxHP, me.Unit.moveSpeed);
            // With full health, healing during the step could not show.
            me.Unit.hp = 1;
            rules.Step(10);
            // Only the kitchen has a power. Elsewhere this is null, and its duration counts as 0.
            var power = (rules as KitchenWars)?.Power;
            power?.Gauge = 100;
            return new double[]
            {
                health,
                speed,
                me.Unit.hp,
                me.Unit.decAttackCool,
                me.Unit.decSkillCool,
                me.Game.gotGameMoney,
                power?.Use(me).duration ?? 0,
                blows.Sum(static blow => blow.Item1),
                blows.Sum(static blow => blow.Item2),
                blows.Sum(static blow => blow.Item3),
                blows.Count(static blow => blow.Item4),
            };
        });

    /// <summary>
    /// Equips the player before the room is entered, and runs the match by its own clock until it
    /// is being played. The server is gone once this returns, so the look has to take out plain
    /// results.
    /// </summary>
    private static T Play<T>(int mode, Action<Player> equip, Func<Match, Fighter, Fighter, T> look)
    {
        using var server = new Server(new ServerOptions { Seed = 1, TimeProvider = new VirtualCalendar() });
        var player = server.Players.Create("");
        equip(player);
        player.ShowToEdge();
        var room = server.Hall.Open(Mode.Find(mode)!, "");
        server.Hall.Enter(room, player);
        var match = room.Match = new Match(room, server.Now, max => server.Hall.Fill(room, max));
        match.Welcome(player);
        match.Start(player);
        for (var now = server.Now; !match.IsPlaying; now += 0.1)
            match.Step(now);
        var me = match.Find(player)!;
        // The foe stands where the player stands and cannot walk, so distance does not blur the
        // results.
        return look(match, me, match.AddMonster(Monster, me.Position, hp: 100, speed: 0));
    }
}
