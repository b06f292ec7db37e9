using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Is not seen before the player has read how to play: nobody follows two explanations at once.</summary>
[Rectangle]
public sealed class BehindGuide : Component
{
    protected override void OnCreate() => Refresh();

    protected override void OnUpdate() => Refresh();

    private void Refresh() => GetComponent<CanvasGroup>()!.Alpha = Ingameguide.IsBeforePlayer ? 0 : 1;
}
