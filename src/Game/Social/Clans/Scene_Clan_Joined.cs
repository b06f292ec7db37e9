namespace Hubbub.Game.Social;

/// <summary>The player's own clan on four pages.</summary>
public sealed class Scene_Clan_Joined : UIPanel_New
{
    public Scene_Clan_Home home = null!;
    public Scene_Clan_Members members = null!;
    public Scene_Clan_Shops shop = null!;
    public Scene_Clan_Donate donate = null!;

    private ClanPanel[] Pages => [home, members, shop, donate];

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        foreach (var page in Pages)
            page.Initialize(parent);
    }

    public override void Refresh()
    {
        foreach (var page in Pages)
            page.Refresh();
    }

    public void RefreshDonate(ClanDonateHistory history)
    {
        donate.RefreshHistory(history);
        if (history.playerNames.Count > 0)
            shop.RefreshClenMoney(history.clanMoney);
    }
}
