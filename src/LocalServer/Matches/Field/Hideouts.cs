namespace Hubbub.LocalServer.Matches;

/// <summary>Leaves to sit in, where only those who come close see somebody. They hide nobody for long: one would wait there for the end.</summary>
internal sealed class Hideouts(Match match)
{
    private const double SecondsOfCover = 10,
        SecondsToForget = 25; // until they hide the same one again

    private static readonly Text Hides = new("Server_Hideout");
    private static readonly Text IsSeen = new("Server_Hideout_Seen");

    /// <summary>When the leaves stop hiding somebody, or have stopped.</summary>
    private readonly Dictionary<Fighter, double> _coverEnds = [];

    private readonly HashSet<Fighter> _hidden = [];

    public void Clear()
    {
        foreach (var fighter in _hidden)
            Leave(fighter);
        _coverEnds.Clear();
    }

    public void Enter(Fighter fighter)
    {
        if (!match.IsPlaying)
            return;
        if (match.Now >= _coverEnds.GetValueOrDefault(fighter, double.NegativeInfinity) + SecondsToForget)
        {
            _coverEnds[fighter] = match.Now + SecondsOfCover;
            match.Talk.ShowCaption(Hides, to: fighter);
        }
        if (match.Now < _coverEnds[fighter])
        {
            _hidden.Add(fighter);
            fighter.SeenFrom = Fighter.Near;
        }
        else
        {
            match.Talk.ShowCaption(IsSeen, to: fighter);
        }
    }

    public void Leave(Fighter fighter)
    {
        if (_hidden.Remove(fighter))
            fighter.SeenFrom = Fighter.Far;
    }

    public void Step()
    {
        foreach (var fighter in _hidden)
            if (match.Now >= _coverEnds[fighter])
            {
                Leave(fighter);
                match.Talk.ShowCaption(IsSeen, to: fighter);
            }
    }
}
