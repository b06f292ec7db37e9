using System.Numerics;
using Hubbub.LocalServer.Matches;
using network;

namespace Hubbub.Workshop;

/// <summary>
/// Plays any mode as most people do: runs to what the map marks, works or strikes there, and hits the foe at hand. It remembers what it is
/// after, so others can be seen standing in the way.
/// </summary>
/// <param name="isReckless">Runs into the arms of the zombies, to see how it goes on as one of them.</param>
internal sealed class Errand(bool isReckless)
{
    // In blocks
    private const float DistanceToStrike = 2.2f,
        DistanceToWork = 1.5f,
        DistanceToArrive = 1,
        DistanceToStroll = 2;

    private const double SecondsOfWork = 6, // with those until the player has looked around
        SecondsOfReaction = 0.3,
        SecondsToSetOut = 0.4; // once Grandma looks away

    /// <summary>The unit rows of what humans run to, and of what zombies do: hiders who hum.</summary>
    private static readonly int[] Marks =
        [UnitIDs.PART_BOX, UnitRows.Gear, UnitRows.Key, UnitRows.Light, UnitRows.Grandma, .. Enumerable.Range(UnitRows.FirstSign, 4)],
        MarksForZombies = [UnitRows.Note];

    private readonly Handiwork _work = new();
    private Vector3 _stroll;
    private double _unseenSince,
        _seenSince;

    /// <summary>Where the player wants to go.</summary>
    public Vector3 Aim { get; private set; }

    public void Act(SurveyPlayer player, float seconds)
    {
        var isZombie = player.Me.Unit.teamTag == Rules.Zombies;
        var foe = player.NearestFoe;
        var isAfterFoes = player.IsHunt && (isZombie || isReckless); // no player guards things all the time, as some bots do
        var mark = isAfterFoes ? null : NearestMark(player, isZombie ? MarksForZombies : Marks);
        Aim = mark ?? foe?.Position ?? Stroll(player);
        if (foe != null && (!isReckless || isZombie) && Vector3.Distance(foe.Position, player.Me.Position) < DistanceToStrike)
            player.Swing();
        if (mark is { } task && Vector3.Distance(task, player.Me.Position) < DistanceToWork)
            _work.GoOn(player, SecondsOfWork);
        else
            _work.Leave();
        if (!MindsGrandma(player) && Vector3.Distance(Aim, player.Me.Position) > DistanceToArrive)
            player.WalkTo(Aim, seconds);
    }

    private static Vector3? NearestMark(SurveyPlayer player, int[] marks) =>
        player
            .Things.Where(thing => marks.Contains(thing.dataID))
            .Select(static thing => (Vector3?)Fighter.PositionOf(thing))
            .MinBy(position => Vector3.Distance(position!.Value, player.Me.Position));

    private Vector3 Stroll(SurveyPlayer player)
    {
        if (_stroll == default || Vector3.Distance(_stroll, player.Me.Position) < DistanceToStroll)
            _stroll = player.Match.Plan.Free[player.Chance.Next(player.Match.Plan.Free.Count)];
        return _stroll;
    }

    /// <summary>The player stands still for Grandma, and takes a moment to notice what she does.</summary>
    private bool MindsGrandma(SurveyPlayer player)
    {
        if (player.Things.FirstOrDefault(static thing => thing.dataID == UnitRows.Grandma) is not { } grandma)
            return false;
        var now = player.Match.Now;
        if (grandma.dirZ < 0.5f)
            _unseenSince = now;
        else
            _seenSince = now;
        return now > _seenSince + SecondsOfReaction || now < _unseenSince + SecondsToSetOut;
    }
}
