using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;

namespace Hubbub.Monkey;

/// <summary>Plays at random on one screen and then compares it with a fresh one, on which the same was chosen.</summary>
internal sealed class Visit(Preview preview, Hands hands, Random random, Report report)
{
    private const int MostSteps = 12,
        TriesToComeBack = 12,
        RarityOfNews = 6;

    private readonly Trail _trail = new();
    private Choices? _choices;

    /// <returns>How many steps it took.</returns>
    public int Pay(string popup)
    {
        report.Did($"open {popup}");
        if (Open(popup) is not { } screen)
            return 1;
        var steps = random.Next(1, MostSteps);
        WorldClient.Get().sendCallback += _trail.Note;
        EdgeClient.Get().sendCallback += _trail.Note;
        hands.Doing = _trail.Add;
        for (var step = 0; step < steps && FreshLook.IsOpen(screen); step++)
        {
            report.BeginStep();
            if (random.Next(RarityOfNews) == 0)
                LetSomethingHappen();
            else
                hands.DoAnything();
            if (IsOnTop(screen))
                _trail.ComeBack();
        }
        hands.Doing = null;
        ComeBackTo(screen);
        if (IsOnTop(screen))
            Compare(popup, screen);
        WorldClient.Get().sendCallback -= _trail.Note;
        EdgeClient.Get().sendCallback -= _trail.Note;
        return steps;
    }

    private void LetSomethingHappen()
    {
        var (what, happen) = Happenings.All.ElementAt(random.Next(Happenings.All.Count));
        report.Did(what);
        happen(preview);
    }

    private void Compare(string popup, GameObject screen)
    {
        var open = FreshLook.ReadAtRest(preview, screen);
        if (!IsOnTop(screen))
            return;
        _choices = new Choices(screen);
        FreshLook.Close(preview, screen);
        if (Reopen(popup) is not { } fresh)
            return;
        report.Compared++;
        var changes = open.ChangesTo(fresh).ToList();
        // What looks different each time shows nothing.
        if (changes.Count > 0 && Reopen(popup) is { } again && again.IsSameAs(fresh))
            report.Stale(popup, changes);
    }

    private ScreenReading? Reopen(string popup)
    {
        ObjectPoolManager.Bankrupt(); // what is parked remembers
        if (Open(popup) is not { } screen || !_trail.Repeat(preview.Settle) || !IsOnTop(screen))
            return null;
        _choices!.RepeatOn(screen, preview.Settle);
        var reading = FreshLook.ReadAtRest(preview, screen);
        FreshLook.Close(preview, screen);
        return reading;
    }

    /// <summary>None when the player cannot open it any more, as what it shows is sold or left.</summary>
    private GameObject? Open(string popup)
    {
        try
        {
            var screen = preview.Open(popup);
            preview.Settle();
            return screen;
        }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            return null;
        }
    }

    private void ComeBackTo(GameObject screen)
    {
        for (var tries = 0; tries < TriesToComeBack && FreshLook.IsOpen(screen) && !IsOnTop(screen); tries++)
        {
            hands.Press(Key.Escape);
            hands.Wait(0.5f);
        }
        _trail.ComeBack();
    }

    private static bool IsOnTop(GameObject screen) => FreshLook.IsOpen(screen) && DialogKeys.Get().Top?.GameObject == screen;
}
