using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>A few turn into zombies after a head start, and whoever they bite down is one of them, too.</summary>
/// <param name="peoplePerZombie">One in so many people is a zombie from the start.</param>
/// <param name="goalOfFirst">A text that tells the first zombies how they win, and how many humans are left.</param>
internal sealed class Outbreak(Match match, int peoplePerZombie, string goalOfFirst = "Server_Goal_Hunt_First")
{
    public const int SecondsOfHeadStart = 10;

    // Of a human's health, and of a zombie's, which is 60
    private const int Blow = 20,
        BiteAtPlayer = 30,
        HardBite = 50,
        WeakBite = 5;

    /// <summary>What the list of players shows beside the bitten in an escape.</summary>
    private const int Bitten = 1;

    private const float SecondsToTurn = 4,
        SecondsToChew = 5,
        SecondsDown = 9;

    private readonly HashSet<Fighter> _first = [];
    private int _humansAtFirst;

    public bool HasBegun => _first.Count > 0;

    /// <summary>Was a zombie from the start, and not bitten.</summary>
    public bool IsFirst(Fighter zombie) => _first.Contains(zombie);

    /// <summary>Whoever comes late becomes a zombie: the head start is over.</summary>
    public void HandleJoined(Fighter fighter)
    {
        if (match.IsPlaying && HasBegun)
            Turn(fighter);
    }

    /// <summary>Players want to run first: the first zombies are bots, as long as there are enough of them.</summary>
    public void HandleSecond(int second)
    {
        if (second != SecondsOfHeadStart)
            return;
        var people = match.People.OrderBy(static person => person.IsPlayer).ThenBy(static _ => ServerRandom.Current.Next()).ToArray();
        foreach (var person in people.Take(Math.Max(1, people.Length / peoplePerZombie)))
        {
            _first.Add(person);
            Turn(person);
        }
        _humansAtFirst = match.Living(Rules.Humans).Count();
        match.Rules.Tell(match.People.Except(_first), new("Server_Hunt_Hungry"), "danger");
    }

    /// <summary>Bots bite each other just so hard that the humans become fewer all the time.</summary>
    public int DamageOf(Fighter attacker, Fighter target) =>
        !attacker.IsZombie ? Armoury.DamageOf(attacker, Blow)
        : target.IsPlayer ? BiteAtPlayer
        : attacker.IsPlayer
        || match.Living(Rules.Humans).Count() > _humansAtFirst * (1 - match.SecondsPlayed / match.Rules.Settings.Seconds)
            ? HardBite
        : WeakBite;

    /// <returns>True when the target is a zombie from now on.</returns>
    public bool HandleHit(Fighter attacker, Fighter target)
    {
        if (attacker.IsZombie)
        {
            attacker.Score.Bites++;
            match.Rules.Disarm(attacker, SecondsToChew * (1 - attacker.Unit.decAttackCool)); // time to get away
        }
        if (target.Unit.hp > 0)
            return false;
        match.Talk.ShowInKillFeed(attacker, target);
        if (target.IsZombie)
        {
            attacker.Score.Defences++;
            if (target.Foe is { } prey && prey != attacker)
            {
                attacker.Score.Rescues++;
                Achievements.Count(attacker.Owner, AchievementAction.RESCUE);
            }
            match.Combat.KnockOut(target, SecondsDown);
            return false;
        }
        attacker.Score.Kills++;
        Achievements.Count(attacker.Owner, AchievementAction.INFECT);
        match.Rules.Tell([attacker], new("Server_Hunt_Caught", target.Name), "well_done");
        Turn(target);
        return true;
    }

    private void Turn(Fighter fighter)
    {
        fighter.Game.modeState1 = Bitten;
        match.Rules.MakeZombie(fighter, SecondsToTurn);
        match.Rules.Tell([fighter], new(IsFirst(fighter) ? "Server_Hunt_First" : "Server_Infection_Bitten"), "danger");
    }

    /// <summary>Says what there is to do before the zombies wake, and later what zombies have to do.</summary>
    /// <returns>False for a human who has another goal now.</returns>
    public bool WriteGoal(Fighter reader, Goal goal)
    {
        if (!HasBegun)
            goal.Headline(new("Server_Infection_Soon", SecondsOfHeadStart - (int)match.SecondsPlayed));
        else if (IsFirst(reader))
            goal.Headline(new(goalOfFirst, match.Living(Rules.Humans).Count()));
        else if (reader.IsZombie)
            goal.Headline(new("Server_Infection_Hunt", match.Rules.Settings.WorthOfKill, match.Living(Rules.Humans).Count()));
        else
            return false;
        return true;
    }
}
