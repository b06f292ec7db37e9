namespace Hubbub.LocalServer.Matches;

/// <summary>
/// How hard a hunt is at a moment: who bites how hard and how often, and how long one lies. The modes stand below one another here, in the
/// same order, so that they can be compared.
/// </summary>
internal readonly record struct HuntNumbers
{
    // The same in all of them
    public const int BiteFromSpot = 3, // for a player who only waits there until somebody runs past
        BlowOfPlayers = 20, // three fell a zombie
        BlowOfBots = 15, // four do
        HealthPerHealingOfHunted = 20; // for bots whom only players can still catch: who gets away from one is soon well again
    public const double SecondsAfterBiteOfEasyPrey = 1.2,
        SecondsToChew = 3, // a player has to catch up with the victim again before the next bite
        SecondsAfterCatch = 8, // the others get away, and are caught one by one
        SecondsPerChaser = 40; // until one more goes for a player

    /// <summary>Seconds before the first zombies appear.</summary>
    public float HeadStart { get; init; }

    /// <summary>Seconds after that in which they leave players alone.</summary>
    public double Grace { get; init; }

    /// <summary>One of so many becomes a zombie at first.</summary>
    public int ForEachZombie { get; init; }

    /// <summary>What the bites of all bots together take: a small pack is dangerous at once, a large one does not end it in a moment.</summary>
    public int Appetite { get; init; }

    /// <summary>
    /// After so many seconds without a catch they bite as hard as that. Sooner they are still full, and later ever hungrier: humans turn one
    /// after the other. Null: it is always the same.
    /// </summary>
    public double? SecondsPerCatch { get; init; }

    /// <summary>So few humans are the last ones, who know how to run: for them there is only the least bite.</summary>
    public int LastHumans { get; init; }

    public int LeastBite { get; init; }

    /// <summary>Seconds in which the bites of bots get harder by one point.</summary>
    public double SecondsPerBitePoint { get; init; }

    /// <summary>What a player feels of any bite.</summary>
    public int BiteOnPlayers { get; init; }

    /// <summary>The same for one who neither runs nor strikes. Null: no more than for the others.</summary>
    public int? BiteOnEasyPrey { get; init; }

    /// <summary>What a player's bite takes. Humans recover, so one has to stay after the same one.</summary>
    public int BiteOfPlayer { get; init; }

    /// <summary>Seconds after a bite until the bot can bite again: time to get away.</summary>
    public double SecondsAfterBite { get; init; }

    /// <summary>The same after a bite of a player.</summary>
    public double SecondsAfterBiteOfPlayer { get; init; }

    /// <summary>So many strike at one player at a time. If it is one, a blow stops it; later on only stepping aside helps.</summary>
    public int Strikers { get; init; }

    /// <summary>Never more zombies go for one player.</summary>
    public int MostChasers { get; init; }

    /// <summary>
    /// Seconds after which a human has to look out for the next one who rushes. Zombies who do so also cut off the way. Null: they only run.
    /// </summary>
    public double? SecondsPerRush { get; init; }

    /// <summary>Seconds for which a bot lies there that a bot has knocked out.</summary>
    public double SecondsKnockedOut { get; init; }

    /// <summary>The same after the blow of a player.</summary>
    public double SecondsKnockedOutByPlayer { get; init; }

    /// <summary>What humans get back every few seconds while no zombie is near.</summary>
    public int HealthPerHealing { get; init; }

    /// <param name="isLate">The zombies run faster.</param>
    public static HuntNumbers Infection(bool isLate) =>
        new()
        {
            HeadStart = 10,
            Grace = 0,
            ForEachZombie = 4,
            SecondsPerCatch = 15,
            Appetite = 130, // half of them are caught by the middle of the match
            LastHumans = 4,
            LeastBite = 8,
            SecondsPerBitePoint = 60,
            BiteOnPlayers = 20, // good players are bitten now and then
            BiteOnEasyPrey = 34, // the others do not stand guard over a sleeper
            BiteOfPlayer = 15,
            SecondsAfterBite = 4,
            SecondsAfterBiteOfPlayer = 3, // small bites, but nobody just stands there
            Strikers = isLate ? 2 : 1,
            MostChasers = isLate ? 5 : 3,
            SecondsPerRush = isLate ? 8 : 12,
            SecondsKnockedOut = 8,
            SecondsKnockedOutByPlayer = 14, // a player who fights gets a breath
            HealthPerHealing = 6,
        };

    /// <param name="fires">So many burn. After three the last one is next, and after four the run to the gate.</param>
    public static HuntNumbers LightTheWay(int fires) =>
        new()
        {
            HeadStart = 15, // time to choose a skill, and to light the first fire together
            Grace = 10,
            ForEachZombie = 3, // humans at a fire are easy to find, but the fires are many
            Appetite = 105, // they stand together at the fire, and some turn all the same
            LastHumans = 4,
            LeastBite = 0,
            SecondsPerBitePoint = 40, // some are left to help, however long it takes
            BiteOnPlayers = fires == 0 ? 17 : 21, // they come while the player's hands are full
            BiteOnEasyPrey = 36,
            BiteOfPlayer = 17, // firelight heals them
            SecondsAfterBite = fires < 3 ? 4 : 2, // a human at a fire may be bitten from behind, and needs time to turn round
            SecondsAfterBiteOfPlayer = fires < 3 ? 3 : 2,
            Strikers = fires == 0 ? 1 : 2,
            MostChasers = 3,
            SecondsPerRush = fires == 0 ? null : 6 - fires,
            SecondsKnockedOut = 5, // the way back takes longer
            SecondsKnockedOutByPlayer = 5,
            HealthPerHealing = 7,
        };

    /// <param name="found">So many gears and keys.</param>
    /// <param name="isKeys">All gears are found.</param>
    /// <param name="isNight">There are lamps to recover under. By day zombies get a little hungrier with each find.</param>
    public static HuntNumbers Escape(int found, bool isKeys, bool isNight) =>
        new()
        {
            HeadStart = 10,
            Grace = 15,
            ForEachZombie = 4,
            Appetite = isNight ? 95 : 70,
            SecondsPerCatch = isNight ? null : 20,
            LastHumans = 4,
            LeastBite = 0,
            SecondsPerBitePoint = 60,
            BiteOnPlayers = (isNight ? 14 : 16) + found, // ever more, so that the last runs are close ones
            BiteOnEasyPrey = 40,
            BiteOfPlayer = 15,
            SecondsAfterBite = isNight ? 2.5 : 3, // by day there is no light to rest in
            SecondsAfterBiteOfPlayer = isNight ? 1.5 : 2, // nobody can stand still beside one
            Strikers = found < (isNight ? 3 : 6) ? 1 : 2,
            MostChasers = 3,
            SecondsPerRush = null,
            SecondsKnockedOut = isKeys ? 8 : 9, // long enough to take what the zombie has kept; a key is harder to get than a gear
            SecondsKnockedOutByPlayer = isKeys ? 8 : 9,
            HealthPerHealing = 10,
        };
}
