namespace Hubbub.Game.Core;

/// <summary>What the content server says about itself, in "status.json".</summary>
/// <param name="Version">Grows with each publication, so that nobody gets an old copy from a cache.</param>
/// <param name="LiveVersion">The client that players have. A newer one is under review and gets content of its own.</param>
/// <param name="Inspection">Says that the servers are closed, and why.</param>
/// <param name="BasePath">Where the bundles lie, when that is not beside this file.</param>
internal sealed record ContentStatus(long Version, string? LiveVersion, string? Inspection, string? BasePath)
{
    /// <summary>None when the text is something else.</summary>
    public static ContentStatus? Read(string text)
    {
        if (ServerJson.ReadObject(text) is not { } json)
            return null;
        var status = new ContentStatus(json.Number("version"), json.Text("liveVersion"), json.Text("inspection"), json.Text("basePath"));
        return string.IsNullOrEmpty(status.LiveVersion) || IsVersion(status.LiveVersion) ? status : null;
    }

    private static bool IsVersion(string text)
    {
        try
        {
            Utility.GetVersionInt(text);
            return true;
        }
        catch (Exception exception) when (exception is FormatException or OverflowException)
        {
            return false;
        }
    }
}

/// <summary>What a bundle has to be, in a file beside it.</summary>
internal sealed record BundleManifest(string Md5, long Size)
{
    /// <summary>None without a sum: an empty one would pass for that of a bundle that was never downloaded.</summary>
    public static BundleManifest? Read(string text) =>
        ServerJson.ReadObject(text) is { } json && json.Text("md5") is { Length: > 0 } md5
            ? new BundleManifest(md5, Math.Max(0, json.Number("size")))
            : null;
}
