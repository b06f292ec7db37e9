namespace Hubbub.Game.Lobby;

/// <summary>The player's figure in a lobby. It is built anew only for another unit, and a slot only for another item or colour.</summary>
internal sealed class LobbyAvatar(bool wearsBadges)
{
    /// <summary>What it does while nothing else is asked for.</summary>
    private const int Greets = 20;

    private readonly Slot[] _slots =
    [
        new(ResourceItem.Type.HAT, Tag.HIDE_HAT, static clothes => clothes.hatSkin ?? clothes.hat),
        new(ResourceItem.Type.FACE, Tag.HIDE_FACE, static clothes => clothes.faceSkin ?? clothes.face),
        new(ResourceItem.Type.BACK, Tag.HIDE_BACK, static clothes => clothes.backSkin ?? clothes.back),
        new(ResourceItem.Type.TRAIL, Tag.HIDE_TRAIL, static clothes => clothes.trail),
        .. wearsBadges ? BadgeSlots() : [],
    ];

    public UnitSkin? Skin { get; private set; }

    /// <summary>The costume that the figure was built for.</summary>
    public ResourceItem? Costume { get; private set; }

    public static ResourceItem? CostumeOf(bool isHuman) =>
        (isHuman ? MyPlayer.Get()?.@public.avatar : MyPlayer.Get()?.@public.zombieAvatar)?.GetData();

    /// <summary>Dresses the avatar once for nothing, out of sight: after that its models and their code are there.</summary>
    public static void Rehearse()
    {
        var wardrobe = new GameObject("Wardrobe");
        wardrobe.SetActive(false);
        var avatar = new LobbyAvatar(wearsBadges: true);
        avatar.Show(CostumeOf(isHuman: true), wardrobe.Transform);
        avatar.Dress(forced: true);
        wardrobe.Destroy();
    }

    /// <summary>A costume without a unit changes nothing.</summary>
    /// <returns>Whether there is a new figure.</returns>
    public bool Show(ResourceItem? costume, Transform root)
    {
        if (costume?.unit is not { } unit || unit == Costume?.unit)
            return false;
        Costume = costume;
        DestroyMyUnit();
        Skin = unit.SpawnSkin(root);
        Skin?.restingEmotion = Greets;
        return true;
    }

    public void DestroyMyUnit()
    {
        Skin.OrNull()?.GameObject.Destroy();
        Skin = null;
        ForgetAccessories();
    }

    /// <summary>Puts on the player's own clothes, in place of whatever was tried on.</summary>
    /// <param name="forced">Also what the avatar wears already is put on anew.</param>
    public void Dress(bool forced)
    {
        if (MyPlayer.Get() is not { } player)
            return;
        if (forced)
            ForgetAccessories();
        foreach (var slot in _slots)
            RefreshAccessory(slot.Type, player.tplayer.clothes is { } clothes ? slot.Worn(clothes) : null);
    }

    /// <summary>An item goes to the slot that its row names. Without one the slot of that type is emptied.</summary>
    public void RefreshAccessory(ResourceItem.Type type, TItem? titem)
    {
        var row = titem?.GetData();
        if (Skin == null || Array.Find(_slots, each => each.Type == (row?.type ?? type)) is not { } slot)
            return;
        var item = row == null ? null : titem;
        if (item != null && (Hides(slot.HiddenBy) || !IsTransEquipData(slot.Shown, item)))
            return;
        slot.Shown = item == null ? null : LookOf(item);
        Skin.SetAccessory(Skin.TargetOf(slot.Type), slot.Type, item);
    }

    /// <summary>Whether the item looks different from the last one: a dyed item counts as another.</summary>
    public static bool IsTransEquipData(TItem? prev, TItem curr) =>
        prev == null || (prev.dataID, prev.color1, prev.color2, prev.color3) != (curr.dataID, curr.color1, curr.color2, curr.color3);

    /// <summary>A copy, because the item itself changes when it is dyed.</summary>
    private static TItem LookOf(TItem item) =>
        new()
        {
            dataID = item.dataID,
            color1 = item.color1,
            color2 = item.color2,
            color3 = item.color3,
        };

    private static Slot[] BadgeSlots() =>
        [
            new(ResourceItem.Type.BADGE_HAT, null, static clothes => clothes.badgeHat),
            new(ResourceItem.Type.BADGE_BACK, null, static clothes => clothes.badgeBack),
        ];

    private void ForgetAccessories()
    {
        foreach (var slot in _slots)
            slot.Shown = null;
    }

    /// <summary>A zombie shows nothing at all, another costume not what its tags rule out.</summary>
    private bool Hides(Tag? hiddenBy) =>
        Costume?.unit?.ContainsTag(Tag.ZOMBIE) == true || hiddenBy is { } tag && Costume?.ContainsTag(tag) == true;

    private sealed record Slot(ResourceItem.Type Type, Tag? HiddenBy, Func<TUnitClothes, TItem?> Worn)
    {
        public TItem? Shown { get; set; }
    }
}
