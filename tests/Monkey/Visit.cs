using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Monkey;

/// <summary>Plays at random on one screen and then compares it with a fresh one, on which the same was chosen.</summary>
internal sealed class Visit(Preview preview, RandomInput hands, Random random, Report report, FatefulConnector? fate)
{
    private const int MaxSteps = 12,
        TriesToComeBack = 12,
        RarityOfNews = 6;

    /// <summary>They open with the weapon that was chosen there the last time.</summary>
    private static readonly string[] Mindful = [nameof(Popup_Craft), nameof(Popup_CharacterUpgrade)];

    private readonly Trail _trail = new();
    private Choices? _choices;

    /// <summary>May end the visit.</summary>
    public required Action Interrupt { get; init; }

    /// <summary>Something was pressed while a change was still being shown: it may have counted or not.</summary>
    private bool _isUnclear;

    public void Pay(string popup)
    {
        report.BeginStep();
        report.Did($"open {popup}");
        fate?.HasKeptSecrets = false;
        if (Mindful.Contains(popup))
            ObjectPoolManager.Bankrupt();
        if (new FreshLook(preview).TryOpen(popup) is not { } screen)
            return;
        var steps = random.Next(1, MaxSteps);
        WorldClient.Get().sendCallback += _trail.Note;
        EdgeClient.Get().sendCallback += _trail.Note;
        hands.Doing = deed =>
        {
            // What comes after a change may choose something on a page to which only the change has led.
            _isUnclear |= deed.IsTwice || _trail.IsChanging && (IsOnTop(screen) || deed.IsOn(popup));
            _trail.Add(deed);
        };
        for (var step = 0; step < steps && FreshLook.IsOpen(screen); step++)
        {
            report.BeginStep();
            _isUnclear |= _trail.LeftTraces && FreshLook.IsBusy(screen);
            if (random.Next(RarityOfNews) == 0)
                LetSomethingHappen();
            else
                hands.DoAnything();
            Interrupt();
            if (IsOnTop(screen))
                _trail.ComeBack();
        }
        hands.Doing = null;
        ComeBackTo(screen);
        _trail.ComeBack();
        fate?.IsHonest = true;
        if (IsOnTop(screen))
            Compare(popup, screen);
        if (FreshLook.IsOpen(screen))
            FreshLook.Close(preview, screen);
        fate?.IsHonest = false;
        WorldClient.Get().sendCallback -= _trail.Note;
        EdgeClient.Get().sendCallback -= _trail.Note;
    }

    private void LetSomethingHappen()
    {
        var (what, happen) = ServerPushes.All.ElementAt(random.Next(ServerPushes.All.Count));
        report.Did(what);
        happen(preview);
        if (ServerPushes.Losses.Contains(what))
            _trail.NoteLoss();
        _isUnclear |= what == ServerPushes.NewFriend && _trail.HasSeenNews;
        preview.Settle(); // what is pressed before the news has come may be gone with it
    }

    private void Compare(string popup, GameObject screen)
    {
        Choices.MoveOffEdges(screen);
        var open = FreshLook.ReadAtRest(preview, screen);
        if (_isUnclear || fate is { HasKeptSecrets: true } || !IsOnTop(screen))
            return;
        _choices = new Choices(screen);
        FreshLook.Close(preview, screen);
        var deeds = _trail.DeedsThatOnlyShow.ToList();
        if (Reopen(popup, deeds) is not { } fresh)
            return;
        report.Compared++;
        var changes = open.ChangesTo(fresh).ToList();
        // What looks different each time shows nothing.
        if (changes.Count == 0 || Reopen(popup, deeds) is not { } again || !again.IsSameAs(fresh))
            return;
        if (!_trail.MayLackChoices || !IsAsWithFewerChoices(popup, open))
            report.Stale(popup, changes);
    }

    /// <summary>
    /// A change may have used up or made good what the player chose before it, such as the colour that was looked at, but not all of it. So
    /// one deed after another is left out, each time the one without which the fresh screen is most like the open one.
    /// </summary>
    private bool IsAsWithFewerChoices(string popup, ScreenReading open)
    {
        if (CountChanges([.. _trail.DeedsSinceChange]) == 0 || CountChanges(_trail.Deeds) == 0)
            return true;
        for (var deeds = _trail.Deeds; deeds.Count > 0; )
        {
            var (best, fewest) = (deeds, int.MaxValue);
            for (var left = 0; left < deeds.Count; left++)
            {
                Deed[] others = [.. deeds.Take(left), .. deeds.Skip(left + 1)];
                var changes = CountChanges(others);
                if (changes == 0)
                    return true;
                if (changes < fewest || left == 0)
                    (best, fewest) = (others, changes);
            }
            deeds = best;
        }
        return false;

        int CountChanges(IReadOnlyList<Deed> deeds) =>
            Reopen(popup, deeds, skips: true) is { } fresh ? open.ChangesTo(fresh).Count()
            : _trail.IsChanging ? 0 // nobody can tell any more
            : int.MaxValue;
    }

    /// <param name="skips">Leaves out what cannot be done any more.</param>
    /// <returns>None when the same cannot be done again, or does more than to show something.</returns>
    private ScreenReading? Reopen(string popup, IEnumerable<Deed> deeds, bool skips = false)
    {
        ObjectPoolManager.Bankrupt(); // what is parked remembers
        if (new FreshLook(preview).TryOpen(popup) is not { } screen)
            return null;
        try
        {
            if (!_trail.Repeat(deeds, preview.Settle, skips))
                return null;
            ComeBackTo(screen);
            if (_trail.IsChanging || !IsOnTop(screen))
                return null;
            _choices!.RepeatOn(screen, preview.Settle);
            return FreshLook.ReadAtRest(preview, screen);
        }
        finally
        {
            FreshLook.Close(preview, screen);
        }
    }

    private void ComeBackTo(GameObject screen)
    {
        for (var tries = 0; tries < TriesToComeBack && FreshLook.IsOpen(screen) && !IsOnTop(screen); tries++)
        {
            preview.Test.Press(Key.Escape);
            hands.Wait(0.5f);
        }
    }

    private static bool IsOnTop(GameObject screen) =>
        FreshLook.IsOpen(screen)
        && DialogKeys.Get().Top?.GameObject == screen
        && !screen.GetComponentsInChildren<Dropdown>().Exists(static list => list.IsOpen);
}
