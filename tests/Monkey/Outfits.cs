using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using network;
using SkiaSharp;

namespace Hubbub.Monkey;

/// <summary>
/// The command that draws everything that players can wear or hold on the figures that they can be. Each kind of thing is a sheet with a row
/// for each item.
/// </summary>
internal static class Outfits
{
    /// <summary>Of each picture, in pixels.</summary>
    private const int Side = 300;

    /// <summary>Tall hats and long tools are in the picture, too.</summary>
    private const float Middle = 1.4f,
        Distance = 6,
        FieldOfView = 30;

    /// <summary>Between two pictures, so that another foot is in front.</summary>
    private const float Pause = 0.3f;

    private static readonly ResourceItem.Type[] Kinds =
    [
        ResourceItem.Type.HAT,
        ResourceItem.Type.FACE,
        ResourceItem.Type.BACK,
        ResourceItem.Type.TRAIL,
        ResourceItem.Type.WEAPON,
        ResourceItem.Type.BADGE_HAT,
        ResourceItem.Type.BADGE_BACK,
    ];

    /// <summary>Where the camera looks, in degrees. The steep ones are how players see themselves in a match.</summary>
    private static readonly (float Heading, float Pitch, bool IsRunning)[] Views =
    [
        (180, 8, false),
        (270, 8, false),
        (20, 24, false),
        (290, 8, true),
        (0, 24, true),
    ];

    /// <param name="figures">Names of their models; none means all.</param>
    public static int Run(string folder, string[] figures)
    {
        Directory.CreateDirectory(folder);
        using var preview = new Preview(new HostOptions { Display = new OffscreenDisplay(new Size(Side, Side)) });
        ResourceManager.Get().Reload();
        var camera = new GameObject("camera").AddComponent<Camera>();
        (camera.FieldOfView, camera.HasFog) = (FieldOfView, false);
        var items = ResourceManager.Get().items.Values;
        foreach (var avatar in items.Where(static row => row.type is ResourceItem.Type.AVATAR or ResourceItem.Type.ZOMBIE_AVATAR))
        {
            if (avatar.unit is not { } unit)
                continue;
            var name = Path.GetFileName(unit.prefab.Name)!;
            if (figures.Length > 0 && !figures.Contains(name, StringComparer.OrdinalIgnoreCase))
                continue;
            foreach (var kind in Kinds)
            {
                if (kind == ResourceItem.Type.WEAPON && avatar.type == ResourceItem.Type.ZOMBIE_AVATAR)
                    continue; // they bite
                using var sheet = Draw(preview, camera, unit, [.. items.Where(row => row.type == kind && row.prefab.HasName)]);
                File.WriteAllBytes(Path.Combine(folder, $"{name} {kind}.png"), sheet.Encode(SKEncodedImageFormat.Png, 100).ToArray());
            }
        }
        return 0;
    }

    private static SKBitmap Draw(Preview preview, Camera camera, ResourceUnit unit, ResourceItem[] items)
    {
        var sheet = new SKBitmap(Views.Length * Side, items.Length * Side);
        using var canvas = new SKCanvas(sheet);
        for (var row = 0; row < items.Length; row++)
        {
            var stand = new GameObject("stand");
            var skin = unit.SpawnSkin(stand.Transform)!;
            skin.animator.ResetTrigger(Constants.keyStay); // or it looks around
            skin.PutOn(items[row].type, new TItem { dataID = items[row].id });
            for (var column = 0; column < Views.Length; column++)
            {
                var (heading, pitch, isRunning) = Views[column];
                skin.animator.Set(Constants.keyLowerState, isRunning ? 1 : 0);
                camera.Transform.Rotation = Rotation.FromEuler(pitch, heading, 0);
                camera.Transform.Position = Vector3.UnitY * Middle - camera.Transform.Forward * Distance;
                preview.Test.StepSeconds(Pause);
                using var picture = preview.Host.Renderer.CapturePicture();
                canvas.DrawImage(picture, column * Side, row * Side, SKSamplingOptions.Default);
            }
            stand.DestroyNow();
        }
        return sheet;
    }
}
