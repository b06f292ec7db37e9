using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>A gate that opens in the end. A human who gets there is out and has won, and looks on until the others are out or bitten.</summary>
internal sealed class WayOut(Match match)
{
    /// <summary>What the list of players shows beside those who are out.</summary>
    private const int Away = 2;

    // In blocks
    private const float DistanceToGetOut = 3.2f, // a step more than the mat at the gate
        DistanceBeforeGate = 1.6f,
        DistanceToLeaf = 2;

    /// <summary>How long players who are out look on: they see who follows them, and do not wait for the rest.</summary>
    private const double SecondsToLookOn = 8;

    private static readonly Text Free = new("Server_WayOut_Free");
    private static readonly Text Watch = new("Server_WayOut_Watch");
    private static readonly Text MateIsFree = new("Server_WayOut_MateFree");

    /// <summary>Stands above the open gate.</summary>
    private TUnit? _light;
    private double _leftAt;

    /// <summary>Where the gate is; null as long as it is shut.</summary>
    public Vector3? Position => _light == null ? null : Fighter.PositionOf(_light);

    /// <summary>The humans have won if one of them is out.</summary>
    public int Winner => match.People.Any(IsOut) ? Rules.Humans : Rules.Zombies;

    /// <summary>Nobody is left to bite, or no player plays any more.</summary>
    public bool IsOver =>
        !match.Living(Rules.Humans).Any()
        || match.People.Where(static person => person.IsPlayer).All(IsOut) && match.Now >= _leftAt + SecondsToLookOn;

    public static bool IsOut(Fighter fighter) => fighter.Game.modeState1 == Away;

    public string WhyEnded(Fighter reader, string language) =>
        new Text(
            IsOut(reader) ? "Server_End_WayOut_Free"
            : match.People.Any(IsOut) ? "Server_End_WayOut_Others"
            : "Server_End_WayOut_Nobody"
        ).In(language);

    public void Open(Vector3 position)
    {
        if (match.Things.HaveGate)
            GoRoundDoor(position);
        else if (match.Plan.Goal == null)
            match.Scenery.Put(UnitRows.Gate, position);
        _light = match.Scenery.Put(UnitRows.Light, position);
        match.Things.SetGate(isOpen: true);
        match.Rules.Tell(match.Living(Rules.Humans), new("Server_WayOut_Open"), "gate_opens");
        match.Rules.Tell(match.Living(Rules.Zombies), new("Server_WayOut_Guard"), "gate_opens");
        match.TellScore();
    }

    /// <summary>Lets out all humans who are at the open gate.</summary>
    public void Step()
    {
        if (Position is { } position)
            foreach (
                var human in match
                    .Living(Rules.Humans)
                    .Where(human => Vector3.Distance(human.Position, position) < DistanceToGetOut)
                    .ToArray()
            )
                Leave(human);
    }

    /// <summary>Players see themselves cheer in the last scene, before the gate, where there is room for a camera.</summary>
    public void HandleDecided()
    {
        if (Position is not { } position)
            return;
        match.Scenery.TakeAway(_light!); // it would shine through them
        match.Things.SetGate(isOpen: false);
        var ahead = match.Rules.FacingAt(position);
        foreach (var player in match.People.Where(static person => person.IsPlayer && IsOut(person)))
        {
            (player.Unit.dead, player.Unit.hp, player.Unit.maxHP) = (false, Rules.FullHealth, Rules.FullHealth);
            match.Things.Buffs.End(player, BuffRows.Gone);
            player.PutAt(position + ahead * DistanceBeforeGate, ahead);
            match.Update(player, isCarried: true);
        }
    }

    private void Leave(Fighter human)
    {
        human.Game.modeState1 = Away;
        human.Game.observing = true;
        if (human.IsPlayer)
            _leftAt = match.Now;
        foreach (var reader in match.People.Where(reader => reader != human))
            match.Talk.ShowCaption(MateIsFree.With(human.Name), to: reader);
        match.Scenery.Flash(UnitRows.Confetti, human.Position);
        MatchResult.Celebrate(human, Free, Watch);
        match.Combat.KnockOut(human, double.PositiveInfinity);
        human.Unit.hp = human.Unit.maxHP = 1; // so little needs no bar, which would hang where nobody is seen
        match.Things.Buffs.Give(human, BuffRows.Gone);
        match.Update(human);
        match.Tell(new RoomPlayerUpdated { player = human.RoomRecord });
        match.TellScore();
    }

    /// <summary>Clients let nobody through its open leaves: a bot would run on the spot there.</summary>
    private void GoRoundDoor(Vector3 gate)
    {
        var ahead = match.Rules.FacingAt(gate);
        var aside = new Vector3(ahead.Z, 0, -ahead.X) * DistanceToLeaf;
        match.Plan.Block(gate + aside);
        match.Plan.Block(gate - aside);
    }
}
