using System.Diagnostics;

namespace Hubbub.Game.Core;

/// <summary>The log for developers: a release build leaves these lines out.</summary>
public static class Debug
{
    /// <summary>This build is for developers.</summary>
    public static bool isDebugBuild =>
#if DEBUG
        true;
#else
        false;
#endif

    /// <param name="context">What it is about.</param>
    [Conditional("DEBUG")]
    public static void Log(object? message, EngineObject? context = null) => Engine.Hosting.Log.Info(Line(message, context));

    /// <inheritdoc cref="Log"/>
    [Conditional("DEBUG")]
    public static void LogWarning(object? message, EngineObject? context = null) => Engine.Hosting.Log.Warning(Line(message, context));

    /// <inheritdoc cref="Log"/>
    [Conditional("DEBUG")]
    public static void LogError(object? message, EngineObject? context = null) => Engine.Hosting.Log.Error(Line(message, context));

    [Conditional("DEBUG")]
    public static void LogException(Exception exception) => Engine.Hosting.Log.Error(exception.Message, exception);

    [Conditional("DEBUG")]
    public static void LogFormat(string format, params object?[] args) => Log(Utility.SFormat(format, args));

    [Conditional("DEBUG")]
    public static void LogWarningFormat(string format, params object?[] args) => LogWarning(Utility.SFormat(format, args));

    /// <summary>Something went wrong that a test may survive.</summary>
    [Conditional("DEBUG")]
    public static void ErrorLog(string message) => LogFormat("ERROR : {0}", message);

    /// <summary>Stops in the debugger, if one is there.</summary>
    [Conditional("DEBUG")]
    public static void Break()
    {
        if (Debugger.IsAttached)
            Debugger.Break();
    }

    private static string Line(object? message, EngineObject? context) => context == null ? $"{message}" : $"{message} ({context})";
}
