using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Hangs in the world, but tells the player something and does not belong on a photo.</summary>
[Rectangle]
public sealed class NotOnPhotos : Component
{
    protected override void OnUpdate() => GetComponent<CanvasGroup>()!.Alpha = Scene_Game.Get()?.bScreenShotMode == true ? 0 : 1;
}
