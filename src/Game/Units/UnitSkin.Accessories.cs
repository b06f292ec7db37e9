using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

// What it has on, from the items of its clothes.
public partial class UnitSkin
{
    private readonly Dictionary<ResourceItem.Type, Accessory> _accessories = [];

    /// <summary>
    /// Puts on all that is visible of the clothes, and takes off what they lack. The unit and the costume may say that a hat, a face, a back
    /// or a trail does not show; pins always do. Zombies have put their weapons down.
    /// </summary>
    public void Wear(TUnitClothes? clothes, params ReadOnlySpan<ResourceBase?> rows)
    {
        SetAccessory(ResourceItem.Type.HAT, IsHidden(Tag.HIDE_HAT, rows) ? null : clothes?.hatSkin ?? clothes?.hat);
        SetAccessory(ResourceItem.Type.FACE, IsHidden(Tag.HIDE_FACE, rows) ? null : clothes?.faceSkin ?? clothes?.face);
        SetAccessory(ResourceItem.Type.BACK, IsHidden(Tag.HIDE_BACK, rows) ? null : clothes?.backSkin ?? clothes?.back);
        SetAccessory(ResourceItem.Type.TRAIL, IsHidden(Tag.HIDE_TRAIL, rows) ? null : clothes?.trail);
        SetAccessory(ResourceItem.Type.BADGE_HAT, clothes?.badgeHat);
        SetAccessory(ResourceItem.Type.BADGE_BACK, clothes?.badgeBack);
        SetAccessory(ResourceItem.Type.WEAPON, IsHidden(Tag.ZOMBIE, rows) ? null : clothes?.weapon);
    }

    /// <summary>Puts an item in its slot, in place of what was there; none takes that off. The same one in the same colours stays.</summary>
    public void SetAccessory(ResourceItem.Type slot, TItem? titem)
    {
        var look = titem == null ? default : new Look(titem.dataID, titem.color1, titem.color2, titem.color3);
        if (_accessories.TryGetValue(slot, out var worn) && worn.Look == look)
            return;
        if (PlaceOf(slot) is not { } name || GameObject.Find(name) is not { } place)
            return;

        worn.Model.OrNull()?.DestroyNow();
        var own = place.Transform.Children is [var first, ..] ? first : null;
        var model = titem?.GetData() is { } row ? Create(row, titem, place.Transform) : null;
        _accessories[slot] = new Accessory(look, model);

        // What belongs to the costume itself shows only while nothing else does, and says how things sit there: askew on some.
        if (own == null)
            return;
        own.GameObject.SetActive(model == null);
        model?.Transform.LocalRotation = own.LocalRotation;
    }

    public bool HasAccessory(ResourceItem.Type slot) => _accessories.TryGetValue(slot, out var worn) && worn.Model.IsAlive();

    private static bool IsHidden(Tag tag, ReadOnlySpan<ResourceBase?> rows)
    {
        foreach (var row in rows)
            if (row?.ContainsTag(tag) == true)
                return true;
        return false;
    }

    private static string? PlaceOf(ResourceItem.Type slot) =>
        slot switch
        {
            ResourceItem.Type.HAT => "hat",
            ResourceItem.Type.FACE => "glasses",
            ResourceItem.Type.BACK => "back",
            ResourceItem.Type.TRAIL => "trail",
            ResourceItem.Type.BADGE_HAT => "hatPin",
            ResourceItem.Type.BADGE_BACK => "backPin",
            ResourceItem.Type.WEAPON => "handRight",
            _ => null,
        };

    private GameObject? Create(ResourceItem row, TItem titem, Transform place)
    {
        var template = row.equipPrefab.Get() ?? row.prefab.Get();
        if (template == null)
            return null;
        var model = template.Create(place);
        model.SetLayerRecursively(GameObject.Layer);
        if (row.ContainsTag(Tag.COLORLIZE) && model.GetComponent<BlockFigure>() is { } dyed)
        {
            dyed.Dye1 = DyeOf(titem.color1, row.dyeColors1) ?? dyed.Dye1;
            dyed.Dye2 = DyeOf(titem.color2, row.dyeColors2) ?? dyed.Dye2;
            dyed.Dye3 = DyeOf(titem.color3, row.dyeColors3) ?? dyed.Dye3;
        }
        return model;
    }

    /// <summary>An item that was never dyed has the first of its colours, or those of its model.</summary>
    private static Color? DyeOf(uint dye, IReadOnlyList<Color> colors) =>
        dye != 0 ? Utility.ColorFrom(dye)
        : colors.Count > 0 ? colors[0]
        : null;

    private readonly record struct Look(int DataID, uint Color1, uint Color2, uint Color3);

    private readonly record struct Accessory(Look Look, GameObject? Model);
}
