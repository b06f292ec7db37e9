using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>
/// The root of a map. What the map keeps for later, like cut scenes, the sections of a stage and what only its end shows, is hidden until
/// somebody asks for it.
/// </summary>
public sealed class MapRoot : Component
{
    /// <summary>Whatever has this tag is for those who build the map.</summary>
    private const string Tools = "@Tools";

    /// <summary>Nobody stumbles over a pigeon.</summary>
    private const float LargestTrifle = 0.75f;

    /// <summary>The camera looks through a house, but not through a whole row.</summary>
    private const float WidestThing = 12;

    /// <summary>The middle and the size of the map's box, which the mini-map's pictures cover.</summary>
    public Vector3 mapOffset,
        mapSize;

    /// <summary>Opened without a game around it, it leads to the sign-in.</summary>
    public bool returnToLogin = true;

    /// <summary>Where one can walk, as a mesh; it stays hidden unless it is the floor itself.</summary>
    public MeshRenderer? navMesh;

    public bool isFloorNav;
    public List<MeshRenderer?> pve_NavMesh = [];

    // Cameras for the two ways in which a match ends; without them the view stays with the player's unit
    public Camera? escapeCamera;
    public Camera? defeatCamera;

    public List<GameObject> cutsceneObjects = [];
    public List<GameObject> blockObjects = [];

    /// <summary>Zombies for the end, who only wait for it.</summary>
    public List<Engine.Animation.Animator> endingZombies = [];

    public List<GameObject> hideAtEnd = [];
    public List<GameObject> showAtEnd = [];

    /// <summary>Where the best stand when the result shows.</summary>
    public Podium? podium;

    /// <summary>The map from above, for <see cref="MiniMap"/>. One with several floors has a picture for each.</summary>
    public List<Template> minimapTextures = [];

    /// <summary>How high each of those floors begins, from the lowest up.</summary>
    public List<float> minmapHeights = [];

    /// <summary>Its light and fog. Maps without their own have those of a clear noon.</summary>
    public Atmosphere? air;

    /// <summary>
    /// How many degrees the camera looks down at first, where something tall and far has to be seen. At 0 it looks as everywhere.
    /// </summary>
    public float startPitch;

    /// <summary>Up on its mini-map is where z rises.</summary>
    public bool isMinimapTurned;

    /// <summary>How many degrees the camera looks down at least, where the way leads over gaps. Below 0 it may look up.</summary>
    public float minPitch = -12;

    /// <summary>How much higher and farther back the camera stays than units have it.</summary>
    public float cameraRise,
        cameraRetreat;

    /// <summary>Its models are in the way of players who walk here.</summary>
    public bool solid = true;

    /// <summary>None in a scene that has none.</summary>
    public static MapRoot? Of(Scene scene)
    {
        foreach (var root in scene.Roots)
            if (root.GetComponent<MapRoot>() is { } map)
                return map;
        return null;
    }

    /// <summary>The picture of the floor at that height; none below the lowest one.</summary>
    public Template? MiniMapAt(float height)
    {
        var floor = minmapHeights.Count - 1;
        while (floor >= 0 && height < minmapHeights[floor])
            floor--;
        return minimapTextures.ElementAtOrDefault(floor);
    }

    public void BeginEnding()
    {
        foreach (var each in hideAtEnd)
            each.OrNull()?.SetActive(false);
        foreach (var each in showAtEnd)
            each.OrNull()?.SetActive(true);
    }

    protected override void OnCreate()
    {
        foreach (var part in GameObject.GetComponentsInChildren<Transform>(includeInactive: true))
            if (part.GameObject is { IsAlive: true, Tag: Tools } tool)
                tool.Destroy();
        foreach (var child in Transform.Children)
            child.GameObject.GetComponent<Camera>()?.SetActive(false);
        HideNavigation();
        escapeCamera?.SetActive(false);
        defeatCamera?.SetActive(false);
        podium?.SetActive(false);
        foreach (var hidden in cutsceneObjects.Concat(blockObjects).Concat(showAtEnd))
            hidden?.SetActive(false);
        if (solid)
            MakeSolid();
    }

    protected override void OnStart()
    {
        if (returnToLogin && !GameManager.Get().scene.IsAlive())
            Host.Current.Scenes.Load(Scenes.Login);
    }

    private void HideNavigation()
    {
        if (!isFloorNav)
            navMesh?.SetActive(false);
        foreach (var stage in pve_NavMesh)
            stage?.SetActive(false);
    }

    private void MakeSolid()
    {
        var tag = Room.Get()?.isPVEMode == true ? GameTags.Wall : GameTags.Scene;
        foreach (var model in GameObject.GetComponentsInChildren<BlockModel>(includeInactive: true))
        {
            if (model.GetComponent<MeshCollider>() != null)
                continue;
            if (model.GetComponentInParent<Podium>() != null || model.GetComponentInParent<CloudManager>() != null)
                continue;
            if (model.GameObject.Tag == "")
                model.GameObject.Tag = tag;
            if (model.GetComponent<IHitMark>() == null) // blows pass through what is thin, so a key or a lever keeps its layer
            {
                var size = model.Bounds.Size * model.Transform.LossyScale;
                if (Math.Max(size.X, Math.Max(size.Y, size.Z)) < LargestTrifle)
                    continue;
                if (model.GameObject.Layer == Layers.Default && Math.Max(size.X, size.Z) < WidestThing)
                    model.GameObject.Layer = GameLayers.Thin;
            }
            model.GameObject.AddComponent<MeshCollider>();
        }
    }
}
