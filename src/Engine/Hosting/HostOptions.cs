using System.Reflection;
using Hubbub.Engine.Audio;
using Hubbub.Engine.Services;

namespace Hubbub.Engine.Hosting;

/// <summary>What a host is made of. The defaults give a headless, silent one without content.</summary>
public sealed record HostOptions
{
    /// <summary>The window or offscreen surface; none for a headless host.</summary>
    public IDisplay? Display { get; init; }

    /// <summary>Clipboard, browser and file dialog; a headless host has its own instead of the player's.</summary>
    public IDesktop? Desktop { get; init; }

    /// <summary>The size of a headless screen in pixels.</summary>
    public Size Size { get; init; } = new(1280, 720);

    public IAudioDevice? AudioDevice { get; init; }

    /// <summary>Folders with screens, scenes, models and tables; an earlier one covers a later one.</summary>
    public IReadOnlyList<string> ContentRoots { get; init; } = [];

    /// <summary>Where preferences and downloads are kept; nothing is written when there is none.</summary>
    public string? DataFolder { get; init; }

    /// <summary>Assemblies whose components templates may name, beside the engine's own.</summary>
    public IReadOnlyList<Assembly> ComponentAssemblies { get; init; } = [];

    /// <summary>The date and the stopwatch of the world outside; a test brings its own.</summary>
    public TimeProvider TimeProvider { get; init; } = TimeProvider.System;

    /// <summary>For a run that repeats; without it every run differs.</summary>
    public int? Seed { get; init; }

    /// <summary>Receives every log line; none writes to the console.</summary>
    public Action<LogEntry>? LogSink { get; init; }
}
