/*
 * Creates three panels once and then stretches them each frame, working out every height from the
 * clock alone, so no progress is stored.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>Three blocks that hop in turn: somebody is about to say something.</summary>
public sealed class BusyDots : Row
{
    private const int Count = 3;
    private const float Side = 27, RoundSeconds = 1.1f;

    public BusyDots()
    {
        Gap = new Vector2(18, 0);
        Padding = new Edges(6, 0);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        for (var i = 0; i < Count; i++)
        {
            var dot = GameObject.CreateRectangle("dot", Transform).AddComponent<Panel>();
            dot.Rectangle.SetSize(new Vector2(Side));
            dot.Color = Color.Parse("#12262E");
            dot.Corners = new Corners(7);
        }
    }

    protected override void OnUpdate()
    {
        var time = (float)(Time.UnscaledNow % RoundSeconds) / RoundSeconds;
        for (var i = 0; i < Count; i++)
        {
            // Each dot starts 0.14 of a round after the one before and hops for a third of it. The
            // last runs from 0.28 to about 0.61; then all rest until the next round.
            var phase = Math.Clamp((time - i * 0.14f) * 3, 0, 1);
            // Finds the dots by child index, so no other child may come before them.
            Transform.Children[i].LocalScale = new Vector3(1, 1 + 0.25f * MathF.Sin(phase * MathF.PI), 1);
        }
    }
}
