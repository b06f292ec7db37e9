/*
 * The constructor records a control's parent, order and layout, then moves it under another parent
 * at the same corners, and PutBack restores what was recorded.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>A live control that is moved above a dimming for a while, without moving on the screen.</summary>
internal sealed class LiftedControl
{
    private readonly RectTransform _control;
    private readonly Transform _home;
    private readonly int _order;
    private readonly Axes _followsContent;
    private readonly Vector2 _anchorMin,
        _anchorMax,
        _position,
        _size;

    public LiftedControl(RectTransform control, RectTransform above)
    {
        _control = control;
        _home = control.Parent!;
        _order = control.SiblingIndex;
        _followsContent = control.FollowsContent;
        _anchorMin = control.AnchorMin;
        _anchorMax = control.AnchorMax;
        _position = control.AnchoredPosition;
        _size = control.SizeDelta;

        // Measured while the control is still at home: SetParent does not keep the placement here,
        // so afterwards the old corners could not be found.
        var bounds = ControlCopy.CornersOf(control, above);
        control.SetParent(above, keepWorldPlacement: false);
        // Otherwise the content could decide the size again and undo what Place sets.
        control.FollowsContent = Axes.None;
        ControlCopy.Place(control, bounds.Min, bounds.Max);
    }

    public void PutBack()
    {
        if (!_control.IsAlive() || !_home.IsAlive())
            return;
        _control.SetParent(_home, keepWorldPlacement: false);
        // The index counts among the children of the home, so it is set only after the return
        // there.
        _control.SiblingIndex = _order;
        _control.AnchorMin = _anchorMin;
        _control.AnchorMax = _anchorMax;
        _control.SizeDelta = _size;
        _control.AnchoredPosition = _position;
        _control.FollowsContent = _followsContent;
    }
}
