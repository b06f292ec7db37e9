/*
 * Lets scripts set up and read a slider whose work is done by the PictureSlider of the template.
 * The constructor fetches that component after the base one has built the object. Numbers go to
 * the component, which places its own plates, while each picture goes through ScriptImage.Show to
 * one plate.
 */
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>A value to drag, of three parts that can have pictures.</summary>
public sealed class ScriptSlider : ScriptControl
{
    private readonly PictureSlider _slider;

    public ScriptSlider(ScriptRect? rect)
        : base(rect) => _slider = Go.GetComponent<PictureSlider>()!;

    public float value
    {
        get => Exists ? _slider.Value : 0;
        set
        {
            if (Exists)
                _slider.Value = value;
        }
    }

    public float minAmount
    {
        get => Exists ? _slider.Min : 0;
        set
        {
            // NaN and the infinities become 0, so the limit handed on is a finite number.
            if (Exists)
                _slider.Min = float.IsFinite(value) ? value : 0;
        }
    }

    public float maxAmount
    {
        get => Exists ? _slider.Max : 0;
        set
        {
            if (Exists)
                _slider.Max = float.IsFinite(value) ? value : 0;
        }
    }

    // Pictures by their full names
    public string backgroundImage
    {
        set
        {
            // Null or a name that finds no picture changes nothing, so a picture set earlier
            // stays; the fill and the handle work alike.
            if (Exists)
                ScriptImage.Show(_slider.background, value);
        }
    }
    public string fillImage
    {
        set
        {
            if (Exists)
                ScriptImage.Show(_slider.fill, value);
        }
    }
    public string handleImage
    {
        set
        {
            if (Exists)
                ScriptImage.Show(_slider.handle, value);
        }
    }

    /// <summary>How far the track stays away from the upper edge, and from the lower one.</summary>
    public float backgroundTop
    {
        get => Exists ? _slider.Insets.X : 0;
        set
        {
            // Insets holds the top in X and the bottom in Y. The copy keeps the other one, and
            // assigning it makes the slider place its plates again.
            if (Exists)
                _slider.Insets = _slider.Insets with { X = ScriptStage.Finite(value) };
        }
    }

    /// <inheritdoc cref="backgroundTop"/>
    public float backgroundBottom
    {
        get => Exists ? _slider.Insets.Y : 0;
        set
        {
            if (Exists)
                _slider.Insets = _slider.Insets with { Y = ScriptStage.Finite(value) };
        }
    }

    public bool handleActive
    {
        get => Exists && _slider.handle.GameObject.ActiveSelf;
        set
        {
            if (Exists)
                _slider.handle.GameObject.SetActive(value);
        }
    }

    public float handleWidth
    {
        get => Exists ? _slider.handle.GameObject.Rectangle!.Width : 0;
        set
        {
            // Both anchors of the handle share one X, so this is its full width, and a change of
            // the slider's value does not alter it.
            if (Exists)
                _slider.handle.GameObject.Rectangle!.Width = ScriptStage.Finite(value);
        }
    }

    [MoonSharpHidden]
    public static ScriptSlider New(ScriptRect? rect = null) => new(rect);
}
