using System.Diagnostics;
using System.Text.Json;

namespace Hubbub.LocalServer;

/// <summary>
/// Where the server on a data folder can be reached. It writes that into a file there which only the player can read, so that a game never
/// takes a stranger's server for its own.
/// </summary>
internal sealed record RunningServer(int WorldPort, string? WebAddress, int ProcessID)
{
    private const string FileName = "server.running";
    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Only for the server that holds the folder.</summary>
    /// <returns>False when the disk did not take it. Other games wait until it does.</returns>
    public bool TryWrite(string folder)
    {
        try
        {
            File.Delete(PathIn(folder)); // another one's rights would stay
            var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
            if (!OperatingSystem.IsWindows())
                options.UnixCreateMode = OwnerOnly;
            using var file = new FileStream(PathIn(folder), options);
            JsonSerializer.Serialize(file, this);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Needed before the port is free: a stranger who took it would be led the players of other games.</summary>
    public static void Withdraw(string folder)
    {
        try
        {
            File.Delete(PathIn(folder));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException) { } // it holds until the process ends
    }

    /// <returns>None when no server is known, or when the one that was has crashed.</returns>
    public static RunningServer? Find(string folder)
    {
        try
        {
            var found = JsonSerializer.Deserialize<RunningServer>(File.ReadAllBytes(PathIn(folder)));
            return found != null && IsAlive(found.ProcessID) ? found : null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
        {
            return null;
        }
    }

    private static bool IsAlive(int processID)
    {
        try
        {
            using var process = Process.GetProcessById(processID);
            return true;
        }
        catch (ArgumentException)
        {
            return false;
        }
    }

    private static string PathIn(string folder) => Path.Combine(folder, FileName);
}
