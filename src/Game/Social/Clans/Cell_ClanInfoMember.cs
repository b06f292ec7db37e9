/*
 * Fills one numbered member row and marks the one whose id is the player's own; without a player,
 * none is marked.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A member on a clan's card.</summary>
public sealed class Cell_ClanInfoMember : UICell
{
    public GameObject objMine = null!;
    public PlayerFace face = null!;
    public Text txtRank = null!,
        txtName = null!;

    /// <param name="rank">From 1.</param>
    public void Show(TPlayer member, int rank)
    {
        objMine.SetActive(member.id == MyPlayer.Get()?.id);
        face.Show(member);
        txtRank.Text = $"{rank}";
        // Without a public record the name is empty and the colour 0.
        GlobalUtility.ShowName(txtName, member.@public?.name ?? "", member.@public?.nameColor ?? 0);
    }
}
