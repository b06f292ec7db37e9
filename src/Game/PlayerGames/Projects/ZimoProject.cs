namespace Hubbub.Game.PlayerGames;

/// <summary>A game that players made: its record, its files and what is in it. Records are named by their places in the lists.</summary>
public class ZimoProject : EventListener
{
    private const string RootFile = "Game.zimo";

    public ZimoProject()
    {
        WorldClient.Get().AddListener(this);
        GameManager.Get().AddListener(this);
    }

    /// <summary>The folder of the project; empty until it is loaded.</summary>
    public string path { get; private set; } = "";

    /// <summary>There after a successful <see cref="Load"/>.</summary>
    public TGameProject data { get; private set; } = null!;

    public GameResources? resources { get; private set; }
    public GameResources.GameFile? windowSkin { get; private set; }
    public GameResources.GameFile? buttonSkin { get; private set; }

    public string id => data.id;
    public string name => data.name;
    public string creator => data.creator;

    // What the server calls the game that was joined last
    public string latestName { get; set; } = "";
    public string latestDesc { get; set; } = "";

    /// <summary>The one that is being played.</summary>
    public static ZimoProject? Get() => GameManager.Get().myGame;

    /// <summary>Reads a project's folder. False, and everything stays as it was, when it cannot be read.</summary>
    public bool Load(string path)
    {
        TGameProject loaded;
        try
        {
            loaded = ZimoProjectLoader.Load(Utility.Decompress(ZimoFile.ReadAllBytes(Path.Combine(path, RootFile))));
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Warning($"The project in {path} cannot be loaded: {exception.Message}");
            return false;
        }
        resources?.Destroy();
        this.path = Path.GetFullPath(path);
        data = loaded;
        resources = new GameResources(this);
        windowSkin = resources.GetFile(data.windowSkinID);
        buttonSkin = resources.GetFile(data.buttonSkinID);
        return true;
    }

    /// <summary>Looks at all maps, or at those of a list, with all that lie below them.</summary>
    public TGameMapStub? GetMap(int id, List<TGameMapStub>? list = null)
    {
        foreach (var stub in list ?? data.maps)
            if ((stub.id == id ? stub : GetMap(id, stub.children)) is { } found)
                return found;
        return null;
    }

    public TGameItem? GetItem(int id) => data.items.GetSafe(id);

    public TGameCharacter? GetCharacter(int id) => data.characters.GetSafe(id);

    public TGameJob? GetJob(int id) => data.jobs.GetSafe(id);

    public TGameSkill? GetSkill(int id) => data.skills.GetSafe(id);

    public TGameAnimation? GetAnimation(int id) => data.animations.GetSafe(id);

    public virtual void HandleEvent(GameEvent e) { }

    public virtual void Destroy()
    {
        GameManager.Get().RemoveListener(this);
        WorldClient.Get().RemoveListener(this);
        resources?.Destroy();
    }
}
