/*
 * Describes one map object row: the base class gets the row and its ID first, then the constructor
 * takes both assets from child elements, while width and height start at 100.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Data;

/// <summary>A thing that stands on maps.</summary>
public sealed class ResourceMapObject : ResourceBase
{
    public ResourceMapObject(TXMLElement e)
        : base(e.GetAttributeInt("ID"), e)
    {
        prefab = e.GetChildAsset<Template>("Prefab");
        sprite = e.GetChildAsset<Sprite>("Sprite");
    }

    public LazyLoad<Template> prefab { get; init; } = LazyLoad<Template>.None;
    public LazyLoad<Sprite> sprite { get; init; } = LazyLoad<Sprite>.None;
    public float width { get; init; } = 100;
    public float height { get; init; } = 100;
}
