using System.Numerics;
using Hubbub.LocalServer.Matches;
using network;

namespace Hubbub.Workshop;

/// <summary>A simple way to play, the same in all modes.</summary>
/// <param name="Begin">Makes what runs in each step of a match in which the player is on its feet.</param>
internal sealed record Habit(string Name, Func<Action<SurveyPlayer, float>> Begin)
{
    private const float NearlyDown = 0.45f,
        Well = 0.85f;

    // In blocks
    private const float DistanceToFlee = 9,
        DistanceToThrow = 5,
        DistanceToStepBack = 2.4f, // from where nobody bites, but a blow reaches
        DistanceToWork = 1.5f,
        DistanceOfBodies = 1,
        DistanceToSettle = 0.3f,
        DistanceToSlipAway = 3,
        DistanceOutOfSight = 5,
        DistanceOfCrowd = 4,
        RadiusOfNook = 2.6f,
        RadiusUnderLamp = 1.5f;

    private const int NooksToChooseFrom = 12,
        LairsToChooseFrom = 40;

    private const int MaxToFight = 2;

    private const double SecondsToNotice = 0.4,
        SecondsToLookRound = 1.5,
        SecondsOfBreak = 4,
        FastestRound = 5,
        SlowestRound = 16;
    private const float PartOfOverlooked = 0.3f,
        PartOfDreams = 0.05f;

    /// <summary>How long it takes to get a gear or a key off.</summary>
    private const double SecondsOfWork = 4;

    private static readonly Vector3[] Sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];

    public static readonly Habit[] All =
    [
        new("does nothing", static () => static (_, _) => { }),
        new("holds the button", HoldButton),
        new("never turns", NeverTurn),
        new("faces a wall", FaceWall),
        new("only attacks", OnlyAttack),
        new("reads the signs", ReadSigns),
        new("runs in circles", RunInCircles),
        new("runs away", static () => RunAway),
        new("stays in the light", StayInLight),
        new("lies low", LieLow),
        new("is new here", static () => new Sense(secondsToReact: 1.6, secondsToFindWay: 9, isSkilled: false).Act),
        new("takes breaks", TakeBreaks),
        new("gives up", GiveUp),
        new("plays well", static () => new Sense(secondsToReact: 1, secondsToFindWay: 5, isSkilled: true).Act),
    ];

    /// <summary>Nobody does so by habit, but a lost fight may well end there.</summary>
    private static readonly Habit Cornered = new("waits in a corner", WaitInCorner);

    public static Habit Find(string name) =>
        All.Append(Cornered).FirstOrDefault(each => each.Name == name) ?? throw new ArgumentException($"Nobody {name}.");

    /// <summary>Holds the button on the spot. In the temple that is the middle of its top, since nothing happens below.</summary>
    private static Action<SurveyPlayer, float> HoldButton()
    {
        var climbs = true;
        return (player, seconds) =>
        {
            player.Swing();
            if (player.Match.Rules is not Temple)
                return;
            climbs =
                player.Me.Position.Y < Temple.LowestOfTop || climbs && Vector3.Distance(player.Me.Position, Temple.Top) > DistanceToWork;
            if (climbs)
                player.WalkTo(Temple.Top, seconds);
        };
    }

    /// <summary>Holds the button where the match begins, and looks ahead, whoever comes from behind.</summary>
    private static Action<SurveyPlayer, float> NeverTurn()
    {
        Vector3? ahead = null;
        return (player, _) =>
        {
            player.LookTo(ahead ??= player.Me.Facing);
            player.Swing();
        };
    }

    /// <summary>Runs in large circles or in small ones, for the whole match, whoever is there.</summary>
    private static Action<SurveyPlayer, float> RunInCircles()
    {
        double? secondsPerRound = null;
        return (player, seconds) =>
        {
            secondsPerRound ??= FastestRound + player.Chance.NextDouble() * (SlowestRound - FastestRound);
            var (sin, cos) = Math.SinCos(player.Match.SecondsPlayed / secondsPerRound.Value * Math.Tau);
            var way = new Vector3((float)sin, 0, (float)cos);
            player.LookTo(way);
            player.Run(way, seconds);
        };
    }

    /// <summary>Runs round under the nearest lamp for the whole match, or where the match begins if there is none.</summary>
    private static Action<SurveyPlayer, float> StayInLight()
    {
        Vector3? middle = null;
        return (player, seconds) =>
        {
            var (lamps, start) = (player.Match.Plan.Lamps, player.Me.Position);
            middle ??= lamps.Count > 0 ? lamps.MinBy(lamp => Vector3.Distance(lamp, start)) : start;
            var (sin, cos) = Math.SinCos(player.Match.SecondsPlayed / FastestRound * Math.Tau);
            player.WalkTo(middle.Value + new Vector3((float)sin, 0, (float)cos) * RadiusUnderLamp, seconds);
        };
    }

    /// <summary>Sits still where the way to is longest. If the map has leaves to hide in, that is in these.</summary>
    private static Action<SurveyPlayer, float> LieLow()
    {
        (Vector3 Position, string[] Leaves)? lair = null;
        return (player, seconds) =>
        {
            var (plan, me) = (player.Match.Plan, player.Me);
            if (lair == null)
            {
                var way = plan.To(plan.Starts[0]);
                lair = (
                    Enumerable.Range(0, LairsToChooseFrom).Select(_ => plan.Free[player.Chance.Next(plan.Free.Count)]).MaxBy(way.StepsFrom),
                    [
                        .. Ground
                            .Of(player.Match.Record.mapID)
                            .Things.Reactions.Where(static one => one.Value.Hides)
                            .Select(static one => one.Key),
                    ]
                );
            }
            if (Vector3.Distance(me.Position, lair.Value.Position) > DistanceToSettle)
            {
                player.WalkTo(lair.Value.Position, seconds);
                return;
            }
            foreach (var leaves in lair.Value.Leaves)
                player.Send(new ObjectTouched { name = leaves });
            lair = lair.Value with { Leaves = [] };
        };
    }

    /// <summary>
    /// Goes to the nearest wall and holds the button, without a step or a look round: blows find their aim by themselves.
    /// </summary>
    private static Action<SurveyPlayer, float> FaceWall()
    {
        (Vector3 Position, Vector3 Way)? post = null;
        return (player, seconds) =>
        {
            player.Swing();
            var (plan, me) = (player.Match.Plan, player.Me);
            post ??= plan
                .Free.SelectMany(static position => Sides, static (position, way) => (position, way))
                .Where(post => !plan.IsLevel(post.position, post.position + post.way))
                .MinBy(post => Vector3.Distance(post.position, me.Position));
            if (Vector3.Distance(me.Position, post.Value.Position) > DistanceToSettle)
                player.WalkTo(post.Value.Position, seconds);
            else
                player.LookTo(post.Value.Way);
        };
    }

    /// <summary>
    /// Holds the button and runs at the nearest foe without a stop, whatever warns of a blow. After a knockout it takes a look round.
    /// </summary>
    private static Action<SurveyPlayer, float> OnlyAttack()
    {
        var looksRoundUntil = 0.0;
        Fighter? last = null;
        return (player, seconds) =>
        {
            player.Swing();
            if (last is { Unit.dead: true })
                (last, looksRoundUntil) = (null, player.Match.Now + SecondsToLookRound);
            if (player.Match.Now < looksRoundUntil)
                player.Run(player.Me.View, seconds);
            else if ((last = player.NearestFoe) is { } foe && player.DistanceTo(foe) > DistanceOfBodies)
                player.WalkTo(foe.Position, seconds);
        };
    }

    /// <summary>Goes for the nearest foe, steps aside before its blow, and strikes back when that has missed.</summary>
    private static Action<SurveyPlayer, float> ReadSigns()
    {
        var (noticesAt, looksRoundUntil, isLooking) = (0.0, 0.0, true);
        Fighter? last = null;
        return (player, seconds) =>
        {
            if (last is { Unit.dead: true })
                (last, looksRoundUntil) = (null, player.Match.Now + SecondsToLookRound);
            if (player.NearestFoe is not { } foe || player.Match.Now < looksRoundUntil)
                return;
            last = foe;
            if (!IsUnderCircle(player, player.Me.Position))
                (noticesAt, isLooking) = (player.Match.Now + SecondsToNotice, player.Chance.NextSingle() > PartOfOverlooked);
            if (isLooking && player.Match.Now >= noticesAt)
            {
                LeaveCircles(player, seconds);
                return;
            }
            player.Swing();
            if (player.DistanceTo(foe) > DistanceToStepBack && !IsUnderCircle(player, player.Me.Position + player.Me.WayTo(foe.Position)))
                player.WalkTo(foe.Position, seconds);
        };
    }

    /// <summary>
    /// Looks into one of the narrowest corners. Where there is a boss, the player gets as far as that, and gives way to it.
    /// </summary>
    private static Action<SurveyPlayer, float> WaitInCorner()
    {
        (Vector3 Position, Vector3 Way)[]? nooks = null;
        var choice = 0;
        var giveWay = GiveWayToBoss();
        return (player, seconds) =>
        {
            if (player.IsStage)
            {
                giveWay(player, seconds);
                return;
            }
            if (nooks == null)
            {
                nooks = FindNooks(player.Match.Plan);
                choice = player.Chance.Next(nooks.Length);
            }
            if (nooks.Length == 0)
                return; // a map without walls
            var (position, way) = nooks[choice];
            if (Vector3.Distance(player.Me.Position, position) > DistanceToSettle)
                player.WalkTo(position, seconds);
            else
                player.LookTo(way + LeftOf(way));
        };
    }

    /// <summary>The narrowest corners on the ground: higher up it may be the edge of a roof.</summary>
    private static (Vector3 Position, Vector3 Way)[] FindNooks(WalkPlan plan)
    {
        var ground = plan.Free.Where(position => position.Y <= plan.Bottom).ToArray();
        return
        [
            .. ground
                .SelectMany(static position => Sides, static (position, way) => (position, way))
                .Where(nook => IsWall(nook.position, nook.way) && IsWall(nook.position, LeftOf(nook.way)))
                .OrderBy(nook => ground.Count(other => Vector3.Distance(other, nook.position) < RadiusOfNook))
                .Take(NooksToChooseFrom),
        ];

        bool IsWall(Vector3 position, Vector3 way) => !plan.IsLevel(position, position + way);
    }

    private static Vector3 LeftOf(Vector3 way) => new(-way.Z, 0, way.X);

    private static Action<SurveyPlayer, float> GiveWayToBoss()
    {
        var sense = new Sense(secondsToReact: 1, secondsToFindWay: 5, isSkilled: true);
        Vector3? corner = null;
        return (player, seconds) =>
        {
            if (player.Foes.All(static foe => foe.Width <= 2))
            {
                sense.Act(player, seconds);
                return;
            }
            var way = new Vector3(player.Chance.Next(2) - 0.5f, 0, player.Chance.Next(2) - 0.5f);
            corner ??= player.Match.Plan.Free.MaxBy(position => Vector3.Dot(position, way));
            if (Vector3.Distance(player.Me.Position, corner.Value) > DistanceToSettle)
                player.WalkTo(corner.Value, seconds);
        };
    }

    /// <summary>Stops again and again to look around, as one does who is new and does not know the keys yet.</summary>
    private static Action<SurveyPlayer, float> TakeBreaks()
    {
        var sense = new Sense(secondsToReact: 1.6, secondsToFindWay: 9, isSkilled: false);
        return (player, seconds) =>
        {
            if (player.Match.SecondsPlayed % (2 * SecondsOfBreak) < SecondsOfBreak)
                sense.Act(player, seconds);
        };
    }

    /// <summary>Lets the zombies bite at once, and goes on as one of them.</summary>
    private static Action<SurveyPlayer, float> GiveUp()
    {
        var sense = new Sense(secondsToReact: 1.6, secondsToFindWay: 9, isSkilled: false);
        return (player, seconds) =>
        {
            if (player.Me.Unit.teamTag != Rules.Humans || !player.IsHunt && player.Match.Rules is not HideAndSeek)
                sense.Act(player, seconds);
            else if (player.NearestFoe is { } foe)
                player.WalkTo(foe.Position, seconds);
        };
    }

    private static void RunAway(SurveyPlayer player, float seconds)
    {
        if (player.NearestFoe is not { } foe || player.DistanceTo(foe) > DistanceToFlee)
            return;
        player.Run(
            player.Foes.Aggregate(Vector3.Zero, (way, other) =>
                way - player.Me.WayTo(other.Position) / MathF.Max(1, player.DistanceTo(other))
            ),
            seconds
        );
        if (!player.IsMoving && player.DistanceTo(foe) < DistanceOfCrowd)
            player.WalkTo(player.Match.Plan.Free.MaxBy(position => Vector3.Distance(position, foe.Position)), seconds);
    }

    /// <summary>
    /// Does what the goal says, once it is clear where that is, and fights who is in the way. With some skill a player strikes from as far as
    /// possible, gets out of circles and steps back to recover.
    /// </summary>
    private sealed class Sense(double secondsToReact, double secondsToFindWay, bool isSkilled)
    {
        private readonly Handiwork _work = new();
        private bool _recovers;
        private Vector3? _nextThing;
        private (int Disguise, int Health) _hider;
        private int? _finds;
        private Vector3? _goal;
        private Action<SurveyPlayer, float> _deed = static (_, _) => { };
        private double _decidesAt,
            _knowsWayAt;

        public void Act(SurveyPlayer player, float seconds)
        {
            if (player is { Match.Rules: HideAndSeek, Me.Unit.teamTag: Rules.Humans })
            {
                Hide(player, seconds);
                return;
            }
            if (player.Me.Unit.buffs?.buffs.Exists(static buff => buff.dataID == BuffIDs.HIDEANDSEEK_FREEZE) == true)
                return; // with closed eyes
            if (player.Match.Rules is Footsteps)
            {
                Tiptoe(player, seconds);
                return;
            }
            if (player.Match.Rules is HideAndSeek && (IsLookingForNote(player) || player.NearestFoe == null))
                return;
            player.Swing();
            if (player.Match.Rules is KitchenWars { Power.IsReady: true } && player.Foes.Any(static other => other.Width > 2))
                player.Send(new ZombieTransforms());
            if (player.Match.Now >= _decidesAt)
            {
                _decidesAt = player.Match.Now + secondsToReact * (0.5 + player.Chance.NextDouble());
                _deed = Decide(player);
            }
            _deed(player, seconds);
        }

        /// <summary>
        /// Hides among things of the same kind, and elsewhere once it was struck. It takes some skill to settle down, and to move on from
        /// under a note as long as no seeker is near the way.
        /// </summary>
        private void Hide(SurveyPlayer player, float seconds)
        {
            var me = player.Me;
            var isThere = _nextThing is { } aim && Vector3.Distance(me.Position with { Y = aim.Y }, aim) < DistanceToWork;
            var isSeen = me.SeenFrom > 0 && player.NearestFoe is { } foe && player.DistanceTo(foe) < DistanceOutOfSight;
            var isHunted = me.Unit.hp < _hider.Health || isSkilled && isThere && isSeen;
            if (_hider.Disguise != me.Unit.dataID || isHunted || isSkilled && isThere && player.IsHumming(me))
            {
                var alike = player.Things.Where(thing => thing.dataID == me.Unit.dataID).Select(Fighter.PositionOf).ToArray();
                var next = alike
                    .Where(position => Vector3.Distance(position, me.Position) > (isHunted ? DistanceToFlee : DistanceToSlipAway))
                    .OrderBy(position => isSkilled && !IsClear(player, position))
                    .ThenBy(position =>
                        isSkilled && !isHunted ? -alike.Count(other => Vector3.Distance(other, position) < DistanceOutOfSight) : 0
                    )
                    .ThenBy(position => Vector3.Distance(position, me.Position))
                    .FirstOrDefault();
                if (next != default && (isHunted || !isThere || IsClear(player, next)))
                    (_nextThing, isThere) = (next, false);
            }
            _hider = (me.Unit.dataID, me.Unit.hp);
            if (_nextThing is not { } position)
                return;
            if (isSkilled && isThere != me.Game.observing)
                player.Send(new UnitShotSkill { dataSkillID = SkillIDs.HIDEANDSEEK_FREEZE });
            else if (!isThere)
                player.WalkTo(position, seconds);
        }

        /// <summary>No foe is near the way there.</summary>
        private static bool IsClear(SurveyPlayer player, Vector3 position) =>
            Enumerable
                .Range(1, 4)
                .Select(part => Vector3.Lerp(player.Me.Position, position, part / 4f))
                .All(step => player.Foes.All(foe => Vector3.Distance(foe.Position, step) > DistanceOutOfSight));

        /// <summary>
        /// Runs while Grandma counts, and stops a moment after she has turned round. With some skill a player stops when she looks over her
        /// shoulder. Now and then anybody dreams.
        /// </summary>
        private void Tiptoe(SurveyPlayer player, float seconds)
        {
            var isCounting = player.Things.First(static thing => thing.dataID == UnitRows.Grandma).dirZ > (isSkilled ? 0.5f : -0.5f);
            if (isCounting)
                _decidesAt =
                    player.Match.Now
                    + secondsToReact * (0.15 + 0.15 * player.Chance.NextDouble() + (player.Chance.NextSingle() < PartOfDreams ? 1 : 0));
            if (isCounting || player.Match.Now < _decidesAt)
                player.Run(Vector3.UnitZ, seconds);
        }

        /// <summary>After each find it takes a while to see the next note, to get there and to tell the hider from the things around it.</summary>
        private bool IsLookingForNote(SurveyPlayer player)
        {
            if (_finds != player.Me.Score.Kills)
                (_finds, _knowsWayAt) = (player.Me.Score.Kills, player.Match.Now + 2 * secondsToFindWay);
            return player.Match.Now < _knowsWayAt;
        }

        private Action<SurveyPlayer, float> Decide(SurveyPlayer player)
        {
            if (IsUnderCircle(player, player.Me.Position))
                return LeaveCircles;
            if (player.NearestFoe is not { } foe)
                return Pursue;
            if (player.Match.Rules is Temple) // nobody is hurt there
                return isSkilled ? PushOff : Pursue;
            if (player.IsHunt && player.Me.IsZombie)
                return Chase;
            if (isSkilled && HasToRun(player, foe))
                return RunAway;
            if (isSkilled && player.DistanceTo(foe) < DistanceToStepBack)
                return (_, seconds) => player.Run(player.Me.Position - foe.Position, seconds);
            if (isSkilled && player.DistanceTo(foe) < SurveyPlayer.Reach)
                return Chase;
            return Pursue;
        }

        private bool HasToRun(SurveyPlayer player, Fighter foe)
        {
            if (player.IsStage || player.Things.Any(static thing => thing.dataID == UnitRows.Light))
                return false; // nothing heals there, and with the way out in sight nobody turns back
            _recovers = player.Health < (_recovers ? Well : NearlyDown);
            return player.DistanceTo(foe) < DistanceToFlee
                && (_recovers || player.Foes.Count(other => player.DistanceTo(other) < DistanceOfCrowd) > MaxToFight);
        }

        /// <summary>Without a goal, or before it is clear where that is, there is only the fight.</summary>
        private void Pursue(SurveyPlayer player, float seconds)
        {
            var goal = GoalOf(player);
            if (goal != _goal)
            {
                (_goal, _knowsWayAt) = (goal, player.Match.Now + secondsToFindWay);
                _work.Leave();
            }
            if (goal is not { } position || player.Match.Now < _knowsWayAt)
                Chase(player, seconds);
            else if (Vector3.Distance(player.Me.Position with { Y = position.Y }, position) > DistanceToWork)
                player.WalkTo(position, seconds);
            else if (Handiwork.IsHindered(player))
                Chase(player, seconds);
            else if (player.Match.Rules is Escape)
                _work.GoOn(player, SecondsOfWork);
        }

        private static void Chase(SurveyPlayer player, float seconds)
        {
            if (player.NearestFoe is not { } foe)
                return;
            if (
                player.DistanceTo(foe) > SurveyPlayer.Reach - 0.3f
                && !IsUnderCircle(player, player.Me.Position + player.Me.WayTo(foe.Position))
            )
                player.WalkTo(foe.Position, seconds);
            if (player.DistanceTo(foe) > DistanceToThrow)
                player.Throw(foe);
        }

        /// <summary>Stays up there, and strikes from as far as possible and with the middle behind, so that the foe falls off and not the player.</summary>
        private static void PushOff(SurveyPlayer player, float seconds)
        {
            var foe = player.Foes.Where(static foe => foe.Position.Y > Temple.LowestOfTop).MinBy(player.DistanceTo);
            if (player.Me.Position.Y < Temple.LowestOfTop || foe == null)
                player.WalkTo(Temple.Top, seconds);
            else
                player.WalkTo(foe.Position + foe.WayTo(Temple.Top) * (SurveyPlayer.Reach - 0.4f), seconds);
        }

        private static Vector3? GoalOf(SurveyPlayer player)
        {
            if (player.Match.Rules is Temple)
                return player.Me.Position.Y < Temple.LowestOfTop ? Temple.Top : null;
            var things = player.Things.ToArray();
            var goal = Array.Find(things, static thing => thing.dataID == UnitRows.Light)
                ?? Array.Find(things, static thing => thing.dataID == UnitIDs.PART_BOX || Handiwork.IsFind(thing))
                ?? Array.Find(things, static thing => thing.dataID is UnitRows.Crumb or UnitRows.Book or UnitRows.Postcard)
                ?? Array.Find(things, static thing => thing.dataID == UnitRows.Pointer)
                ?? Array.Find(things, static thing => thing.dataID is >= UnitRows.FirstSign and < UnitRows.FirstSign + 4);
            return goal == null ? null : Fighter.PositionOf(goal);
        }
    }

    /// <summary>Runs to the nearest place where nothing comes down, and no foe stands if possible.</summary>
    private static void LeaveCircles(SurveyPlayer player, float seconds)
    {
        var here = player.Me.Position;
        var ways = Enumerable
            .Range(0, 12)
            .Select(static i => Vector3.Transform(Vector3.UnitX, Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * MathF.Tau / 12)));
        player.Run(ways.MinBy(Cost), seconds);

        float Cost(Vector3 way)
        {
            var steps = 1;
            while (
                steps < 10
                && IsUnderCircle(player, here + way * (0.5f * steps))
                && player.Match.Plan.IsLevel(here, here + way * (0.5f * steps))
            )
                steps++;
            var end = here + way * (0.5f * steps);
            return player.Match.Plan.IsLevel(here, end)
                ? steps + player.Foes.Count(foe => Vector3.Distance(foe.Position, end) < DistanceToStepBack)
                : 20;
        }
    }

    /// <summary>Something comes down there in a moment.</summary>
    private static bool IsUnderCircle(SurveyPlayer player, Vector3 position) =>
        player.Things.Any(thing =>
            thing.dataID is UnitRows.Splash or UnitRows.Landing or UnitRows.FallingBook
            && Vector3.Distance(Fighter.PositionOf(thing), position)
                < (thing.dataID == UnitRows.Landing ? Spot.Large : Spot.Small).Radius + 0.4f
        );
}
