using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>
/// Everything about clans: whoever has none finds or founds one here. The window alone owns what is on the screen: each change ends with a
/// request for the whole clan.
/// </summary>
public sealed class Popup_Clan : UIPopup_Base
{
    private const int Joined = 0,
        NotJoined = 1;

    private long _lastClanID;

    /// <summary>None for a player without one.</summary>
    [RuntimeState]
    public TClan? tclan { get; private set; }

    /// <summary>What the clan has in its shop.</summary>
    [RuntimeState]
    public IReadOnlyList<TItem> clanItems { get; private set; } = [];

    /// <summary>Players who ask to be let in. Without a clan: the clans that the player asked, by their ids.</summary>
    [RuntimeState]
    public IReadOnlyList<TPlayer> joinRequests { get; private set; } = [];

    private Scene_Clan_Joined JoinedPanel => (Scene_Clan_Joined)tabs[Joined]!;

    public override void Initialize()
    {
        base.Initialize();
        WorldClient.Get().AddListener(this);
        contents!.SetActive(false);
        HideAllTabs();
        RequestUpdate();
    }

    public override void Release()
    {
        base.Release();
        WorldClient.Get().RemoveListener(this);
    }

    public void RequestUpdate() =>
        WorldClient
            .Get()
            .SendPacket(
                new GetClan(),
                reply =>
                {
                    if (!GameManager.Get().IsOpen(this))
                        return;
                    if (reply?.Get<GetClan.Result>() is { } result)
                        Take(result);
                    else
                        Prompts.GiveUp(this);
                },
                withLoading: true
            );

    public override void HandleEvent(GameEvent e)
    {
        if (!GameManager.Get().IsOpen(this))
            return;
        switch (e.type)
        {
            case GameEventType.MY_PLAYER_UPDATED when MyPlayer.Get()?.@public.clanID != _lastClanID:
                RequestUpdate();
                break;
            case GameEventType.MY_CLAN_UPDATED:
                RequestUpdate();
                break;
            case GameEventType.SOCKET_GOT_PACKET when e.args[0] is Packet { type: Packet.Type.ClanDonateHistory } packet && tclan != null:
                if (packet.Get<ClanDonateHistory>() is { } history)
                    JoinedPanel.RefreshDonate(history);
                break;
        }
    }

    /// <summary>Others on the edge server learn of what changed.</summary>
    public override void OnClickToCancel()
    {
        base.OnClickToCancel();
        GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
    }

    public void OnSearchClanInCommunity()
    {
        GameManager.Get().PlayClick_Default();
        Device.Browse(LocalizerUtility.L("Scene_Clan_ClanCafe_URL"));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        WorldClient.Get().RemoveListener(this);
    }

    private void Take(GetClan.Result result)
    {
        // A failure is no answer to whether there is a clan.
        if (!StatusCode.IsSuccess(result.status) && result.clan == null && MyPlayer.Get()?.@public.clanID > 0)
        {
            GameManager.Get().HandleCommonStatus(result);
            if (tclan == null)
                Hide();
            return;
        }
        contents!.SetActive(true);
        var clan = result.clan;
        if (clan != null)
        {
            TPlayer[] members =
            [
                .. clan.players.OrderByDescending(static member => member.clan?.role).ThenByDescending(static member => member.clan?.score),
            ];
            clan.players.Clear();
            clan.players.AddRange(members);
        }
        (tclan, clanItems, joinRequests, _lastClanID) = (clan, result.clanItems, result.joinRequests, clan?.id ?? 0);
        if (MyPlayer.Get() is { } player)
            player.tclan = clan;
        ShowTab(clan == null ? NotJoined : Joined);
        GetUITab(currentTabIndex)!.Refresh();
    }
}
