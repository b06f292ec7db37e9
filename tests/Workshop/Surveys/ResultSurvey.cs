using System.Xml.Linq;
using Hubbub.LocalServer.Matches;
using Hubbub.Testing;
using network;
using Match = Hubbub.LocalServer.Matches.Match;

namespace Hubbub.Workshop;

/// <summary>
/// Plays matches to their end and reads the result as a player does who knows nothing but its tables: why has this one won and that one lost,
/// why is this one above that one, and what is that column for? The player remembers what the window said before the start.
/// </summary>
public static class ResultSurvey
{
    private const int Columns = 3;

    /// <summary>What that window may say, and who has to win then.</summary>
    private static readonly (string Words, Func<Row, IReadOnlyList<Row>, bool> IsPromised)[] Promises =
    [
        ("Then run out", static (row, _) => row.HasGotAway),
    ];

    /// <summary>What nobody can make out from the tables of these matches.</summary>
    /// <param name="habit">How the player plays, by its name in <see cref="BalanceSurvey.Habits"/>.</param>
    public static IEnumerable<string> FindRiddles(int mode, string habit, IEnumerable<int> seeds)
    {
        var untrue = new List<string>();
        var results = seeds.Select(seed => (Seed: seed, Rows: Play(mode, habit, seed, untrue))).ToArray();
        foreach (var line in untrue)
            yield return $"'{line}' was not true";
        foreach (var (seed, rows) in results)
        foreach (var riddle in FindRiddles(mode, rows).Concat(FindBrokenPromises(mode, rows)).Concat(FindUnsungFeats(mode, rows)))
            yield return $"{seed}: {riddle}";
        foreach (var side in results.SelectMany(static result => result.Rows).GroupBy(row => NameSides(mode, row)))
            for (var i = 0; i < Columns; i++)
                if (IsShown(mode, side.First().IsZombie, i) && side.All(row => row.Numbers[i] == 0))
                    yield return $"Column {i + 1} of {side.Key} is always 0";
    }

    /// <summary>The rows of both tables, in their order.</summary>
    /// <param name="untrue">Gets what the player has read meanwhile, and how it stood belied.</param>
    public static IReadOnlyList<Row> Play(int mode, string habit, int seed, List<string>? untrue = null)
    {
        using var room = new SurveyRoom(mode, seed);
        var act = Habit.Find(habit).Begin();
        var told = new ToldLines(room);
        while (room.Match.Record.state < RoomState.WILL_ENDED)
        {
            room.Advance(act);
            told.Read();
        }
        untrue?.AddRange(told.FindUntrue());
        var sides = room.Match.People.ToLookup(static person => person.Game.team == Rules.Zombies, static person => person.RoomRecord);
        var isHumansFirst = Popup_GameResult.IsSecondFirst([.. sides[true]], [.. sides[false]]);
        return
        [
            .. room
                .Match.People.OrderByDescending(static person => person.Game.gotEXP)
                .Select(person => new Row(person, room.Match))
                .OrderByDescending(row => row.IsZombie != isHumansFirst),
        ];
    }

    private static IEnumerable<string> FindRiddles(int mode, IReadOnlyList<Row> rows)
    {
        foreach (var side in rows.GroupBy(static row => row.IsZombie))
        {
            foreach (var (upper, lower) in side.Zip(side.Skip(1)))
                if (
                    upper.HasWon != lower.HasWon
                        ? lower.HasWon
                        : ResultHeadings.AreShown(mode) && lower.HasDoneAsMuchAs(upper) && !upper.HasDoneAsMuchAs(lower)
                )
                    yield return $"{upper} stands above {lower}";
            if (side.Skip(1).FirstOrDefault(static row => row.IsBest) is { } best)
                yield return $"The crown is not on top: {best}";
        }
        foreach (var loser in rows.Where(static row => !row.HasWon))
            if (
                ResultHeadings.AreShown(mode)
                && rows.FirstOrDefault(row => row is { HasWon: true, IsHunted: false } && row.IsLike(loser) && loser.HasDoneAsMuchAs(row))
                    is { } winner
            )
                yield return $"{winner}, but {loser}";
            else if (
                rows.FirstOrDefault(row => row.HasWon && row.IsZombie == loser.IsZombie && row.Experience < loser.Experience) is { } poorer
            )
                yield return $"{loser} has earned more than {poorer}";
        foreach (var runner in rows.Where(static row => row is { IsHunted: true, IsZombie: false, HasWon: true }))
            if (rows.FirstOrDefault(row => row.IsZombie && row.Experience >= runner.Experience) is { } bitten)
                yield return $"{bitten} was bitten, and has earned no less than {runner}, who got through";
        if (
            rows.GroupBy(static row => row.IsZombie).ToArray() is [var above, var below]
            && below.All(static row => row.HasWon)
            && above.Any(static row => !row.HasWon || row is { IsHunted: true, IsZombie: true })
        )
            yield return $"{below.First()} stands below {above.Last()}";
        foreach (var finder in rows.Where(static row => Math.Max(row.Numbers[0], row.Numbers[^1]) < row.Found))
            yield return $"{finder} has found {finder.Found} things, and nobody reads it";
        foreach (var stray in rows.Where(static row => row.IsMisplaced))
            yield return $"{stray} stands on the other side";
    }

    private static IEnumerable<string> FindBrokenPromises(int mode, IReadOnlyList<Row> rows)
    {
        var told = ReadWindow(mode);
        if (rows.Any(static row => row.HasCaught) && !told.Contains("Hunt the others for EXP"))
            yield return "Nobody is told what a catch is good for";
        foreach (var (words, isPromised) in Promises.Where(promise => told.Contains(promise.Words)))
        foreach (var loser in rows.Where(row => !row.HasWon && isPromised(row, rows)))
            yield return $"'{words}', but {loser}";
    }

    /// <summary>Where both tables count the same, the player sees at once who has done the most.</summary>
    private static IEnumerable<string> FindUnsungFeats(int mode, IReadOnlyList<Row> rows)
    {
        if (mode is not (RoomMode.ZOMBIE_INFECTION or RoomMode.TEMPLE or RoomMode.NO_RULE))
            yield break;
        var reader = rows.Single(static row => row.IsReader);
        for (var i = 0; i < Columns; i++)
            if (
                (i != 1 || mode == RoomMode.ZOMBIE_INFECTION) // elsewhere it is of falls
                && reader.Numbers[i] > 1
                && rows.All(row => row == reader || row.Numbers[i] < reader.Numbers[i])
                && !reader.Reason.Contains($": {reader.Numbers[i]}")
            )
                yield return $"Nobody says that {reader} has the most in column {i + 1}";
    }

    /// <summary>The explanation, and what stands below its three pictures.</summary>
    private static string ReadWindow(int mode)
    {
        string[] keys = [$"ModeHelp_{mode}", .. Enumerable.Range(1, 3).Select(picture => $"Mode_{mode}_help_{picture}")];
        var texts = Directory
            .EnumerateFiles(Path.Combine(TestContent.Shipped, "Strings"), "*.xml")
            .SelectMany(static file => XElement.Load(file).Elements())
            .Where(text => keys.Contains(text.Attribute("Key")?.Value));
        return string.Join('\n', texts.Select(static text => text.Value));
    }

    /// <summary>The people whose columns have the same headings.</summary>
    private static string NameSides(int mode, Row row) =>
        mode == RoomMode.ZOMBIE_INFECTION ? "both sides"
        : row.IsZombie ? "the zombies"
        : "the humans";

    /// <summary>Some modes have no numbers, and the zombies of one have only two.</summary>
    private static bool IsShown(int mode, bool isZombie, int column) =>
        ResultHeadings.AreShown(mode) && !(mode == RoomMode.NEW_ESCAPE && isZombie && column == Columns - 1);

    /// <summary>Somebody in the result.</summary>
    public sealed record Row
    {
        private readonly string _name;
        private readonly bool _hasDefended;

        internal Row(Fighter person, Match match)
        {
            var (game, rules) = (person.Game, match.Rules);
            (IsReader, Reason) = (person.IsPlayer, match.Result.ReasonFor(person));
            (_name, _hasDefended) = (person.Unit.name, rules is Infection && person.Score.Defences > 0);
            (HasWon, IsBest, Experience) = (person.HasWon, game.isMVP, game.gotEXP);
            IsZombie = game.team == Rules.Zombies;
            HasGotAway = game.endGameState == Rules.Escaped && !IsZombie;
            IsHunted = rules.Settings.ShowsHunted;
            HasCaught = IsHunted && person.Score.Kills > 0;
            Found = IsHunted ? person.Score.Progress : 0;
            IsMisplaced = IsHunted ? person.Unit.teamTag != game.team : person.Unit.teamTag == Rules.Zombies && !IsZombie;
            Numbers = IsZombie ? [game.kills, game.deads, game.assists] : [game.getParts, game.kills, game.assists];
        }

        /// <summary>This is the player, who reads the reason beside the tables.</summary>
        public bool IsReader { get; }

        public string Reason { get; }
        public bool IsZombie { get; }
        public bool HasWon { get; }
        public bool IsBest { get; }

        public bool HasGotAway { get; }

        /// <summary>In that mode some hunt the others.</summary>
        public bool IsHunted { get; }

        /// <summary>Has caught at least one human as a zombie.</summary>
        public bool HasCaught { get; }

        /// <summary>How much this one has found in a hunt, on either side.</summary>
        public int Found { get; }

        /// <summary>Stands in the table of another side than that of the end, where players look for themselves.</summary>
        public bool IsMisplaced { get; }

        public int Experience { get; }
        public IReadOnlyList<int> Numbers { get; }

        /// <summary>Has no lower number in any column. In most modes the one in the middle is of hits taken or of falls.</summary>
        public bool HasDoneAsMuchAs(Row other) =>
            Numbers[0] >= other.Numbers[0] && Numbers[^1] >= other.Numbers[^1] && (!other._hasDefended || Numbers[1] >= other.Numbers[1]);

        /// <summary>They stand in one table.</summary>
        public bool IsLike(Row other) => IsZombie == other.IsZombie;

        public override string ToString() =>
            $"{_name} ({string.Join('/', Numbers)}, {Experience} EXP) {(HasWon ? "won" : "lost")}{(IsBest ? " with the crown" : "")}";
    }
}
