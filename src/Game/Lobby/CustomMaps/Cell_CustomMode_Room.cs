/*
 * Shows a room as a row that can be selected, and tells its owner through a callback which cell
 * and which room are meant. Initialize fills the widgets and, for the room that is already
 * selected, makes that call at once. The owner, Panel_CustomMode_Rooms, answers both a click and
 * this call by setting the mark with SetActiveSelectImage.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>A room in which a player-made map is played. A layout may leave out any of its widgets.</summary>
public sealed class Cell_CustomMode_Room : UICell
{
    public Text? textName,
        textMode,
        textMembers,
        textLikeCountAndPlayCount,
        textlevelLimit;
    public GameObject? objLocked,
        selectImage;
    public Image? image_Icon;

    private TRoomStub? data;
    private Action<Cell_CustomMode_Room, TRoomStub?>? callback;

    /// <summary>
    /// -1 until a room has been shown; the panel uses the same number for no selection.
    /// </summary>
    public long RoomId => data?.id ?? -1;

    public void Initialize(TRoomStub? data, bool selectRoom, Action<Cell_CustomMode_Room, TRoomStub?>? callback)
    {
        if (data == null)
            return;
        // Has to come before SetImageIcon, which takes the map's mode from this field.
        this.data = data;
        this.callback = callback;
        // The cell may have carried the mark for another room. If this one is selected, the
        // callback at the end sets it again, so this must come first.
        SetActiveSelectImage(false);
        SetName(data.name);
        SetMode(data.customMapName, data.customMapMode);
        SetMembers(data.players, data.maxPlayers);
        SetLock(data.hasSecret);
        SetLevelLimit(data.levelLimit);
        SetLikeCountAndPlayCount(data.customMapLikeCount, data.customMapPlayCount);
        SetImageIcon(data.customMapImageUrl);
        if (selectRoom)
            callback?.Invoke(this, data); // without the click's sound: the list is refilled every few seconds
    }

    public void SetActiveSelectImage(bool active) => selectImage?.SetActive(active);

    public void SetName(string value) => textName?.Text = value;

    public void SetMode(string customMapName, int value) => textMode?.Text = $"{customMapName} - {ModeInfo.NameOf(value)}";

    public void SetMembers(int players, int maxPlayers) =>
        textMembers?.Text = LocalizerUtility.L("Popup_CustomMode_Room_Members", players, maxPlayers);

    public void SetLock(bool value) => objLocked?.SetActive(value);

    public void SetLevelLimit(int levelLimit)
    {
        // Limits of 0 and 1 stay hidden.
        textlevelLimit?.GameObject.SetActive(levelLimit > 1);
        textlevelLimit?.Text = LocalizerUtility.L("Scene_Lobby_Room_LevelLimit", levelLimit);
    }

    public void SetLikeCountAndPlayCount(int likeCount, int playCount) =>
        textLikeCountAndPlayCount?.Text = CustomMapInfo.Popularity(likeCount, playCount);

    public void SetImageIcon(string url)
    {
        if (image_Icon != null)
            CustomMapInfo.ShowLogo(image_Icon, url, data?.customMapMode ?? RoomMode.CUSTOM);
    }

    public override void OnClickToButton()
    {
        PlayClick();
        // The room may still be null here, unlike in Initialize, so the receiver has to accept
        // that.
        callback?.Invoke(this, data);
    }
}
