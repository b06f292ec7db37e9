using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Shows one picture as large as the screen allows.</summary>
public sealed class Popup_Zoom : UIPopup_Base
{
    public Image image = null!;

    public static void Open(Sprite? sprite) => GameManager.Get().SpawnPopup_Normal<Popup_Zoom>().Initialize(sprite);

    public void Initialize(Sprite? sprite) => image.Sprite = sprite;
}
