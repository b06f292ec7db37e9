using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Is not seen while the player picks a quick message or an emotion, which open in the same place.</summary>
[Rectangle]
public sealed class BehindPickers : Component
{
    protected override void OnUpdate()
    {
        var isPicking = Scene_Game.Get() is { } scene && (scene.panelMacros.IsActiveAndEnabled || scene.panelEmotions.IsActiveAndEnabled);
        GetComponent<CanvasGroup>()!.Alpha = isPicking ? 0 : 1;
    }
}
