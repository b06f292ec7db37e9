namespace Hubbub.Game.Items;

/// <summary>
/// What the lobby's character wears as a preview; null is the player's own. The shop tab and the accessory screens set it and then raise
/// <see cref="GameEventType.TAB_SHOP_ITEM_SELECTED"/>.
/// </summary>
public abstract class ShopPreview : EventBehaviour
{
    private static readonly HostLocal<TItem?> _item = new(),
        _hat = new(),
        _face = new(),
        _back = new(),
        _trail = new();

    /// <summary>An avatar, or any item that has no field of its own.</summary>
    public static TItem? selectedItemID
    {
        get => _item.Value;
        set => _item.Value = value;
    }

    public static TItem? selectedHatID
    {
        get => _hat.Value;
        set => _hat.Value = value;
    }

    public static TItem? selectedFaceID
    {
        get => _face.Value;
        set => _face.Value = value;
    }

    public static TItem? selectedBackID
    {
        get => _back.Value;
        set => _back.Value = value;
    }

    public static TItem? selectedTrailID
    {
        get => _trail.Value;
        set => _trail.Value = value;
    }

    public static void ClearSelections() => selectedItemID = selectedHatID = selectedFaceID = selectedBackID = selectedTrailID = null;
}
