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

    /// <summary>Seconds in which a boss lets the players have a look at him.</summary>
    private const double SecondsBeforeBossFights = 2.5;

    private readonly HashSet<Fighter> _watching = [];
    private double _fightsAt;

    /// <summary>The one that runs.</summary>
    private string? _scene;

    private Vector3 Ahead => FacingAt(Match.Plan.Starts[0]);

    /// <summary>A player asks to skip the cut scene. It ends when all of them have.</summary>
    public override void HandleTouched(Fighter fighter, ObjectTouched touched)
    {
        if (touched.name != _scene || !_watching.Remove(fighter))
            return;
        if (_watching.Count > 0)
            Match.Brief("System_Skip_Waiting", episode.Portrait, only: fighter);
        else
            EndCutScene();
    }

    /// <summary>The thanks go on until the result comes.</summary>
    public override void HandleDecided(int winnerTeam)
    {
        if (_scene is not (null or Thanks))
            EndCutScene();
    }

    public override void HandleResult()
    {
        if (_scene != null)
            EndCutScene();
    }

    private void Film(string scene)
    {
        _scene = scene;
        _watching.UnionWith(Match.People.Where(static person => person.Owner != null));
        Match.Tell(new SetCamera { freeze = true, camera = scene });
    }

    private void EndCutScene()
    {
        if (_scene == Entrance)
        {
            Match.Tell(new SendDirectingLabel()); // takes the place of his name, and goes at once
            FaceBoss();
        }
        _scene = null;
        _watching.Clear();
        Match.Tell(new SetCamera());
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
        var place = Match.FindRoomNear(StageAt(BossDistanceAtEntrance));
        var health = BossHealth + BossHealthPerEpisode * (episode.Number - 1);
        _boss = Match.AddMonster(episode.Boss, place, (int)(health * MathF.Sqrt(strength)), BossSpeed);
        _boss.PutAt(place, -Ahead);
        Match.Update(_boss);
        _stones.Mark = _boss;
        _hasBeenDizzy = false;
        Trick.IsAngry = IsHard;
        Film(Entrance);
        Match.Introduce(episode.BossName);
        Match.Say(_boss, "", episode.BossCry);
    }

    /// <summary>The players stand before him, and the others behind him. Nobody can turn a player's view, so he comes to where they look.</summary>
    private void FaceBoss()
    {
        _fightsAt = Match.Now + SecondsBeforeBossFights;
        var leader = Living(Humans).FirstOrDefault(static person => person.Owner != null);
        var view = leader == null ? Ahead : Vector3.Normalize(leader.Facing + Ahead * 0.01f);
        var stage = StageAt(0);
        var places = Match.Plan.Free.Where(place => HasStage(place, view)).ToArray();
        if (places.Length > 0)
            stage = places.MinBy(place => Vector3.DistanceSquared(place, stage));
        else
            view = Ahead;
        _boss!.PutAt(stage + view * BossDistanceInFight, -view);
        Match.Update(_boss, isCarried: true);
        foreach (var person in Living(Humans).OrderBy(static person => person.Owner == null).ToArray())
        {
            var isMate = person.Owner == null;
            Carry(person, stage + view * (isMate ? MatesDistanceInFight : 0), isMate ? -view : view);
        }
    }

    /// <summary>Puts him as near to that place as there is room.</summary>
    private void Carry(Fighter person, Vector3 wish, Vector3 view)
    {
        person.PutAt(new Vector3(float.MaxValue), default); // he is not in his own way
        person.PutAt(Match.FindRoomNear(wish), view);
        Match.Update(person, isCarried: true);
    }

    private bool HasStage(Vector3 place, Vector3 view) =>
        Enumerable.Range(1, (int)MatesDistanceInFight).All(step => Match.Plan.IsLevel(place, place + view * step));

    /// <summary>Everybody comes together beside the host, and the town celebrates.</summary>
    private void GiveThanks()
    {
        RemoveMonsters();
        BringHost(Match.Plan.Starts[0] + Ahead * DistanceToHost, -Ahead);
        var side = new Vector3(-Ahead.Z, 0, Ahead.X) * GapBetweenGuests;
        var place = HostPlace;
        foreach (var person in Match.People.OrderBy(static person => person.Owner == null))
        {
            place += side;
            Carry(person, place, -Ahead);
            Match.Say(person, Dances);
        }
        Match.Say(_host, Dances);
        place = HostPlace + side / 2 + Ahead * TownspeopleDistance;
        foreach (var (row, words) in Townspeople)
        {
            var fan = Match.Put(row, place, -Ahead);
            Match.Say(fan, "", words);
            place += side;
        }
        Film(Thanks);
        Match.Tell(new PlaySound { soundID = "SFX_UI_Result_Escape_Success" });
    }

    private void RemoveMonsters()
    {
        foreach (var monster in Monsters.ToArray())
            Match.Remove(monster);
    }
}
