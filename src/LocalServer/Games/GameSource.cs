/*
 * Loads the game folders embedded in the program and turns them into what clients receive. ReadAll
 * builds one object for each folder with a Game.xml, and the constructor reads project, drops,
 * start and map once. Scripts and Pack do their work again at each call: the first gives the
 * scripts for players who join, the second the download with the project record and its pictures.
 * Words in a language come from GameText, which reads the same XML.
 */
using System.IO.Compression;
using System.Numerics;
using System.Text;
using System.Xml.Linq;
using network;

namespace Hubbub.LocalServer.Games;

/// <summary>What somebody has made: the folder of a game, with its project, its scripts and perhaps a map.</summary>
internal sealed class GameSource
{
    private const string Folder = "Games/";

    /// <summary>
    /// The folder's name, used only for paths; the ID comes from the project's attribute.
    /// </summary>
    private readonly string _name;
    private readonly XElement _project;

    private GameSource(string name)
    {
        // Comes first, because PathOf needs it for the reads below.
        _name = name;
        _project = Embedded.ReadXml(PathOf("Game.xml"));
        Drops = [.. _project.Elements("Drop").Select(drop => ((int)drop.Attribute("item")!, PositionOf(drop)))];
        Start = _project.Element("Start") is { } start ? PositionOf(start) : default;
        if (Embedded.Has(PathOf("Map.txt")))
            MapData = Zlib.Compress(networkSerializer.Encode(Ground.ReadBlocks(Embedded.ReadText(PathOf("Map.txt")))));
    }

    public string ID => (string)_project.Attribute("id")!;
    public string Creator => (string)_project.Attribute("creator")!;

    /// <summary>One of the clients' own pictures, by its name.</summary>
    public string Picture => (string)_project.Attribute("picture")!;

    /// <summary>The packed blocks; none for a game without a world.</summary>
    public byte[]? MapData { get; }

    public Vector3 Start { get; }

    /// <summary>Rows of the item table, and where they lie.</summary>
    public IReadOnlyList<(int Item, Vector3 Position)> Drops { get; }

    /// <summary>
    /// The folder is the middle part of the name: Games/Pairs/Game.xml gives Pairs.
    /// </summary>
    public static IReadOnlyList<GameSource> ReadAll() =>
        [
            .. Embedded
                .Names.Where(name =>
                    name.StartsWith(Folder, StringComparison.Ordinal) && name.EndsWith("/Game.xml", StringComparison.Ordinal)
                )
                .Select(name => new GameSource(name.Split('/')[1])),
        ];

    public GameText In(string language) => new(_project, language);

    /// <summary>The scripts as they travel.</summary>
    public IEnumerable<TScript> Scripts(byte key) =>
        _project
            .Elements("Script")
            .Select(script => (string)script.Attribute("file")!)
            .Select(file => new TScript
            {
                name = file,
                data = Zlib.Compress(ProjectScrambler.Scramble(Encoding.UTF8.GetBytes(Embedded.ReadText(PathOf(file))), key)),
            });

    /// <summary>The project's folder as an archive.</summary>
    public byte[] Pack(string language, byte key)
    {
        using var packed = new MemoryStream();
        // The archive must be closed before ToArray, since closing it writes the zip's directory.
        using (var zip = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
        {
            var project = In(language).ToProject();
            // Compressed, then scrambled; Scripts does it the other way round. The entry is closed
            // before the next is created, as a new archive allows one open entry at a time.
            using (var root = zip.CreateEntry("Game.zimo").Open())
                root.Write(ProjectScrambler.Scramble(Zlib.Compress(networkSerializer.Encode(project)), key));
            foreach (var resource in project.resources)
            {
                using var source = Embedded.Open(PathOf(resource.name));
                using var file = zip.CreateEntry($"{resource.folder}/{resource.name}").Open();
                source.CopyTo(file);
            }
        }
        return packed.ToArray();
    }

    private string PathOf(string file) => $"{Folder}{_name}/{file}";

    private static Vector3 PositionOf(XElement element)
    {
        // Three numbers in the order x, y, z; fewer throw, further ones are ignored.
        var at = ((string)element.Attribute("at")!).Split(' ').Select(float.Parse).ToArray();
        return new Vector3(at[0], at[1], at[2]);
    }
}
