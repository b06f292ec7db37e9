/*
 * Fills a row of the clan list and keeps the clan in Entry, which the inherited Mark compares with
 * the chosen one.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A clan that the player may join.</summary>
public sealed class Cell_Clan : ClanRow<TClanStub>
{
    public Text txtRank = null!,
        txtName = null!,
        txtDesc = null!,
        txtMembers = null!;

    public void Show(TClanStub clan)
    {
        Entry = clan;
        // Rank 2 gives "#2"; 0 or less gives a dash.
        txtRank.Text = clan.rank < 1 ? "-" : $"#{clan.rank}";
        GlobalUtility.ShowName(txtName, clan.name, clan.nameColor);
        txtDesc.Text = clan.desc;
        txtDesc.GameObject.SetActive(clan.desc != "");
        txtMembers.Text = $"{clan.players}/{clan.maxPlayers}";
    }
}
