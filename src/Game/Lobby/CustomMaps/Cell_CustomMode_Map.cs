using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>A map of a list.</summary>
public sealed class Cell_CustomMode_Map : UICell
{
    public GameObject objSelected = null!;
    public Image imageLogo = null!;
    public Text textTitle = null!,
        textMode = null!,
        textRooms = null!,
        textLikeCount = null!;

    private TCustomMap _data = null!;
    private Action<TCustomMap>? _callback;

    public void Initialize(TCustomMap data, Action<TCustomMap> callback, bool selected)
    {
        (_data, _callback) = (data, callback);
        objSelected.SetActive(selected);
        CustomMapInfo.ShowLogo(imageLogo, data.imageURL, data.mode);
        textTitle.Text = data.name;
        textMode.Text = ModeInfo.NameOf(data.mode);
        textRooms.Text = $"{LocalizerUtility.L("Popup_CustomMode_Playing")} : {data.roomCount}";
        textLikeCount.Text = CustomMapInfo.Popularity(data.likeCount, data.playCount);
    }

    public override void OnClickToButton()
    {
        GameManager.Get().PlayFX("click");
        _callback?.Invoke(_data);
    }

    public void OnClickToLogo()
    {
        GameManager.Get().PlayFX("click");
        Popup_Zoom.Open(imageLogo.Sprite);
    }
}
