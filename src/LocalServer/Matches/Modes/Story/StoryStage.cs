using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>Where everybody stands in the cut scenes of a story, and in the first moment of the fight with its boss.</summary>
internal sealed class StoryStage(Match match)
{
    // In blocks, from where the players stand
    private const float BossDistanceAtEntrance = 10,
        BossDistanceInFight = 8,
        MatesDistanceInFight = 11, // farther away, they come too late
        HostDistance = 6,
        PlayersStepBack = 2,
        GapBetweenGuests = 2,
        ListenerDistance = 3,
        TownspeopleDistance = 1.8f;

    // In radians, to the right of straight behind the host
    private const float FirstListener = 1.3f,
        BetweenListeners = 0.75f;

    /// <summary>The emote that brings confetti.</summary>
    private const string Dances = "/e 4705";

    private static readonly Text Neighbour = new("Server_Story_Neighbour");

    /// <summary>Unit rows of those who come to thank the players, and what they say.</summary>
    private static readonly (int Row, Text Words)[] Townspeople =
    [
        (102, new("Server_Story_Cheer_1")),
        (106, new("Server_Story_Cheer_2")),
        (109, new("Server_Story_Cheer_3")),
    ];

    private Vector3 Ahead => match.Rules.FacingAt(match.Plan.Starts[0]);

    private IEnumerable<Fighter> Humans => match.Living(Rules.Humans);

    /// <summary>The host waits before the players.</summary>
    public void Welcome(StoryHost host) => host.Come(match.Plan.Starts[0] + Ahead * HostDistance, -Ahead);

    /// <summary>The players listen in an arc behind the host: the camera goes round before it, and nobody hides who speaks.</summary>
    public void Gather(StoryHost host)
    {
        var right = new Vector3(Ahead.Z, 0, -Ahead.X);
        foreach (var (i, person) in Summon(match.People).Index())
        {
            var (sin, cos) = MathF.SinCos(FirstListener - i * BetweenListeners);
            var way = right * sin + Ahead * cos;
            Carry(person, host.Position + way * ListenerDistance, -way);
        }
    }

    /// <summary>Puts the players back where they came from, with everything before them.</summary>
    public void SendOff()
    {
        foreach (var person in Summon(match.People))
            Carry(person, PositionAt(0), Ahead);
    }

    /// <summary>The players step back.</summary>
    /// <returns>Where the boss comes in before them.</returns>
    public Vector3 MakeRoomForBoss()
    {
        foreach (var person in Summon(match.People))
            Carry(person, PositionAt(-PlayersStepBack), default);
        return match.Places.FindRoomNear(PositionAt(BossDistanceAtEntrance));
    }

    /// <summary>The camera of its entrance stands where the players are.</summary>
    public void TurnToPlayers(Fighter boss)
    {
        boss.PutAt(boss.Position, -Ahead);
        match.Update(boss, isCarried: true);
    }

    /// <summary>
    /// The players stand before the boss, and the bots behind it. A server cannot turn a player's view, so the boss comes to where they
    /// look.
    /// </summary>
    public void FaceBoss(Fighter boss)
    {
        var leader = Humans.FirstOrDefault(static person => person.IsPlayer);
        var view = leader == null ? Ahead : Vector3.Normalize(leader.Facing + Ahead * 0.01f);
        var stage = PositionAt(0);
        var positions = match.Plan.Free.Where(position => HasRoom(position, view)).ToArray();
        if (positions.Length > 0)
            stage = positions.MinBy(position => Vector3.DistanceSquared(position, stage));
        else
            view = Ahead;
        boss.PutAt(stage + view * BossDistanceInFight, -view);
        match.Update(boss, isCarried: true);
        foreach (var person in Summon(Humans))
        {
            var isMate = !person.IsPlayer;
            Carry(person, stage + view * (isMate ? MatesDistanceInFight : 0), isMate ? -view : view);
        }
    }

    /// <summary>Everybody comes together beside the host, and the town celebrates.</summary>
    public void Celebrate(StoryHost host)
    {
        host.CheerUp();
        Welcome(host);
        var side = new Vector3(-Ahead.Z, 0, Ahead.X) * GapBetweenGuests;
        var position = host.Position;
        foreach (var person in Summon(match.People))
        {
            position += side;
            Carry(person, position, -Ahead);
            match.Talk.ShowBalloon(person, Dances);
        }
        host.Say(Dances);
        position = host.Position + side / 2 + Ahead * TownspeopleDistance;
        foreach (var (row, words) in Townspeople)
        {
            var fan = match.Scenery.Put(row, position, -Ahead);
            match.Talk.ShowBalloon(fan, "", words, Neighbour);
            position += side;
        }
    }

    /// <summary>The place so many blocks before the middle of the start.</summary>
    private Vector3 PositionAt(float distance)
    {
        var starts = match.Plan.Starts;
        return starts.Aggregate(Vector3.Add) / starts.Count + Ahead * distance;
    }

    /// <summary>Takes all of them off their places, or one would stand where another is to be carried. Players choose first.</summary>
    private static Fighter[] Summon(IEnumerable<Fighter> people)
    {
        Fighter[] summoned = [.. people.OrderBy(static person => !person.IsPlayer)];
        Array.ForEach(summoned, FreePlaces.TakeOffPlace);
        return summoned;
    }

    /// <summary>Puts a fighter as near to that place as there is room.</summary>
    private void Carry(Fighter person, Vector3 wish, Vector3 view)
    {
        person.PutAt(match.Places.FindRoomNear(wish), view);
        match.Update(person, isCarried: true);
    }

    private bool HasRoom(Vector3 position, Vector3 view) =>
        Enumerable.Range(1, (int)MatesDistanceInFight).All(step => match.Plan.IsLevel(position, position + view * step));
}
