/*
 * Collects the name, password and level limit of a new room and asks the game manager to create it
 * for the chosen mode and map.
 */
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
        // The form starts with a random name from the localized list, or an empty one if the list
        // is empty.
        base.Initialize();
        var names = Localizer.Get().GetList("Room");
        form.Fill(names.Length == 0 ? "" : names[Host.Current.Random.Next(names.Length)], "", 1);
    }

    /// <summary>
    /// Supplies the mode and map that OnOK sends, so it must run before the player confirms.
    /// </summary>
    public void Initialize(int mode, long customMapID)
    {
        _selectedMode = mode;
        _selectedCustomMapID = customMapID;
        txtTitle.Text = ModeInfo.NameOf(mode);
        form.inputLevel.Placeholder = LocalizerUtility.L("Popup_CreateRoom_Level_Placeholder");
    }

    public void OnOK()
    {
        GameManager.Get().PlayFX("click");
        // Input that fails the check sends nothing, and the form stays open.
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
