using Hubbub.Engine.Templates;

namespace Hubbub.Game.Social;

/// <summary>The pages of the clan window as a scene of their own. It loads nothing: its opener fills in the clan.</summary>
public sealed class Scene_Clan : Scene_Base
{
    public Scene_Clan_Joined panelJoined = null!;
    public Scene_Clan_NotJoined panelNotJoined = null!;

    [RuntimeState]
    public TClan? tclan;

    [RuntimeState]
    public IReadOnlyList<TPlayer> joinRequests = [];

    public override void Refresh()
    {
        base.Refresh();
        panelNotJoined.SetActive(tclan == null);
        panelJoined.SetActive(tclan != null);
        if (tclan == null)
            return;
        panelJoined.Refresh();
        panelNotJoined.Refresh();
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            Refresh();
    }

    public void OnBack() => GoScene(Scenes.Lobby);

    protected override void OnStart()
    {
        base.OnStart();
        if (!WorldClient.Get().connected)
            Host.Current.Scenes.Load(Scenes.Login);
    }
}
