/*
 * Passes the clan popup on to the four panels in Pages and redraws them together, adding the clan
 * master's nametag itself. Initialize hands each panel the popup from which it reads its data, and
 * Refresh then runs through them in the same order. News of a donation takes a shorter path
 * through RefreshDonate, which touches just the donation and shop panels.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>The player's own clan on four pages.</summary>
public sealed class Scene_Clan_Joined : UIPanel_New
{
    [RuntimeState]
    public Popup_Clan? parent;

    public Scene_Clan_Home home = null!;
    public Scene_Clan_Members members = null!;
    public Scene_Clan_Shops shop = null!;
    public Scene_Clan_Donate donate = null!;
    public Image? imgMasterNametag;

    private ClanPanel[] Pages => [home, members, shop, donate];

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        this.parent = parent.GetComponent<Popup_Clan>()!;
        foreach (var page in Pages)
            page.Initialize(this.parent);
    }

    public override void Refresh()
    {
        foreach (var page in Pages)
            page.Refresh();
        // The pages are redrawn before this check, so a missing clan, player or image costs no
        // more than the nametag.
        if (parent?.tclan is not { } clan || MyPlayer.Get() == null || imgMasterNametag == null)
            return;
        var master = clan.players.Find(static member => member.clan?.role == ClanRole.MASTER);
        GameUtility.LayoutNametag(master?.@public?.nametag?.GetData(), imgMasterNametag, 0.45f);
    }

    public void RefreshDonate(ClanDonateHistory history)
    {
        donate.RefreshHistory(history);
        // A history without names leaves the shop's money text as it was.
        if (history.playerNames.Count > 0)
            shop.RefreshClenMoney(history.clanMoney);
    }

    public void OnClanShop() => TellComingSoon();

    public void OnClanBattle() => TellComingSoon();

    private static void TellComingSoon()
    {
        GameManager.Get().PlayClick();
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Alert_Comingsoon"));
    }
}
