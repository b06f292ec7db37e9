using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// With keys and mouse the buttons of a match only show what their keys do, so they stand small in a row in the lower right corner. For
/// fingers each goes back to its own place and size.
/// </summary>
[Rectangle]
public sealed class DeskRow : Component
{
    private const float DepthOfKey = 24;

    /// <summary>From the right. Each lies in a frame that lies in this rectangle.</summary>
    public RectTransform[] buttons = [];

    /// <summary>The height of each button. The size that a player can choose is for fingers.</summary>
    public float size = 92;

    /// <summary>From the corner, and between two buttons.</summary>
    public float right = 40,
        bottom = 56,
        gap = 18;

    private Place[] _places = [];
    private bool _isLaidOut;

    /// <summary>Puts every button back to where fingers find it, until the next frame.</summary>
    public void Release()
    {
        if (!_isLaidOut)
            return;
        _isLaidOut = false;
        for (var i = 0; i < buttons.Length; i++)
            (buttons[i].AnchoredPosition, buttons[i].LocalScale) = (_places[i].At, new Vector3(_places[i].Scale));
    }

    /// <summary>A button whose key does nothing for a long time is faded out, and the others close up.</summary>
    public static bool IsFaded(Component button) => button.GetComponent<CanvasGroup>() is { Alpha: 0 };

    /// <summary>Puts those that show side by side, from the corner on.</summary>
    public void LayOut()
    {
        for (var i = 0; i < buttons.Length && !_isLaidOut; i++)
            (_places[i].At, _places[i].Scale) = (buttons[i].AnchoredPosition, buttons[i].LocalScale.X);
        _isLaidOut = true;

        var area = GameObject.Rectangle!.Rect;
        var corner = new Vector2(area.Max.X - right, area.Min.Y + bottom);
        for (var i = 0; i < buttons.Length; i++)
        {
            var button = buttons[i];
            if (!button.GameObject.ActiveSelf || IsFaded(button) || button.GetComponent<DpadController>() is { isMoved: true })
                continue;
            var scale = size / button.Size.Y;
            var extent = button.Size * scale;
            button.LocalScale = new Vector3(scale);
            button.LocalPosition =
                new Vector3(corner + new Vector2(-extent.X, extent.Y) / 2 - extent * (new Vector2(0.5f) - button.Pivot), 0)
                - button.Parent!.LocalPosition;
            HangCap(_places[i].Cap, scale);
            corner.X -= extent.X + gap;
        }
    }

    protected override void OnCreate() =>
        _places = Array.ConvertAll(buttons, static button => new Place
        {
            Cap = button.GetComponentInChildren<KeyCap>(includeInactive: true),
        });

    protected override void OnLateUpdate()
    {
        if (Host.Current.Input.UsesTouch)
            Release();
        else
            LayOut();
    }

    /// <summary>The key keeps its size, and hangs on the lower edge.</summary>
    private static void HangCap(KeyCap? cap, float scale)
    {
        if (cap?.GameObject.Rectangle is not { } area)
            return;
        area.LocalScale = new Vector3(1 / scale);
        area.AnchoredPosition = new Vector2(0, -DepthOfKey / scale);
    }

    /// <summary>Where a button is for fingers.</summary>
    private struct Place
    {
        public Vector2 At { get; set; }
        public float Scale { get; set; }
        public KeyCap? Cap { get; init; }
    }
}
