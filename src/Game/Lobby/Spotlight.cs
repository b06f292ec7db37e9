using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>Leaves one thing in the light. Nothing in the dark around it can be touched.</summary>
[Rectangle]
public sealed class Spotlight : Component
{
    private const float Margin = 12,
        BoxMargin = 40;

    /// <summary>Lies around the light; its halo is the dark.</summary>
    public Panel frame = null!;

    /// <summary>They keep touches away on each side of the light.</summary>
    public RectTransform left = null!,
        right = null!,
        above = null!,
        below = null!;

    private RectTransform? _target;

    /// <summary>How much room there is on each side of the light.</summary>
    private (float Left, float Below, float Right, float Above) _room;

    /// <param name="target">None leaves everything in the dark.</param>
    /// <param name="isTouchable">Whether it works as usual.</param>
    public void Show(RectTransform? target, bool isTouchable)
    {
        _target = target;
        frame.BlocksPointer = !isTouchable;
        Follow();
    }

    /// <summary>Puts a box where the most room is beside the light, or below or above it.</summary>
    public void PlaceBeside(RectTransform box)
    {
        var screen = GameObject.Rectangle!;
        var fitsBeside = Math.Max(_room.Left, _room.Right) >= box.Width + 2 * BoxMargin;
        box.AnchoredPosition =
            !_target.IsAlive() ? Vector2.Zero
            : fitsBeside ? new Vector2(_room.Left >= _room.Right ? _room.Left - screen.Width : screen.Width - _room.Right, 0) / 2
            : new Vector2(0, _room.Below >= _room.Above ? _room.Below - screen.Height : screen.Height - _room.Above) / 2;
    }

    protected override void OnLateUpdate() => Follow();

    private void Follow()
    {
        var screen = GameObject.Rectangle!;
        var (width, height) = (screen.Width, screen.Height);
        if (_target.IsAlive())
        {
            var (low, high) = (PlaceOf(_target.Rect.Min), PlaceOf(_target.Rect.Max));
            _room = (low.X - Margin, low.Y - Margin, width - high.X - Margin, height - high.Y - Margin);
        }
        else
            _room = (width / 2, height / 2, width / 2, height / 2);
        frame.GameObject.Rectangle!.Stretch(_room.Left, _room.Below, _room.Right, _room.Above);
        left.Stretch(right: width - _room.Left);
        right.Stretch(left: width - _room.Right);
        below.Stretch(_room.Left, 0, _room.Right, height - _room.Below);
        above.Stretch(_room.Left, height - _room.Above, _room.Right);

        Vector2 PlaceOf(Vector2 corner)
        {
            var place = screen.InverseTransformPoint(_target.TransformPoint(new Vector3(corner, 0)));
            return new Vector2(place.X, place.Y) - screen.Rect.Min;
        }
    }
}
