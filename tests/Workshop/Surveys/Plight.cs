using System.Numerics;
using Hubbub.LocalServer;
using Hubbub.LocalServer.Matches;

namespace Hubbub.Workshop;

/// <summary>
/// How zombies and friends behave around a human player: who has come so near, but does not bite, and who looks on while the player is bitten.
/// </summary>
internal sealed class Plight
{
    // In blocks
    private const float DistanceOfBite = 2.6f,
        DistanceOfHelp = 5,
        DistanceOfPromise = 7, // from where the player was told
        DistanceOfView = 4;

    /// <summary>Who is so exactly behind the player stands before the camera.</summary>
    private const float CosineOfView = 0.8f;

    /// <summary>Nobody minds a shorter pause.</summary>
    private const float SecondsToNotice = 1.5f;

    /// <summary>Until a friend has struck, or looks on; and for which a promise counts.</summary>
    private const double SecondsToHelp = 2,
        SecondsOfPromise = 15;

    private static readonly string[] Promises =
    [
        .. new[] { "Server_Escape_TakeIt_1", "Server_Escape_TakeIt_2" }.Select(static key => new Text(key).In("English")),
    ];

    private readonly Dictionary<Fighter, float> _waiting = [],
        _hiding = [];
    private readonly List<Bite> _bites = [];
    private int _hits;

    /// <summary>In which zombies stood there without a bite, and nothing to see that keeps them from it.</summary>
    public float SecondsSpared { get; private set; }

    public float LongestSpared { get; private set; }

    /// <summary>In which a zombie stood between the player and the camera.</summary>
    public float SecondsHidden { get; private set; }

    public float LongestHidden { get; private set; }

    /// <summary>Those with a friend nearby, and how many of them only looked on.</summary>
    public int BitesNearFriends { get; private set; }

    public int BitesLookedOn { get; private set; }

    /// <summary>Bites after a friend has promised to keep the zombies off, and how often that one did nothing about it.</summary>
    public int BitesDespitePromise { get; private set; }

    public int PromisesBroken { get; private set; }

    public void Watch(SurveyPlayer player, float seconds)
    {
        var (match, me) = (player.Match, player.Me);
        if (me.Unit.dead || me.IsZombie || match.Things.Snacks.Protects(me))
        {
            _waiting.Clear();
            _hiding.Clear();
            _hits = me.Score.HitsTaken;
            return;
        }
        foreach (var zombie in match.Living(Rules.Zombies).Where(static zombie => zombie.Owner == null))
        {
            var isWaiting =
                IsNear(player, zombie, DistanceOfBite)
                && !IsHeldBack(player, zombie)
                && Vector3.Dot(me.Velocity, me.WayTo(zombie.Place)) < 1;
            var waited = _waiting[zombie] = isWaiting ? _waiting.GetValueOrDefault(zombie) + seconds : 0;
            if (waited > SecondsToNotice)
                SecondsSpared += seconds;
            LongestSpared = Math.Max(LongestSpared, waited);
            var isBehind =
                Vector3.Distance(zombie.Place, me.Place) < DistanceOfView && Vector3.Dot(zombie.WayTo(me.Place), me.View) > CosineOfView;
            var hid = _hiding[zombie] = isBehind ? _hiding.GetValueOrDefault(zombie) + seconds : 0;
            if (hid > SecondsToNotice)
                SecondsHidden += seconds;
            LongestHidden = Math.Max(LongestHidden, hid);
        }
        if (me.Score.HitsTaken > _hits)
            NoteBite(player);
        _hits = me.Score.HitsTaken;
        foreach (var bite in _bites.Where(bite => match.Now >= bite.At + SecondsToHelp).ToArray())
            Judge(player, bite);
    }

    private void NoteBite(SurveyPlayer player)
    {
        var match = player.Match;
        Fighter[] bots = [.. match.Living(Rules.Humans).Where(static human => human.Owner == null)];
        var promiser = Array.Find(bots, bot =>
            player.LastWords.TryGetValue(bot.Unit.id, out var said)
            && Promises.Contains(said.Text)
            && match.Now < said.At + SecondsOfPromise
            && Vector3.Distance(said.Place, player.Me.Place) < DistanceOfPromise
        );
        var zombie = match.Fighters.Find(other => other.Unit.id == player.LastAttacker);
        _bites.Add(new Bite(match.Now, zombie, Array.FindAll(bots, bot => IsNear(player, bot, DistanceOfHelp)), promiser));
    }

    private void Judge(SurveyPlayer player, Bite bite)
    {
        _bites.Remove(bite);
        if (bite.Zombie is not { Unit.dead: false } zombie || Vector3.Distance(zombie.Place, player.Me.Place) > DistanceOfHelp)
            return; // nobody needs to do anything about it
        if (bite.Friends.Length > 0)
            BitesNearFriends++;
        if (bite.Friends.Length > 0 && !Array.Exists(bite.Friends, HasHelped))
            BitesLookedOn++;
        if (bite.Promiser == null)
            return;
        BitesDespitePromise++;
        if (!HasHelped(bite.Promiser))
            PromisesBroken++;

        bool HasHelped(Fighter friend) => friend.IsZombie || player.GesturedAt(friend) > bite.At - SecondsToHelp;
    }

    private static bool IsNear(SurveyPlayer player, Fighter other, float distance) =>
        Vector3.Distance(other.Place, player.Me.Place) < distance && player.Match.Plan.IsOpen(other.Place, player.Me.Place);

    private static bool IsHeldBack(SurveyPlayer player, Fighter zombie) =>
        player.IsGesturing(zombie) || player.Match.Things.Buffs.Has(zombie, BuffRows.Dizzy) || player.Match.Things.Snacks.Protects(zombie);

    private sealed record Bite(double At, Fighter? Zombie, Fighter[] Friends, Fighter? Promiser);
}
