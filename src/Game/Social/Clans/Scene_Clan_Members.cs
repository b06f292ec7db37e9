using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>Who is in the clan, and who applied to it.</summary>
public sealed class Scene_Clan_Members : ClanPanel
{
    private const int MemberSection = 1;

    public UITableView tableJoinRequests = null!;

    /// <summary>Holds the requests with their heading; hidden while there are none.</summary>
    public GameObject objJoinRequests = null!;

    public UIMultiSectionTableView tableMembers = null!;

    /// <summary>The member whose menu is open.</summary>
    [RuntimeState]
    public TPlayer? selected;

    private IReadOnlyList<TPlayer> Members => popupClan?.tclan?.players ?? [];

    public override void Initialize(Popup_Clan popupClan)
    {
        base.Initialize(popupClan);
        selected = null;
    }

    public override void Refresh()
    {
        var requests = popupClan?.joinRequests ?? [];
        objJoinRequests.SetActive(requests.Count > 0);
        tableJoinRequests.Initialize(requests.Count, (row, cell) => cell.GetComponent<Cell_ClanRequest>()!.Show(requests[row], popupClan));

        var members = Members;
        var wasChosen = selected != null;
        selected = members.FirstOrDefault(member => member.id == selected?.id); // the clan may have been loaded anew
        if (wasChosen && selected == null)
            Popup_ClanPlayerMenu.AllHide(); // its member has left
        tableMembers.Initialize(
            section => section == MemberSection ? members.Count : 0,
            (_, row, cell) =>
            {
                var view = cell.GetComponent<Cell_ClanMember>()!;
                view.Show(members[row], row + 1);
                view.Mark(selected);
            },
            (_, row) => OpenMenu(members[row])
        );
    }

    public void RefreshSelected()
    {
        foreach (var cell in tableMembers.cells)
            cell.GetComponent<Cell_ClanMember>()!.Mark(selected);
    }

    /// <summary>Who is thrown out of the clan sees other pages at once.</summary>
    protected override void OnDisable() => Popup_ClanPlayerMenu.AllHide();

    private void OpenMenu(TPlayer member)
    {
        var menu = Popup_ClanPlayerMenu.Show(member, Host.Current.Interface.Focus.PressPosition, canvasPt: null, loading: null);
        selected = member; // only now: closing an earlier menu clears the selection
        menu?.SetCancelCallback(() =>
        {
            selected = null;
            RefreshSelected();
        });
        RefreshSelected();
    }
}
