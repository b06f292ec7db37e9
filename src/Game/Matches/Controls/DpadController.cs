using Hubbub.Engine.Input;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// A pad or a button on the screen. It is asked once a frame instead of hearing of touches, so that a finger may slide onto it, and it
/// shares the fingers with the camera and the other controls through <see cref="TouchUtility"/>.
/// </summary>
[Rectangle]
public sealed class DpadController : Component, IPad
{
    private const int NoFinger = -1;
    private const float KnobReach = 76.5f,
        KnobPartBackPerSecond = 10,
        MinMove = 2,
        MinDistance = 1e-5f;

    /// <summary>Of the range. Nobody has to look for its edge to run.</summary>
    private const float PartOfFullPush = 0.25f;

    private static readonly HostLocal<List<DpadController>> All = new(() => []);

    /// <summary>The knob of a pad, which follows the finger.</summary>
    public RectTransform? _rtBall;

    /// <summary>On the knob of the pad.</summary>
    public Image? imgBall;

    /// <summary>How far from the middle a finger is taken, and how far away it is let go.</summary>
    public float inTouchRange = 200;

    public float maxDistance = 200;

    /// <summary>It has no knob to push, and keeps its finger wherever that is.</summary>
    public bool button;

    /// <summary>Takes a finger anywhere on its rectangle instead of within a distance.</summary>
    public bool checkInRectTransform;

    /// <summary>It is not drawn for keys and mouse, so a click must not take hold of it.</summary>
    public bool touchOnly;

    /// <summary>It counts as held in every frame.</summary>
    public bool alwaysTouched;

    /// <summary>A button that is a picture has another one while it is held.</summary>
    public Image? imgButton;

    public Sprite? spriteNormal,
        spriteDown;

    public KeyPosType KeyType;

    private Vector2 _lastPt,
        _designedPlace;
    private int lastPointerID = NoFinger;

    public bool isShown => GameObject.ActiveInHierarchy;

    public bool touched { get; private set; }
    public bool oldTouched { get; private set; }
    public bool isTouchUp => oldTouched && !touched;
    public bool isInTouchRange { get; private set; }

    /// <summary>The player has put it elsewhere.</summary>
    public bool isMoved { get; private set; }

    /// <summary>How far the finger has moved since the last frame.</summary>
    public Vector2 diff { get; private set; }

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
        Area.AnchoredPosition = _designedPlace;
        ControlLayout.Arrange(Area, KeyType);
        isMoved = Vector2.Distance(Area.AnchoredPosition, _designedPlace) > MinMove;
        ControlLayout.KeepInReach(Area);
        if (imgBall != null)
            ControlLayout.StylePad(GameObject, imgBall, Scene_Game.Get()?.panelController.spArrowKey ?? []);
    }

    public void DOUpdate()
    {
        oldTouched = touched;
        touched = false;
        if (IsActiveAndEnabled && !GameManager.Get().isPopupOpening)
            OfferTouches();
        if (!touched)
            Rest();
        else if (skipInput)
            touched = false;
        if (button)
            imgButton?.Sprite = touched ? spriteDown : spriteNormal;
        touched |= alwaysTouched && IsActiveAndEnabled;
    }

    /// <summary>Offers it a finger at a point of the screen; says whether it took it.</summary>
    public bool HandleTouchMove(int pointerID, Vector2 mousePosition)
    {
        var isOwn = pointerID == lastPointerID;
        if (!isOwn && (lastPointerID != NoFinger || oldTouched || TouchUtility.IsTouching(pointerID)))
            return false;
        if (!isShown || !Area.TryFromScreen(mousePosition, out var point))
            return false;
        point -= Area.Rect.Center;
        var distance = point.Length();
        var range = inTouchRange * Scale;
        if (!isOwn && !(checkInRectTransform ? Area.ContainsScreenPoint(mousePosition) : distance < range))
            return false;
        if (distance >= maxDistance * Scale || !isOwn && IsCovered(mousePosition))
            return false;

        direction = distance > MinDistance ? point / distance : default;
        sizeDirection = direction * Math.Min(1, distance / (PartOfFullPush * range));
        diff = oldTouched ? point - _lastPt : default;
        _lastPt = point;
        touched = true;
        isInTouchRange = distance < range;
        lastPointerID = pointerID;
        if (!button)
            _rtBall?.AnchoredPosition = direction * Math.Min(KnobReach, distance);
        if (button || isInTouchRange)
            TouchUtility.HandleTouchBegin(pointerID);
        return true;
    }

    /// <summary>Lets go of its finger.</summary>
    public void Reset()
    {
        oldTouched = touched = isInTouchRange = false;
        diff = default;
        if (lastPointerID != NoFinger)
            TouchUtility.HandleTouchEnd(lastPointerID);
        lastPointerID = NoFinger;
    }

    protected override void OnCreate()
    {
        All.Value.Add(this);
        _designedPlace = Area.AnchoredPosition;
    }

    protected override void OnDestroy()
    {
        All.Value.Remove(this);
        Reset();
    }

    /// <summary>
    /// Something that has been opened, or another button of the match, may lie over the control, and the press is meant for that. A player's game
    /// may have a button as large as the screen: one walks below it.
    /// </summary>
    private bool IsCovered(Vector2 pixel)
    {
        var top = Host.Current.Interface.ObjectAt(pixel);
        return top?.GetComponentInParent<IKeyLayer>() is { TakesKeys: true }
            || Scene_Game.Get() != null && top?.GetComponentInParent<Button>() is { } other && other.GameObject != GameObject;
    }

    private void OfferTouches()
    {
        if (touchOnly && !Host.Current.Input.UsesTouch)
            return;
        var touches = Inputs.Touches;
        for (var i = 0; i < touches.Count; i++)
            if (touches[i] is { IsDown: true } touch && HandleTouchMove(touch.Finger, touch.Position))
                return;
    }

    private void Rest()
    {
        var isLetGo = oldTouched && IsActiveAndEnabled; // one that was hidden under the finger has not been chosen
        Reset();
        oldTouched = isLetGo;
        skipInput = false;
        direction = sizeDirection = default;
        if (_rtBall != null && _rtBall.AnchoredPosition.LengthSquared() >= MinMove)
            _rtBall.AnchoredPosition *= 1 - Math.Min(1, KnobPartBackPerSecond * Time.Delta);
    }
}
