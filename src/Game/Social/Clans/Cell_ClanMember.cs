/*
 * Fills a member's row with name, rank, role and merits, and keeps the member in Entry so that the
 * inherited Mark can light up the chosen row. A member without a clan record shows zeros and no
 * role icon.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A member of the player's clan, with role and merits.</summary>
public sealed class Cell_ClanMember : ClanRow<TPlayer>
{
    private static readonly Color MasterGold = new(1, 208 / 255f, 43 / 255f);

    public PlayerFace face = null!;
    public Text txtRank = null!,
        txtName = null!,
        txtDonated = null!,
        txtContribution = null!;
    public Icon iconRole = null!;
    public GameObject objOnline = null!;

    /// <param name="rank">From 1.</param>
    public void Show(TPlayer member, int rank)
    {
        Entry = member;
        face.Show(member);
        txtName.Text = ClanLook.NameWithLevel(member);
        txtRank.Text = $"#{rank}";
        var role = member.clan?.role;
        iconRole.Accent = role == ClanRole.MASTER ? MasterGold : Color.White;
        // Master and sub-master share one icon, told apart by gold and white. For other roles it
        // turns fully transparent instead of being switched off.
        iconRole.Alpha = role is ClanRole.MASTER or ClanRole.SUB_MASTER ? 1 : 0;
        txtDonated.Text = $"{member.clan?.donate ?? 0}";
        txtContribution.Text = $"{member.clan?.contribution ?? 0}";
        objOnline.SetActive(member.@public?.online == true);
    }
}
