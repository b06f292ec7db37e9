using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>Any clan, with its members: from a player's profile one comes to his.</summary>
public sealed class Popup_ClanInfo : UIPopup
{
    public Text txtName = null!,
        txtRank = null!,
        txtDesc = null!;
    public Image imgClanLogo = null!;
    public UITableView tableMembers = null!;
    public Button btJoin = null!;

    private TClan? _tclan;
    private bool _showJoinButton;

    public void Initialize(long clanID)
    {
        contents!.SetActive(false);
        WorldClient
            .Get()
            .SendPacket(
                new GetClanInfo { clanID = clanID },
                reply =>
                {
                    if (
                        reply?.Get<GetClanInfo.Result>() is not { } result
                        || !GameManager.Get().HandleCommonStatus(result)
                        || result.clan == null
                    )
                        Hide(null);
                    else
                        Show(result.clan, !result.hasJoinRequest && MyPlayer.Get()?.@public.clanID == 0);
                },
                withLoading: true
            );
    }

    public override void Refresh()
    {
        if (_tclan is not { } clan)
            return;
        (txtName.Text, txtName.Color) = (clan.name, clan.nameColor == 0 ? null : Utility.ColorFrom(clan.nameColor));
        txtRank.Text = LocalizerUtility.L("Scene_Clan_Stat_Rank", clan.rank);
        txtDesc.Text = clan.desc == "" ? LocalizerUtility.L("Popup_Clan_Desc_Default") : clan.desc;
        btJoin.SetActive(_showJoinButton);
        imgClanLogo.LoadImage(clan.imageURL, cache: false, loadingSprite: ClanLogo.Default, failSprite: ClanLogo.Default);
        tableMembers.Initialize(clan.players.Count, (row, cell) =>
        {
            var member = clan.players[row];
            cell.Get("Mine")!.SetActive(member.id == MyPlayer.Get()?.id);
            cell.Get<Text>("Rank")!.Text = $"{row + 1}";
            cell.Get<Text>("Name")!.Text = member.@public?.name ?? "";
            cell.Get<PlayerFace>("Face")!.Show(member);
        });
    }

    public void OnJoin()
    {
        GameManager.Get().PlayClick();
        WorldClient.Get().Ask<JoinClan.Result>(new JoinClan { id = _tclan!.id }, _ => Hide(null), withLoading: true);
    }

    private void Show(TClan? clan, bool showJoinButton)
    {
        contents!.SetActive(true);
        (_tclan, _showJoinButton) = (clan, showJoinButton);
        Refresh();
    }
}
