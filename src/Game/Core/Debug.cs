using System.Diagnostics;

namespace Hubbub.Game.Core;

/// <summary>The log for developers: a release build leaves these lines out.</summary>
public static class Debug
{
    [Conditional("DEBUG")] public static void Log(string text) => Engine.Hosting.Log.Info(text);
    [Conditional("DEBUG")] public static void LogWarning(string text) => Engine.Hosting.Log.Warning(text);
}
