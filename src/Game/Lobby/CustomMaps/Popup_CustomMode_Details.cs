/*
 * Fills a popup from one custom map and turns its two buttons into requests to GameManager.
 * Initialize(map) has to come before either button, because both send the map id it stores, which
 * is -1 until then. Joining sends the map's name as shown, creating sends the name the player may
 * have edited.
 */
using System.Globalization;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>One player-made map: join any room on it, or create one.</summary>
public sealed class Popup_CustomMode_Details : UIPopup_Base
{
    public InputField inputName = null!,
        inputSecret = null!,
        inputLevel = null!;
    public Image imgMapIcon = null!;
    public Text txtMapName = null!,
        txtMapDesc = null!,
        txtMapLikeCount = null!;

    /// <summary>What the map's maker wrote about it.</summary>
    public Text txtMakerNote = null!;

    private long _selectedCustomMapID = -1;

    public override void Initialize()
    {
        base.Initialize();
        // Clears what was typed earlier; the overload that takes a map leaves password and level
        // as they are.
        inputSecret.Text = "";
        inputLevel.Text = "1";
    }

    public void Initialize(TCustomMap map)
    {
        _selectedCustomMapID = map.id;
        CustomMapInfo.ShowLogo(imgMapIcon, map.imageURL, map.mode);
        txtMapName.Text = map.name;
        txtMapDesc.Text = ModeInfo.NameOf(map.mode);
        txtMakerNote.Text = map.desc;
        txtMapLikeCount.Text = CustomMapInfo.Popularity(map.likeCount, map.playCount);
        inputName.Text = map.name;
    }

    public void OnQuickJoin()
    {
        PlayClick();
        GameManager
            .Get()
            .JoinRoom(RoomMode.CUSTOM + Constants.QUICK_JOIN_ROOM_ID, customMapID: _selectedCustomMapID, name: txtMapName.Text);
    }

    public void OnCreateRoom()
    {
        PlayClick();
        var secret = inputSecret.Text.Trim();
        if (!Prompts.IsClean(secret))
            return; // the dialog for joining trims a password and refuses such words, so nobody could come in
        // Stays 1 for an empty field, since the test below then skips TryReadNumber. Text that
        // can't be read creates no room: an alert comes instead, and then the focus returns to the
        // field.
        var level = 1;
        if (inputLevel.Text == "" || Utility.TryReadNumber(inputLevel.Text, out level))
            GameManager.Get().CreateRoom(inputName.Text, RoomMode.CUSTOM, secret, level, _selectedCustomMapID, playMode: true);
        else
            GameManager.Get().AlertThen(LocalizerUtility.L("Popup_CustomMode_LevelRequired"), inputLevel.Focus);
    }
}
