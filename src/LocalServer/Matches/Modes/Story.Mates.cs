using System.Numerics;

namespace Hubbub.LocalServer.Matches;

// The bots beside the players: they take some of the zombies off them, help them up and tell them what to look out for.
internal sealed partial class Story
{
    private const float Flank = 3.5f,
        Gap = 2,
        Elbowroom = 2.5f,
        Guarding = 7,
        Hand = 3.5f,
        Kneeling = 1.5f,
        Frightening = 0.4f,
        Worrying = 0.65f;

    /// <summary>The cosine of how far round somebody must be to stand behind a player.</summary>
    private const float RightBehind = 0.7f;

    private const double HelpingSeconds = 2.5,
        WorryPause = 20;

    private static readonly Text Coming = new("Server_Story_Coming");
    private static readonly Text Ready = new("Server_Story_Mate_Ready");
    private static readonly Text HitHim = new("Server_Story_Mate_HitHim");
    private static readonly Text Careful = new("Server_Story_Mate_Careful");
    private static readonly Text GetUp = new("Server_Story_Mate_GetUp");

    private readonly Stones _stones = new(match);
    private Fighter? _fallen,
        _helper;
    private double _worriedAt,
        _helpsSince;

    private IEnumerable<Fighter> Bots => Living(Humans).Where(static person => person.Owner == null);

    /// <summary>
    /// Half of the zombies go for the players, who fight them themselves: bots would only stand in their way. They deal with the others,
    /// each with his own, and help a player who has the worst of it. The boss goes for the players too, and the bots throw stones at him
    /// from where they are.
    /// </summary>
    public override Fighter? PreyOf(Fighter fighter)
    {
        if (!fighter.IsPerson)
            return (IsAfterPlayers(fighter) ? LeaderOf(fighter) : null) ?? base.PreyOf(fighter);
        if (fighter == _helper || _boss != null)
            return null;
        if (LeaderOf(fighter) is not { } leader)
            return base.PreyOf(fighter);
        var foes = Living(Zombies).Where(foe => Vector3.Distance(foe.Place, leader.Place) < Guarding).ToArray();
        var own = foes.Where(foe => !IsAfterPlayers(foe) && Match.Nearest(Bots, foe.Place) == fighter);
        return Match.Nearest(own, fighter.Place)
            ?? (leader.Unit.hp < leader.Unit.maxHP * Worrying ? Match.Nearest(foes, fighter.Place) : null);
    }

    /// <summary>Bots walk to the left and right of their player: behind him they would stand before his camera. They stay while he only turns.</summary>
    public override Vector3? AimOf(Fighter fighter)
    {
        if (fighter == _helper)
            return Vector3.Distance(_fallen!.Place, fighter.Place) < Kneeling ? fighter.Place : _fallen.Place;
        if (LeaderOf(fighter) is not { } leader)
            return null;
        var ahead = new Vector3(leader.Unit.dirX, 0, leader.Unit.dirZ);
        var away = fighter.Place - leader.Place;
        if (away.Length() is > Elbowroom and < Guarding and var distance && Vector3.Dot(away, ahead) > -distance * RightBehind)
            return fighter.Place;
        var number = Match.People.TakeWhile(person => person != fighter).Count(static person => person.Owner == null);
        var side = new Vector3(ahead.Z, 0, -ahead.X) * (number % 2 == 0 ? 1 : -1);
        return leader.Place + side * (Flank + number / 2 * Gap) + ahead;
    }

    private Fighter? LeaderOf(Fighter fighter) => Match.Nearest(Living(Humans).Where(static person => person.Owner != null), fighter.Place);

    private bool IsAfterPlayers(Fighter zombie) => zombie == _boss || zombie.Unit.id % 2 == 0;

    /// <summary>The nearest bot goes to a fallen player, and has him on his feet after a moment beside him.</summary>
    private void HelpUp()
    {
        if (_fallen is not { Unit.dead: true } || _helper is not { Unit.dead: false })
        {
            _fallen = FallenPlayers.FirstOrDefault();
            _helper = _fallen == null ? null : Match.Nearest(Bots, _fallen.Place);
            if (_helper == null)
                _fallen = null;
            else
                Match.Say(_helper, "", GetUp);
        }
        if (_fallen == null || Vector3.Distance(_fallen.Place, _helper!.Place) > Hand)
            _helpsSince = Match.Now;
        else if (Match.Now >= _helpsSince + HelpingSeconds)
            _fallen.RisesAt = Match.Now;
    }

    /// <summary>Tells a player who is about to fall.</summary>
    private void Worry(Fighter target)
    {
        if (target.Owner == null || target.Unit.hp > target.Unit.maxHP * Frightening || Match.Now < _worriedAt + WorryPause)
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
