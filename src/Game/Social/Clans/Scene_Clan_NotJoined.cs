/*
 * Searches clans by keyword and, if the toggle is on, by language, then lists them in the order of
 * the chosen tab beside a card for one selected clan. OnSearch sends the request, ShowFound stores
 * the ordered reply in _clans and settles _selected, and Refresh fills the table and leaves the
 * card to RefreshSelected. Enabling the panel, the toggle, a change of tab and a refused
 * application all lead back to OnSearch. The selection can outlive the list it came from, so
 * _selected need not be in _clans.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>For players without a clan: they search for one, apply to it, or found their own.</summary>
public sealed class Scene_Clan_NotJoined : UIPanel_New
{
    /// <summary>
    /// The position is the tab's number in the tab bar, so both must keep the same order. ShowFound
    /// compares with these strings; "rank" has no case there and takes the server's order.
    /// </summary>
    private static readonly string[] TabTypes = ["rank", "lastrank", "latest", "recommend"];

    public UITabBar tabBar = null!;
    public InputField inputName = null!;
    public Toggle toggleSameLanguage = null!;
    public UITableView table = null!;

    /// <summary>None in <see cref="Scene_Clan"/>.</summary>
    [RuntimeState]
    public Popup_Clan? parent;

    /// <summary>The card of the chosen clan, and what shows while there is none.</summary>
    public GameObject panelSelected = null!,
        panelEmpty = null!;

    public Image imgClanLogo = null!;
    public Sprite? spriteDefaultLogo;
    public Text txtClanName = null!,
        txtClanMaster = null!,
        txtClanIntroduction = null!,
        txtClanJoinType = null!;
    public Button btJoinClan = null!,
        btCancelJoin = null!;

    /// <summary>
    /// Null until a first reply is accepted, and until then Refresh does nothing; an empty list
    /// means that a search found none.
    /// </summary>
    private List<TClanStub>? _clans;
    private TClanStub? _selected;

    /// <summary>What the listed clans were searched by.</summary>
    private (string Keyword, string? Language)? _search;

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        this.parent = parent.GetComponent<Popup_Clan>();
        inputName.SetWithoutNotify("");
        _selected = null;
    }

    public override void Refresh()
    {
        if (_clans is not { } clans)
            return;
        table.Initialize(
            clans.Count,
            (row, cell) =>
            {
                var view = cell.GetComponent<Cell_Clan>()!;
                view.Show(clans[row]);
                view.Mark(_selected);
            },
            row =>
            {
                _selected = clans[row];
                RefreshSelected();
            }
        );
        RefreshSelected();
    }

    public void RefreshSelected()
    {
        panelSelected.SetActive(_selected != null);
        panelEmpty.SetActive(_selected == null);
        // Without a choice the card's texts and the row marks stay untouched; Refresh marks the
        // rows itself while it fills them.
        if (_selected is not { } clan)
            return;
        ClanLook.ShowLogo(imgClanLogo, clan.imageURL, spriteDefaultLogo);
        txtClanName.Text = clan.name;
        txtClanMaster.Text = clan.masterPlayerName;
        txtClanIntroduction.Text = ClanLook.Description(clan.desc);
        txtClanJoinType.Text = ClanLook.JoinType(clan.joinType);
        // Without a popup the comparison with true gives false, so the join button shows.
        var hasApplied = parent?.joinRequests.Any(request => request.id == clan.id) == true;
        btJoinClan.SetActive(!hasApplied);
        btCancelJoin.SetActive(hasApplied);
        foreach (var cell in table.cells)
            cell.GetComponent<Cell_Clan>()!.Mark(clan);
    }

    /// <summary>
    /// A number outside of the array gives an empty string, which ShowFound treats like "rank".
    /// </summary>
    public string GetTabType() => TabTypes.ElementAtOrDefault(tabBar.selected) ?? "";

    public void OnSearch()
    {
        var search = new SearchClans { keyword = inputName.Text };
        if (toggleSameLanguage.IsOn)
            search.language = PlatformManager.GetLanguage();
        // The callback reads keyword and language from this request, not from the field, so a
        // reply is matched with what was really asked even if the player has typed on.
        WorldClient
            .Get()
            .Ask<SearchClans.Result>(
                search,
                result => ShowFound(result, (search.keyword, search.language)),
                withLoading: true,
                judge: Judge.None,
                onReply: ClanRequests.Tell
            );
    }

    public void OnCreateClan()
    {
        GameManager.Get().PlayClick();
        GameManager.Get().SpawnPopup_Normal<Popup_CreateClan>();
    }

    /// <summary>
    /// Needs a chosen clan. A refusal starts a new search, since the listed data may no longer
    /// hold.
    /// </summary>
    public void OnJoinSelected()
    {
        GameManager.Get().PlayClick();
        WorldClient
            .Get()
            .Ask<JoinClan.Result>(
                new JoinClan { id = _selected!.id },
                withLoading: true,
                onSuccess: _ =>
                {
                    ClanRequests.Reload(parent);
                    GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
                },
                onRefusal: _ => OnSearch()
            );
    }

    public void OnCancelJoin()
    {
        GameManager.Get().PlayClick();
        // Withdrawing uses the same request as applying, told apart by the cancel flag.
        ClanRequests.Change<JoinClan.Result>(parent, new JoinClan { id = _selected!.id, cancel = true }, OnSearch);
    }

    public void OnClickClanImage()
    {
        GameManager.Get().PlayClick();
        Popup_Zoom.Open(imgClanLogo.Sprite);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Set before the listener is added, so that this does not start a search; OnEnable does
        // that.
        toggleSameLanguage.IsOn = true;
        toggleSameLanguage.Changed.Add(_ => OnSearch());
        RefreshSelected();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (parent != null)
            DialogKeys.Get().RenewCaret(parent); // the field came with the server's answer
        OnSearch();
    }

    protected override void OnStart()
    {
        base.OnStart();
        tabBar.Initialize(); // before the listener, or choosing the first tab would search a second time
        tabBar.onChanged.Add(() =>
        {
            // Emptied before the search, because OnSearch reads the keyword from the field.
            inputName.Text = "";
            OnSearch();
        });
    }

    /// <summary>No request carries the tab, so all tabs list the same clans and only order them differently.</summary>
    private void ShowFound(SearchClans.Result result, (string, string?) search)
    {
        // Also drops a reply that comes after the panel is gone. A success with no clans passes
        // and empties the list.
        if (!this.IsAlive() || result is { status: < StatusCode.SUCCESS, clans.Count: 0 })
            return; // a failure does not say that there are none
        // Has to be worked out before _search and _clans are overwritten below. Say clan 7 was
        // chosen from the list for "abc": if "abc" is searched again without finding 7, this is
        // true and the card goes. If "xyz" does not find 7, this is false and the card stays.
        var isListed = search == _search && _selected is { } chosen && _clans?.Contains(chosen) == true;
        _search = search;
        // False sorts before true, so under "recommend" a clan with 29 of 30 players comes before
        // one with 30 of 30, and joinType orders those within either group.
        _clans = GetTabType() switch
        {
            "lastrank" => [.. result.clans.OrderByDescending(static clan => clan.rank)],
            "latest" => [.. result.clans.OrderByDescending(static clan => clan.id)],
            "recommend" => [.. result.clans.OrderBy(static clan => clan.players >= clan.maxPlayers).ThenBy(static clan => clan.joinType)],
            _ => result.clans,
        };
        // Its card stays until another one is chosen, but not that of a clan that is gone: the same search no longer finds it.
        _selected = _clans.Find(clan => clan.id == _selected?.id) ?? (isListed ? null : _selected);
        Refresh();
    }
}
