namespace Hubbub.LocalServer.Content;

/// <summary>Says which bundle a content file goes into; see content/Bundles.txt.</summary>
internal sealed class BundlePlan
{
    private readonly List<(string Folder, string Bundle)> _rules = [];

    /// <exception cref="FormatException">A line is no rule.</exception>
    public static BundlePlan Read(IEnumerable<string> lines)
    {
        var plan = new BundlePlan();
        foreach (var line in lines)
            switch (line.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                case [] or ["#", ..] or [['#', ..], ..]:
                    break;
                case [var folder, var bundle]:
                    plan._rules.Add((folder.TrimStart('/'), bundle));
                    break;
                default:
                    throw new FormatException($"'{line}' should be a folder and a bundle");
            }
        return plan;
    }

    /// <summary>None for a file that no rule covers.</summary>
    public string? BundleOf(string path)
    {
        var rule = _rules.Find(rule => path.StartsWith(rule.Folder, StringComparison.OrdinalIgnoreCase));
        return rule.Bundle?.Replace("*", Path.GetFileNameWithoutExtension(path));
    }
}
