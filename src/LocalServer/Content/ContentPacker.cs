using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Xml.Linq;

namespace Hubbub.LocalServer.Content;

/// <summary>
/// Makes what a content server needs of a content folder: the bundles, a manifest for each, and the status file. Any web server can offer
/// the result.
/// </summary>
public sealed class ContentPacker(string contentFolder)
{
    private const string PlanFile = "Bundles.txt",
        BundleFolder = "android",
        TextFolder = "Strings/",
        TextFile = "Strings.xml";

    /// <summary>Files keep this date in every bundle: what did not change is not downloaded again.</summary>
    private static readonly DateTimeOffset SomeDay = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>The content folder beside or above the program.</summary>
    /// <exception cref="DirectoryNotFoundException">There is none.</exception>
    public static string FindContent()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
            if (Path.Combine(at.FullName, "content") is var content && File.Exists(Path.Combine(content, PlanFile)))
                return content;
        throw new DirectoryNotFoundException($"No folder above {AppContext.BaseDirectory} has content/{PlanFile}.");
    }

    /// <returns>The bundles with their sizes.</returns>
    public IReadOnlyDictionary<string, long> Pack(string target)
    {
        var plan = BundlePlan.Read(File.ReadLines(Path.Combine(contentFolder, PlanFile)));
        var bundles = ContentBundles.Usual.ToDictionary(name => name, _ => new List<string>());
        foreach (var path in Files().Select(path => IsTextFile(path) ? TextFile : path).Distinct())
        {
            if (path == PlanFile || plan.BundleOf(path) is not { } bundle)
                continue;
            if (!bundles.TryGetValue(bundle, out var files))
                bundles[bundle] = files = [];
            files.Add(path);
        }

        var folder = Directory.CreateDirectory(Path.Combine(target, BundleFolder)).FullName;
        var sizes = new SortedDictionary<string, long>(StringComparer.Ordinal);
        foreach (var (name, files) in bundles)
            sizes[name] = WriteBundle(Path.Combine(folder, name), files);

        // Last, so that clients never hear of bundles that are not there yet.
        Write(Path.Combine(target, "status.json"), new { version = DateTimeOffset.UtcNow.ToUnixTimeSeconds() });
        return sizes;
    }

    private IEnumerable<string> Files() =>
        Directory
            .EnumerateFiles(contentFolder, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(contentFolder, file).Replace('\\', '/'));

    private static bool IsTextFile(string path) =>
        path == TextFile || path.StartsWith(TextFolder, StringComparison.Ordinal) && path.EndsWith(".xml", StringComparison.Ordinal);

    /// <summary>Texts are written in many files; clients look for one.</summary>
    private byte[] JoinTexts()
    {
        var texts = Files()
            .Where(IsTextFile)
            .Order(StringComparer.OrdinalIgnoreCase)
            .SelectMany(path => XDocument.Load(Path.Combine(contentFolder, path)).Descendants("String"));
        return Encoding.UTF8.GetBytes(new XElement("Strings", texts).ToString());
    }

    private long WriteBundle(string target, List<string> files)
    {
        var bytes = Zip(files.Order(StringComparer.Ordinal));
        File.WriteAllBytes(target + ".zip", bytes);
        Write(target + ".json", new { md5 = Convert.ToHexStringLower(MD5.HashData(bytes)), size = bytes.Length });
        return bytes.Length;
    }

    private byte[] Zip(IEnumerable<string> files)
    {
        var result = new MemoryStream();
        using (var zip = new ZipArchive(result, ZipArchiveMode.Create, leaveOpen: true))
            foreach (var path in files)
            {
                var entry = zip.CreateEntry(path, CompressionLevel.SmallestSize);
                entry.LastWriteTime = SomeDay;
                using var packed = entry.Open();
                packed.Write(path == TextFile ? JoinTexts() : File.ReadAllBytes(Path.Combine(contentFolder, path)));
            }
        return result.ToArray();
    }

    private static void Write(string file, object value) => File.WriteAllText(file, JsonSerializer.Serialize(value));
}
