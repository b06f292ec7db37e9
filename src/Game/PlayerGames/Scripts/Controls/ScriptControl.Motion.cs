using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.PlayerGames;

// Controls that move: with a unit, or by a tween.
public partial class ScriptControl
{
    /// <summary>A label over a unit is painted into a picture of its own.</summary>
    private const int LabelWeight = 40;

    /// <summary>While it hangs on a unit: the point in the world that its label follows.</summary>
    private RectTransform? _spot;

    // A tween takes the place of the one before it of the same kind, so that they cannot pile up
    private Tween _move;
    private Tween _scale;
    private Tween _turn;

    /// <summary>What holds its position: on a unit that is counted in units of the world.</summary>
    private RectTransform Mover => _spot.OrNull() ?? _rt;

    /// <summary>Hangs it on a unit, so far from its feet with y up. Without a unit it goes away.</summary>
    public virtual void AttachToUnit(ScriptPoint position, ScriptUnit? unit)
    {
        if (!Exists || unit is not { valid: true })
        {
            Destroy();
            return;
        }
        var place = ScriptStage.Finite(position);
        ScriptStage.Current.Reserve(LabelWeight);
        var spot = GameObject.CreateRectangle("Spot", unit.Unit.Transform).Rectangle!;
        spot.AnchorMin = spot.AnchorMax = spot.Size = default;
        spot.AnchoredPosition = place;
        MoveInto(GameObject.CreateRectangle("Label", spot).AddComponent<WorldLabel>().Transform);
        _rt.AnchoredPosition = default;
        _spot = spot;
    }

    public virtual void AttachToUnitID(ScriptPoint position, long id) => AttachToUnit(position, ScriptUnit.Find(id));

    public void DOMove(ScriptPoint target, float duration)
    {
        if (Exists)
            Replace(ref _move, Mover.TweenAnchoredPosition(ScriptStage.Finite(target) * new Vector2(1, -1), ScriptStage.Finite(duration)));
    }

    public void DOScale(ScriptPoint target, float duration)
    {
        if (Exists)
            Replace(ref _scale, _rt.TweenScale(new Vector3(ScriptStage.Finite(target), 1), ScriptStage.Finite(duration)));
    }

    public void DORotate(float angle, float duration)
    {
        if (Exists)
            Replace(ref _turn, _rt.TweenLocalRotation(new Vector3(0, 0, ScriptStage.Finite(angle)), ScriptStage.Finite(duration)));
    }

    public void DOKill()
    {
        _move.Kill();
        _scale.Kill();
        _turn.Kill();
    }

    private static void Replace(ref Tween running, Tween next)
    {
        running.Kill();
        running = next;
    }
}

/// <summary>Stands for a rectangle that shows particles. Scripts can move it like any control.</summary>
public sealed class ScriptParticleSystem(RectTransform rt) : ScriptControl(rt);
