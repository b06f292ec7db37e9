/*
 * Shows one map as a row and reports a click on it to whoever filled the row. The click does not
 * mark the row: the owner decides that with the selected argument when it fills its table. The
 * logo has a click of its own, which opens the picture and leaves the selection alone.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>A player-made map in a list.</summary>
public sealed class Cell_CustomMode_Map : UICell
{
    public GameObject objSelected = null!;
    public Image imageLogo = null!;
    public Text textTitle = null!,
        textMode = null!,
        textRooms = null!,
        textLikeCount = null!;

    private TCustomMap data = new();
    private Action<TCustomMap>? callback;

    public void Initialize(TCustomMap data, Action<TCustomMap>? callback, bool selected)
    {
        // Has to come before SetImageLogo, which takes the mode for the substitute picture from
        // this field.
        this.data = data;
        this.callback = callback;
        SetSeleceted(selected);
        SetImageLogo(data.imageURL);
        SetTitle(data.name);
        SetMode(data.mode);
        SetRooms(data.roomCount);
        SetLikeCount(data.likeCount, data.playCount);
    }

    public void SetSeleceted(bool value) => objSelected.SetActive(value);

    public void SetTitle(string value) => textTitle.Text = value;

    public void SetImageLogo(string value) => CustomMapInfo.ShowLogo(imageLogo, value, data.mode);

    public void SetMode(int value) => textMode.Text = ModeInfo.NameOf(value);

    public void SetRooms(int value) => textRooms.Text = $"{LocalizerUtility.L("Popup_CustomMode_Playing")} : {value}";

    public void SetLikeCount(int likeCount, int playCount) => textLikeCount.Text = CustomMapInfo.Popularity(likeCount, playCount);

    public override void OnClickToButton()
    {
        PlayClick();
        callback?.Invoke(data);
    }

    public void OnClickToLogo()
    {
        PlayClick();
        // Takes the sprite that the element holds now: until the logo has loaded, that is the
        // picture of the mode.
        Popup_Zoom.Open(imageLogo.Sprite);
    }
}
