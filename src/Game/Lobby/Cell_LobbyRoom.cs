/*
 * Fills one row of a room list from a room stub: icon, mode, name, players, lock, level limit and
 * state. Show sets each widget anew, so a cell that is used again keeps nothing of the room
 * before.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>A room in the lobby that lists them.</summary>
public sealed class Cell_LobbyRoom : UICell
{
    /// <summary>All story modes share the icon of this one.</summary>
    private const int StoryIcon = 1000;

    public Image imgIcon = null!;
    public Text txtName = null!,
        txtMode = null!,
        txtLevelLimit = null!,
        txtPlayers = null!;
    public GameObject objLocked = null!,
        objPlay = null!,
        objPlaying = null!;

    public void Show(TRoomStub room)
    {
        var art = GlobalData.Get();
        // The keys and the sprites run in parallel, so the index of a mode's key is also that of
        // its sprite. A mode without a key gives -1 and gets the default picture.
        var icon = art.spriteModeKeys.IndexOf(RoomMode.isStoryMode(room.mode) ? StoryIcon : room.mode);
        imgIcon.Sprite = icon < 0 ? art.spriteModeDefault : art.spriteModeValues.ElementAtOrDefault(icon);
        txtMode.Text = ModeInfo.NameOf(room.mode);
        txtName.Text = room.name;
        txtPlayers.Text = $"{room.players}/{room.maxPlayers}";
        objLocked.SetActive(room.hasSecret);
        // A limit of 0 or 1 is not shown; from 2 on it is.
        txtLevelLimit.SetActive(room.levelLimit > 1);
        txtLevelLimit.Text = LocalizerUtility.L("Scene_Lobby_Room_LevelLimit", room.levelLimit);
        objPlay.SetActive(room.state == Room.State.IDLE);
        objPlaying.SetActive(room.state != Room.State.IDLE);
    }
}
