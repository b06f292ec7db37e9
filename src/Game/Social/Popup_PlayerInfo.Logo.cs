using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

// The picture that others see of the player.
public sealed partial class Popup_PlayerInfo
{
    /// <summary>The own one can be replaced, any other is shown large.</summary>
    public void OnChangeLogo()
    {
        GameManager.Get().Play_Sub();
        if (!IsOwn)
            Popup_Zoom.Open(imgLogo.picture.Sprite);
        else
            GameManager
                .Get()
                .SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_Profile_Warring"), _ =>
                    LogoUpload.Choose("Popup_PlayerInfo_ChangeLogo", $"players/{playerID}/changeLogo", () =>
                    {
                        Initialize(playerID);
                        GameManager.Get().DispatchEvent(GameEventType.MY_PROFILE_LOGO_UPDATE);
                    })
                );
    }
}
