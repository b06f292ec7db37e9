/*
 * Loads one clan by its number and shows it as a card. Initialize hides the contents and sends the
 * request; the reply goes to Show, which keeps the clan and has Refresh fill the card. While the
 * card shows the player's own clan, HandleEvent requests it again on news. OnJoin asks to join and
 * then closes the card. Replies can arrive after the card is gone, so both callbacks first test
 * that it is alive.
 */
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
    private int? _ownRole;

    public void Initialize(long clanID)
    {
        contents!.SetActive(false);
        Request(clanID);
    }

    /// <summary>Of other clans nobody tells.</summary>
    public override void HandleEvent(GameEvent e)
    {
        // Until the first reply has set _tclan there is nothing to compare, so events are dropped.
        if (_tclan is not { id: var id } || MyPlayer.Get() is not { } me || id != me.@public.clanID)
            return;
        // The role test belongs to MY_PLAYER_UPDATED alone, as && binds before ||. An update that
        // leaves the role as it was loads nothing.
        if (
            e.type == GameEventType.MY_CLAN_UPDATED
            || e.type == GameEventType.MY_PLAYER_UPDATED && me.tplayer.clan?.role != _ownRole
            || e.type == GameEventType.SOCKET_GOT_PACKET && e.args[0] is Packet packet && ClanRequests.IsNews(packet)
        )
            Request(id);
    }

    public override void Refresh()
    {
        if (_tclan is not { } clan)
            return;
        GlobalUtility.ShowName(txtName, clan.name, clan.nameColor);
        txtRank.Text = clan.rank < 1 ? "-" : LocalizerUtility.L("Scene_Clan_Stat_Rank", clan.rank);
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

    private void Request(long clanID)
    {
        // Taken before the request goes out, so a role that changes while it is under way still
        // differs in HandleEvent and loads the clan again.
        _ownRole = MyPlayer.Get()?.tplayer.clan?.role;
        WorldClient
            .Get()
            .Ask<GetClanInfo.Result>(
                new GetClanInfo { clanID = clanID },
                withLoading: _tclan == null, // later the player goes on reading
                judge: Judge.None,
                onReply: Show
            );
    }

    private void Show(GetClanInfo.Result? result)
    {
        // A missing reply leaves a card that is already filled as it is. Only the first load goes
        // on and closes.
        if (!this.IsAlive() || result == null && _tclan != null)
            return;
        // Without a clan the card closes in both cases, but only an actual reply has a refusal to
        // tell of.
        if (result?.clan == null)
        {
            Hide(null);
            if (result != null)
                Prompts.TellOfRefusal(result);
            return;
        }
        ClanRequests.Tell(result);
        contents!.SetActive(true);
        _tclan = result.clan;
        _showJoinButton = !result.hasJoinRequest;
        Refresh();
    }
}
