using Hubbub.Engine.Rendering;

namespace Hubbub.Game.PlayerGames;

/// <summary>The files that a project brings along: pictures and sounds. Each is read when it is first asked for.</summary>
public sealed partial class GameResources
{
    /// <summary>Of all pictures together: small files can hold huge plain ones.</summary>
    private const long MaxPixels = 128 << 20;

    private readonly string _folder;
    private readonly List<GameFile> _files;
    private readonly Dictionary<string, GameFile> _filesDict = [];
    private long _pixels;

    public GameResources(ZimoProject project)
    {
        _folder = project.path;
        _files = project.data.resources.ConvertAll(resource => new GameFile(resource, this));
        foreach (var file in _files)
            _filesDict[file.id] = file;
    }

    public GameFile? GetFile(string id) => id == "" ? null : _filesDict.GetValueOrDefault(id);

    /// <param name="name">In any letter case, unlike the folder.</param>
    public GameFile? GetFileByName(string folder, string name) =>
        _files.Find(file => file.folder == folder && file.name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Finds "Folder/Name", as scripts and pages write it.</summary>
    public GameFile? GetFileByFullName(string fullName) =>
        fullName.IndexOf('/') is >= 0 and var slash ? GetFileByName(fullName[..slash], fullName[(slash + 1)..]) : null;

    public Sprite? GetSprite(string id) => GetFile(id)?.sprite;

    public void Destroy()
    {
        foreach (var file in _files)
            file.Destroy();
    }

    /// <summary>The frames of an animation, cut from a file's picture.</summary>
    public sealed class GameFileAction(GameFile file, TGameSpriteAction data)
    {
        /// <summary>Milliseconds from one frame to the next.</summary>
        public int delay => data.delay;

        public bool loop => data.loop;

        /// <summary>None while the file has no picture.</summary>
        public IReadOnlyList<Sprite>? sprites
        {
            get =>
                field ??=
                    file.texture == null
                        ? null
                        : data.nodes.ConvertAll(cell => file.CreateSprite(cell.x, cell.y, cell.width, cell.height)!);
            set;
        }

        /// <summary>The largest width and the largest height of the frames.</summary>
        public Vector2 size { get; } =
            new(
                data.nodes.Select(cell => cell.width).DefaultIfEmpty().Max(),
                data.nodes.Select(cell => cell.height).DefaultIfEmpty().Max()
            );
    }
}
