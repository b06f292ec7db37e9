using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>A room in which a player-made map is played.</summary>
public sealed class Cell_CustomMode_Room : UICell
{
    public Text textName = null!,
        textMode = null!,
        textMembers = null!,
        textlevelLimit = null!;
    public GameObject objLocked = null!,
        objLevel = null!,
        selectImage = null!;
    public Image image_Icon = null!;

    private TRoomStub _data = null!;
    private Action<TRoomStub>? _callback;

    public void Initialize(TRoomStub data, bool selectRoom, Action<TRoomStub> callback)
    {
        (_data, _callback) = (data, callback);
        selectImage.SetActive(selectRoom);
        textName.Text = data.name;
        textMode.Text = $"{data.customMapName} - {ModeInfo.NameOf(data.customMapMode)}";
        textMembers.Text = $"{data.players}/{data.maxPlayers}";
        objLocked.SetActive(data.hasSecret);
        objLevel.SetActive(data.levelLimit > 1);
        textlevelLimit.Text = LocalizerUtility.L("Scene_Lobby_Room_LevelLimit", data.levelLimit);
        CustomMapInfo.ShowLogo(image_Icon, data.customMapImageUrl, data.customMapMode);
    }

    public override void OnClickToButton()
    {
        GameManager.Get().PlayFX("click");
        _callback?.Invoke(_data);
    }
}
