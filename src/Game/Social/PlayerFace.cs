using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A player's face on a small plate: the picture that he uploaded, or the head of his avatar.</summary>
[Rectangle]
public sealed class PlayerFace : Component
{
    /// <summary>Behind the heads of people, by their unit; zombies like it darker.</summary>
    private static readonly Color[] Walls = [Color.Parse("#BCE3B4"), Color.Parse("#8FD3EE"), Color.Parse("#FFD98A")];
    private static readonly Color ZombieWall = Color.Parse("#5F5470");

    public Image picture = null!;

    /// <param name="unit">What he is at the moment, if that is not what he chose.</param>
    public void Show(TPlayer player, ResourceUnit? unit = null)
    {
        unit ??= player.@public?.avatar?.GetData()?.unit;
        GetComponent<Panel>()?.Color = unit?.ContainsTag(Tag.ZOMBIE) == true ? ZombieWall : Walls[(unit?.id ?? 0) % Walls.Length];
        var head = unit?.miniMapSprite.Get();
        var address = ServerAddresses.Images == null ? null : GlobalUtility.GetPlayerImageURL(player.id);
        picture.LoadImage(address, loadingSprite: head, failSprite: head);
    }
}
