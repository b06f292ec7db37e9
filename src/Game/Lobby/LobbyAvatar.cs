namespace Hubbub.Game.Lobby;

/// <summary>The player's figure in a lobby. It is built anew only for another unit, and a slot only for another item or colour.</summary>
internal sealed class LobbyAvatar(bool wearsBadges)
{
    /// <summary>What he does while nobody asks for anything else.</summary>
    private const int Greets = 20;

    private static readonly (ResourceItem.Type Type, Tag? HiddenBy, Func<TUnitClothes, TItem?> Worn)[] Slots =
    [
        (ResourceItem.Type.HAT, Tag.HIDE_HAT, static clothes => clothes.hatSkin ?? clothes.hat),
        (ResourceItem.Type.FACE, Tag.HIDE_FACE, static clothes => clothes.faceSkin ?? clothes.face),
        (ResourceItem.Type.BACK, Tag.HIDE_BACK, static clothes => clothes.backSkin ?? clothes.back),
        (ResourceItem.Type.TRAIL, Tag.HIDE_TRAIL, static clothes => clothes.trail),
        (ResourceItem.Type.BADGE_HAT, null, static clothes => clothes.badgeHat),
        (ResourceItem.Type.BADGE_BACK, null, static clothes => clothes.badgeBack),
    ];

    public UnitSkin? Skin { get; private set; }

    /// <summary>The costume that the figure was built for.</summary>
    public ResourceItem? Costume { get; private set; }

    public static ResourceItem? CostumeOf(bool isHuman) =>
        (isHuman ? MyPlayer.Get()?.@public.avatar : MyPlayer.Get()?.@public.zombieAvatar)?.GetData();

    /// <summary>A costume without a unit changes nothing.</summary>
    /// <returns>Whether there is a new figure.</returns>
    public bool Show(ResourceItem? costume, Transform root)
    {
        if (costume?.unit is not { } unit || unit == Costume?.unit)
            return false;
        Costume = costume;
        Skin.OrNull()?.GameObject.Destroy();
        Skin = unit.SpawnSkin(root);
        Skin?.restingEmotion = Greets;
        return true;
    }

    /// <summary>The player's clothes, with what he tries on in place of them.</summary>
    /// <param name="forced">Also what he wears already is put on anew.</param>
    public void Dress(IReadOnlyList<TItem> triedOn, bool forced)
    {
        if (MyPlayer.Get() is not { } player)
            return;
        foreach (var (type, hiddenBy, worn) in Slots)
        {
            if (!wearsBadges && type is (ResourceItem.Type.BADGE_HAT or ResourceItem.Type.BADGE_BACK))
                continue;
            var item = triedOn.LastOrDefault(tried => tried.GetData()?.type == type);
            if (item == null && player.tplayer.clothes is { } clothes)
                item = worn(clothes);
            if (forced)
                Skin?.PutOn(type, null);
            Skin?.PutOn(type, Hides(hiddenBy) ? null : item);
        }
    }

    /// <summary>A zombie shows nothing at all, another costume not what its tags rule out.</summary>
    private bool Hides(Tag? hiddenBy) =>
        Costume?.unit?.ContainsTag(Tag.ZOMBIE) == true || hiddenBy is { } tag && Costume?.ContainsTag(tag) == true;
}
