using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What players read and hear in a match: what is said, announced and explained, each in the language of its reader.</summary>
internal sealed class MatchTalk(Match match)
{
    public const float BriefingSeconds = 6;

    private const float UntilTakenBack = 99999,
        NameSeconds = 3,
        NameHeight = -675;
    private const uint White = 0xFFFFFFFF;

    /// <summary>How many of a list stand beside the result. The reader follows with the own place.</summary>
    private const int RanksTold = 3;

    /// <summary>How long no bot repeats what one of them has just said.</summary>
    private const double SecondsToForget = 70;

    /// <summary>A briefing that would be gone sooner is not shown again.</summary>
    private const double SecondsWorthReading = 2;

    private readonly Dictionary<object, double> _heard = [];

    /// <summary>Players whose last caption holds only for now: it says why something cannot be done, or what to do first.</summary>
    private readonly HashSet<Fighter> _passing = [];

    private readonly Dictionary<Fighter, Caption> _captions = [];

    /// <summary>The last briefing of each player, and until when it stands there.</summary>
    private readonly Dictionary<Fighter, (ShowBriefing Says, double Until)> _briefings = [];

    /// <summary>No bot speaks before then: players still read the last balloon, or how the match is won.</summary>
    public double BotSpeaksUntil { get; set; }

    /// <summary>Lets a bot say one of these lines, or nothing if all of them were heard lately, from whomever.</summary>
    public void ShowFreshBalloon(Fighter bot, Text[] lines)
    {
        if (PickFresh(lines) is { } line)
            ShowBalloon(bot, "", line);
    }

    /// <summary>The same with quick words and emotions.</summary>
    public void ShowFreshBalloon(Fighter bot, string[] lines)
    {
        if (PickFresh(lines) is { } line)
            ShowBalloon(bot, line);
    }

    private T? PickFresh<T>(T[] lines)
        where T : class
    {
        var fresh = Array.FindAll(lines, line => match.Now >= _heard.GetValueOrDefault(line) + SecondsToForget);
        if (fresh.Length == 0)
            return null;
        var line = ServerRandom.Pick(fresh);
        _heard[line] = match.Now;
        return line;
    }

    /// <param name="words">Read in place of the text, in each reader's language.</param>
    public void ShowBalloon(Fighter fighter, string text, Text? words = null)
    {
        ShowBalloon(fighter.Unit, text, words ?? QuickWords.Find(text, match.Record.mode));
        if (
            fighter.IsPlayer
            && Match.Nearest(match.People.Where(other => !other.IsPlayer && !other.Unit.dead), fighter.Position) is { } listener
        )
            match.BotOf(listener).Answer(fighter);
    }

    /// <summary>Lets a figure speak that takes no part in the match.</summary>
    /// <param name="name">The speaker's name in the chat, if none stands above its head.</param>
    public void ShowBalloon(TUnit speaker, string text, Text? words = null, Text? name = null)
    {
        foreach (var reader in match.Fighters)
            reader.Edge?.Send(
                new Say
                {
                    playerID = speaker.playerID,
                    unitID = speaker.id,
                    name = name?.In(reader.Owner!.Language) ?? speaker.name,
                    text = words?.In(reader.Owner!.Language) ?? text,
                    color = White,
                }
            );
    }

    /// <summary>Announces a kill.</summary>
    public void ShowInKillFeed(Fighter attacker, Fighter target) =>
        match.Tell(
            new Say
            {
                type = SayType.KILL,
                playerID = attacker.RoomRecord.id,
                name = attacker.Unit.name,
                targetName = target.Unit.name,
            }
        );

    /// <summary>The caption that the player reads now holds only until <see cref="HidePassingCaption"/>.</summary>
    public void MarkCaptionAsPassing(Fighter fighter) => _passing.Add(fighter);

    /// <summary>Takes that caption away, unless another one has taken its place.</summary>
    public void HidePassingCaption(Fighter fighter)
    {
        if (_passing.Remove(fighter))
            fighter.Edge?.Send(new SendCenterLabel());
    }

    /// <summary>Writes across the middle of the screen, in each player's language.</summary>
    /// <param name="to">The only one who reads it.</param>
    public void ShowCaption(Text text, Priority priority = Priority.Remark, Fighter? to = null, string? sound = null)
    {
        foreach (var reader in match.Fighters)
        {
            if (reader.Owner is not { } player || to != null && to != reader)
                continue;
            _passing.Remove(reader);
            if (!_captions.TryGetValue(reader, out var caption))
                _captions[reader] = caption = new Caption(reader);
            caption.Write(priority, text.In(player.Language), match.Now);
            if (sound != null)
                reader.Edge?.Send(new PlaySound { soundID = sound });
        }
    }

    public void Step()
    {
        foreach (var caption in _captions.Values)
            caption.Step(match.Now);
    }

    /// <summary>Takes away all that stands there, for the end of a match.</summary>
    public void HideAll()
    {
        _captions.Clear();
        HideBriefing(); // it would cover the end
        match.Tell(new SendCenterLabel());
    }

    /// <summary>Writes below a figure of a cut scene who that is.</summary>
    public void ShowFigureName(Text name)
    {
        TDirectingLabelValue[] steps =
        [
            new()
            {
                directing_type = "Move",
                start_vector_y = NameHeight,
                end_vector_y = NameHeight,
            },
            .. ComeAndGo(0.25f, NameSeconds, 0.4f),
        ];
        foreach (var fighter in match.Fighters)
        {
            if (fighter.Owner is not { } reader)
                continue;
            var label = new SendDirectingLabel { text = name.In(reader.Language), color = White };
            label.directings.AddRange(steps);
            fighter.Edge?.Send(label);
        }
    }

    /// <summary>The steps of a label that grows into the picture, stays, and fades; in seconds.</summary>
    public static IEnumerable<TDirectingLabelValue> ComeAndGo(float growing, float staying, float fading) =>
        [
            new()
            {
                directing_type = "Scale",
                duration = growing,
                start_vector_x = 0.4f,
                start_vector_y = 0.4f,
                end_vector_x = 1,
                end_vector_y = 1,
            },
            new() { directing_type = "Stay", duration = staying },
            new()
            {
                directing_type = "Fade",
                duration = fading,
                start_value = 1,
            },
        ];

    /// <summary>Shows a few lines beside a picture.</summary>
    /// <param name="key">Of the clients' own texts.</param>
    public void ShowBriefing(string key, string? picture = null, Fighter? only = null, float seconds = BriefingSeconds)
    {
        foreach (var reader in match.Fighters)
            if (reader.IsPlayer && (only == null || only == reader))
                ShowBriefing(
                    reader,
                    new ShowBriefing
                    {
                        sprite = picture,
                        text = key,
                        duration = seconds,
                    }
                );
    }

    private void ShowBriefing(Fighter reader, ShowBriefing says)
    {
        _briefings[reader] = (says, match.Now + says.duration);
        reader.Edge?.Send(says);
    }

    /// <summary>Sends an empty briefing, which takes the place of whatever stands there and goes at once.</summary>
    public void HideBriefing(Fighter? only = null) => ShowBriefing("", only: only, seconds: 0);

    /// <summary>Lets a player who comes back, as after a lost connection, go on reading the last briefing.</summary>
    /// <returns>False when there was nothing left to read.</returns>
    public bool ShowBriefingAgain(Fighter reader)
    {
        if (!_briefings.TryGetValue(reader, out var last) || match.Now > last.Until - SecondsWorthReading)
            return false;
        last.Says.duration = (float)(last.Until - match.Now);
        reader.Edge?.Send(last.Says);
        return true;
    }

    /// <summary>Tells a player beside the result how it went: a line for each list that is not empty.</summary>
    public void ShowResultBriefing(Fighter reader, params (Text Heading, IEnumerable<string> Names)[] lists)
    {
        if (reader.Owner is not { } owner)
            return;
        var lines = lists
            .Select(list => (list.Heading, Names: string.Join(Text.Comma.In(owner.Language), list.Names)))
            .Where(static list => list.Names != "")
            .Select(list => list.Heading.With(list.Names).In(owner.Language));
        ShowResultBriefing(reader, string.Join('\n', lines));
    }

    public void ShowResultBriefing(Fighter reader, string story)
    {
        if (story != "" && !match.IsTooLate(reader))
            ShowBriefing(reader, new ShowBriefing { text = story, duration = UntilTakenBack }); // as long as the result
    }

    /// <summary>Adds a line to the briefing beside the result.</summary>
    public void AddToResultBriefing(Fighter reader, string line) =>
        ShowResultBriefing(
            reader,
            _briefings.TryGetValue(reader, out var last) && match.Now < last.Until ? $"{last.Says.text}\n{line}" : line
        );

    /// <summary>
    /// Tells a player beside the result who was best, for one glance: below each heading the best three, and below them the reader.
    /// </summary>
    /// <param name="between">What stands between two of them: a comma, or a new line where there is more to say of each.</param>
    /// <param name="hasRanks">The table of the result has ranks, too, so the reader's own is told.</param>
    /// <param name="lists">The lists, each with the best first.</param>
    public void ShowBestInBriefing(
        Fighter reader,
        string between,
        bool hasRanks,
        params (Text Heading, IEnumerable<(Fighter Person, string Deeds)> Best)[] lists
    )
    {
        var before = 0; // ranks go on from list to list, as in the table of the result
        ShowResultBriefing(reader, [.. lists.Select(list => (list.Heading, Write([.. list.Best])))]);

        IEnumerable<string> Write((Fighter Person, string Deeds)[] best)
        {
            var lines = best.Select(static (entry, i) => (Rank: i + 1, entry.Person, entry.Deeds))
                .Where(entry => entry.Rank <= RanksTold || entry.Person == reader)
                .GroupBy(
                    static entry => entry.Rank <= RanksTold,
                    entry => MarkOwn(entry.Person, entry.Rank, $"{entry.Person.Name}\u00A0{entry.Deeds}")
                )
                .Select(group => string.Join(between, group))
                .ToArray();
            before += best.Length;
            return lines.Length == 0 ? [] : [$"\n{string.Join('\n', lines)}"];
        }

        string MarkOwn(Fighter person, int rank, string text) =>
            person != reader ? text : $"<color=#FFCA28>{(hasRanks && rank > RanksTold ? $"{before + rank}.\u00A0" : "")}{text}</color>";
    }

    public static string Clock(int seconds) => $"{seconds / 60}:{seconds % 60:00}";
}
