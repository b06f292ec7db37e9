using System.Xml;
using System.Xml.Linq;

namespace Hubbub.Engine.Assets;

/// <summary>
/// Loads every content file and lists what is wrong with it. The code that reads a kind of file says how it is checked; a check for a
/// folder covers one for the folders above it.
/// </summary>
public sealed class ContentChecks
{
    private readonly ContentLibrary _content;
    private readonly List<(string Folder, string Extension, Action<string, ContentErrors> Check)> _checks = [];

    internal ContentChecks(ContentLibrary content)
    {
        _content = content;
        Add("Tables/", ".xml", CheckTable);
    }

    /// <param name="folder">"" for all, or a path such as "Tables/".</param>
    /// <param name="check">Gets the path of each file and adds its mistakes.</param>
    public void Add(string folder, string extension, Action<string, ContentErrors> check)
    {
        var place = _checks.FindIndex(known => known.Folder.Length <= folder.Length);
        _checks.Insert(place < 0 ? _checks.Count : place, (folder, extension, check));
    }

    public Result Run()
    {
        var errors = new ContentErrors();
        var count = 0;
        foreach (var path in _content.List(""))
        {
            var check = _checks
                .Find(known =>
                    path.StartsWith(known.Folder, StringComparison.OrdinalIgnoreCase)
                    && path.EndsWith(known.Extension, StringComparison.OrdinalIgnoreCase)
                )
                .Check;
            if (check == null)
                continue;
            count++;
            try
            {
                check(path, errors);
            }
            catch (Exception exception)
            {
                errors.Add(path, 1, $"the check itself failed: {exception}");
            }
        }
        var sorted = errors.All.OrderBy(error => error.File, StringComparer.OrdinalIgnoreCase).ThenBy(error => error.Line);
        return new Result(count, [.. sorted]);
    }

    /// <summary>A table is a list of rows that others name by their ID.</summary>
    private void CheckTable(string path, ContentErrors errors)
    {
        try
        {
            foreach (var row in XDocument.Parse(_content.ReadText(path)!, LoadOptions.SetLineInfo).Root!.Elements())
                if (row.Attribute("ID") == null)
                    errors.Add(path, ((IXmlLineInfo)row).LineNumber, $"this {row.Name} has no ID");
        }
        catch (XmlException exception)
        {
            errors.Add(path, exception.LineNumber, exception.Message);
        }
    }

    public sealed record Result(int FileCount, IReadOnlyList<ContentError> Errors);
}
