using System.Globalization;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Services;

namespace Hubbub.Workshop;

/// <param name="Screen">Where the player was, as the monkey's command line names it.</param>
public sealed record PressFault(string Screen, string Press, string Fault);

/// <summary>
/// Presses what there is to press in a match, for as long as people do, and looks whether it does something and whether that holds. Each
/// time the match is played anew and the same way, so whatever is otherwise than without the press came of it.
/// </summary>
public sealed class PressSurvey
{
    private const float Short = 0.1f,
        Long = 0.5f,
        Smooth = 1 / 60f,
        Rough = 1 / 20f;

    private const float SecondsBetweenPresses = 0.5f,
        LongestWait = 90;

    /// <summary>What stays for as long as the match runs.</summary>
    private static readonly string[] Kept = ["kind of unit", "side", "weapon", "skills", "bag", "blocks", "furniture"];

    /// <summary>Presses that make the player walk: who goes farther gets to more.</summary>
    private static readonly string[] Walks = ["key W", "key A", "key S", "key D", "tap pad Move"];

    private static readonly string[] Closing = ["close", "Cancel"];

    /// <summary>What does nothing, and rightly so: it is chosen already, or empty beside a hint that says how to fill it.</summary>
    private static readonly string[] Idle =
    [
        "click Popup_Inventory/prefabCell(Clone) 3|Models/Items/Sandwich",
        .. Enumerable
            .Range(1, 5)
            .SelectMany(static cell =>
                (string[])[$"key Digit{cell + 1}", $"click /cells[{cell}] {cell + 1}", $"tap /cells[{cell}] {cell + 1}"]
            ),
    ];

    private readonly PressPlace _place;
    private readonly PressingHand _hand;
    private readonly PressTrace _steady;
    private readonly Lazy<PressTrace> _closed;

    private PressSurvey(PressPlace place, PressingHand hand)
    {
        (_place, _hand) = (place, hand);
        _steady = Play(null);
        _closed = new Lazy<PressTrace>(() => Play(Press.Escape));
    }

    /// <param name="press">The name of one, or a part of it; none for all.</param>
    /// <param name="tell">Hears what came of each press.</param>
    public static IEnumerable<PressFault> FindFaults(PressPlace place, string? press = null, Action<string>? tell = null)
    {
        foreach (var hand in place.Hands)
        {
            List<Press> presses;
            using (var preview = Enter(place, hand))
                presses = Press
                    .FindAll(preview, hand)
                    .FindAll(each => (press == null || each.Name.Contains(press, StringComparison.Ordinal)) && place.Offers(each));
            if (presses.Count == 0)
                continue;
            var survey = new PressSurvey(place, hand);
            foreach (var each in presses)
            foreach (var fault in survey.Judge(each, tell))
                yield return new PressFault(place.ToString(), each.Name, fault);
        }
    }

    private IEnumerable<string> Judge(Press press, Action<string>? tell)
    {
        var usual = Play(press);
        tell?.Invoke($"{press.Name}{(press.IsOffered ? "" : " (not offered)")}: {usual.Describe(_steady)}");
        if (DoesNothing(usual))
        {
            if (press.IsOffered && !Idle.Contains(press.Name))
                yield return DoesNothing(Play(press, Long)) ? "nothing happens" : "only when held long";
            yield break;
        }
        if (press.IsOffered && usual.IsSeenAs(_steady))
            yield return $"nothing comes of it: {string.Join(", ", usual.Sent.Except(_steady.Sent))}";
        if (
            _place.Screen != null
            && !Array.Exists(Closing, word => press.Name.Contains(word, StringComparison.Ordinal))
            && !usual.HasMoreThan(_closed.Value)
        )
            yield return "it only closes the screen";
        foreach (var undone in usual.FindUndone(_steady))
            yield return $"undone: {undone}";
        foreach (var (now, before) in usual.Glances.Zip(_steady.Glances).Skip(1))
        foreach (var disagreement in now.Disagreements.Except(before.Disagreements))
            yield return $"the server disagrees: {disagreement}";
        foreach (var forgotten in FindForgotten(press, usual))
            yield return $"gone after a new start: {forgotten}";
        if (!press.FeelsTime)
            yield break;

        foreach (var more in Play(press, Smooth).FindMoreThan(usual))
            yield return $"only when let go at once: {more}";
        foreach (var more in Walks.Contains(press.Name) ? [] : Play(press, Long).FindMoreThan(usual))
            yield return $"only when held long: {more}";
        foreach (var more in usual.FindMoreThan(Play(press, Long)))
            yield return $"not when held long: {more}";
        foreach (var more in usual.FindMoreThan(Play(press, frame: Rough)))
            yield return $"not at 20 frames a second: {more}";
        if (press.IsOffered && !usual.HasOpened(_steady) && !usual.ShowsWait(_steady) && DoesNothingAgain(press))
            yield return "a second press does nothing";
    }

    private bool DoesNothing(PressTrace trace) => _place.NeedsAnswer ? !trace.HasConsequences(_steady) : trace.LooksLike(_steady);

    private bool DoesNothingAgain(Press press)
    {
        var after = _place with { Prepare = PressOnce };
        return Play(after, _hand, press) is { WasPossible: true } again
            && again.LooksLike(Play(after, _hand, null))
            && IsOffered(after, press);

        void PressOnce(Preview preview)
        {
            _place.Prepare(preview);
            Press.Raise(preview, _hand);
            PressTrace.Take(preview, press, Short, Smooth, SecondsBetweenPresses); // which waits for the next one
        }
    }

    /// <summary>The press is offered a second time. What the first one has chosen may say so and take no other.</summary>
    private bool IsOffered(PressPlace place, Press press)
    {
        using var preview = Enter(place, _hand);
        return Press.FindAll(preview, _hand).Exists(each => each.Name == press.Name && each.IsOffered);
    }

    /// <summary>What the press has changed for good, and is as without it for a player who starts the game anew.</summary>
    private IEnumerable<string> FindForgotten(Press press, PressTrace pressed)
    {
        if (pressed.Glances.Count < _steady.Glances.Count)
            yield break;
        var (now, before) = (pressed.Glances[^1].Client, _steady.Glances[^1].Client);
        var changed = Array.FindAll(Kept, name => now[name] != before[name]);
        if (changed.Length == 0)
            yield break;
        using var preview = Enter(_place, _hand);
        PressTrace.Take(preview, press, Short, Smooth);
        preview.Restart();
        preview.ReturnToMatch();
        preview.Settle();
        var anew = MatchState.OfPlayer();
        foreach (var name in changed.Where(name => anew.GetValueOrDefault(name) == before[name]))
            yield return $"{name}, which was '{now[name]}' and is '{anew[name]}'";
    }

    private PressTrace Play(Press? press, float seconds = Short, float frame = Smooth) => Play(_place, _hand, press, seconds, frame);

    private static PressTrace Play(PressPlace place, PressingHand hand, Press? press, float seconds = Short, float frame = Smooth)
    {
        using var preview = Enter(place, hand);
        return PressTrace.Take(preview, press, seconds, frame);
    }

    public static Preview Enter(PressPlace place, PressingHand hand)
    {
        var preview = new Preview(new HostOptions { LogSink = static _ => { } });
        (preview.Server.Network.Delay, preview.Server.Network.Jitter) = (0, 0); // as for a player whose server runs beside the game
        Preferences.Set("AutoAttack", 0); // it would go on with the next blow
        ((HeadlessDisplay)preview.Host.Display).CanCatchPointer = true;
        preview.EnterMatch(new RoomChoice(place.Mode, place.Map?.ToString(CultureInfo.InvariantCulture)));
        preview.Test.StepUntil(static () => Scene_Game.Get()!.panelGameUI.ActiveInHierarchy, "the match had begun", LongestWait);
        Popup_Slot.Get()?.On_Slot1(); // or chance would choose
        preview.Settle();
        place.Prepare(preview);
        preview.Test.StepSeconds(1);
        Press.Raise(preview, hand);
        return preview;
    }
}
