using Hubbub.Engine.Input;

namespace Hubbub.Game.Social;

/// <summary>Small menus about something that the player touches.</summary>
internal static class PointerMenu
{
    private const float Distance = 10,
        Margin = 12;

    /// <summary>Hangs a menu below the pointer, or what the keyboard has pressed, as a whole inside of what it lies on.</summary>
    /// <param name="screenPoint">Stands in for the pointer's position.</param>
    public static void HangAtPointer(this RectTransform menu, Vector2? screenPoint = null)
    {
        menu.LayoutNow();
        var screen = (RectTransform)menu.Parent!;
        if (!screen.TryFromScreen(screenPoint ?? Host.Current.Interface.Focus.PressPosition, out var point))
            return;
        var (area, half) = (screen.Rect, menu.Width / 2 + Margin);
        menu.AnchorMin = menu.AnchorMax = new Vector2(0.5f);
        menu.Pivot = new Vector2(0.5f, 1);
        menu.AnchoredPosition =
            new Vector2(
                Math.Clamp(point.X, area.Min.X + half, Math.Max(area.Min.X + half, area.Max.X - half)),
                Math.Clamp(
                    point.Y + Distance,
                    area.Min.Y + menu.Height + Margin,
                    Math.Max(area.Min.Y + menu.Height + Margin, area.Max.Y - Margin)
                )
            ) - area.Center;
    }
}
