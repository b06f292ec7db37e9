using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

// The cut scenes. A map without their cameras goes on without them.
internal sealed partial class Story
{
    // Names of the map's cameras
    private const string Arrival = "Arrival",
        Entrance = "Entrance",
        Thanks = "Thanks";

    // In blocks, from where the players stand
    private const float BossDistanceAtEntrance = 10,
        BossDistanceInFight = 8,
        MatesDistanceInFight = 11,
        PlayersStepBack = 2,
        GapBetweenGuests = 2,
        TownspeopleDistance = 1.8f;

    /// <summary>The emote that brings confetti.</summary>
    private const string Dances = "/e 4705";

    /// <summary>Unit rows of those who come to thank the players, and what they say.</summary>
    private static readonly (int Row, Text Words)[] Townspeople =
    [
        (102, new("Server_Story_Cheer_1")),
        (106, new("Server_Story_Cheer_2")),
        (109, new("Server_Story_Cheer_3")),
    ];

    private Vector3 Ahead => FacingAt(Match.Plan.Starts[0]);

    /// <summary>A player asks to skip the cut scene.</summary>
    public override void HandleTouched(Fighter fighter, ObjectTouched touched)
    {
        if (_scenes.Skip(fighter, touched.name))
            EndCutScene();
    }

    /// <summary>The thanks go on until the result comes.</summary>
    public override void HandleDecided(int winnerTeam)
    {
        if (_scenes.Camera is not (null or Thanks))
            EndCutScene();
    }

    public override void HandleResult()
    {
        if (_scenes.Camera != null)
            EndCutScene();
    }

    private void EndCutScene()
    {
        if (_scenes.Camera == Entrance)
        {
            Match.Tell(new SendDirectingLabel()); // takes the place of the boss's name, and goes at once
            FaceBoss();
        }
        _scenes.End();
    }

    /// <summary>So far before the middle of the start.</summary>
    private Vector3 StageAt(float distance)
    {
        var starts = Match.Plan.Starts;
        return starts.Aggregate(Vector3.Add) / starts.Count + Ahead * distance;
    }

    private void BringBoss()
    {
        RemoveMonsters();
        foreach (var person in Match.People)
            Carry(person, StageAt(-PlayersStepBack), default);
        _boss.Come(Match.FindRoomNear(StageAt(BossDistanceAtEntrance)), -Ahead, BossSpeed, _strength);
        _scenes.Begin(Entrance);
        _boss.Introduce();
    }

    /// <summary>The players stand before the boss, and the bots behind it. A server cannot turn a player's view, so the boss comes to where they look.</summary>
    private void FaceBoss()
    {
        var leader = Living(Humans).FirstOrDefault(static person => person.Owner != null);
        var view = leader == null ? Ahead : Vector3.Normalize(leader.Facing + Ahead * 0.01f);
        var stage = StageAt(0);
        var places = Match.Plan.Free.Where(place => HasStage(place, view)).ToArray();
        if (places.Length > 0)
            stage = places.MinBy(place => Vector3.DistanceSquared(place, stage));
        else
            view = Ahead;
        _boss.Face(stage + view * BossDistanceInFight, -view);
        foreach (var person in Living(Humans).OrderBy(static person => person.Owner == null).ToArray())
        {
            var isMate = person.Owner == null;
            Carry(person, stage + view * (isMate ? MatesDistanceInFight : 0), isMate ? -view : view);
        }
    }

    /// <summary>Puts a fighter as near to that place as there is room.</summary>
    private void Carry(Fighter person, Vector3 wish, Vector3 view)
    {
        person.PutAt(new Vector3(float.MaxValue), default); // nobody is in their own way
        person.PutAt(Match.FindRoomNear(wish), view);
        Match.Update(person, isCarried: true);
    }

    private bool HasStage(Vector3 place, Vector3 view) =>
        Enumerable.Range(1, (int)MatesDistanceInFight).All(step => Match.Plan.IsLevel(place, place + view * step));

    /// <summary>Everybody comes together beside the host, and the town celebrates.</summary>
    private void GiveThanks()
    {
        RemoveMonsters();
        _host.CheerUp();
        _host.Come(Match.Plan.Starts[0] + Ahead * DistanceToHost, -Ahead);
        var side = new Vector3(-Ahead.Z, 0, Ahead.X) * GapBetweenGuests;
        var place = _host.Place;
        foreach (var person in Match.People.OrderBy(static person => person.Owner == null))
        {
            place += side;
            Carry(person, place, -Ahead);
            Match.Say(person, Dances);
        }
        _host.Say(Dances);
        place = _host.Place + side / 2 + Ahead * TownspeopleDistance;
        foreach (var (row, words) in Townspeople)
        {
            var fan = Match.Put(row, place, -Ahead);
            Match.Say(fan, "", words);
            place += side;
        }
        _scenes.Begin(Thanks);
        Match.Tell(new PlaySound { soundID = "SFX_UI_Result_Escape_Success" });
    }

    private void RemoveMonsters()
    {
        foreach (var monster in Monsters.ToArray())
            Match.Remove(monster);
    }
}
