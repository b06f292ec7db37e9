using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The list of rooms over whatever the player does. Who likes it best of all gets a lobby made of it.</summary>
public sealed class Popup_RoomList : UIPopup_Base
{
    public Panel_RoomList list = null!;

    /// <summary>Leads to <see cref="Scene_Lobby"/>, now and after every match.</summary>
    public Button btStay = null!;

    public override void Initialize()
    {
        base.Initialize();
        btStay.SetActive(Scene_NewLobby.instance is not Scene_Lobby);
        list.Refresh();
        list.table.ScrollsToTop();
    }

    public void OnClickToStay() => Scene_Lobby.Prefer(true);
}
