using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Where a control keeps the place that the player gave it.</summary>
public enum KeyPosType
{
    KeyPos_LPad,
    KeyPos_RPad_1,
    KeyPos_RPad_2,
    KeyPos_RPad_3,
}

/// <summary>Where the player wants the controls of a match, and how large.</summary>
public static class ControlLayout
{
    /// <summary>The styles of the pad.</summary>
    public const int Classic = 0,
        KnobOnly = 1;

    /// <summary>Puts a control there, as large as the player wants it. One that was never moved stays where it is.</summary>
    public static void Arrange(RectTransform area, KeyPosType control)
    {
        var place = area.AnchoredPosition;
        area.AnchoredPosition = new Vector2(
            Preferences.GetFloat(KeyOf('X', control), place.X),
            Preferences.GetFloat(KeyOf('Y', control), place.Y)
        );
        Scale(area, control);
    }

    /// <summary>A place that was chosen in a wider or higher window may lie outside this one.</summary>
    public static void KeepInReach(RectTransform area)
    {
        if (area.Parent is not RectTransform parent)
            return;
        parent.LayoutNow();
        var window = Host.Current.Display.Size;
        var middle = area.ToScreen(area.Rect.Center);
        var inside = Vector2.Clamp(middle, Vector2.Zero, new Vector2(window.Width, window.Height));
        if (inside != middle && !window.IsEmpty && parent.TryFromScreen(inside, out var point))
            area.LocalPosition = new Vector3(point, 0);
    }

    public static void Scale(RectTransform area, KeyPosType control)
    {
        var game = GameManager.Get();
        area.LocalScale = Vector3.One * (control == KeyPosType.KeyPos_LPad ? game.GetLKeyScale() : game.GetRKeyScale());
    }

    /// <summary>Shows the pad in the chosen style: with its plate, or as the knob alone.</summary>
    /// <param name="sprites">For its knob: that of the knob alone, then the classic one.</param>
    public static void StylePad(GameObject pad, Image knob, Sprite?[] sprites)
    {
        var isKnobOnly = GameManager.Get().LKeyType == KnobOnly;
        pad.GetComponent<Graphic>()!.Alpha = isKnobOnly ? 0 : 1;
        knob.Sprite = sprites.GetSafe(isKnobOnly ? 0 : 1);
    }

    public static void Keep(RectTransform area, KeyPosType control)
    {
        Preferences.Set(KeyOf('X', control), area.AnchoredPosition.X);
        Preferences.Set(KeyOf('Y', control), area.AnchoredPosition.Y);
    }

    private static string KeyOf(char axis, KeyPosType control) => $"Key{axis}_{control}";
}
