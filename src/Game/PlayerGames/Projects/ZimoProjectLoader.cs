namespace Hubbub.Game.PlayerGames;

/// <summary>Reads the root record of a project.</summary>
public static class ZimoProjectLoader
{
    private const int MinTeams = 4;

    /// <summary>The file may claim any number of players; no room holds more than this.</summary>
    private const int MaxPlayers = 1000;

    /// <summary>Two bytes make an empty record, which takes a hundred times as much memory.</summary>
    private const int MaxBytes = 8 << 20;

    /// <exception cref="InvalidDataException">The bytes are no project.</exception>
    public static TGameProject Load(byte[] bytes)
    {
        if (bytes.Length > MaxBytes)
            throw new InvalidDataException("The project's record is too large.");
        var project = Utility.DeserializeProtobuf<TGameProject>(bytes);
        InitValues(project.teams, project);
        return project;
    }

    /// <inheritdoc cref="Load(byte[])"/>
    public static TGameProject Load(Stream stream)
    {
        using var bytes = new MemoryStream();
        stream.CopyTo(bytes);
        return Load(bytes.ToArray());
    }

    /// <summary>
    /// Gives every slot to exactly one team: there are at least four teams, the first claim to a slot counts, and the first team
    /// gets what nobody claims. Returns whether any team's slots changed.
    /// </summary>
    public static bool InitValues(List<TGameTeam> teams, TGameProject project)
    {
        while (teams.Count < MinTeams)
            teams.Add(new TGameTeam { teamTag = 1u << teams.Count });

        var slots = Math.Min(project.maxPlayers, MaxPlayers);
        var changed = false;
        var claimed = new HashSet<int>();
        foreach (var team in teams)
            changed |= team.playerSlots.RemoveAll(slot => slot >= slots || !claimed.Add(slot)) > 0;
        for (var slot = 0; slot < slots; slot++)
        {
            if (!claimed.Add(slot))
                continue;
            teams[0].playerSlots.Add(slot);
            changed = true;
        }
        return changed;
    }
}
