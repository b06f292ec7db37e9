using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>The bots beside the players: they take some of the zombies off them, help them up and tell them what to look out for.</summary>
internal sealed class StoryMates(Match match, Splashes splashes, StoryBoss boss)
{
    // Where they stand, in blocks: to the left and right of their player and a little ahead, or so round a boss
    private const float SideOfFirst = 4, // nearer, they are in the player's way and view
        SideBetween = 2,
        Ahead = 2,
        Nearest = 3,
        Farthest = 8;

    // The zombies that come so near their player, but not from behind, where a bot would hide the player
    private const float DistanceToGuard = 14,
        DistanceBehindPlayer = 3;

    private const float DistanceToFace = 8;

    /// <summary>How far outside a circle a bot feels safe, and how much farther it stays away from one.</summary>
    private const float DodgeMargin = 0.5f,
        CautionMargin = 1.2f;

    /// <summary>In blocks a second.</summary>
    private const float DodgeSpeed = 4.5f;

    private const float DistanceToKneel = 1.5f;

    /// <summary>To get somebody up, for players and bots.</summary>
    public const float SecondsToHelp = 2.5f;

    /// <summary>A player beside the fallen one has the time to see what to do.</summary>
    private const double SecondsForFriends = 6,
        SecondsForHelpers = 12;

    /// <summary>Who is kept from the player, as by a boss between them, helps from farther away after so long: a block more each second.</summary>
    private const double SecondsToGetThrough = 2;

    /// <summary>With so little health a player is warned.</summary>
    private const float HealthPartToWorry = 0.4f;
    private const double SecondsBetweenWorries = 20;

    private static readonly Text Careful = new("Server_Story_Mate_Careful");
    private static readonly Text GetUp = new("Server_Story_Mate_GetUp");

    private double _worriedAt,
        _comesSince,
        _helpsSince;

    /// <summary>How often they still help a player up in this chapter.</summary>
    public int HelpsLeft { get; set; }

    /// <summary>The player whom one of them is on the way to help up.</summary>
    public Fighter? Fallen { get; private set; }

    public Fighter? Helper { get; private set; }

    /// <summary>
    /// Another player, to whom it is left instead. Clients do not say when their players begin to help, but who does so stands still. Somebody
    /// who has left the keyboard does too, so bots do not wait forever.
    /// </summary>
    public Fighter? Friend =>
        Humans.FirstOrDefault(human =>
            human.Owner?.Edge != null
            && Fallen != null
            && Vector3.Distance(human.Place, Fallen.Place) < Match.DistanceToHelp
            && match.Now < _comesSince + (human.Velocity.LengthSquared() < 1 ? SecondsForHelpers : SecondsForFriends)
        );

    private IEnumerable<Fighter> Humans => match.Living(Rules.Humans);
    private IEnumerable<Fighter> Bots => Humans.Where(static human => human.Owner == null);

    /// <summary>The player whom a bot at that place stays with.</summary>
    public Fighter? LeaderNear(Vector3 place) => Match.Nearest(Humans.Where(static human => human.Owner != null), place);

    public bool Hunts(Fighter mate, Fighter zombie)
    {
        if (mate == Helper)
            return false;
        return boss.Fighter != null
            || LeaderNear(mate.Place) is not { } leader
            || Vector3.Distance(zombie.Place, leader.Place) < DistanceToGuard
                && Vector3.Dot(zombie.Place - leader.Place, leader.View) > -DistanceBehindPlayer;
    }

    /// <summary>
    /// They walk before their player, to the left and right: behind, they would stand before the player's camera. A boss they keep between
    /// them and the player.
    /// </summary>
    public Vector3? AimOf(Fighter mate)
    {
        if (mate == Helper)
            return Vector3.Distance(Fallen!.Place, mate.Place) < DistanceToKneel ? mate.Place : Fallen.Place;
        if (boss.Fighter != null && mate == boss.Prey)
            return mate.Place;
        if (LeaderNear(mate.Place) is not { } leader)
            return null;
        var (middle, ahead) = (leader.Place, leader.Facing);
        if (boss.Fighter is { } target)
            (middle, ahead) = (target.Place, Vector3.Normalize((target.Place - middle) with { Y = 0 } + ahead * 0.01f));
        var right = new Vector3(ahead.Z, 0, -ahead.X);
        var away = mate.Place - middle;
        if (away.Length() is > Nearest and < Farthest && Vector3.Dot(away, ahead) > 0 && MathF.Abs(Vector3.Dot(away, right)) > Ahead)
            return mate.Place;
        var number = match.People.TakeWhile(person => person != mate).Count(static person => person.Owner == null);
        return middle + right * ((SideOfFirst + number / 2 * SideBetween) * (number % 2 == 0 ? 1 : -1)) + ahead * Ahead;
    }

    /// <summary>
    /// Gets a bot out of where something comes down, and turns it to its foes while it stands. It is too slow when the boss means a bot: the
    /// players are not to be the only ones who bleed.
    /// </summary>
    public bool Steer(Fighter mate, float seconds)
    {
        if (!boss.IsAfterMate && splashes.Threaten(mate.Place, DodgeMargin))
        {
            var refuge = match
                .Plan.Free.Where(place => !splashes.Threaten(place, DodgeMargin))
                .MinBy(place => Vector3.DistanceSquared(place, mate.Place));
            var way = mate.WayTo(refuge);
            var next = mate.Place + way * (DodgeSpeed * seconds);
            if (!match.Plan.IsLevel(mate.Place, next))
                return FormerRules.Hold(mate);
            mate.PutAt(next, way);
            mate.Velocity = way * DodgeSpeed;
            return true;
        }
        var zombies = match.Living(Rules.Zombies);
        if (
            mate.Velocity == default
            && Match.Nearest(zombies, mate.Place) is { } foe
            && Vector3.Distance(foe.Place, mate.Place) < DistanceToFace
        )
            mate.TurnTo(foe.Place);
        return splashes.Threaten(mate.Place, CautionMargin) && FormerRules.Hold(mate); // it does not walk back into it
    }

    /// <summary>The nearest bot goes to a fallen player, who is up again after a moment with the bot beside.</summary>
    public void HelpUp(IEnumerable<Fighter> fallenPlayers)
    {
        if (Fallen is not { Unit.dead: true } || Helper is not { Unit.dead: false })
        {
            Fallen = HelpsLeft > 0 ? fallenPlayers.FirstOrDefault() : null;
            Helper = Fallen == null ? null : Match.Nearest(Bots, Fallen.Place);
            if (Helper == null)
                Fallen = null;
            else
                match.Talk.Say(Helper, "", GetUp);
            _comesSince = match.Now;
        }
        var reach = Match.DistanceToHelp + Math.Max(0, match.Now - _comesSince - SecondsToGetThrough);
        if (Fallen == null || Vector3.Distance(Fallen.Place, Helper!.Place) > reach || Friend != null)
            _helpsSince = match.Now;
        else if (match.Now >= _helpsSince + SecondsToHelp)
        {
            Fallen.RisesAt = match.Now;
            HelpsLeft--;
        }
    }

    /// <summary>Warns a player who is about to fall.</summary>
    public void Worry(Fighter player)
    {
        if (
            player.Owner == null
            || player.Unit.hp > player.Unit.maxHP * HealthPartToWorry
            || match.Now < _worriedAt + SecondsBetweenWorries
        )
            return;
        _worriedAt = match.Now;
        Chime(Careful);
    }

    /// <summary>One of the bots says it, so that it is heard once.</summary>
    public void Chime(Text words)
    {
        if (
            match.People.FirstOrDefault(static person => person.Owner != null) is { } player
            && Match.Nearest(Bots, player.Place) is { } mate
        )
            match.Talk.Say(mate, "", words);
    }
}
