namespace network;

partial class TGameProject
{
    private const int MinTeams = 4;

    /// <summary>The file may claim any number of players; no room holds more than this.</summary>
    private const int MaxPlayers = 1000;

    /// <summary>Finds a map anywhere in the tree, the first one where several have the id.</summary>
    public TGameMapStub? FindMap(int id) => FindMap(maps, id);

    /// <summary>
    /// Gives every slot to exactly one team: there are at least four teams, the first claim to a slot counts, and the first team
    /// gets what nobody claims. Returns whether any team's slots changed.
    /// </summary>
    public bool CompleteTeams()
    {
        while (teams.Count < MinTeams) teams.Add(new TGameTeam { teamTag = 1u << teams.Count });

        int slots = Math.Min(maxPlayers, MaxPlayers);
        bool changed = false;
        var claimed = new HashSet<int>();
        foreach (var team in teams) changed |= team.playerSlots.RemoveAll(slot => slot >= slots || !claimed.Add(slot)) > 0;
        for (int slot = 0; slot < slots; slot++)
        {
            if (!claimed.Add(slot)) continue;
            teams[0].playerSlots.Add(slot);
            changed = true;
        }
        return changed;
    }

    /// <summary>The same in a part of the tree.</summary>
    public static TGameMapStub? FindMap(List<TGameMapStub> stubs, int id)
    {
        foreach (var stub in stubs)
        {
            if ((stub.id == id ? stub : FindMap(stub.children, id)) is { } found) return found;
        }
        return null;
    }
}
