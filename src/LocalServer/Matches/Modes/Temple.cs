using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Two teams want to sit on top of the same temple. Whoever has more people up there gets a point for each second.</summary>
internal sealed class Temple(Match match) : Rules(match)
{
    private const int Enough = 60,
        BotBlow = 17,
        BotThrow = 27,
        Cap = 51007;
    private const float Duel = 6,
        Scuffle = 2.5f,
        Aside = 5,
        Shoulders = 2,
        Half = 5.4f,
        TopHeight = 2.2f,
        Shove = 9,
        Beside = 0.8f,
        Stair = 0.6f,
        Peace = 9;

    private const double ShoveSeconds = 0.3;

    /// <summary>The bots of a team that is so many points behind strike half as hard again.</summary>
    private const float FarBehind = 10;

    private static readonly Vector3 Top = new(0, 2.5f, 0);
    private static readonly Vector3[] Posts = [new(0, 0, 0), new(3, 0, 3), new(-3, 0, -3), new(-3, 0, 3), new(3, 0, -3), new(0, 0, 4)];

    /// <summary>Places before the four stairs. Each team begins at its own one.</summary>
    private static readonly Vector3[] Feet = [new(13.5f, 0, 0), new(-13.5f, 0, 0), new(0, 0, 13.5f), new(0, 0, -13.5f)];

    private static readonly Text Final = new("Server_End_Score");
    private static readonly Text Standing = new("Server_Goal_Temple");

    // By who has more people on top, and whether the reader is one of them
    private static readonly Text[] OursHold = [new("Server_Goal_Temple_Ours"), new("Server_Goal_Temple_Ours_Top")];
    private static readonly Text[] TheirsHold = [new("Server_Goal_Temple_Theirs"), new("Server_Goal_Temple_Theirs_Top")];
    private static readonly Text[] NobodyHolds = [new("Server_Goal_Temple_Even"), new("Server_Goal_Temple_Even_Top")];
    private static readonly Text[] Welcomes = [new("Server_Temple_Blue"), new("Server_Temple_Red")];
    private static readonly string[] TextColors = ["#7FB8FF", "#FF8A70"];
    private static readonly uint[] Colors = [0xFF2F7FE0, 0xFFE9362B];

    /// <summary>Friends who have a room for themselves choose their sides before it begins.</summary>
    private readonly Dictionary<Fighter, int> _wishes = [];

    private readonly Stones _stones = new(match) { Floor = Stair };
    private readonly int[] _scores = new int[2];
    private readonly int[] _onTop = new int[2];

    /// <summary>Bots who are being pushed away, which way and until when.</summary>
    private readonly Dictionary<Fighter, (Vector3 Way, double Until)> _shoved = [];

    private double _scoresAt;

    /// <summary>On the top more would be a heap, in which nobody sees whom he hits.</summary>
    public override int Crowd => 8;

    public override int WinnerAtTheEnd => Leader(_scores[0], _scores[1]);

    protected override int ProgressWorth => 2;

    public override Vector3 FacingAt(Vector3 start) => Vector3.Normalize((Top - start) with { Y = 0 });

    public override void Prepare()
    {
        Array.Clear(_scores);
        Array.Clear(_onTop);
        _shoved.Clear();
        var sizes = new int[2];
        foreach (var fighter in Match.People.OrderByDescending(_wishes.ContainsKey).ToArray())
        {
            var team = _wishes.GetValueOrDefault(fighter, sizes[0] > sizes[1] ? Zombies : Humans);
            sizes[team - 1]++;
            Join(fighter, team);
        }
        _wishes.Clear();
        var players = Match.Record.players.OrderBy(static player => player.game?.team).ToArray(); // each team together, where they are listed
        Match.Record.players.Clear();
        Match.Record.players.AddRange(players);
        _stones.Clear();
    }

    public override void Begin()
    {
        foreach (var fighter in Match.People)
            Match.Announce(Welcomes[fighter.Game.team - 1], only: fighter);
    }

    /// <summary>Six bots strike at once up there; a player should outlast his first seconds among them. Whoever is behind catches up.</summary>
    public override int DamageOf(Fighter attacker)
    {
        if (attacker.Owner != null)
            return base.DamageOf(attacker);
        var ours = attacker.Game.team - 1;
        return (int)(BotBlow * (1 + Math.Clamp((_scores[1 - ours] - _scores[ours]) / FarBehind, -1, 1) / 2));
    }

    /// <summary>A bot's stone hits only who stands still.</summary>
    public override int SkillDamageOf(Fighter attacker) => attacker.Owner == null ? BotThrow : base.SkillDamageOf(attacker);

    /// <summary>Players need longer than bots to see who strikes them.</summary>
    public override int Soften(Fighter target, int damage) => target.Owner == null ? damage : damage * 2 / 3;

    public override void HandleRisen(Fighter fighter)
    {
        if (fighter.Owner == null)
            PutBefore(fighter, QuietFootOf(fighter));
        else
            fighter.PutAt(Match.FindRoomNear(FootBefore(fighter)), default);
    }

    /// <summary>Before the stair that lies the way he looks, since his camera still does, and so far aside that he has the top before him.</summary>
    private static Vector3 FootBefore(Fighter player)
    {
        var foot = Feet.MinBy(foot => Vector3.Dot(foot, player.View));
        var aside = new Vector3(foot.Z, 0, -foot.X);
        var width = Aside / foot.Length();
        return foot + aside * Math.Clamp(Vector3.Dot(aside, player.View) / Vector3.Dot(foot, player.View), -width, width);
    }

    /// <summary>His team's stair, unless a player of the other team has just got up there.</summary>
    private Vector3 QuietFootOf(Fighter bot) =>
        Feet.Where(foot =>
                !Match.People.Any(other =>
                    other.Owner != null && other.Game.team != bot.Game.team && Vector3.Distance(other.Place, foot) < Peace
                )
            )
            .DefaultIfEmpty(Feet[bot.Game.team - 1])
            .MinBy(foot => Vector3.Distance(foot, Feet[bot.Game.team - 1]));

    public override void ChangeTeam(Fighter fighter)
    {
        if (!Match.IsIdle || Match.Record.secret == "")
            return;
        _wishes[fighter] = fighter.Game.team = fighter.Game.team == Humans ? Zombies : Humans;
        Match.TellScore();
        Match.Announce(Welcomes[fighter.Game.team - 1], only: fighter);
    }

    public override void HandleJoined(Fighter fighter)
    {
        if (Match.IsPlaying)
            Join(fighter, SmallerTeam);
    }

    public override void Step(float seconds)
    {
        _stones.Step();
        if (Match.Now < _scoresAt)
            return;
        _scoresAt = Match.Now + 1;
        (_onTop[0], _onTop[1]) = (Living(Humans).Count(IsOnTop), Living(Zombies).Count(IsOnTop));
        if (Leader(_onTop[0], _onTop[1]) is var holders and not 0)
        {
            _scores[holders - 1]++;
            foreach (var holder in Living(holders).Where(IsOnTop))
                holder.Score.Progress++;
        }
        Match.TellScore();
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        var ours = reader.Game.team - 1;
        var theirs = 1 - ours;
        var advice =
            _onTop[ours] == _onTop[theirs] ? NobodyHolds
            : _onTop[ours] > _onTop[theirs] ? OursHold
            : TheirsHold;
        goal.Headline(
            Standing,
            Enough,
            _scores[ours],
            _scores[theirs],
            TextColors[ours],
            TextColors[theirs],
            goal.Read(advice[!reader.Unit.dead && IsOnTop(reader) ? 1 : 0], _onTop[ours], _onTop[theirs])
        );
    }

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        Final.In(language, [_scores[reader.Game.team - 1], _scores[2 - reader.Game.team]]);

    public override (int, int, int) ColumnsOf(Fighter fighter) => (fighter.Score.Kills, fighter.Score.Falls, fighter.Score.Progress);

    public override int? FindWinner() => _scores.Max() >= Enough ? WinnerAtTheEnd : null;

    /// <summary>On top they fight whoever is there; on their way, whoever stands before them.</summary>
    public override bool Hunts(Fighter fighter, Fighter foe) =>
        Vector3.Distance(foe.Place, fighter.Place) < (IsOnTop(fighter) && IsOnTop(foe) ? Duel : Scuffle);

    /// <summary>A player's blow pushes a bot, perhaps down the stairs.</summary>
    public override void HandleHit(Fighter attacker, Fighter target)
    {
        if (attacker.Owner != null && target.Owner == null)
            _shoved[target] = (
                Vector3.Normalize((target.Place - attacker.Place) with { Y = 0 } + Vector3.UnitX * 0.01f),
                Match.Now + ShoveSeconds
            );
        base.HandleHit(attacker, target);
    }

    /// <summary>Nobody climbs before the start.</summary>
    public override bool Steer(Fighter fighter, float seconds)
    {
        if (!Match.IsPlaying)
            return !Match.IsIdle && Hold(fighter);
        if (!_shoved.TryGetValue(fighter, out var shove) || Match.Now >= shove.Until)
            return false;
        fighter.Velocity = shove.Way * Shove;
        var place = fighter.Place + fighter.Velocity * seconds;
        var ground = Match.Plan.Free.MinBy(free => Vector3.DistanceSquared(free with { Y = 0 }, place with { Y = 0 }));
        if (Vector3.Distance(ground with { Y = 0 }, place with { Y = 0 }) > Beside || ground.Y > fighter.Place.Y + Stair)
            return Hold(fighter);
        fighter.PutAt(place with { Y = ground.Y }, default);
        return true;
    }

    public override Fighter? HunterOf(Fighter fighter) => null;

    /// <summary>Each bot defends a spot of his own, which one of the other team wants too. That keeps them from fighting in a heap.</summary>
    public override Vector3? AimOf(Fighter fighter) => Top + Posts[NumberOf(fighter) % Posts.Length];

    private int NumberOf(Fighter fighter) =>
        Match.People.TakeWhile(person => person != fighter).Count(person => person.Game.team == fighter.Game.team);

    private static bool IsOnTop(Fighter fighter) =>
        fighter.Place.Y > TopHeight && MathF.Abs(fighter.Place.X - Top.X) < Half && MathF.Abs(fighter.Place.Z - Top.Z) < Half;

    /// <summary>Each team wears caps of its colour.</summary>
    private void Join(Fighter fighter, int team)
    {
        fighter.Unit.teamTag = (uint)team;
        fighter.Game.team = team;
        fighter
            .Unit
            .clothes
            ?.hat = new TItem
            {
                dataID = Cap,
                color1 = Colors[team - 1],
                color2 = Colors[team - 1],
            };
        PutBefore(fighter, Feet[team - 1]);
    }

    private void PutBefore(Fighter fighter, Vector3 foot)
    {
        var number = NumberOf(fighter);
        var aside = (number + 1) / 2 * (number % 2 == 0 ? Shoulders : -Shoulders); // abreast, so that nobody stands before a camera
        var ahead = FacingAt(foot);
        fighter.PutAt(Match.FindRoomNear(foot + Vector3.Cross(Vector3.UnitY, ahead) * aside), ahead);
    }
}
