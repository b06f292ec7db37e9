using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>
/// The lobby for those who want the list of rooms at once. It stands open beside the avatar, who tries on what lies on the shelves behind the
/// other tab.
/// </summary>
public sealed class Scene_Lobby : Scene_NewLobby
{
    public const int TAB_SHOP = 0,
        TAB_ROOMS = 1;

    public UITabBar tabBar = null!;

    public Text txtTitle = null!,
        txtNametag = null!,
        txtEXP = null!;
    public Image imgNametag = null!;

    /// <summary>The edge server whose rooms these are; a touch leads to the others.</summary>
    public Button txtSelectedChannel = null!;

    public GameObject imgAchievementBadge = null!;
    public Bar sliderAchievements = null!;

    /// <summary>Counts the days in which the picture of the season can still be finished.</summary>
    public GameObject panelPuzzlePass = null!;

    public Text txtPuzzlePassDay = null!;

    /// <summary>Chooses the lobby that the player comes back to from now on, and goes there.</summary>
    public static void Prefer(bool listOfRooms)
    {
        GameManager.Get().PlayClick_Default();
        Preferences.Set(Constants.Key.LOBBY_OF_ROOMS, listOfRooms ? 1 : 0);
        Preferences.Flush();
        GameManager.Get().scene.OrNull()?.GoScene(Scenes.Home);
    }

    public override void Refresh()
    {
        base.Refresh();
        if (MyPlayer.Get() is not { } player)
            return;
        txtSelectedChannel.Label = $"#{GameManager.Get().loginEdgeResult?.serverName}";
        txtTitle.Text = player.@public.title?.GetData()?.name ?? "";
        txtTitle.SetActive(txtTitle.Text != "");
        txtNametag.Text = GlobalUtility.ColorfyName(player.@public.name, player.@public.nameColor);
        txtEXP.Text = $"{player.@private.exp} / {player.@private.maxEXP}";
        GameUtility.LayoutNametag(player.@public.nametag?.GetData(), imgNametag, 1);

        var (completed, total, isClaimable) = Popup_Achievements.HasNew();
        sliderAchievements.Value = completed / (float)Math.Max(total, 1);
        imgAchievementBadge.SetActive(isClaimable);
        ShowSeason();
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e.type == GameEventType.EDGE_LOGINED)
            Refresh(); // another server has another name
    }

    public void OnTab() => Refresh();

    public void OnAchievements() => LobbyScreens.Show<Popup_Achievements>();

    public void OnFrame() => LobbyScreens.Show<Popup_Achievements>().tabBar.defaultPage = Popup_Achievements.Frames;

    public void OnClickToSquare() => Prefer(false);

    protected override void Leave()
    {
        if (tabBar.selected == TAB_ROOMS)
            base.Leave();
        else
            tabBar.selected = TAB_ROOMS;
    }

    private void ShowSeason()
    {
        var now = WorldClient.Get().serverDateTime;
        var end = ResourceManager
            .Get()
            .GetItemsByType(ResourceItem.Type.FRAME)
            .Where(static frame => frame.visible && frame.ContainsTag(Tag.SEASON_FRAME))
            .Max(static frame => frame.untilAt);
        panelPuzzlePass.SetActive(end > now);
        if (end > now)
            txtPuzzlePassDay.Text = $"D-{Math.Round((end.Value - now).TotalDays)}";
    }
}
