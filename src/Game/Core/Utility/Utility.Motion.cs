using Hubbub.Engine.Animation;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

// Things that move, and what happens when they have arrived.
public static partial class Utility
{
    /// <summary>So much of an animation counts as all of it: the rest is only its way back.</summary>
    private const float NearlyOver = 0.99f;

    /// <summary>Plays a state of the animator's first layer and calls back at its end.</summary>
    public static Routine PlayAndThen(Component behaviour, Animator animator, string name, Action? callback = null)
    {
        return behaviour.Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            animator.Play(name);
            yield return null; // the state begins with the next frame
            yield return null;
            yield return Wait.Until(() => animator.NormalizedTime >= NearlyOver);
            callback?.Invoke();
        }
    }

    /// <summary>Lets a copy of a cell fly into a target, where it vanishes.</summary>
    /// <param name="parent">What the copy lies on; the target unless another one is given.</param>
    /// <param name="reverse">It grows out of nothing instead.</param>
    /// <returns>The copy; none when there is no cell or no target any more.</returns>
    public static GameObject? DOMoveCell(
        GameObject? cell,
        GameObject? target,
        float duration = 0.5f,
        Action? onComplete = null,
        Transform? parent = null,
        bool reverse = false
    )
    {
        if (!cell.IsAlive() || !target.IsAlive())
            return null;
        var copy = Clone(cell);
        copy.Transform.SetParent(parent ?? target.Transform);
        copy.Rectangle?.Floating = true;

        var (from, to) = reverse ? (0f, 1f) : (1f, 0f);
        var group = copy.GetOrAddComponent<CanvasGroup>();
        group.Interactable = group.BlocksPointer = false;
        group.TweenAlpha(to, duration).From(from);
        copy.Transform.TweenScale(to, duration).From(from);
        copy.Transform.TweenPosition(target.Transform.Position, duration)
            .OnComplete(() =>
            {
                copy.Destroy();
                onComplete?.Invoke();
            });
        return copy;
    }
}
