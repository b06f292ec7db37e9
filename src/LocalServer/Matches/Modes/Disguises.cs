using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Lets hiders choose what they want to be: one of three things, or three others.</summary>
internal sealed class Disguises(Match match, IReadOnlyList<int> things)
{
    private const int Choices = 3;

    private const double SecondsToChoose = 15, // after ten, clients choose for their players
        SecondsToReroll = 15; // the seekers wait meanwhile

    private static readonly Text LastRoll = new("Server_HideAndSeek_LastRoll");

    private readonly Dictionary<Fighter, int[]> _offers = [];

    /// <summary>Each new offer gives the full time again, as clients show it.</summary>
    private double _openUntil;

    /// <summary>Somebody has not chosen yet.</summary>
    public bool IsOpen => _offers.Count > 0 && match.Now < _openUntil;

    public void Offer(Fighter fighter) => Tell(fighter, Draw(fighter));

    /// <summary>Sends a player again the offer that is still open.</summary>
    public void Remind(Fighter fighter)
    {
        if (!_offers.TryGetValue(fighter, out var offer))
            return;
        _openUntil = match.Now + SecondsToChoose;
        Tell(fighter, offer);
    }

    private static void Tell(Fighter fighter, int[] offer) =>
        fighter.Edge?.Send(
            new ChangeObject
            {
                change_slot1 = offer[0],
                change_slot2 = offer[1],
                change_slot3 = offer[2],
                playerID = fighter.Unit.id,
            }
        );

    /// <summary>Answers a choice; a hider who has none, or chose before, stays the same.</summary>
    public SelectObject.Result Choose(Fighter fighter, SelectObject choice)
    {
        if (!_offers.TryGetValue(fighter, out var offer) || (uint)choice.select_slot >= Choices)
            return new SelectObject.Result();
        if (choice.re_roll)
            offer = Draw(fighter);
        var isLast = choice.re_roll && match.SecondsPlayed > SecondsToReroll;
        if (isLast)
            match.Talk.Impress(LastRoll, fighter);
        if (isLast || !choice.re_roll)
        {
            fighter.Unit.dataID = offer[choice.select_slot];
            _offers.Remove(fighter);
            match.Update(fighter);
        }
        return new SelectObject.Result
        {
            select_slot1 = offer[0],
            select_slot2 = offer[1],
            select_slot3 = offer[2],
            re_roll = choice.re_roll && !isLast,
        };
    }

    /// <summary>It is too late to become something else.</summary>
    public void Close()
    {
        foreach (var fighter in _offers.Keys)
            fighter.Edge?.Send(new ChangeObject { playerID = -1 });
        _offers.Clear();
    }

    private int[] Draw(Fighter fighter)
    {
        _openUntil = match.Now + SecondsToChoose;
        return _offers[fighter] = [.. things.OrderBy(_ => ServerRandom.Current.Next()).Take(Choices)];
    }
}
