namespace Hubbub.LocalServer.Matches;

/// <summary>
/// On maps that players build there are holes out of which nobody jumps, and rooms without a door. Who has tried for a while is let out.
/// </summary>
internal sealed class StuckRescue(Match match)
{
    private const double SecondsToTry = 4,
        SecondsBetweenLooks = 0.5;

    private static readonly Text LetOut = new("Server_Match_LetOut");

    private readonly Dictionary<Fighter, double> _since = [];
    private double _looksAt;

    public void Step()
    {
        if (match.Now < _looksAt || match.OpenPlot != null) // builders fly
            return;
        _looksAt = match.Now + SecondsBetweenLooks;
        foreach (var player in match.People.Where(static person => person is { IsPlayer: true, IsCarried: false }).ToArray())
            if (player.Unit.dead || match.Plan.IsTrap(player.Position) is not { } isTrapped)
                continue; // somebody who jumps in a hole
            else if (!isTrapped)
                _since.Remove(player);
            else if (!_since.TryAdd(player, match.Now) && match.Now >= _since[player] + SecondsToTry)
            {
                _since.Remove(player);
                match.Places.PutNear(match.Places.FindRoomNear(player.Position), player);
                match.Update(player, isCarried: true);
                match.Talk.ShowCaption(LetOut, to: player);
            }
    }
}
