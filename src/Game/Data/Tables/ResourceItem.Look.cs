/*
 * Holds the scenes, pictures and colours of an item. The constructor that takes an element sets
 * the scenes, pictures, drop scale and colours after the base has filled the plain values, so the
 * initial values here matter mostly for an item made without a row. RewardNames and
 * ResourceItemExtensions take an item's picture from sprite, the latter with a dye colour where
 * the item's tags allow it.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Data;

// How an item looks in the world, in the bag and in the shop.
public sealed partial class ResourceItem
{
    public LazyLoad<Template> prefab { get; init; } = LazyLoad<Template>.None;

    /// <summary>The better of two scenes that a capsule plays.</summary>
    public LazyLoad<Template> prefab_other { get; init; } = LazyLoad<Template>.None;

    public LazyLoad<Template> equipPrefab { get; init; } = LazyLoad<Template>.None;
    public LazyLoad<Template> fpsPrefab { get; init; } = LazyLoad<Template>.None;
    public LazyLoad<Template> dropPrefab { get; init; } = LazyLoad<Template>.None;
    /// <summary>
    /// The constructor repeats 0.25 as its fallback for each axis; change both together, or items
    /// with and without a row will differ.
    /// </summary>
    public Vector3 dropScale { get; init; } = new(0.25f);

    public LazyLoad<Template> emotionEffectprefab { get; init; } = LazyLoad<Template>.None;
    public int emotionEffectPosType { get; init; }
    public float emotionEffectNextEffectTime { get; init; }

    public LazyLoad<Sprite> sprite { get; init; } = LazyLoad<Sprite>.None;
    public LazyLoad<Sprite> spriteBack { get; init; } = LazyLoad<Sprite>.None;
    public LazyLoad<Sprite> spriteCard { get; init; } = LazyLoad<Sprite>.None;
    public LazyLoad<Sprite> spriteCardFull { get; init; } = LazyLoad<Sprite>.None;
    public LazyLoad<Sprite> spriteBanner { get; init; } = LazyLoad<Sprite>.None;
    public LazyLoad<Sprite> spriteMask { get; init; } = LazyLoad<Sprite>.None;

    /// <summary>
    /// Unlike sprite, the nametag and balloon pictures do not fall back to the item's usual
    /// picture.
    /// </summary>
    public LazyLoad<Sprite> nametagSprite { get; init; } = LazyLoad<Sprite>.None;
    public LazyLoad<Sprite> nametagCenterSprite { get; init; } = LazyLoad<Sprite>.None;

    /// <summary>Top, right, bottom, left.</summary>
    public Vector4 nametagPadding { get; init; } = new(0, 20, 0, 20);

    public LazyLoad<Sprite> chatBalloonSprite { get; init; } = LazyLoad<Sprite>.None;
    public LazyLoad<Sprite> chatBalloonTailSprite { get; init; } = LazyLoad<Sprite>.None;

    /// <summary>Packed: 0xAARRGGBB.</summary>
    public uint color { get; init; } = 0xFFFFFFFF;

    /// <summary>
    /// One entry for each DyeColor1 child, in the order ReadChildren gives them; the other two
    /// lists are read likewise from their own keys.
    /// </summary>
    public IReadOnlyList<Color> dyeColors1 { get; init; } = [];

    public IReadOnlyList<Color> dyeColors2 { get; init; } = [];

    public IReadOnlyList<Color> dyeColors3 { get; init; } = [];
}
