/*
 * Whenever the object is enabled, its children drop one after another into the places they hold at
 * that moment, and a routine then makes a random one hop every few seconds. Where less motion is
 * wanted, they simply stay in place.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;

namespace Hubbub.Game.Core;

/// <summary>Blocks with letters that tumble into their places. Now and then one of them hops: it was never meant to stand still.</summary>
[Rectangle]
public sealed class TumblingLetters : Component
{
    private const float FallSeconds = 0.5f,
        FallHeight = 260,
        HopHeight = 26,
        SecondsBetweenHops = 4;

    protected override void OnEnable()
    {
        if (Host.Current.Interface.LessMotion)
            return;
        for (var i = 0; i < Transform.Children.Count; i++)
        {
            var letter = (RectTransform)Transform.Children[i];
            var (place, turn) = (letter.AnchoredPosition, letter.LocalEuler);
            letter.TweenAnchoredPosition(place, FallSeconds).From(place + new Vector2(0, FallHeight)).Ease(Ease.BounceOut).Delay(i * 0.06f);
            // A letter that rests at 10 degrees starts at -30; one that rests upright does not
            // turn.
            letter.LocalEuler = turn * -3;
            letter.TweenLocalRotation(turn, FallSeconds).Delay(i * 0.06f);
        }
        Run(Hop());
    }

    private IEnumerator<Wait?> Hop()
    {
        while (true)
        {
            // Waiting first lets the fall end before a resting place is read: letter 10 lands
            // after 10 × 0.06 + 0.5 = 1.1 seconds.
            yield return Wait.Seconds(SecondsBetweenHops);
            var letter = (RectTransform)Transform.Children[Host.Current.Random.Next(Transform.Children.Count)];
            var place = letter.AnchoredPosition;
            yield return letter.TweenAnchoredPosition(place + new Vector2(0, HopHeight), 0.14f);
            yield return letter.TweenAnchoredPosition(place, 0.4f).Ease(Ease.BounceOut);
        }
    }
}
