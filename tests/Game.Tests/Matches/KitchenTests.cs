/*
 * Plays the kitchen stages against the test server, with a Contestant as the only player. The
 * helpers form one turn of play: Walk keeps the player moving, Throw hits a monster and
 * ChooseBonus answers the offer on which the next wave depends. Tests repeat such turns until a
 * state is reached, then judge by the messages in Heard and by the units the server reports. Time
 * passes only in the Play methods, so packets sent between two of them belong to the same moment.
 */
using System.Numerics;
using Hubbub.Game.Tests.Network;
using Hubbub.Workshop;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The stages of Kitchen Wars, played by one player.</summary>
public sealed class KitchenTests : IDisposable
{
    private readonly TestWorld _world = new();

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// A player who throws but stands still loses and is sent to the same stage again. One who
    /// circles wins, and a quick join leads from PVE_01_1 to PVE_01_2, unless JoinLastRoom was sent
    /// in between: then it is PVE_01_1 once more.
    /// </summary>
    [Theory]
    [InlineData(false, ZimoGameEndType.DEFEAT, false, RoomMode.PVE_01_1)]
    [InlineData(true, ZimoGameEndType.VICTORY, false, RoomMode.PVE_01_2)]
    [InlineData(true, ZimoGameEndType.VICTORY, true, RoomMode.PVE_01_1)] // chosen from the list
    public void TheKitchenIsWonOnlyOnTheMoveAndLeadsToTheNext(bool dodges, int endState, bool goesHome, int next)
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        Assert.Single(player.Record.players);
        PlayKitchen(player, dodges);
        Assert.Equal(endState, player.Game.endGameState);

        player.PlayUntil(() => player.Record.state == Room.State.ENDED);
        player.PlayFor(0.1f);
        // Compares two truths, so the text must be there after a victory and must be absent after
        // a defeat.
        Assert.Equal(dodges, player.Heard.OfType<ShowBriefing>().Last().text == "Next: Hot Kitchen");
        player.Send(new LeaveRoom());
        if (goesHome)
            player.Send(new JoinLastRoom());
        player.Send(new JoinRoom { id = RoomMode.PVE_01_1 + Constants.QUICK_JOIN_ROOM_ID });
        player.PlayFor(1);
        Assert.Equal(next, player.Heard.OfType<JoinRoom.Result>().Last().room!.mode);

        const int MelonEmblem = 65004;
        // A second connection signs in with the same account, so the bag is the one the server has
        // kept, and not what this client was told during the match.
        var bag = _world.Join().SignIn(player.Account.snsID).player!.privateBag!.items;
        Assert.Equal(dodges, bag.Exists(item => item.dataID == MelonEmblem));
    }

    private static void PlayKitchen(Contestant player, bool dodges)
    {
        var start = Contestant.PositionOf(player.Me);
        player.PlayToTheEnd(() =>
        {
            ChooseBonus(player);
            if (dodges)
                Walk(player, start);
            if (player.Monsters.FirstOrDefault() is { } monster)
                player.Throw(monster);
        });
    }

    /// <summary>
    /// A ClearStage without a first bonus offers nothing and is left out. The query runs anew over
    /// Heard at each use, so it sees offers that came later.
    /// </summary>
    private static IEnumerable<ClearStage> Offers(Contestant player) =>
        player.Heard.OfType<ClearStage>().Where(static cleared => cleared.buff_1 > 0);

    /// <summary>The next wave waits for that.</summary>
    private static void ChooseBonus(Contestant player)
    {
        // Answers the latest offer at each call, even if that was done before, so callers can
        // repeat it every turn without keeping track.
        if (Offers(player).LastOrDefault() is { } offer)
            player.Send(new SetAddBuff { buffID = offer.buff_1 });
    }

    /// <summary>
    /// Plays until that many offers were heard. One that arrives in the last PlayFor ends the loop
    /// unanswered, so the next wave has not begun when this returns.
    /// </summary>
    private static void ClearStages(Contestant player, int count)
    {
        var start = Contestant.PositionOf(player.Me);
        while (Offers(player).Count() < count)
        {
            Walk(player, start);
            if (player.Monsters.FirstOrDefault() is { } monster)
                player.Throw(monster);
            ChooseBonus(player);
            player.PlayFor(0.2f);
        }
    }

    private static void Walk(Contestant player, Vector3 around)
    {
        // A circle of radius 5 at 0.8 radians a second takes about 7.9 seconds. At 0 seconds the
        // goal is 5 ahead on Z, and a step of 0.2 seconds moves it by about 0.8.
        var (sin, cos) = MathF.SinCos(player.Seconds * 0.8f);
        player.GoTo(around + new Vector3(sin, 0, cos) * 5);
    }

    /// <summary>
    /// The first monster must carry this one buff and no other.
    /// </summary>
    [Theory]
    [InlineData(RoomMode.PVE_01_1, 80501)] // blows do little to them
    [InlineData(RoomMode.PVE_02_2, 80502)] // quick ones
    [InlineData(RoomMode.PVE_04_1, 80503)] // they burst
    public void MonstersOfAKitchenWearTheirTrick(int mode, int buff)
    {
        var player = new Contestant(_world, mode);
        player.PlayUntil(() => player.Monsters.Any());
        Assert.Equal([buff], player.Monsters.First().buffs!.buffs.Select(static each => each.dataID));
    }

    [Fact]
    public void WhatComesDownOnThePlayerFellsTheFoeNearby()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        UnitAttacked? blow = null;
        // The test never attacks, yet waits for a blow in the player's name. The assignment inside
        // the condition keeps that blow for the checks below.
        player.PlayUntil(() => (blow = player.Heard.OfType<UnitAttacked>().FirstOrDefault(hit => hit.attackerID == player.Me.id)) != null);
        Assert.True(player.Me.hp < player.Me.maxHP);
        // Damage equal to the full health means that one blow is enough to fell the foe.
        Assert.Equal(player.Units.Single(foe => foe.id == blow!.targetID).maxHP, blow!.damage); // foes come to who stands there
    }

    /// <summary>
    /// Staying without a dash hurts and leaves the boss well. Staying with a dash, or leaving,
    /// spares the player and makes it dizzy. In the hard stage leaving spares the player, too, but
    /// the boss does not get dizzy.
    /// </summary>
    [Theory]
    [InlineData(RoomMode.PVE_01_1, true, false, false)]
    [InlineData(RoomMode.PVE_01_1, true, true, true)]
    [InlineData(RoomMode.PVE_01_1, false, false, true)]
    [InlineData(RoomMode.PVE_HARD_01_1, false, false, false)] // it strikes again before that
    public void TheBossHurtsThoseWhoStayWhereItLandsOrIsDizzy(int mode, bool stays, bool dashes, bool isDizzy)
    {
        const int Boss = 302,
            Circle = 3023,
            Stars = 80500;
        var player = new Contestant(_world, mode);
        var start = Contestant.PositionOf(player.Me);
        // The circle on the ground announces the landing. Until it appears, the player clears the
        // other monsters and goes to the boss once that is there, without throwing at it.
        while (player.Units.All(unit => unit.dataID != Circle))
        {
            ChooseBonus(player);
            var (sin, cos) = MathF.SinCos(player.Seconds * 0.8f);
            var boss = player.Monsters.FirstOrDefault(monster => monster.dataID == Boss);
            player.GoTo(boss == null ? start + new Vector3(sin, 0, cos) * 5 : Contestant.PositionOf(boss));
            if (player.Monsters.FirstOrDefault(monster => monster.dataID != Boss) is { } other)
                player.Throw(other);
            player.PlayFor(0.5f);
        }
        player.Heard.Clear(); // the waves may have hurt, too
        if (!stays)
            player.GoTo(Contestant.PositionOf(player.Units.Single(unit => unit.dataID == Circle)) + new Vector3(4, 0, 0));
        if (dashes)
            player.Send(new UnitShotSkill { dataSkillID = 19 });
        // The circle goes when the boss has landed, and the short wait after it lets the blow be
        // heard.
        player.PlayUntil(() => player.Units.All(unit => unit.dataID != Circle));
        player.PlayFor(0.2f);
        // Only blows without an attacker's id count here, so a hit by some other monster does not
        // spoil the result.
        Assert.Equal(
            stays && !dashes,
            player.Heard.OfType<UnitAttacked>().Any(blow => blow.targetID == player.Me.id && blow.attackerID == 0)
        );
        var struck = player.Monsters.Single(static monster => monster.dataID == Boss);
        // A boss without a list of buffs counts as not dizzy.
        Assert.Equal(isDizzy, struck.buffs?.buffs.Exists(static buff => buff.dataID == Stars) == true);
        Assert.Equal(isDizzy, player.Record.scoreText.StartsWith("The boss is dizzy!", StringComparison.Ordinal));
        if (!isDizzy)
            return;
        // Kept as a number, and the boss is looked up again after the blow, so the comparison does
        // not depend on whether its unit was updated or replaced.
        var health = struck.hp;
        player.Send(new ZombieTransforms()); // whatever the weapon was, this one does not shoot
        player.GoTo(Contestant.PositionOf(struck) + new Vector3(4.8f, 0, 0)); // near enough to its side
        player.Send(new UnitAttacked { targetID = struck.id });
        player.PlayFor(0.2f);
        Assert.True(player.Monsters.Single(static monster => monster.dataID == Boss).hp < health);
    }

    /// <summary>At a wall, as monsters would rather come from before the camera, and from the left and the right in turn.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(8, 2)]
    [InlineData(-8, 2)]
    public void NoMonsterOfAKitchenComesOnTopOfThePlayer(float x, float z)
    {
        var player = new Contestant(_world, RoomMode.PVE_01_2);
        // The row with zeros leaves the player at the place where the stage begins.
        if (x != 0)
            player.GoTo(new Vector3(x, 0, z));
        HashSet<long> known = [];
        player.PlayUntil(() =>
        {
            // Add is true only the first time, so each monster is measured when it appears and may
            // come as near as it likes later.
            foreach (var monster in player.Monsters.Where(monster => known.Add(monster.id)))
                Assert.True(Vector3.Distance(Contestant.PositionOf(monster), Contestant.PositionOf(player.Me)) > 4);
            return known.Count == 4;
        });
    }

    /// <summary>It sees the player past the corner, and a wave does not end without it.</summary>
    [Fact]
    public void NoMonsterStaysAtTheCornerOfATable()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        player.GoTo(new Vector3(6.7f, 0, -4.1f)); // lures them to the other side of the table
        // Once a monster is this close, the player changes sides, which puts the table between
        // them.
        player.PlayUntil(() => Nearest() is { } monster && DistanceTo(monster) < 3);
        player.GoTo(new Vector3(2.87f, 0, 5.1f));
        var end = player.Seconds + 30;
        player.PlayUntil(() =>
        {
            // Blows are sent only at close range, so the wave can end only if the monsters find
            // their way round the table.
            if (Nearest() is { } monster && DistanceTo(monster) < 3.5f)
                player.Send(new UnitAttacked { targetID = monster.id });
            return player.Seconds > end || player.Heard.OfType<ClearStage>().Any();
        });
        // The wait ends at the deadline as well, so this tells a finished wave from one that got
        // stuck.
        Assert.True(player.Seconds < end);

        // MinBy gives null for an empty sequence of units, which is why callers test the result
        // first.
        TUnit? Nearest() => player.Monsters.MinBy(DistanceTo);
        float DistanceTo(TUnit monster) => Vector3.Distance(Contestant.PositionOf(monster), Contestant.PositionOf(player.Me));
    }

    /// <summary>It used to run out while the player chose a bonus.</summary>
    [Fact]
    public void AZombiesTimeRunsOnlyWhileThereIsSomebodyToBite()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        var human = player.Me.dataID;
        // Leaves the second offer open, so no wave comes during the 30 seconds in which the player
        // must remain a zombie.
        ClearStages(player, 2);
        player.Send(new ZombieTransforms());
        player.PlayFor(30);
        Assert.NotEqual(human, player.Me.dataID);

        // Lets the next wave in. With monsters around, the time has to run out within 40 seconds
        // and give the player the human's dataID back.
        ChooseBonus(player);
        player.PlayUntil(() => player.Monsters.Any());
        var start = Contestant.PositionOf(player.Me);
        for (var end = player.Seconds + 40; player.Seconds < end && player.Me.dataID != human; player.PlayFor(0.2f))
        {
            ChooseBonus(player); // the wave may be over sooner
            Walk(player, start);
        }
        Assert.Equal(human, player.Me.dataID);
    }

    /// <summary>However often a client reports it at a time.</summary>
    [Fact]
    public void AShoutMeetsAMonsterOnce()
    {
        const int Shout = 11;
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        // The first wave comes sooner once the player has moved.
        Walk(player, Contestant.PositionOf(player.Me));
        player.PlayUntil(() => player.Monsters.Any());
        var monster = player.Monsters.First();
        player.GoTo(Contestant.PositionOf(monster));
        player.Send(new UnitShotSkill { dataSkillID = Shout });
        // No time passes between these reports, so all five fall into the same shout and only one
        // hit may be heard.
        for (var i = 0; i < 5; i++)
            player.Send(new UnitAttacked { targetID = monster.id, dataSkillID = Shout });
        player.PlayFor(0.2f);
        Assert.Single(player.Heard.OfType<UnitAttacked>(), static hit => hit.dataSkillID == Shout);
    }

    [Fact]
    public void QuickBootsWearOffAZombieToo()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        ClearStages(player, 2);
        // Noted before the boots and the change, as the speed has to return to exactly this value.
        var (human, usual) = (player.Me.dataID, player.Me.moveSpeed);
        // The boots come first and the change right after, so the haste has to carry over to the
        // zombie and still end.
        player.Send(new UnitShotSkill { dataSkillID = 18 });
        player.Send(new ZombieTransforms());
        player.PlayFor(0.2f);
        Assert.True(player.Me.dataID != human && player.Me.moveSpeed > usual);
        player.PlayFor(5);
        Assert.Equal(usual, player.Me.moveSpeed);
    }

    /// <summary>Players see "Lv1" from the start, and the bar that leads to the next one.</summary>
    [Fact]
    public void ANewLevelInTheKitchenIsHigherThanTheLast()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        ClearStages(player, 3);
        (int Level, int Percent) shown = (1, 0);
        foreach (var told in player.Heard.OfType<ClearStage>())
        {
            // With (1, 0) shown, level 1 at 40 percent is no new level, and the bar may only grow.
            // Level 2 at 10 percent is one, so there the bar may fall. The next message is then
            // measured against (2, 10).
            Assert.Equal(told.isLevelUp, told.level > shown.Level);
            Assert.True(told.isLevelUp || told.exp >= shown.Percent);
            shown = (told.level, told.exp);
        }
        // Without this, a kitchen in which nothing is ever gained would pass the loop.
        Assert.True(shown is { Level: > 1, Percent: > 0 });
    }

    [Fact]
    public void TheNextWaveWaitsForTheBonus()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        while (!player.Heard.OfType<ClearStage>().Any())
        {
            if (player.Monsters.FirstOrDefault() is { } monster)
                player.Throw(monster);
            player.PlayFor(0.2f);
        }
        player.PlayFor(1);
        var health = player.Me.hp;
        // Longer than the first wave holds back for a player who takes no steps, so a wave that
        // came by itself after a similar time would be noticed here.
        player.PlayFor(90);
        Assert.Empty(player.Monsters);
        Assert.Equal(health, player.Me.hp);

        // Single also checks that no second offer was made during the long wait.
        player.Send(new SetAddBuff { buffID = Offers(player).Single().buff_1 });
        player.PlayFor(3);
        Assert.NotEmpty(player.Monsters);
    }

    /// <summary>
    /// Nothing comes in the first 15 seconds. After that, a player who steps forward meets monsters
    /// within 4 seconds, and one who stays put within 50, so after about 65 in all.
    /// </summary>
    [Theory]
    [InlineData(true, 4)]
    [InlineData(false, 50)]
    public void TheFirstWaveWaitsForThePlayersFirstStepsButNotForEver(bool steps, float secondsMore)
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        player.PlayFor(15);
        Assert.Empty(player.Monsters);
        Assert.Equal("Take a few steps to begin.", player.Record.scoreText);

        if (steps)
            player.GoTo(Contestant.PositionOf(player.Me) + new Vector3(0, 0, 5));
        var limit = player.Seconds + secondsMore;
        player.PlayUntil(() => player.Monsters.Any());
        Assert.True(player.Seconds < limit);
    }

    [Fact]
    public void OneStrikeHurtsSeveralButEachOnlyOnce()
    {
        var player = new Contestant(_world, RoomMode.PVE_01_1);
        player.PlayUntil(() => player.Monsters.Count() >= 2);
        var pair = player.Monsters.Take(2).ToArray();
        // Throws at A, B, A and B in one moment. The hits heard must be A and B, once each and in
        // that order.
        foreach (var monster in pair.Concat(pair))
            player.Throw(monster);
        player.PlayFor(0.5f);
        var hurt = player.Heard.OfType<UnitAttacked>().Where(hit => hit.attackerID == player.Me.id).Select(hit => hit.targetID);
        Assert.Equal(pair.Select(monster => monster.id), hurt);
    }
}
