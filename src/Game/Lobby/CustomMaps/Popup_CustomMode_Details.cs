using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>One player-made map, and the two ways onto it.</summary>
public sealed class Popup_CustomMode_Details : UIPopup_Base
{
    public RoomForm form = null!;
    public Image imgMapIcon = null!;
    public Text txtMapName = null!,
        txtMapDesc = null!,
        txtMapLikeCount = null!,
        txtMapMode = null!;

    private long _selectedCustomMapID = -1;

    public void Initialize(TCustomMap map)
    {
        _selectedCustomMapID = map.id;
        CustomMapInfo.ShowLogo(imgMapIcon, map.imageURL, map.mode);
        txtMapName.Text = map.name;
        txtMapMode.Text = ModeInfo.NameOf(map.mode);
        txtMapDesc.Text = map.desc;
        txtMapLikeCount.Text = CustomMapInfo.Popularity(map.likeCount, map.playCount);
        form.Fill(map.name, "", 1);
    }

    /// <summary>Into any room on this map.</summary>
    public void OnQuickJoin()
    {
        GameManager.Get().PlayFX("click");
        GameManager
            .Get()
            .JoinRoom(RoomMode.CUSTOM + Constants.QUICK_JOIN_ROOM_ID, customMapID: _selectedCustomMapID, name: txtMapName.Text);
    }

    public void OnCreateRoom()
    {
        GameManager.Get().PlayFX("click");
        if (form.Check())
            GameManager
                .Get()
                .CreateRoom(form.RoomName, RoomMode.CUSTOM, form.Secret, form.LevelLimit, _selectedCustomMapID, playMode: true);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_ROOM_JOINED)
            Hide();
    }
}
