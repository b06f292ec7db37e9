namespace Hubbub.Engine.Assets;

/// <summary>
/// Loads every content file and lists what is wrong with it. Whoever reads a kind of file says how it is checked; a check for a
/// folder covers one for the folders above it.
/// </summary>
public sealed class ContentChecks(ContentLibrary content)
{
    private readonly List<(string Folder, string Extension, Action<string, ContentErrors> Check)> _checks = [];

    /// <param name="folder">"" for all, or a path such as "Tables/".</param>
    /// <param name="check">Gets the path of each file and adds its mistakes.</param>
    public void Add(string folder, string extension, Action<string, ContentErrors> check)
    {
        _checks.Add((folder, extension, check));
        _checks.Sort(static (a, b) => b.Folder.Length.CompareTo(a.Folder.Length));
    }

    public Result Run()
    {
        var errors = new ContentErrors();
        var count = 0;
        foreach (var path in content.List(""))
        {
            var check = _checks.Find(known => path.StartsWith(known.Folder, StringComparison.OrdinalIgnoreCase)
                && path.EndsWith(known.Extension, StringComparison.OrdinalIgnoreCase)).Check;
            if (check == null) continue;
            count++;
            try { check(path, errors); }
            catch (Exception exception) { errors.Add(path, 1, $"the check itself failed: {exception}"); }
        }
        return new Result(count, [.. errors.All.OrderBy(error => error.File, StringComparer.OrdinalIgnoreCase).ThenBy(error => error.Line)]);
    }

    public sealed record Result(int FileCount, IReadOnlyList<ContentError> Errors);
}
