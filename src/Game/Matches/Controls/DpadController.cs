using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>
/// A pad or a button on the screen. It is asked once a frame instead of hearing of touches, so that a finger may slide onto it, and it
/// shares the fingers with the camera and the other controls through <see cref="TouchUtility"/>.
/// </summary>
[Rectangle]
public sealed class DpadController : Component, IPad
{
    private const float KnobReach = 76.5f,
        KnobSpeed = 10,
        FullPush = 0.25f,
        Still = 2,
        Tiny = 1e-5f;

    private static readonly HostLocal<List<DpadController>> All = new(() => []);

    /// <summary>The knob of a pad, which follows the finger.</summary>
    public RectTransform? ball;

    /// <summary>How far from the middle a finger is taken, and how far away it is let go.</summary>
    public float inTouchRange = 200;

    public float maxDistance = 200;

    /// <summary>It has no knob to push, and keeps its finger wherever that is.</summary>
    public bool button;

    /// <summary>Takes a finger anywhere on its rectangle instead of within a distance.</summary>
    public bool checkInRectTransform;

    public KeyPosType keyType;

    private bool _wasTouched;
    private int _finger = -1;

    public bool touched { get; private set; }
    public bool oldTouched => _wasTouched;
    public bool isTouchUp => _wasTouched && !touched;

    /// <summary>Where the finger is, with a length of 1.</summary>
    public Vector2 direction { get; private set; }

    /// <summary>Where the finger is, with a length of up to 1.</summary>
    public Vector2 sizeDirection { get; private set; }

    /// <summary>A finger that is on it counts for nothing until it is lifted.</summary>
    [RuntimeState]
    public bool skipInput { get; set; }

    private RectTransform Area => GameObject.Rectangle!;
    private float Scale => Area.LocalScale.X;

    public static void UpdateAll()
    {
        var all = All.Value;
        for (var i = 0; i < all.Count; i++)
            all[i].DOUpdate();
    }

    /// <summary>Puts it where the player wants it.</summary>
    public void SetKeySetting()
    {
        ControlLayout.Arrange(Area, keyType);
        if (keyType == KeyPosType.KeyPos_LPad)
            ControlLayout.StylePad(GameObject, Scene_Game.Get()?.spArrowKey ?? []);
    }

    protected override void OnCreate() => All.Value.Add(this);

    protected override void OnDestroy()
    {
        All.Value.Remove(this);
        Release();
    }

    private void DOUpdate()
    {
        (_wasTouched, touched) = (touched, false);
        if (IsActiveAndEnabled && !GameManager.Get().isPopupOpening)
            foreach (var touch in Inputs.Touches)
                if (touch.IsDown && Take(touch))
                    break;

        if (!touched)
        {
            Release();
            skipInput = false;
            direction = sizeDirection = default;
            if (ball != null && ball.AnchoredPosition.LengthSquared() >= Still)
                ball.AnchoredPosition *= 1 - Math.Min(1, KnobSpeed * Time.Delta);
        }
        else if (skipInput)
            touched = false;
    }

    private bool Take(in Touch touch)
    {
        if (_finger >= 0 ? touch.Finger != _finger : TouchUtility.IsTouching(touch.Finger))
            return false;
        if (!Area.TryFromScreen(touch.Position, out var point))
            return false;
        point -= Area.Rect.Center;
        var (distance, range) = (point.Length(), inTouchRange * Scale);
        if (_finger < 0 && !(checkInRectTransform ? Area.ContainsScreenPoint(touch.Position) : distance < range))
            return false;
        if (distance >= maxDistance * Scale)
            return false;

        direction = distance > Tiny ? point / distance : default;
        if (ball != null && !button)
            ball.AnchoredPosition = direction * Math.Min(KnobReach, distance);
        sizeDirection = direction * Math.Min(1, distance / (FullPush * range));
        (touched, _finger) = (true, touch.Finger);
        if (button || distance < range)
            TouchUtility.HandleTouchBegin(_finger);
        return true;
    }

    private void Release()
    {
        if (_finger >= 0)
            TouchUtility.HandleTouchEnd(_finger);
        _finger = -1;
    }
}
