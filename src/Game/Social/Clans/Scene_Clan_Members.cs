using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>Who is in the clan, and who applied to it.</summary>
public sealed class Scene_Clan_Members : ClanPanel
{
    private const int MemberSection = 1;

    private static readonly Color MasterGold = new(1, 208 / 255f, 43 / 255f);

    public UITableView tableJoinRequests = null!;

    /// <summary>Holds the requests with their heading; hidden while there are none.</summary>
    public GameObject objJoinRequests = null!;

    public UIMultiSectionTableView tableMembers = null!;

    /// <summary>The member whose menu is open.</summary>
    [RuntimeState]
    public TPlayer? selected;

    private readonly Dictionary<GameObject, int> selectedFinder = [];

    private IReadOnlyList<TPlayer> Members => popupClan?.tclan?.players ?? [];

    public override void Initialize(Popup_Clan popupClan)
    {
        base.Initialize(popupClan);
        selected = null;
    }

    public override void Refresh()
    {
        var mayDecide = IsLeading;
        var requests = popupClan?.joinRequests ?? [];
        objJoinRequests.SetActive(requests.Count > 0);
        tableJoinRequests.Initialize(requests.Count, (row, cell) => FillRequest(requests[row], cell, mayDecide));

        var members = Members;
        selectedFinder.Clear();
        tableMembers.Initialize(
            section => section == MemberSection ? members.Count : 0,
            (_, row, cell) => FillMember(members[row], row, cell),
            (_, row) => OpenMenu(members[row])
        );
    }

    public void RefreshSelected() => ClanLook.MarkRows(selectedFinder, Members, selected);

    private void FillRequest(TPlayer player, GameObject cell, bool mayDecide)
    {
        FillPlayer(player, cell);
        Wire("Allow", allow: true);
        Wire("Delete", allow: false);

        void Wire(string name, bool allow)
        {
            var button = cell.Get<Button>(name)!;
            button.Interactable = mayDecide;
            button.SetOnClick(() =>
                ClanRequests.Change<AllowJoinRequest.Result>(popupClan, new AllowJoinRequest { playerID = player.id, allow = allow })
            );
        }
    }

    private void FillMember(TPlayer member, int row, GameObject cell)
    {
        FillPlayer(member, cell);
        cell.Get<Text>("Rank")!.Text = $"#{row + 1}";
        var role = member.clan?.role;
        var crown = cell.Get<Icon>("ClanRole")!;
        crown.Color = role == ClanRole.MASTER ? MasterGold : Color.White;
        crown.Alpha = role is ClanRole.MASTER or ClanRole.SUB_MASTER ? 1 : 0;
        cell.Get<Text>("DonateAmount")!.Text = $"{member.clan?.donate ?? 0}";
        cell.Get<Text>("ContributionAmount")!.Text = $"{member.clan?.contribution ?? 0}";
        cell.Get("Online")!.SetActive(member.@public?.online == true);
        ClanLook.MarkRow(cell, member == selected);
        selectedFinder[cell] = row;
    }

    private static void FillPlayer(TPlayer player, GameObject cell)
    {
        cell.Get<PlayerFace>("Face")!.Show(player);
        cell.Get<Text>("Name")!.Text = $"Lv{player.@public?.level} {player.@public?.name}";
    }

    private void OpenMenu(TPlayer member)
    {
        var menu = Popup_ClanPlayerMenu.Show(member, Inputs.MousePosition, canvasPt: null, loading: null);
        selected = member; // only now: closing an earlier menu clears the selection
        menu?.SetCancelCallback(() =>
        {
            selected = null;
            RefreshSelected();
        });
        RefreshSelected();
    }
}
