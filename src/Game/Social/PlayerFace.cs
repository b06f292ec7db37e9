using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A player's face on a small plate: the uploaded picture, or the avatar's head.</summary>
[Rectangle]
public sealed class PlayerFace : Component
{
    /// <summary>Behind the heads of people, by their unit; zombies like it darker.</summary>
    private static readonly Color[] Walls = [Color.Parse("#BCE3B4"), Color.Parse("#8FD3EE"), Color.Parse("#FFD98A")];
    private static readonly Color ZombieWall = Color.Parse("#5F5470");

    public Image picture = null!;

    /// <param name="unit">What the player is at the moment, if that is not the chosen avatar.</param>
    /// <param name="fallback">For a player whose avatar is not known.</param>
    public void Show(TPlayer player, ResourceUnit? unit = null, Sprite? fallback = null)
    {
        unit ??= UnitOf(player);
        GetComponent<Panel>()?.Color = unit?.ContainsTag(Tag.ZOMBIE) == true ? ZombieWall : Walls[(unit?.id ?? 0) % Walls.Length];
        Load(picture, player.id, unit?.miniMapSprite.Get() ?? TextureManager.FindOwn(player.@public?.imageURL) ?? fallback);
    }

    /// <summary>What stands for a player without a picture.</summary>
    public static Sprite? HeadOf(TPlayer player) => UnitOf(player)?.miniMapSprite.Get();

    /// <summary>Loads a player's picture from the image host; the fallback shows meanwhile and when there is none.</summary>
    public static void Load(Image image, long playerID, Sprite? fallback)
    {
        var address = ServerAddresses.Images == null ? null : GlobalUtility.GetPlayerImageURL(playerID);
        image.LoadImage(address, loadingSprite: fallback, failSprite: fallback);
    }

    private static ResourceUnit? UnitOf(TPlayer player) => player.@public?.avatar?.GetData()?.unit;
}
