using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using SkiaSharp;

namespace Hubbub.Monkey;

/// <summary>
/// The command that looks at the last scene of matches, before the result. What somebody fills of it is what changes in the picture without
/// him, so nothing has to be known about cameras, poses and what stands before whom.
/// </summary>
internal static class Endings
{
    private const string Pictures = "--pictures=";

    /// <summary>Of the picture. The player should be seen, and nobody else should fill it.</summary>
    private const float LeastOfPlayer = 0.005f,
        MostOfOne = 0.25f;

    /// <summary>The camera has come round by then.</summary>
    private const float SecondsToLook = 2.5f,
        Frame = 0.1f;

    private const int LeastDifference = 90;

    private static readonly Size Size = new(320, 180);

    private static readonly string[] UsualModes =
    [
        "infection",
        "playground",
        "light",
        "night",
        "escape",
        "hide",
        "footsteps",
        "temple",
        "jump",
        "kitchen",
        "kitchen2",
        "kitchen5",
        "kitchen10",
        "story",
        "story2",
        "story3",
    ];

    public static int Run(string[] words)
    {
        var folder = Array.Find(words, static word => word.StartsWith(Pictures, StringComparison.Ordinal))?[Pictures.Length..];
        var chosen = Array.FindAll(words, static word => !word.StartsWith(Pictures, StringComparison.Ordinal));
        foreach (var (name, mode) in SurveyModes.Choose(chosen, UsualModes))
            Console.WriteLine($"{name}: {Look(mode, folder == null ? null : $"{folder}/{name}.png")}");
        return 0;
    }

    private static string Look(int mode, string? file)
    {
        using var preview = new Preview(new HostOptions { Display = new OffscreenDisplay(Size) });
        preview.EnterMatch(new RoomChoice(mode));
        preview.PlayUntil(static room => room.isDecided);
        for (var passed = 0f; passed < SecondsToLook && Room.Get()!.state == Room.State.WILL_ENDED; passed += Frame)
            preview.Test.StepFrame(Frame);
        preview.IsTimeStopped = true;
        var whole = Paint(preview);
        if (file != null)
            File.WriteAllBytes(file, whole.Encode(SKEncodedImageFormat.Png, 100).ToArray());

        var me = MyPlayerUnit.Get();
        var shares = Match.Scene!.units.ToDictionary(static unit => unit, unit => ShareOf(preview, whole, unit.GameObject));
        var found = new List<string>();
        if (me == null || shares[me] < LeastOfPlayer)
            found.Add("the player is not seen");
        foreach (var (unit, share) in shares)
            if (unit != me && !unit.resUnit.isPlatform && share > MostOfOne)
                found.Add($"{unit.GameObject.Name} ({unit.tunit.dataID}) fills {share:P0}");
        if (me != null && !PhysicsWorld.Current.Raycast(me.position + Vector3.UnitY, -Vector3.UnitY, 3, out _, GameLayers.Solid))
            found.Add("there is no ground");
        return $"player {(me == null ? 0 : shares[me]):P1}. {string.Join(", ", found)}";
    }

    /// <summary>Of all pixels, those that are otherwise without it. Its light and shadow do not count.</summary>
    private static float ShareOf(Preview preview, SKBitmap whole, GameObject thing)
    {
        thing.SetActive(false);
        using var without = Paint(preview);
        thing.SetActive(true);
        var (before, after) = (whole.Pixels, without.Pixels);
        return (float)before.Zip(after).Count(static pair => IsOther(pair.First, pair.Second)) / before.Length;

        static bool IsOther(SKColor one, SKColor other) =>
            Math.Abs(one.Red - other.Red) + Math.Abs(one.Green - other.Green) + Math.Abs(one.Blue - other.Blue) > LeastDifference;
    }

    private static SKBitmap Paint(Preview preview)
    {
        preview.Host.Step(0);
        using var picture = preview.Host.Renderer.CapturePicture();
        return SKBitmap.FromImage(picture);
    }
}
