using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>A row whose children stretch in turn: somebody is about to say something.</summary>
public sealed class BusyDots : Row
{
    private const float RoundSeconds = 1.1f,
        StepSeconds = 0.15f,
        HopSeconds = 0.4f;

    protected override void OnUpdate()
    {
        var time = (float)(Time.UnscaledNow % RoundSeconds);
        for (var i = 0; i < Transform.Children.Count; i++)
        {
            var hop = Math.Clamp((time - i * StepSeconds) / HopSeconds, 0, 1);
            Transform.Children[i].LocalScale = new Vector3(1, 1 + 0.5f * MathF.Sin(hop * MathF.PI), 1);
        }
    }
}
