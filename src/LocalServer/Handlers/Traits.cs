/*
 * Lets players learn, wear and reset traits, and raise random PvE strengths for gold. Progress
 * lies in bag items: the counter of a line holds its experience and, in param1 to param4, the ids
 * of the traits worn, while a learned trait is an item with the trait's own id. Practise adds the
 * experience that Learn asks for, Wear takes only what was learned, and Reset undoes both. Turn is
 * separate from these, with its own counter of turns taken.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>What players learn: traits for the modes, and on the wheel strengths in PvE.</summary>
internal static class Traits
{
    /// <summary>
    /// The ids run on without a gap from PVE_ATTACKUP, and Turn relies on an item row for each of
    /// them.
    /// </summary>
    private const int KindsOfStrengths = 10;

    /// <summary>Player levels from which the wheel has more to give.</summary>
    public static readonly int[] Grades = [5, 15, 20];

    private static readonly Refusal NotReady = new(StatusCode.CANNOT_DO_NOW, "Server_Traits_NotReady");
    private static readonly Refusal NoPoints = new(StatusCode.CANNOT_DO_NOW, "Server_Traits_NoPoints");
    private static readonly Refusal NotLearned = new(StatusCode.CANNOT_DO_NOW, "Server_Traits_NotLearned");
    private static readonly Refusal NothingLearned = new(StatusCode.CANNOT_DO_NOW, "Server_Traits_NothingLearned");
    private static readonly Refusal InUse = new(StatusCode.CANNOT_DO_NOW, "Server_Traits_InUse");

    /// <summary>
    /// Read once, at first use, and kept in the table's order: the entry at n is the price after n
    /// turns. The number of entries is also the limit on turns.
    /// </summary>
    private static readonly Lazy<int[]> Prices = new(static () =>
        [.. Table.Read("PVEPlayerData").Descendants("Gold").Select(static gold => (int)gold)]
    );

    public static void AddTo(Router router)
    {
        router.On<LearnTrait, LearnTrait.Result>(ServerKind.World, static (session, request) => Learn(session.Player, request.itemID));
        router.On<EquipTrait, EquipTrait.Result>(ServerKind.World, static (session, request) =>
            Wear(session.Player, request.itemID, request.slot)
        );
        router.On<BuyResetTraits, BuyResetTraits.Result>(ServerKind.World, static (session, request) =>
            Reset(session.Player, request.mode)
        );
        router.On<SetPveTrait>(ServerKind.World, (session, _) =>
        {
            var result = new SetPveTrait.Result();
            result.status = Turn(session.Player, result);
            session.Reply(result);
        });
    }

    /// <summary>Adds the trait experience of a finished match.</summary>
    public static void Practise(Player player, int mode, int experience)
    {
        // Each line of the mode gets the full experience; it isn't shared out among them.
        foreach (var line in Trait.LinesOf(mode))
            player.Give(line, experience);
    }

    /// <summary>Any item of its id counts, whatever its count.</summary>
    private static bool IsLearned(Player player, int id) => player.Bag.Exists(item => item.dataID == id);

    private static Refusal? Learn(Player player, int id)
    {
        if (Trait.Find(id) is not { } trait || IsLearned(player, id))
            return Upgrades.NotPossible;
        // Experience is a threshold and isn't used up; only the points below are paid.
        if (player.Counter(trait.LineID).count < trait.Experience)
            return NotReady;
        if (!player.Pay(CurrencyType.TRAIT_POINT, trait.Points))
            return NoPoints;
        player.Give(id, 1);
        return null;
    }

    /// <summary>In place of what was there.</summary>
    private static Refusal? Wear(Player player, int id, int place)
    {
        // Places count from 0. PlacesOf returns four, so a trait's Places must not exceed 4 or the
        // lookup below would fail.
        if (Trait.Find(id) is not { } trait || place < 0 || place >= trait.Places)
            return Upgrades.NotPossible;
        if (!IsLearned(player, id))
            return NotLearned;
        if (PlacesOf(player.Counter(trait.LineID))[place] == id)
            return InUse; // the client offers it all the same
        // A trait worn elsewhere moves, so it is never in two places. With 7 and 9 in the first
        // two places, wearing 7 at place 1 clears place 0 and replaces the 9.
        SetPlaces(player, trait, (worn, at) => at == place ? id
            : worn == id ? 0
            : worn);
        return null;
    }

    /// <summary>The player gets all points of a line back.</summary>
    private static Refusal? Reset(Player player, int mode)
    {
        // Put into an array before the loop removes the very items that IsLearned looks for.
        var learned = Trait.OfLine(mode).Where(trait => IsLearned(player, trait.ID)).ToArray();
        if (learned.Length == 0)
            return NothingLearned;
        foreach (var trait in learned)
        {
            // All items of the id must go, since a single one left would still count as learned.
            // The line keeps its experience, so the trait can be learned again at once for the
            // points returned.
            player.Bag.RemoveAll(item => item.dataID == trait.ID);
            player.Earn(CurrencyType.TRAIT_POINT, trait.Points);
            SetPlaces(player, trait, (worn, _) => worn == trait.ID ? 0 : worn);
        }
        player.Changed(); // only a whole bag tells the client that items have left it
        player.ShowToEdgeAgain();
        return null;
    }

    private static int[] PlacesOf(TItem line) => [line.param1, line.param2, line.param3, line.param4];

    /// <summary>
    /// The change gets the id worn and its place from 0, and returns the new id, with 0 for an
    /// empty place. All four results are worked out before any is stored.
    /// </summary>
    private static void SetPlaces(Player player, Trait trait, Func<int, int, int> change)
    {
        var line = player.Counter(trait.LineID);
        (line.param1, line.param2, line.param3, line.param4) = (
            change(line.param1, 0),
            change(line.param2, 1),
            change(line.param3, 2),
            change(line.param4, 3)
        );
        player.Changed(line);
    }

    /// <summary>Raises one of the PvE traits that the player's level has unlocked.</summary>
    /// <returns>The status; the client has the words for it.</returns>
    private static int Turn(Player player, SetPveTrait.Result result)
    {
        var turns = player.Counter(ItemIDs.PVE_TRAITS_COUNT);
        // Counts the levels reached: at level 17 these are 5 and 15, so the grade is 2 and
        // strengths up to grade 2 are open.
        var grade = Grades.Count(level => player.Public.level >= level);
        var open = Enumerable
            .Range(ItemIDs.PVE_ATTACKUP, KindsOfStrengths)
            .Select(static id => Item.Find(id)!)
            .Where(strength => strength.Grade <= grade && player.Counter(strength.ID).level < strength.MaxLevel)
            .ToArray();
        // Stops when nothing is left to raise or the prices have run out. The second check also
        // keeps the index into the prices below within range.
        if (open.Length == 0 || turns.count >= Prices.Value.Length)
            return StatusCode.NOT_BUY_PVE_TRAIT;
        if (!player.Pay(CurrencyType.GOLD, Prices.Value[turns.count]))
            return Refusal.NoGold.Status;
        turns.count++;
        player.Changed(turns);
        // Only strengths below their highest level are drawn, so adding one can't go past it. The
        // count is set to 1 rather than raised, as the level alone shows the progress.
        var won = player.Counter(ServerRandom.Pick(open).ID);
        (won.count, won.level) = (1, won.level + 1);
        player.Changed(won);
        result.traitresult = won.dataID;
        return StatusCode.SUCCESS;
    }
}
