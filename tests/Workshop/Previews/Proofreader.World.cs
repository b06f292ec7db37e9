using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

// What stands in the world, or hangs there.
public static partial class Proofreader
{
    private const string Head = "head";

    /// <summary>
    /// The part of a head that may be off the screen, or covered. Panels may hide more of it: upright, the lobby's buttons stand before
    /// those who only pass.
    /// </summary>
    private const float MaxOutside = 0.2f,
        MaxCovered = 0.5f;

    /// <summary>
    /// In a picture in which each thing has its place, such as the podium: names that one cannot read whole, and people whose heads one does
    /// not see. Nobody looks for them by turning the camera there.
    /// </summary>
    public static IEnumerable<string> FaultsInPicture(Host host)
    {
        var camera = Camera.Main!;
        var screen = new Rect(0, 0, host.Display.Size.Width, host.Display.Size.Height);
        var scale = host.Objects.FindFirst<Canvas>()!.Scale;
        var plates = host
            .Objects.FindAll<Panel>()
            .Where(static plate => IsShown(plate) && plate.ShownColor.A > 0.3f)
            .Select(static plate => OnScreen(plate.GameObject.Rectangle!, plate.GameObject.Rectangle!.Rect))
            .ToList();
        foreach (var label in host.Objects.FindAll<WorldLabel>().Where(static label => label.Size > 0))
        {
            var place = camera.WorldToScreen((label.Target ?? label.Transform.Parent!).Position + label.Offset);
            var size = label.GameObject.Rectangle!.Rect.Size * scale * label.Size;
            var area = new Rect(place.X - size.X / 2, place.Y, size.X, size.Y);
            var name = $"The label \"{label.GetComponentInChildren<Text>()?.Text}\"";
            if (!label.StaysInView && !Holds(screen, area))
                yield return $"{name} leaves the picture";
            else if (plates.Exists(plate => plate.Overlaps(Inner(area))))
                yield return $"{name} is behind a panel";
        }
        foreach (var figure in host.Objects.FindAll<BlockFigure>())
        {
            if (figure.GameObject.Find(Head)?.GetComponent<BlockModel>() is not { IsActiveAndEnabled: true } head)
                continue;
            var area = OnScreen(camera, head);
            var seen = ShareIn(screen, area);
            if (seen is > MaxOutside and < 1 - MaxOutside)
                yield return $"The head of {figure.GameObject.Name} leaves the picture";
            else if (plates.Exists(plate => ShareIn(plate, area) > MaxCovered))
                yield return $"The head of {figure.GameObject.Name} is behind a panel";
        }
    }

    private static Rect OnScreen(Camera camera, BlockModel model)
    {
        var (min, max) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        for (var corner = 0; corner < 8; corner++)
        {
            var side = new Vector3(corner & 1, corner >> 1 & 1, corner >> 2);
            var at = camera.WorldToScreen(model.Transform.TransformPoint(model.Bounds.Min + side * model.Bounds.Size));
            (min, max) = (Vector2.Min(min, new Vector2(at.X, at.Y)), Vector2.Max(max, new Vector2(at.X, at.Y)));
        }
        return Rect.FromCorners(min, max);
    }

    private static float ShareIn(Rect plate, Rect area)
    {
        var common = Vector2.Min(plate.Max, area.Max) - Vector2.Max(plate.Min, area.Min);
        return common.X <= 0 || common.Y <= 0 ? 0 : common.X * common.Y / (area.Width * area.Height);
    }
}
