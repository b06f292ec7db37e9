/*
 * Shows a text overlay, switched by a key, with frame timings and the object under the pointer.
 * The component lives on an object of its own and polls the key each update; the overlay is a
 * separate canvas, built on opening and destroyed on closing. While it is open, the text is
 * rebuilt at intervals from the host's frame times and from a search at the mouse position.
 */
using System.Globalization;
using System.Text;
using Hubbub.Engine.Input;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Engine.UI;

/// <summary>For developers: F12 shows which objects are under the pointer, and how long each stage of a frame takes.</summary>
public sealed class DeveloperView : Component
{
    private const Key Switch = Key.F12;
    private const float SecondsBetweenLooks = 0.5f;
    private const int MaxChildren = 12,
        OverEverything = 32_000;

    private Canvas? _canvas;
    private Text? _text;
    private double _looksAt;

    /// <summary>Stays through all scenes.</summary>
    public static void AddTo(Host host)
    {
        // The host is entered before the object is made and left again when the method returns.
        using var _ = host.Enter();
        var view = new GameObject("Developer view");
        view.AddComponent<DeveloperView>();
        host.Scenes.Keep(view);
    }

    protected internal override void OnUpdate()
    {
        if (Inputs.IsPressed(Switch))
            Toggle();
        // No text means the overlay is closed. Unscaled time keeps the readings coming while game
        // time is slowed or stopped.
        if (_text == null || Time.UnscaledNow < _looksAt)
            return;
        _looksAt = Time.UnscaledNow + SecondsBetweenLooks;
        _text.Text = $"{DescribeTimes()}\n{Describe(FindUnder(Inputs.MousePosition))}";
    }

    private void Toggle()
    {
        if (_canvas != null)
        {
            // Plate and text hang below this canvas and go with it. Clearing the fields stops the
            // updates and lets the next press open it again.
            _canvas.GameObject.Destroy();
            (_canvas, _text, Host.Current.Times) = (null, null, null);
            return;
        }
        Host.Current.Times = new FrameTimes();
        _canvas = GameObject.CreateRectangle("Developer view").AddComponent<Canvas>();
        _canvas.Order = OverEverything;
        // The canvas is no child of the view's object, so it has to be kept through scene changes
        // separately.
        Host.Current.Scenes.Keep(_canvas.GameObject);
        // Neither plate nor text blocks the pointer, so that the search finds what lies behind
        // them.
        var plate = GameObject.CreateRectangle("plate", _canvas.Transform).AddComponent<Panel>();
        (plate.Color, plate.BlocksPointer) = (new Color(0, 0, 0, 0.75f), false);
        var place = plate.GameObject.Rectangle!;
        place.AnchorMin = place.AnchorMax = place.Pivot = new Vector2(0, 1);
        // In canvas units: it fits the default reference of 1920 by 1080, and also that size
        // turned.
        place.Size = new Vector2(760, 1040);
        _text = GameObject.CreateRectangle("text", place).AddComponent<Text>();
        (_text.Color, _text.TextSize, _text.BlocksPointer, _text.Align) = (Color.White, 20, false, Align.TopLeft);
        _text.GameObject.Rectangle!.Stretch(16, 16, 16, 16);
        _looksAt = Time.UnscaledNow + SecondsBetweenLooks;
    }

    private static string DescribeTimes()
    {
        var lines = new StringBuilder("ms, on average and at most\n");
        // Times is set here because it is created before the text and cleared together with it.
        foreach (var (stage, average, most) in Host.Current.Times!.Take())
            lines.AppendLine(CultureInfo.InvariantCulture, $"{average:0.00}   {most:0.0}   {stage}");
        return lines.ToString();
    }

    /// <summary>The interface lies over the world.</summary>
    private static GameObject? FindUnder(Vector2 pixel)
    {
        if (Host.Current.Interface.ObjectAt(pixel) is { } control)
            return control;
        if (Camera.Main?.ScreenToRay(pixel) is not { } ray)
            return null;
        return PhysicsWorld.Current.Raycast(ray.Origin, ray.Direction, float.PositiveInfinity, out var hit)
            ? hit.Collider.GameObject
            : null;
    }

    /// <summary>The object with all that it hangs on, and what hangs on it.</summary>
    private static string Describe(GameObject? found)
    {
        if (found == null)
            return "Nothing is under the pointer.";
        List<Transform> way = [];
        for (var at = found.Transform; at != null; at = at.Parent)
            way.Insert(0, at);
        var lines = new StringBuilder($"{found.Scene.Name}\n");
        // Root first, two spaces per level: with three objects on the way, the root gets 2, the
        // found one 6 and its children 8.
        foreach (var (depth, at) in way.Index())
            Append(at, depth + 1);
        foreach (var child in found.Transform.Children.Take(MaxChildren))
            Append(child, way.Count + 1);
        // With 15 children, 12 are listed and this says 3 more.
        if (found.Transform.Children.Count > MaxChildren)
            lines.AppendLine(CultureInfo.InvariantCulture, $"and {found.Transform.Children.Count - MaxChildren} more");
        return lines.ToString();

        void Append(Transform at, int depth)
        {
            var components = string.Join(
                ", ",
                at.GameObject.Components.Where(component => component != at).Select(static component => component.GetType().Name)
            );
            lines.Append(' ', depth * 2).AppendLine(CultureInfo.InvariantCulture, $"{at.GameObject.Name}: {components}");
        }
    }
}
