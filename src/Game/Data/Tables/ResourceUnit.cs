/*
 * Describes one kind of unit: its templates and sprites, size, movement, use by players, shots,
 * camera and sounds. A unit comes either from an XML row or from the constructor without
 * arguments, which leaves the declared defaults in place. Both constructors set canvasHeight
 * themselves, since its default depends on height. Sounds are kept as names that refer to the
 * Sounds table, and Get finds a unit by its ID.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Data;

/// <summary>A kind of unit: what it looks like, how it moves and how it sounds.</summary>
public sealed class ResourceUnit : ResourceBase
{
    public enum Type
    {
        HUMAN,
        WOLF,
        FACILITY,
    }

    public static class AniType
    {
        public const string PLAYER = "PLAYER";
        public const string OBJECT = "OBJECT";
    }

    /// <summary>A kind that no table has.</summary>
    public ResourceUnit() => canvasHeight = height;

    /// <summary>
    /// Runs after the property defaults and the base constructor, so its assignments are the last
    /// word on the properties it names.
    /// </summary>
    public ResourceUnit(TXMLElement e)
        : base(e.GetAttributeInt("ID"), e)
    {
        prefab = e.GetChildAsset<Template>("Prefab");
        deadPrefab = e.GetChildAsset<Template>("DeadPrefab");
        sprite = new LazyLoad<Sprite>(ReadText(e, "Sprite"));
        miniMapSprite = new LazyLoad<Sprite>(ReadText(e, "MiniMapSprite"));
        // Falls back in steps: CanvasHeight, then the row's Height, then the height property. A
        // row with Height 2 and no CanvasHeight gets 2; one with CanvasHeight 3 as well gets 3.
        canvasHeight = e.GetChildFloat("CanvasHeight", e.GetChildFloat("Height", height));
        // The element name is singular, while the property it fills is plural; DamageSound below
        // works the same way.
        idleSounds = e.GetChildList("IdleSound");
        damageSounds = e.GetChildList("DamageSound");
    }

    /// <summary>
    /// Can return null, so callers have to check before using the unit.
    /// </summary>
    public static ResourceUnit? Get(int id) => ResourceManager.Get().GetUnitByID(id);

    public override string GetCategory() => "Unit";

    public LazyLoad<Template> prefab { get; init; } = LazyLoad<Template>.None;
    public LazyLoad<Template> deadPrefab { get; init; } = LazyLoad<Template>.None;
    public LazyLoad<Sprite> sprite { get; init; } = LazyLoad<Sprite>.None;
    public LazyLoad<Sprite> miniMapSprite { get; init; } = LazyLoad<Sprite>.None;

    /// <summary>Red, green and blue from 0 to 1.</summary>
    public Vector3? miniMapColor { get; init; }

    // Size in blocks
    public float scaleX { get; init; } = 1;
    public float scaleY { get; init; } = 1;
    public float width { get; init; } = 1;
    /// <summary>
    /// Also the fallback for canvasHeight, so a new default here moves the name too. An object
    /// initializer runs after the constructor: new ResourceUnit { height = 2 } still has a
    /// canvasHeight of 1.3 unless that is set as well.
    /// </summary>
    public float height { get; init; } = 1.3f;

    /// <summary>Where its name floats: at its height unless the row says otherwise.</summary>
    public float canvasHeight { get; init; }

    public float hpScale { get; init; } = 1;
    /// <summary>
    /// The hit size starts at 100 by 200, while width and height start at 1 and 1.3, so don't
    /// assume that the two pairs share a unit.
    /// </summary>
    public float hitWidth { get; init; } = 100;
    public float hitHeight { get; init; } = 200;

    // Movement
    public float speed { get; init; } = 800;
    public float climbSpeed { get; init; } = 3;
    public float jumpBaseHeight { get; init; } = 1.6f;
    public float jumpExtraHeight { get; init; } = 1.6f;
    public bool isPlatform { get; init; }

    // Being used by players
    public bool activatable { get; init; }
    public string activateCaption { get; init; } = "";
    /// <summary>
    /// Starts at -1, which no real duration can be, so a time that was never given can be told from
    /// 0.
    /// </summary>
    public float activateTime { get; init; } = -1;
    public float activateTimeAdded { get; init; }

    // Shots and blows: where they start, and how much longer they work on it than on others
    public Vector3 shotOffset { get; init; } = new(0, 1.5f, 0);
    public float gunOffsetX { get; init; }
    public float gunOffsetY { get; init; }
    public float addSturnTimer { get; init; }
    public float addSturnSpeedRatio { get; init; }
    public float addDejumpTimer { get; init; }
    public float addDejumpRatio { get; init; }
    public float addKnockbackTimer { get; init; }
    public float addKnockbackRatio { get; init; }

    // The camera that follows it
    public Vector3 cameraOffset { get; init; } = new(0, 1, 0);
    public float cameraDistance { get; init; } = 4;

    // Names of sounds
    [RefersTo("Sounds")]
    public string jumpSound { get; init; } = "";

    [RefersTo("Sounds")]
    public string landSound { get; init; } = "";

    [RefersTo("Sounds")]
    public string deadSound { get; init; } = "";

    [RefersTo("Sounds")]
    public string loopSound { get; init; } = "";

    [RefersTo("Sounds")]
    public string touchSound { get; init; } = "";

    [RefersTo("Sounds")]
    public string cheerSound { get; init; } = "";

    [RefersTo("Sounds")]
    public string defeatSound { get; init; } = "";

    [RefersTo("Sounds")]
    public IReadOnlyList<string> idleSounds { get; init; } = [];
    public float idleSoundTime { get; init; } = 10;

    [RefersTo("Sounds")]
    public IReadOnlyList<string> damageSounds { get; init; } = [];
}
