using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// Is not seen while the player picks a quick message or an emotion, which open in the same place, nor on a photo.
/// </summary>
[Rectangle]
public sealed class BehindPickers : Component
{
    protected override void OnUpdate()
    {
        var isHidden =
            Scene_Game.Get() is { } scene
            && (scene.bScreenShotMode || scene.panelMacros.IsActiveAndEnabled || scene.panelEmotions.IsActiveAndEnabled);
        GetComponent<CanvasGroup>()!.Alpha = isHidden ? 0 : 1;
    }
}
