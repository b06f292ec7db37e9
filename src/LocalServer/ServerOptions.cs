using network;

namespace Hubbub.LocalServer;

public sealed record ServerOptions
{
    /// <summary>The folder that a player's own server uses, however it was started.</summary>
    public static string UsualDataFolder =>
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            "Hubbub",
            "Server"
        );

    /// <summary>Where the players are kept between runs; without one they are forgotten.</summary>
    public string? DataFolder { get; init; }

    /// <summary>Keeps them instead of a database in that folder.</summary>
    public IRecordStore? Store { get; init; }

    /// <summary>
    /// Another thread writes what has changed, and only the answers wait for it. Otherwise each step waits for the disk itself.
    /// </summary>
    public bool SavesAside { get; init; }

    public byte Key { get; init; } = Frame.DefaultKey;

    /// <summary>Scrambles the projects and scripts of player-made games.</summary>
    public byte ProjectKey { get; init; } = ProjectScrambler.DefaultKey;

    /// <summary>Where the clients find the edge server: at the world server's address, with this port.</summary>
    public int EdgePort { get; init; } = 20002;

    /// <summary>The same for the games that players made.</summary>
    public int GamePort { get; init; } = 20010;

    /// <summary>How many rooms the server keeps alive with guests of its own; 0 for none.</summary>
    public int BotRooms { get; init; } = 9;

    /// <summary>The bots chat, make friends and run clans.</summary>
    public bool HasSocialBots { get; init; } = true;

    /// <summary>How many take part in a match at least; the bots make up the number.</summary>
    public int MatchSize { get; init; } = 12;

    public TimeProvider TimeProvider { get; init; } = TimeProvider.System;

    /// <summary>All chance in the server follows from it.</summary>
    public int Seed { get; init; } = new Random().Next();

    public Action<string>? Log { get; init; }

    /// <summary>Hears of saves that are damaged or cannot be written; without it they go to the log.</summary>
    public Action<string>? Warning { get; init; }

    /// <summary>
    /// Hears of exceptions in handlers, stray request ids and messages that no handler takes; without it they go to the log.
    /// </summary>
    public Action<string>? Fault { get; init; }
}

/// <summary>Which of its two connections a client uses.</summary>
public enum ServerKind
{
    /// <summary>Account, lobby, economy, friends.</summary>
    World,

    /// <summary>Rooms and what happens in them.</summary>
    Edge,

    /// <summary>A game that players made. It takes the place of the edge server.</summary>
    Game,
}
