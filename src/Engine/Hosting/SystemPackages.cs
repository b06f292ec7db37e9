namespace Hubbub.Engine.Hosting;

internal static class SystemPackages
{
    /// <summary>How a message goes on under Debian and the systems that are made from it; elsewhere it does not.</summary>
    public static string Hint(string packages) =>
        OperatingSystem.IsLinux() && File.Exists("/etc/debian_version") ? $"; on Debian: apt-get install {packages}" : "";
}
