using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

// The picture that others see of the player.
public sealed partial class Popup_PlayerInfo
{
    /// <summary>The own logo can be replaced, any other is shown large.</summary>
    public void OnChangeLogo()
    {
        Play_Sub();
        if (IsOwn)
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_Profile_Warring"), _ => PickLogo());
        else
            Popup_Zoom.Open(imgLogo.Sprite);
    }

    /// <param name="bytes">The picture; without it the file at the path is read.</param>
    public IEnumerator<Wait?> UploadLogo(byte[]? bytes, string path) =>
        LogoUpload.Upload(bytes, path, $"players/{MyPlayer.Get()?.id}/changeLogo", () =>
        {
            Reload();
            GameManager.Get().DispatchEvent(GameEventType.MY_PROFILE_LOGO_UPDATE);
        });

    // Not run on the popup: closing it would stop the upload and leave the loading overlay up
    private void PickLogo() => LogoUpload.Pick("Popup_PlayerInfo_ChangeLogo", path => PlatformManager.Get().Run(UploadLogo(null, path)));

    private void ShowLogo(TPlayer player)
    {
        var head = PlayerFace.HeadOf(player) ?? spriteDefaultLogo;
        PlayerFace.Load(imgLogo, player.id, head);
        PlayerFace.Load(imgLogo2, player.id, head);
    }
}
