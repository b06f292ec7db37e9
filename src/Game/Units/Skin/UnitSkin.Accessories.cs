using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

// What it has on, from the items of its clothes.
public partial class UnitSkin
{
    /// <summary>Where a hat sits on most heads. High hair lifts it.</summary>
    private const float UsualHatSeat = 0.91f;

    /// <summary>Names and pictures leave so much room anyway.</summary>
    private const float LowHat = 0.3f;

    /// <summary>What a preview shows in each slot, so that dressing it again builds only what changed.</summary>
    private readonly Dictionary<ResourceItem.Type, Look> _looks = [];

    public HatTarget? hatTarget => field ??= GetComponentInChildren<HatTarget>(includeInactive: true);
    public FaceTarget? faceTarget => field ??= GetComponentInChildren<FaceTarget>(includeInactive: true);
    public BackTarget? backTarget => field ??= GetComponentInChildren<BackTarget>(includeInactive: true);
    public TrailTarget? trailTarget => field ??= GetComponentInChildren<TrailTarget>(includeInactive: true);

    /// <summary>How much more room it needs above its head than with a low hat.</summary>
    public float RoomForHat => Math.Max(0, HatHeight - LowHat);

    /// <summary>How far its hat rises above its head, the costume's own or another one.</summary>
    public float HatHeight
    {
        get
        {
            if (hatTarget is not { } head)
                return 0;
            var hat = head.placeholder is { ActiveSelf: true } own ? own : head.GameObject;
            var top = head.Transform.Position.Y - (head.Transform.LocalPosition.Y - UsualHatSeat) * head.Transform.LossyScale.Y;
            var height = 0f;
            foreach (var model in hat?.GetComponentsInChildren<BlockModel>(includeInactive: true) ?? [])
                height = Math.Max(height, model.Transform.Position.Y + model.Bounds.Max.Y * model.Transform.LossyScale.Y - top);
            return height;
        }
    }

    /// <summary>The attach point for items of that type.</summary>
    public AccessoryTarget? TargetOf(ResourceItem.Type type) =>
        type switch
        {
            ResourceItem.Type.HAT or ResourceItem.Type.BADGE_HAT => hatTarget,
            ResourceItem.Type.FACE => faceTarget,
            ResourceItem.Type.BACK or ResourceItem.Type.BADGE_BACK => backTarget,
            ResourceItem.Type.TRAIL => trailTarget,
            _ => null,
        };

    /// <summary>Puts an item on an attach point, in place of the one of its type; none takes that off.</summary>
    public void SetAccessory(AccessoryTarget? target, ResourceItem.Type type, TItem? titem)
    {
        if (target == null)
            return;
        _looks[type] = Look.Of(titem);
        var prefix = PrefixOf(type);
        for (var i = target.Transform.Children.Count - 1; i >= 0; i--)
            if (prefix != "" && target.Transform.Children[i].Name.StartsWith(prefix, StringComparison.Ordinal))
                target.Transform.Children[i].GameObject.DestroyNow();

        if (titem?.GetData() is { } row && row.prefab.Get()?.Create(target.Transform) is { } model)
        {
            model.Name = prefix + model.Name;
            model.SetLayerRecursively(GameObject.Layer);
            Seat(model.Transform, target, type);
            if (row.ContainsTag(Tag.COLORLIZE))
                Dye(model, row, titem);
            BlendIn(model);
            if (target == trailTarget)
            {
                trailTarget.hideInAir = row.ContainsTag(Tag.HIDE_IN_AIR);
                trailTarget.SetEmission(enabled: true, force: false); // the last one may have been off in the air
            }
        }
        target.Refresh();
    }

    public bool HasAccessory(AccessoryTarget? target) => target?.Transform.Children.Count > 0;

    /// <summary>
    /// Dresses a preview in all that is visible of the clothes, skins first. The unit and the costume may say that a hat, a face, a back or
    /// a trail does not show; badges always do.
    /// </summary>
    public void Wear(TUnitClothes? clothes, params ReadOnlySpan<ResourceBase?> rows)
    {
        PutOn(ResourceItem.Type.HAT, IsHidden(Tag.HIDE_HAT, rows) ? null : clothes?.hatSkin ?? clothes?.hat);
        PutOn(ResourceItem.Type.FACE, IsHidden(Tag.HIDE_FACE, rows) ? null : clothes?.faceSkin ?? clothes?.face);
        PutOn(ResourceItem.Type.BACK, IsHidden(Tag.HIDE_BACK, rows) ? null : clothes?.backSkin ?? clothes?.back);
        PutOn(ResourceItem.Type.TRAIL, IsHidden(Tag.HIDE_TRAIL, rows) ? null : clothes?.trail);
        PutOn(ResourceItem.Type.BADGE_HAT, clothes?.badgeHat);
        PutOn(ResourceItem.Type.BADGE_BACK, clothes?.badgeBack);
        PutOn(ResourceItem.Type.WEAPON, IsHidden(Tag.ZOMBIE, rows) ? null : clothes?.weapon);
    }

    /// <summary>Shows an item on a preview where its type belongs. The same one in the same colours stays.</summary>
    public void PutOn(ResourceItem.Type type, TItem? titem)
    {
        if (_looks.GetValueOrDefault(type) == Look.Of(titem))
            return;
        if (type == ResourceItem.Type.WEAPON)
            Hold(titem);
        else
            SetAccessory(TargetOf(type), type, titem);
    }

    /// <summary>Shows what a preview wears in that slot in another first colour, until that item is put on anew.</summary>
    public void TintAccessory(ResourceItem.Type type, Color color)
    {
        if (!ResourceItem.IsAccessory(type, includeTrail: true) || TargetOf(type) is not { } target)
            return;
        foreach (var figure in target.GameObject.GetComponentsInChildren<BlockFigure>(includeInactive: true))
            figure.Dye1 = color;
    }

    /// <summary>Puts a weapon without an owner into the hand of a preview.</summary>
    internal void Hold(TItem? weapon)
    {
        _looks[ResourceItem.Type.WEAPON] = Look.Of(weapon);
        foreach (var sticker in GameObject.GetComponentsInChildren<ItemSticker>(includeInactive: true))
            if (sticker.equipType == EquipType.Weapon1)
                sticker.Equip(new UnitWeapon(null, weapon));
    }

    private static bool IsHidden(Tag tag, ReadOnlySpan<ResourceBase?> rows)
    {
        foreach (var row in rows)
            if (row?.ContainsTag(tag) == true)
                return true;
        return false;
    }

    /// <summary>A hat and its badge share an attach point: the start of a model's name says which it is.</summary>
    private static string PrefixOf(ResourceItem.Type type) =>
        type switch
        {
            ResourceItem.Type.BADGE_HAT => HatTarget.Badge,
            ResourceItem.Type.BADGE_BACK => "BB_",
            ResourceItem.Type.HAT => "H_",
            ResourceItem.Type.FACE => "F_",
            ResourceItem.Type.BACK => "B_",
            ResourceItem.Type.TRAIL => "T_",
            _ => "",
        };

    /// <summary>Badges have a seat of their own. Anything else sits as the costume's own thing does: askew on some.</summary>
    private static void Seat(Transform model, AccessoryTarget target, ResourceItem.Type type)
    {
        if (type is ResourceItem.Type.BADGE_HAT or ResourceItem.Type.BADGE_BACK && target.badgeSeat is { } seat)
        {
            model.Position = seat.Position;
            model.Rotation = seat.Rotation;
            model.LocalScale = seat.LocalScale;
        }
        else if (target.placeholder?.Transform.Children is [var own, ..])
            model.LocalRotation = own.LocalRotation;
    }

    private static void Dye(GameObject model, ResourceItem row, TItem titem)
    {
        foreach (var figure in model.GetComponentsInChildren<BlockFigure>(includeInactive: true))
        {
            figure.Dye1 = DyeOf(titem.color1, row.dyeColors1);
            figure.Dye2 = DyeOf(titem.color2, row.dyeColors2);
            figure.Dye3 = DyeOf(titem.color3, row.dyeColors3);
        }
    }

    /// <summary>An item that was never dyed has the first of its row's colours.</summary>
    private static Color DyeOf(uint dye, IReadOnlyList<Color> colors) =>
        dye != 0 ? Utility.ColorFrom(dye) : colors.FirstOrDefault(Color.White);

    private readonly record struct Look(int DataID, uint Color1, uint Color2, uint Color3)
    {
        public static Look Of(TItem? titem) => titem == null ? default : new Look(titem.dataID, titem.color1, titem.color2, titem.color3);
    }
}
