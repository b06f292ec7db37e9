using System.Globalization;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;
using network;

namespace Hubbub.Workshop;

/// <summary>What a match looked like at one moment after a press.</summary>
/// <param name="Screen">What lies over the world, line by line.</param>
/// <param name="World">All that the camera sees of it, and where.</param>
internal sealed record MatchGlance(
    IReadOnlyDictionary<string, string> Client,
    IReadOnlyDictionary<string, string> Server,
    string Screen,
    string World
)
{
    private const int OrderOfHints = 31000;

    public static MatchGlance Take(Preview preview) =>
        new(MatchState.OfClient(preview), MatchState.OfServer(preview), ReadScreen(preview), ReadWorld(preview));

    public bool IsSeenAs(MatchGlance other) => Screen == other.Screen && World == other.World;

    public bool LooksLike(MatchGlance other) => IsSeenAs(other) && !Client.Except(other.Client).Any();

    public bool HasMoreThan(MatchGlance other) =>
        Screen.Split('\n').Except(other.Screen.Split('\n')).Any() || World.Split('\n').Except(other.World.Split('\n')).Any();

    /// <summary>What the player sees otherwise than the server has it.</summary>
    public IEnumerable<string> Disagreements =>
        from each in Server
        where Client[each.Key] != each.Value
        select $"{each.Key}: '{Client[each.Key]}' for the player, '{each.Value}' on the server";

    /// <summary>All that lies over the world and where it lies, without the hint that comes with the mouse.</summary>
    private static string ReadScreen(Preview preview) =>
        string.Join(
            '\n',
            preview
                .Host.Objects.FindAll<Canvas>()
                .Where(static canvas => canvas.Order != OrderOfHints)
                .Select(static canvas => ScreenReading.Of(canvas.GameObject, isWhole: true).ToString())
                .Concat(
                    preview
                        .Host.Objects.FindAll<Icon>()
                        .Select(static icon => $"icon {icon.Shape} in {icon.Color}, {icon.Transform.Rotation.W:0.0}")
                )
        );

    private static string ReadWorld(Preview preview)
    {
        var window = preview.WindowSize;
        return string.Join(
            '\n',
            preview
                .Host.Objects.FindAll<Visual>()
                .Where(IsInView)
                .Select(static each => $"{each.Name} {each.Transform.Position:0.0} {each.Transform.LocalScale:0.0}")
        );

        bool IsInView(Visual part) =>
            Scene_Game.Get()?.camera?.WorldToScreen(part.Transform.Position) is { Z: > 0 } place
            && place.X >= 0
            && place.X <= window.Width
            && place.Y >= 0
            && place.Y <= window.Height;
    }
}

/// <summary>A match from a press on: what the client sent, what the unit did, and a few glances.</summary>
internal sealed class PressTrace
{
    /// <summary>In seconds from the press on, however long it is.</summary>
    private static readonly float[] Moments = [0.6f, 1.2f, 3.2f];

    /// <summary>Messages that a weapon or a skill sends also when it meets nothing.</summary>
    private static readonly HashSet<string> Swings = ["UnitComponentMessage", "UnitShotSkill"];

    /// <summary>Messages that depend on where others stand just then.</summary>
    private static readonly HashSet<string> Chance = ["UnitAttacked", "GetDropItem"];

    /// <summary>Texts that change without a press: what others say, how the match stands, and hints that follow the player's way.</summary>
    private static readonly string[] Unasked = ["/chatRow/", "plate/txtScore", "txtObjectives", "Popup_Briefing/", "Popup_TutorialToast/"];

    /// <summary>Values that come back by themselves.</summary>
    private static readonly HashSet<string> Passing = ["health", "buffs"];

    private readonly HashSet<(string Name, string Value)> _states = [];
    private readonly HashSet<string> _sent = [];
    private readonly HashSet<string> _motions = [];

    /// <summary>The kinds of messages that ask or tell something.</summary>
    public IReadOnlySet<string> Sent => _sent;

    /// <summary>What was to be pressed was within reach.</summary>
    public bool WasPossible { get; private set; }

    /// <summary>The glances at the match after the press. There are fewer if it has led out of the match.</summary>
    public List<MatchGlance> Glances { get; } = [];

    public bool LooksLike(PressTrace other) => _sent.SetEquals(other._sent) && IsSeenAs(other);

    /// <summary>No player could tell the two apart.</summary>
    public bool IsSeenAs(PressTrace other) =>
        _motions.SetEquals(other._motions)
        && Glances.Count == other.Glances.Count
        && Glances.Zip(other.Glances).All(static pair => pair.First.LooksLike(pair.Second));

    /// <summary>Another window lies over the match, or another scene has begun.</summary>
    public bool HasOpened(PressTrace steady) =>
        Glances.Count < steady.Glances.Count || Glances[0].Client["open"] != steady.Glances[0].Client["open"];

    /// <summary>A button shows that it has to rest before the next time.</summary>
    public bool ShowsWait(PressTrace steady) =>
        Glances[1]
            .Screen.Split('\n')
            .Except(steady.Glances[1].Screen.Split('\n'))
            .Any(static line => line.Contains(": sweep over", StringComparison.Ordinal));

    /// <summary>What was otherwise than without the press, and then was the same again.</summary>
    public IEnumerable<string> FindUndone(PressTrace steady)
    {
        if (Glances.Count < steady.Glances.Count)
            yield break;
        foreach (
            var (name, last) in Glances[^1]
                .Client.Where(each => !Passing.Contains(each.Key) && each.Value == steady.Glances[^1].Client[each.Key])
        )
            if (
                steady._states.Count(state => state.Name == name) == 1
                && _states.Except(steady._states).FirstOrDefault(state => state.Name == name) is { Name: not null } passed
            )
                yield return $"{name}, which was '{passed.Value}' and is '{last}' again";
    }

    /// <summary>The player sees something that is not there after the other press, or it has led on.</summary>
    public bool HasMoreThan(PressTrace other) =>
        _sent.Except(other._sent).Any()
        || Glances.Count < other.Glances.Count
        || Glances.Zip(other.Glances).Any(static pair => pair.First.HasMoreThan(pair.Second));

    /// <summary>What came of this press and not of the other one, which was of another length.</summary>
    public IEnumerable<string> FindMoreThan(PressTrace other) =>
        _sent
            .Except(other._sent)
            .Except(Chance)
            .Concat(Glances.Take(1).SelectMany(WordsOf).Except(other.Glances.Take(1).SelectMany(WordsOf)).Take(1));

    /// <summary>More came of the press than a swing at the air: the server was told, something lasts, or the player reads a word.</summary>
    public bool HasConsequences(PressTrace steady) =>
        _sent.Except(steady._sent).Any(static type => !Swings.Contains(type))
        || Glances
            .Zip(steady.Glances)
            .Any(static pair =>
                pair.First.Client.Except(pair.Second.Client).Any() || WordsOf(pair.First).Except(WordsOf(pair.Second)).Any()
            );

    /// <summary>What came of the press.</summary>
    public string Describe(PressTrace steady) =>
        string.Join(
            "; ",
            _sent
                .Except(steady._sent)
                .Concat(_motions.Except(steady._motions).Take(2))
                .Concat(
                    Glances
                        .Zip(steady.Glances)
                        .SelectMany(static pair =>
                            pair.First.Client.Except(pair.Second.Client)
                                .Select(static each => $"{each.Key} {each.Value}")
                                .Concat(pair.First.Screen.Split('\n').Except(pair.Second.Screen.Split('\n')).Take(3))
                        )
                        .Distinct()
                )
        );

    /// <param name="press">None for the same time without one.</param>
    /// <param name="seconds">How long it is held.</param>
    /// <param name="frame">How long each frame takes.</param>
    /// <param name="moments">When to look, in seconds from the press on.</param>
    public static PressTrace Take(Preview preview, Press? press, float seconds, float frame, params IReadOnlyList<float> moments)
    {
        var trace = new PressTrace();
        var (edge, world) = (EdgeClient.Get(), WorldClient.Get());
        edge.sendCallback += trace.Note;
        world.sendCallback += trace.Note;
        trace.WasPossible = press?.Turn(preview, true) != false;
        trace.Watch(preview, seconds, frame);
        press?.Turn(preview, false);
        var passed = seconds;
        foreach (var moment in moments.Count > 0 ? moments : Moments)
        {
            trace.Watch(preview, moment - passed, frame);
            passed = moment;
            if (Scene_Game.Get()?.myPlayerUnit == null || Room.Get() == null)
                break;
            trace.Glances.Add(MatchGlance.Take(preview));
            foreach (var (name, value) in trace.Glances[^1].Client)
                trace._states.Add((name, value));
        }
        edge.sendCallback -= trace.Note;
        world.sendCallback -= trace.Note;
        return trace;
    }

    private static IEnumerable<string> WordsOf(MatchGlance glance) =>
        from line in glance.Screen.Split('\n')
        where !Array.Exists(Unasked, part => line.Contains(part, StringComparison.Ordinal))
        let parts = line.Split('"')
        where parts.Length > 2 && parts[1].Count(char.IsLetter) > 3
        select parts[1];

    private void Watch(Preview preview, float seconds, float frame)
    {
        for (var frames = MathF.Round(seconds / frame); frames > 0; frames--)
        {
            preview.Test.StepFrame(frame);
            if (Scene_Game.Get()?.myPlayerUnit is not { } me)
                continue;
            foreach (var (name, value) in MatchState.OfPlayer())
                _states.Add((name, value));
            _motions.Add($"{me.state}");
            _motions.Add(me.animator?.CurrentState.ToString() ?? "");
            var (place, eye) = (me.position, Scene_Game.Get()!.camera?.Transform.Forward ?? default);
            _motions.Add(string.Create(CultureInfo.InvariantCulture, $"{place.X:0.0} {place.Y:0.0} {place.Z:0.0}"));
            _motions.Add(string.Create(CultureInfo.InvariantCulture, $"to {eye.X:0.0} {eye.Y:0.0} {eye.Z:0.0}"));
        }
    }

    private void Note(Packet packet)
    {
        if (packet.type is not (Packet.Type.Ping or Packet.Type.UnitMove))
            _sent.Add($"{packet.type}");
    }
}
