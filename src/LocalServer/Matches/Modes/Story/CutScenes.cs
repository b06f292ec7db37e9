using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Shows the players a cut scene, until it ends or all of them have asked to skip it. A map without its camera goes on without it.
/// </summary>
/// <param name="portrait">Shown beside the line that asks a player to wait for the others.</param>
internal sealed class CutScenes(Match match, string portrait)
{
    private readonly HashSet<Fighter> _watching = [],
        _waiting = [];

    /// <summary>The map's camera that shows it; none while no cut scene runs.</summary>
    public string? Camera { get; private set; }

    public void Begin(string camera)
    {
        Camera = camera;
        _watching.UnionWith(match.People.Where(static person => person.IsPlayer));
        match.Tell(new SetCamera { freeze = true, camera = camera });
    }

    /// <summary>Shows it to a player who comes back meanwhile, too.</summary>
    public void Remind(Fighter player)
    {
        if (Camera != null)
            player.Edge?.Send(new SetCamera { freeze = true, camera = Camera });
    }

    /// <summary>A player asks to skip it.</summary>
    /// <returns>True when all who watched it have asked for that.</returns>
    public bool Skip(Fighter player, string? camera)
    {
        if (camera != Camera || !_watching.Remove(player))
            return false;
        if (_watching.Count == 0)
            return true;
        _waiting.Add(player);
        match.Talk.ShowBriefing("System_Skip_Waiting", portrait, only: player);
        return false;
    }

    public void End()
    {
        Camera = null;
        _watching.Clear();
        foreach (var player in _waiting)
            match.Talk.HideBriefing(player); // the wait is over
        _waiting.Clear();
        match.Tell(new SetCamera());
        match.TellClock();
    }
}
