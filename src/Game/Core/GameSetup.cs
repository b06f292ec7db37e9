using System.Reflection;

namespace Hubbub.Game.Core;

/// <summary>What a host has to be told about this game.</summary>
public static class GameSetup
{
    public const string StartScene = "Scene_Login";

    public static IReadOnlyList<Assembly> ComponentAssemblies { get; } = [typeof(GameSetup).Assembly];

    /// <summary>Makes the texts that came with the game readable before any content is downloaded.</summary>
    public static void Prepare(Host host)
    {
        DataChecks.AddTo(host.Content.Checks);
        Localizer.Get().Initialize();
        GameFront.Current = GameManager.Get();
    }
}
