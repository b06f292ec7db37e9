using System.Numerics;

namespace Hubbub.LocalServer.Matches;

// The bots beside the players: they take some of the zombies off them, help them up and tell them what to look out for.
internal sealed partial class Story
{
    // Where the bots stand, in blocks: to the left and right of their player and a little before him
    private const float SideOfFirstMate = 4,
        SideBetweenMates = 2,
        DistanceBeforePlayer = 2;

    // Whom they take on
    private const float DistanceToTakeOnAnybody = 3,
        DistanceToBeGuarded = 8,
        DistanceToGuardPlayer = 14,
        DistanceBehindPlayer = 3;

    /// <summary>How far outside a circle a bot feels safe, and how much farther it stays away from one.</summary>
    private const float DodgeMargin = 0.5f,
        CautionMargin = 1.2f;

    /// <summary>In blocks a second.</summary>
    private const float DodgeSpeed = 4.5f;

    private const float ReachToHelp = 3.5f,
        DistanceToKneel = 1.5f;

    private const float HealthPartToWorry = 0.4f;

    /// <summary>Of so many strikes one is for a bot.</summary>
    private const int StrikesPerBotAttack = 3;

    private const double SecondsToHelpUp = 2.5,
        SecondsBetweenWorries = 20;

    private static readonly Text Coming = new("Server_Story_Coming");
    private static readonly Text Ready = new("Server_Story_Mate_Ready");
    private static readonly Text Bursts = new("Server_Story_Mate_Bursts");
    private static readonly Text HitHim = new("Server_Story_Mate_HitHim");
    private static readonly Text Careful = new("Server_Story_Mate_Careful");
    private static readonly Text GetUp = new("Server_Story_Mate_GetUp");

    private readonly Stones _stones = new(match);
    private Fighter? _fallen,
        _helper;
    private double _worriedAt,
        _helpsSince;

    private IEnumerable<Fighter> Bots => Living(Humans).Where(static person => person.Owner == null);

    /// <summary>Whom the boss goes for. Now and then it is a bot, and the players have his back before them.</summary>
    private Fighter? Quarry =>
        Match.Nearest(
            Living(Humans).Where(person => person.Owner == null == (Trick.Strikes % StrikesPerBotAttack == StrikesPerBotAttack - 1)),
            _boss!.Place
        ) ?? Match.Nearest(Living(Humans), _boss.Place);

    /// <summary>
    /// Half of the zombies go for the players. Bots take on whoever comes near their player, but nobody behind him, where they would hide him.
    /// Whoever of the zombies is not after the players goes for a host who is to be defended.
    /// </summary>
    public override bool Hunts(Fighter fighter, Fighter foe)
    {
        if (fighter == _boss)
            return foe == Quarry;
        if (!fighter.IsPerson && IsDefence && !IsAfterPlayers(fighter))
            return Vector3.Distance(foe.Place, fighter.Place) < DistanceToTakeOnAnybody;
        if (!fighter.IsPerson)
            return foe.Owner != null || !IsAfterPlayers(fighter) || LeaderNear(fighter.Place) == null;
        if (fighter == _helper)
            return false;
        return _boss != null
            || LeaderNear(fighter.Place) is not { } leader
            || Vector3.Distance(foe.Place, leader.Place) < DistanceToGuardPlayer
                && Vector3.Dot(foe.Place - leader.Place, leader.View) > -DistanceBehindPlayer;
    }

    /// <summary>
    /// Bots walk before their player, to the left and right: behind him they would stand before his camera. The boss they have between
    /// them and him. Zombies without a foe stand round the host.
    /// </summary>
    public override Vector3? AimOf(Fighter fighter)
    {
        if (!fighter.IsPerson)
            return HostPlace - fighter.WayTo(HostPlace) * DistanceBeforePlayer;
        if (fighter == _helper)
            return Vector3.Distance(_fallen!.Place, fighter.Place) < DistanceToKneel ? fighter.Place : _fallen.Place;
        if (_boss != null && fighter == Quarry)
            return fighter.Place;
        if (LeaderNear(fighter.Place) is not { } leader)
            return null;
        var (middle, ahead) = (leader.Place, leader.Facing);
        if (_boss != null)
            (middle, ahead) = (_boss.Place, Vector3.Normalize((_boss.Place - middle) with { Y = 0 } + ahead * 0.01f));
        var right = new Vector3(ahead.Z, 0, -ahead.X);
        var away = fighter.Place - middle;
        if (
            away.Length() is > DistanceToTakeOnAnybody and < DistanceToBeGuarded
            && Vector3.Dot(away, ahead) > 0
            && MathF.Abs(Vector3.Dot(away, right)) > DistanceBeforePlayer
        )
            return fighter.Place;
        var number = Match.People.TakeWhile(person => person != fighter).Count(static person => person.Owner == null);
        return middle
            + right * ((SideOfFirstMate + number / 2 * SideBetweenMates) * (number % 2 == 0 ? 1 : -1))
            + ahead * DistanceBeforePlayer;
    }

    /// <summary>Gets him out of where something comes down, and turns him to his foes while he stands.</summary>
    private bool SteerMate(Fighter mate, float seconds)
    {
        if (_splashes.Threaten(mate.Place, DodgeMargin))
        {
            var refuge = Match
                .Plan.Free.Where(place => !_splashes.Threaten(place, DodgeMargin))
                .MinBy(place => Vector3.DistanceSquared(place, mate.Place));
            var way = mate.WayTo(refuge);
            var next = mate.Place + way * (DodgeSpeed * seconds);
            if (!Match.Plan.IsLevel(mate.Place, next))
                return Hold(mate);
            mate.PutAt(next, way);
            mate.Velocity = way * DodgeSpeed;
            return true;
        }
        if (
            mate.Velocity == default
            && Match.Nearest(Living(Zombies), mate.Place) is { } foe
            && Vector3.Distance(foe.Place, mate.Place) < DistanceToBeGuarded
        )
            mate.TurnTo(foe.Place);
        return _splashes.Threaten(mate.Place, CautionMargin) && Hold(mate); // he does not walk back into it
    }

    private Fighter? LeaderNear(Vector3 place) => Match.Nearest(Living(Humans).Where(static person => person.Owner != null), place);

    private static bool IsAfterPlayers(Fighter zombie) => zombie.Unit.id % 2 == 0;

    /// <summary>The players are to finish him off.</summary>
    private bool IsLeftToPlayers(Fighter zombie) =>
        zombie != _boss && IsAfterPlayers(zombie) && zombie.Unit.hp * 2 < zombie.Unit.maxHP && Match.HasRunningPlayer;

    /// <summary>The nearest bot goes to a fallen player, and has him on his feet after a moment beside him.</summary>
    private void HelpUp()
    {
        if (_fallen is not { Unit.dead: true } || _helper is not { Unit.dead: false })
        {
            _fallen = _helpsLeft > 0 ? FallenPlayers.FirstOrDefault() : null;
            _helper = _fallen == null ? null : Match.Nearest(Bots, _fallen.Place);
            if (_helper == null)
                _fallen = null;
            else
                Match.Say(_helper, "", GetUp);
        }
        if (_fallen == null || Vector3.Distance(_fallen.Place, _helper!.Place) > ReachToHelp)
            _helpsSince = Match.Now;
        else if (Match.Now >= _helpsSince + SecondsToHelpUp)
        {
            _fallen.RisesAt = Match.Now;
            _helpsLeft--;
        }
    }

    /// <summary>Tells a player who is about to fall.</summary>
    private void Worry(Fighter target)
    {
        if (
            target.Owner == null
            || target.Unit.hp > target.Unit.maxHP * HealthPartToWorry
            || Match.Now < _worriedAt + SecondsBetweenWorries
        )
            return;
        _worriedAt = Match.Now;
        Chime(Careful);
    }

    /// <summary>One of the bots says it, so that it is heard once.</summary>
    private void Chime(Text words)
    {
        if (
            Match.People.FirstOrDefault(static person => person.Owner != null) is { } player
            && Match.Nearest(Bots, player.Place) is { } mate
        )
            Match.Say(mate, "", words);
    }
}
