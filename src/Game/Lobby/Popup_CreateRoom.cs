using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>Opens a room of a mode. It stays until the server lets the player in.</summary>
public sealed class Popup_CreateRoom : UIPopup_Base
{
    public Text txtTitle = null!;
    public RoomForm form = null!;

    private int _selectedMode = -1;
    private long _selectedCustomMapID = -1;

    public override void Initialize()
    {
        base.Initialize();
        form.Fill("", "", 1);
        OnClickToRandomName();
    }

    public void Initialize(int mode, long customMapID)
    {
        (_selectedMode, _selectedCustomMapID) = (mode, customMapID);
        txtTitle.Text = ModeInfo.NameOf(mode);
    }

    public void OnClickToRandomName()
    {
        var names = Localizer.Get().GetList("Room");
        form.inputName.Text = Random.Shared.GetItems(names, 1)[0];
    }

    public void OnOK()
    {
        GameManager.Get().PlayFX("click");
        if (!form.Check())
            return;
        GameManager.Get().CreateRoom(form.RoomName, _selectedMode, form.Secret, form.LevelLimit, _selectedCustomMapID, playMode: true);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_ROOM_JOINED)
            Hide();
    }
}
