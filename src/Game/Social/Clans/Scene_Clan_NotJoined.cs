using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>For players without a clan: they look for one, ask to be let in, or found their own.</summary>
public sealed class Scene_Clan_NotJoined : ClanPanel
{
    public InputField inputName = null!;
    public Toggle toggleSameLanguage = null!;
    public UITableView table = null!;

    /// <summary>The card of the chosen clan, and what shows while there is none.</summary>
    public GameObject panelSelected = null!,
        panelEmpty = null!;

    public Image imgClanLogo = null!;
    public Text txtClanName = null!,
        txtClanMaster = null!,
        txtClanIntroduction = null!,
        txtClanJoinType = null!;
    public Button btJoinClan = null!,
        btCancelJoin = null!;

    private List<TClanStub> _clans = [];
    private TClanStub? _selected;

    /// <summary>The clans of the last search, with what the player has asked since.</summary>
    public override void Refresh()
    {
        table.Initialize(_clans.Count, Fill, row => Select(_clans[row]));
        RefreshSelected();
    }

    public override void Show()
    {
        base.Show();
        OnSearch();
    }

    public void OnSearch()
    {
        var search = new SearchClans { keyword = inputName.Text };
        if (toggleSameLanguage.IsOn)
            search.language = Localizer.Get().GetLanguage();
        WorldClient
            .Get()
            .Ask<SearchClans.Result>(
                search,
                result =>
                {
                    _clans = result.clans;
                    _selected = _clans.Find(clan => clan.id == _selected?.id);
                    Refresh();
                },
                withLoading: true
            );
    }

    public void OnCreateClan()
    {
        GameManager.Get().PlayClick();
        GameManager.Get().SpawnPopup_Normal<Popup_CreateClan>().AddCallback_Hide(_ => popupClan.RequestUpdate());
    }

    public void OnJoinSelected() => Apply(cancel: false);

    public void OnCancelJoin() => Apply(cancel: true);

    public void OnClickClanImage()
    {
        GameManager.Get().PlayClick();
        Popup_Zoom.Open(imgClanLogo.Sprite);
    }

    private void Apply(bool cancel)
    {
        GameManager.Get().PlayClick();
        Change<JoinClan.Result>(new JoinClan { id = _selected!.id, cancel = cancel });
    }

    private void Select(TClanStub clan)
    {
        GameManager.Get().PlayClick();
        _selected = clan;
        Refresh();
    }

    private void Fill(int row, GameObject cell)
    {
        var clan = _clans[row];
        cell.Get<Text>("Rank")!.Text = clan.rank < 1 ? "-" : $"#{clan.rank}";
        var name = cell.Get<Text>("Name")!;
        (name.Text, name.Color) = (clan.name, clan.nameColor == 0 ? null : Utility.ColorFrom(clan.nameColor));
        cell.Get<Text>("Desc")!.Text = clan.desc;
        cell.Get<Text>("Text_Member")!.Text = $"{clan.players}/{clan.maxPlayers}";
        cell.Get("select_bg")!.SetActive(clan == _selected);
    }

    private void RefreshSelected()
    {
        panelSelected.SetActive(_selected != null);
        panelEmpty.SetActive(_selected == null);
        if (_selected is not { } clan)
            return;
        imgClanLogo.LoadImage(clan.imageURL, loadingSprite: ClanLogo.Default, failSprite: ClanLogo.Default);
        txtClanName.Text = clan.name;
        txtClanMaster.Text = clan.masterPlayerName;
        txtClanIntroduction.Text = clan.desc == "" ? LocalizerUtility.L("Popup_Clan_Desc_Default") : clan.desc;
        txtClanJoinType.Text = Scene_Clan_Home.JoinTypeText(clan.joinType);
        var hasAsked = popupClan.joinRequests.Any(request => request.id == clan.id);
        btJoinClan.SetActive(!hasAsked);
        btCancelJoin.SetActive(hasAsked);
    }
}
