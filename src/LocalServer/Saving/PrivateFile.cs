namespace Hubbub.LocalServer.Saving;

/// <summary>Files that only their owner can read, as the ids in them open accounts.</summary>
internal static class PrivateFile
{
    /// <summary>Leaves a file that exists as it is.</summary>
    public static void Create(string path)
    {
        var options = new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        new FileStream(path, options).Dispose();
    }
}
