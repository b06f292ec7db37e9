/*
 * Holds the Markdown documents against the checkout they describe. Names, members and paths in
 * inline code must occur in the sources, links must reach a file and heading, samples must exist
 * or load, and the README must list the packages of the install script. The sources are read once
 * into static fields that the tests share. Names and Declarations are built from Sources, which
 * needs Checkout, so these fields must keep their order. The patterns at the end decide what is
 * checked at all.
 */
using System.Text.RegularExpressions;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Tests.Content;

/// <summary>What the documents name must be there: a newcomer has nothing else to go by.</summary>
public sealed partial class DocumentTests
{
    /// <summary>
    /// The shipped content must lie directly below the checkout, and its path must be absolute,
    /// since GetFullPath throws on a relative base.
    /// </summary>
    private static readonly string Checkout = Path.GetFullPath("..", TestContent.Shipped);

    /// <summary>Code, content and scripts, by their paths.</summary>
    private static readonly Dictionary<string, string> Sources = new[] { "src", "tests", "bench", "content", ".ci", "play", "test" }
        .Select(static name => Path.Combine(Checkout, name))
        .SelectMany(static path => File.Exists(path) ? [path] : Directory.EnumerateFiles(path, "*", SearchOption.AllDirectories))
        .Where(static path => !IsMade().IsMatch(path) && Path.GetExtension(path) is not (".md" or ".png" or ".ico" or ".icns" or ".ogg"))
        .ToDictionary(static path => path, File.ReadAllText);

    /// <summary>
    /// Words of the paths count as well as words of the text, so a file's name is known even if no
    /// source mentions it.
    /// </summary>
    private static readonly HashSet<string> Names =
    [
        .. Sources.SelectMany(static file => Name().Matches(file.Key).Concat(Name().Matches(file.Value))).Select(static name => name.Value),
    ];

    /// <summary>The files that a class is written in, by its name.</summary>
    private static readonly ILookup<string, string> Declarations = Sources
        .Where(static file => file.Key.EndsWith(".cs"))
        .SelectMany(static file => Declaration().Matches(file.Value).Select(type => (Name: type.Groups["name"].Value, file.Key)))
        .ToLookup(static type => type.Name, static type => type.Key);

    /// <summary>
    /// Paths are relative to the checkout. A new document directly in docs is picked up by itself,
    /// one in a folder below it is not.
    /// </summary>
    public static TheoryData<string> Documents =>
        [
            "README.md",
            "ARCHITECTURE.md",
            "bench/README.md",
            .. Directory.GetFiles(Path.Combine(Checkout, "docs"), "*.md").Select(static path => $"docs/{Path.GetFileName(path)}"),
        ];

    [Theory, MemberData(nameof(Documents))]
    public void WhatADocumentNamesIsThere(string document)
    {
        var code = Code().Matches(ReadDocument(document)).Select(static each => each.Value).ToList();
        // The end of a known name is enough: "Login" passes because of Scene_Login.
        var missing = code.SelectMany(static each => Name().Matches(each))
            .Select(static name => name.Value)
            .Where(name =>
                IsOurs(document, name)
                && !Names.Contains(name)
                && !IsPlaceholder().IsMatch(name)
                && !Names.Any(other => other.EndsWith(name))
            );
        // For `Scene_Login.Complete`, the word Complete must occur in a file that declares
        // Scene_Login. An inherited member is therefore best named by the type that declares it.
        var moved = code.SelectMany(static each => Member().Matches(each))
            .Where(static member => !Has(member.Groups["type"].Value, member.Groups["name"].Value))
            .Select(static member => member.Value);
        // A path may begin at any folder: "Account/SignInWorld.cs" is found below
        // tests/Game.Tests. Backslashes are replaced so that this holds on Windows too.
        var gone = code.SelectMany(static each => FilePath().Matches(each))
            .Select(static path => path.Groups["path"].Value)
            .Where(static path => !IsPlaceholder().IsMatch(path))
            .Where(static path => !Sources.Keys.Any(file => file.Replace('\\', '/').Contains($"/{path}")));

        Assert.Empty(missing.Concat(moved).Concat(gone).Distinct());
    }

    [Fact]
    public void LinksLeadToFilesAndHeadings()
    {
        var dead = Documents
            .Select(static row => row.Data)
            .SelectMany(static document =>
                Link().Matches(ReadDocument(document)).Where(link => !LeadsSomewhere(document, link)).Select(link => $"{document}: {link}")
            );
        Assert.Empty(dead);
    }

    /// <summary>They are what a newcomer copies first.</summary>
    [Fact]
    public void SamplesWork()
    {
        var samples = Documents
            .SelectMany(static row => Sample().Matches(ReadDocument(row.Data)))
            .ToLookup(static sample => sample.Groups["language"].Value, static sample => sample.Groups["text"].Value);
        // Each value is a whole sample, not one line, and must stand in a single source file
        // exactly so, indentation included.
        Assert.All(samples["csharp"], static line => Assert.Contains(Sources.Values, source => source.Contains(line)));

        using var content = new TestContent();
        // The sample becomes the inside of a Popup_Sample element, so it may consist of several
        // elements. Its position in the lookup is its file name, which the loop below counts
        // through again.
        foreach (var (number, layout) in samples["xml"].Index())
            content.Write($"Samples/{number}.xml", $"<Popup_Sample>{layout}</Popup_Sample>");
        using var test = new TestHost(
            new HostOptions
            {
                ContentRoots = [content.Folder, TestContent.Shipped],
                ComponentAssemblies = [.. GameSetup.ComponentAssemblies, typeof(Popup_Sample).Assembly],
            }
        );
        GameSetup.Prepare(test.Host);
        // Nothing is asserted here: a sample fails the test when Create throws.
        for (var number = 0; number < samples["xml"].Count(); number++)
            Template.Create<Popup_Sample>($"Samples/{number}");
    }

    [Fact]
    public void TheReadmeListsTheSystemPackagesThatTheScriptsInstall()
    {
        var script = File.ReadAllText(Path.Combine(Checkout, "build", "system-packages.sh"));
        // The package list must be the first quoted text in the script. Splitting also at
        // backslashes and line breaks joins a list that is continued over several lines.
        var packages = script.Split('"')[1].Split([' ', '\\', '\n'], StringSplitOptions.RemoveEmptyEntries);
        // The README may wrap the list, as its line breaks become spaces, but it must keep the
        // script's order with one space between packages.
        Assert.Contains(string.Join(' ', packages), ReadDocument("README.md").Replace('\n', ' '));
    }

    private static string ReadDocument(string document) => File.ReadAllText(Path.Combine(Checkout, document));

    private static bool LeadsSomewhere(string document, System.Text.RegularExpressions.Match link)
    {
        var (file, heading) = (link.Groups["file"].Value, link.Groups["heading"].Value);
        // A link such as "#words" has no file and stays in its document. Others start from the
        // document's folder: "../README.md" in docs becomes "docs/../README.md".
        var target = file == "" ? document : Path.Combine(Path.GetDirectoryName(document)!, file);
        // The file is checked first because ReadDocument would throw on a missing one. A heading
        // "Play now!" is reached by "play-now".
        return File.Exists(Path.Combine(Checkout, target))
            && (heading == "" || Heading().Matches(ReadDocument(target)).Any(line => AnchorOf(line.Groups["words"].Value) == heading));
    }

    /// <summary>As the sites that show documents name it.</summary>
    private static string AnchorOf(string heading) =>
        string.Concat(heading.ToLowerInvariant().Where(static letter => char.IsLetterOrDigit(letter) || letter is ' ' or '-'))
            .Replace(' ', '-');

    /// <summary>Those who play or measure also read of programs and settings of the system.</summary>
    private static bool IsOurs(string document, string name) => !document.EndsWith("README.md") || name.StartsWith("HUBBUB_");

    /// <summary>Also true of what is no type of ours.</summary>
    private static bool Has(string type, string member) =>
        !Declarations.Contains(type)
        || Declarations[type].Any(path => Name().Matches(path + Sources[path]).Any(name => name.Value == member));

    /// <summary>
    /// This is matched against full paths, so the checkout itself must not lie below a bin or obj
    /// folder.
    /// </summary>
    [GeneratedRegex(@"[/\\](bin|obj)[/\\]")]
    private static partial Regex IsMade();

    /// <summary>
    /// Web links are skipped. "(ARCHITECTURE.md#tests)" gives the file "ARCHITECTURE.md" and the
    /// heading "tests"; either may be empty.
    /// </summary>
    [GeneratedRegex(@"\]\((?!http)(?<file>[^)#]*)#?(?<heading>[^)]*)\)")]
    private static partial Regex Link();

    [GeneratedRegex("^#+ (?<words>.+)$", RegexOptions.Multiline)]
    private static partial Regex Heading();

    /// <summary>
    /// A span ends on its own line, so the fences of a code block don't match.
    /// </summary>
    [GeneratedRegex("`[^`\n]+`")]
    private static partial Regex Code();

    /// <summary>
    /// Singleline lets the text run over line breaks, and the lazy match ends it at the first
    /// closing fence.
    /// </summary>
    [GeneratedRegex("^```(?<language>xml|csharp)\n(?<text>.+?)\n```$", RegexOptions.Multiline | RegexOptions.Singleline)]
    private static partial Regex Sample();

    /// <summary>
    /// Names have at least two characters, so a lone letter such as T is not checked.
    /// </summary>
    [GeneratedRegex(@"\b[A-Za-z_]\w+")]
    private static partial Regex Name();

    [GeneratedRegex(@"\b(class|struct|record|interface|enum) (?<name>\w+)")]
    private static partial Regex Declaration();

    /// <summary>
    /// Both parts need a capital, and nothing may lead up to the first, so only the first pair of a
    /// longer chain is taken.
    /// </summary>
    [GeneratedRegex(@"(?<![\w/.])(?<type>[A-Z]\w+)\.(?<name>[A-Z]\w+)")]
    private static partial Regex Member();

    /// <summary>With a folder, or with the ending of a file. Builds and players' folders lie elsewhere.</summary>
    [GeneratedRegex(@"(?<![\w/.~-])(\.\./)?(?!artifacts/|Support/)(?<path>\.?\w[\w-]*(/[\w.-]+)+|\w[\w.-]*\.(cs|xml|txt|glsl|targets)\b)")]
    private static partial Regex FilePath();

    /// <summary>The reader puts something else there.</summary>
    [GeneratedRegex("CLASS|KEY|MESSAGE|MODE|NAME|NUMBER|SCENE|Sample")]
    private static partial Regex IsPlaceholder();
}
