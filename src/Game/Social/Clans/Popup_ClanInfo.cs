using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>The card of any clan, with its members and a button to join it.</summary>
public sealed class Popup_ClanInfo : UIPopup
{
    public UITableView tableMembers = null!;
    public Image imgClanLogo = null!;
    public Sprite? spriteDefaultLogo;
    public Text txtName = null!,
        txtRank = null!;
    public Button btJoin = null!;

    private TClan? _tclan;
    private bool _showJoinButton;

    public void Initialize(long clanID)
    {
        contents!.SetActive(false);
        WorldClient.Get().Ask<GetClanInfo.Result>(new GetClanInfo { clanID = clanID }, withLoading: true, judge: Judge.None, onReply: Show);
    }

    public override void Refresh()
    {
        if (_tclan is not { } clan)
            return;
        GlobalUtility.ShowName(txtName, clan.name, clan.nameColor);
        txtRank.Text = LocalizerUtility.L("Scene_Clan_Stat_Rank", clan.rank);
        btJoin.SetActive(_showJoinButton);
        ClanLook.ShowLogo(imgClanLogo, clan.imageURL, spriteDefaultLogo, cache: false);
        tableMembers.Initialize(clan.players.Count, (row, cell) =>
            cell.GetComponent<Cell_ClanInfoMember>()!.Show(clan.players[row], row + 1)
        );
    }

    public void OnJoin()
    {
        if (_tclan == null)
            return;
        WorldClient
            .Get()
            .Ask<JoinClan.Result>(new JoinClan { id = _tclan.id }, withLoading: true, onSuccess: _ =>
            {
                if (!this.IsAlive())
                    return;
                _showJoinButton = false;
                Refresh();
                Hide(null);
            });
    }

    private void Show(GetClanInfo.Result? result)
    {
        if (!this.IsAlive())
            return;
        if (result?.clan == null)
        {
            Hide(null);
            Prompts.TellOfFailure(result);
            return;
        }
        ClanRequests.Tell(result);
        contents!.SetActive(true);
        _tclan = result.clan;
        _showJoinButton = !result.hasJoinRequest;
        Refresh();
    }
}
