using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>Leaves one thing in the light. Nothing in the dark around it can be touched.</summary>
[Rectangle]
public sealed class Spotlight : Component
{
    private const float Margin = 12;

    /// <summary>Lies around the light; its halo is the dark.</summary>
    public Panel frame = null!;

    /// <summary>They keep touches away on each side of the light.</summary>
    public RectTransform left = null!, right = null!, above = null!, below = null!;

    private RectTransform? _target;

    /// <summary>How much room there is on each side of the light: left, below, right and above.</summary>
    public (float Left, float Below, float Right, float Above) Room { get; private set; }

    /// <param name="target">None leaves everything in the dark.</param>
    /// <param name="isTouchable">Whether it works as usual.</param>
    public void Show(RectTransform? target, bool isTouchable)
    {
        _target = target;
        frame.BlocksPointer = !isTouchable;
        Follow();
    }

    protected override void OnLateUpdate() => Follow();

    private void Follow()
    {
        var screen = GameObject.Rectangle!;
        var (width, height) = (screen.Width, screen.Height);
        var (low, high) = _target.IsAlive() ? (PlaceOf(_target.Rect.Min), PlaceOf(_target.Rect.Max)) : (new Vector2(-width), new Vector2(-width));
        Room = (low.X - Margin, low.Y - Margin, width - high.X - Margin, height - high.Y - Margin);
        frame.GameObject.Rectangle!.Stretch(Room.Left, Room.Below, Room.Right, Room.Above);
        left.Stretch(right: width - Room.Left);
        right.Stretch(left: width - Room.Right);
        below.Stretch(Room.Left, 0, Room.Right, height - Room.Below);
        above.Stretch(Room.Left, height - Room.Above, Room.Right);

        Vector2 PlaceOf(Vector2 corner)
        {
            var place = screen.InverseTransformPoint(_target.TransformPoint(new Vector3(corner, 0)));
            return new Vector2(place.X, place.Y) - screen.Rect.Min;
        }
    }
}
