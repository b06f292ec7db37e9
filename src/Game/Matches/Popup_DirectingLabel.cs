/*
 * Plays a list of steps on one label as a routine. Show stops whatever still runs, resets text,
 * scale, position and alpha, and starts Play, which turns the steps into tweens or pauses and
 * hides the label at the end. _play holds the routine so that Stop can end it together with the
 * tweens, both before a new text and when the label is disabled.
 */
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A line of text that the server directs: it fades, grows, moves and stays, step by step.</summary>
public sealed class Popup_DirectingLabel : UIPopup_Base
{
    public Text text = null!;
    public RectTransform contentsRT = null!;
    public CanvasGroup canvasGroup = null!;

    private Routine? _play;
    private float? originalFontSize;

    private enum DirectingType
    {
        Fade,
        Scale,
        Move,
        Stay,
    }

    private enum PlayType
    {
        None,
        PrevComplete,
    }

    /// <param name="text">Without one there is nothing to show.</param>
    /// <param name="fontSize">0 for the usual size.</param>
    public void Show(string text, Color color, int fontSize, IReadOnlyList<TDirectingLabelValue> directings)
    {
        if (text == "")
        {
            Hide();
            return;
        }
        // Has to come before the resets below: a tween still running would overwrite them.
        Stop();
        this.text.Text = text;
        this.text.Color = color;
        this.text.TextSize = fontSize > 0 ? fontSize : originalFontSize;
        contentsRT.LocalScale = Vector3.One;
        contentsRT.AnchoredPosition = default;
        canvasGroup.Alpha = 1;
        _play = Run(Play(directings));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Kept before Show changes it, so that a font size of 0 can bring it back.
        originalFontSize = text.TextSize;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Stop();
    }

    private void Stop()
    {
        _play?.Stop();
        contentsRT.KillTweens();
        canvasGroup.KillTweens();
    }

    private IEnumerator<Wait?> Play(IReadOnlyList<TDirectingLabelValue> steps)
    {
        Tween? last = null;
        for (var i = 0; i < steps.Count; i++)
        {
            var step = steps[i];
            // The step before counts whatever its type: a Fade after a Move starts from the Move's
            // end_value.
            var before = step.startValue_same_prevEnd ? steps[Math.Max(0, i - 1)] : null; // the first one rests where it ends
            // With None a step starts alongside the tween before it; otherwise it waits for that
            // tween to end.
            if (Utility.ParseEnum<PlayType>(step.play_type) != PlayType.None && last is { } previous)
                yield return previous;
            var value = before?.end_value ?? step.start_value;
            var start = before != null ? GetEndVector(before) : GetStartVector(step);
            switch (Utility.ParseEnum<DirectingType>(step.directing_type))
            {
                case DirectingType.Fade:
                    last = canvasGroup.TweenAlpha(step.end_value, step.duration).From(value).Delay(step.delay);
                    break;
                case DirectingType.Scale:
                    // Set at once, so the text already has its starting size while the delay runs.
                    contentsRT.LocalScale = new Vector3(start, 1);
                    last = contentsRT.TweenScale(new Vector3(GetEndVector(step), 1), step.duration).Delay(step.delay);
                    break;
                case DirectingType.Move:
                    contentsRT.AnchoredPosition = start;
                    last = contentsRT.TweenAnchoredPosition(GetEndVector(step), step.duration).Delay(step.delay);
                    break;
                case DirectingType.Stay:
                    // Holds up the list while tweens already started go on: after a Fade of 1
                    // second and a Stay of 2, both without delay, a Move with None begins at 2
                    // seconds.
                    yield return Wait.Seconds(step.duration);
                    break;
            }
        }
        // With no tween at all, as in a list of Stay steps, there is nothing left to await and the
        // label hides.
        if (last is { } end)
            yield return end;
        Hide();
    }

    private static Vector2 GetStartVector(TDirectingLabelValue step) => new(step.start_vector_x, step.start_vector_y);

    private static Vector2 GetEndVector(TDirectingLabelValue step) => new(step.end_vector_x, step.end_vector_y);
}
