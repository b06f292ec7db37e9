using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>Who is in the clan, and who would like to be.</summary>
public sealed class Scene_Clan_Members : ClanPanel
{
    private const int Asking = 1,
        Members = 3;

    /// <summary>Those who ask, with a heading, and then the members with theirs.</summary>
    public UIMultiSectionTableView tableMembers = null!;

    private TPlayer? selected;

    private IReadOnlyList<TPlayer> Players => popupClan.tclan?.players ?? [];

    public override void Refresh() => tableMembers.Initialize(CountRows, Fill, Choose);

    private int CountRows(int section) =>
        section switch
        {
            Asking => popupClan.joinRequests.Count,
            Members => Players.Count,
            _ => section == 0 && popupClan.joinRequests.Count == 0 ? 0 : 1,
        };

    private void Fill(int section, int row, GameObject cell)
    {
        if (section == Asking)
            FillRequest(popupClan.joinRequests[row], cell);
        else if (section == Members)
            FillMember(Players[row], row + 1, cell);
    }

    private void FillRequest(TPlayer player, GameObject cell)
    {
        FillPlayer(player, cell);
        foreach (var (name, allow) in ((string, bool)[])[("Allow", true), ("Delete", false)])
        {
            var button = cell.Get<Button>(name)!;
            button.Interactable = IsLeading;
            button.SetOnClick(() => Change<AllowJoinRequest.Result>(new AllowJoinRequest { playerID = player.id, allow = allow }));
        }
    }

    private void FillMember(TPlayer member, int rank, GameObject cell)
    {
        FillPlayer(member, cell);
        cell.Get<Text>("Rank")!.Text = $"#{rank}";
        cell.Get<Icon>("ClanRole")!.Alpha = member.clan?.role switch
        {
            ClanRole.MASTER => 1,
            ClanRole.SUB_MASTER => 0.45f,
            _ => 0,
        };
        cell.Get<Text>("DonateAmount")!.Text = $"{member.clan?.donate ?? 0}";
        cell.Get<Text>("ContributionAmount")!.Text = $"{member.clan?.contribution ?? 0}";
        cell.Get("select_bg")!.SetActive(member == selected);
    }

    private static void FillPlayer(TPlayer player, GameObject cell)
    {
        FriendRow.Fill(player, cell);
        cell.Get<Text>("Name")!.Text = $"Lv{player.@public?.level} {player.@public?.name}";
    }

    /// <summary>The row stays marked while its menu is open.</summary>
    private void Choose(int section, int row)
    {
        if (section != Members || Players[row].id == MyPlayer.Get()?.id)
            return;
        var menu = Popup_ClanPlayerMenu.Open(Players[row]);
        Mark(Players[row]);
        menu?.AddCallback_Hide(_ => Mark(null));
    }

    private void Mark(TPlayer? member)
    {
        selected = member;
        tableMembers.ReloadData();
    }
}
