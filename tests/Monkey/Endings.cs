using System.Numerics;
using Hubbub.Engine.Animation;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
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

    private const float WidthOfBoss = 2;

    /// <summary>Between where the player and the camera look; less is a face.</summary>
    private const float CosineOfProfile = -0.2f;

    /// <summary>The camera has come round by then.</summary>
    private const float SecondsToLook = 2.5f,
        Frame = 0.1f;

    private const int LeastDifference = 90;

    private static readonly Size Size = new(640, 360);

    /// <summary>How the player gets there: idle ones lose, and lie or stand where they began.</summary>
    private const string Idle = "does nothing",
        Good = "plays well",
        Bitten = "gives up",
        Cornered = "waits in a corner";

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

    public static int Run(int matches, string[] words)
    {
        var folder = Array.Find(words, static word => word.StartsWith(Pictures, StringComparison.Ordinal))?[Pictures.Length..];
        var chosen = Array.FindAll(words, static word => !word.StartsWith(Pictures, StringComparison.Ordinal));
        foreach (var (name, mode) in SurveyModes.Choose(chosen, UsualModes))
        foreach (var habit in new[] { Idle, Good, Cornered, Bitten })
            for (var seed = 1; seed <= matches; seed++)
            {
                var match = $"{name}, {habit}, {seed}";
                Console.WriteLine($"{match}: {Look(mode, habit, seed, folder == null ? null : $"{folder}/{match}.png")}");
            }
        return 0;
    }

    private static string Look(int mode, string habit, int seed, string? file)
    {
        using var preview = new Preview(new HostOptions { Display = new OffscreenDisplay(Size) }, seed);
        preview.LetPlay(habit);
        preview.EnterMatch(new RoomChoice(mode));
        preview.PlayUntil(static room => room.isDecided);
        for (var passed = 0f; passed < SecondsToLook && Room.Get()!.state == Room.State.WILL_ENDED; passed += Frame)
            preview.Test.StepFrame(Frame);
        preview.IsTimeStopped = true;
        if (file != null)
            File.WriteAllBytes(file, Paint(preview).Encode(SKEncodedImageFormat.Png, 100).ToArray());
        foreach (var light in preview.Host.Objects.FindAll<SceneLight>())
            light.CastsShadows = false; // a shadow is not its figure
        var whole = Paint(preview);

        var me = MyPlayerUnit.Get();
        var view = preview.Host.Objects.FindFirst<EndCamera>()?.Transform;
        var isFaceSeen = me == null || view == null || Vector3.Dot(me.Transform.Forward, view.Forward) < CosineOfProfile;
        var shares = Match.Scene!.units.ToDictionary(static unit => unit, unit => ShareOf(preview, whole, unit.GameObject));
        var found = new List<string>();
        if (me == null || shares[me] < LeastOfPlayer)
            found.Add("the player is not seen");
        else if (me.unitSkin!.Alpha < 1)
            found.Add("one sees through the player");
        if (me is { tunit.dead: false } && !isFaceSeen)
            found.Add("one does not see the player's face");
        foreach (var (unit, share) in shares)
            if (unit != me && !unit.resUnit.isPlatform && share > MostOfOne)
                found.Add($"{unit.GameObject.Name} ({unit.tunit.dataID}) fills {share:P0}");
            else if (unit.resUnit.width > WidthOfBoss && share < LeastOfPlayer)
                found.Add("the boss is not seen");
        if (me != null && FindPiercing(preview.Host, me) is { } piercing)
            found.Add($"{piercing} goes through the player");
        if (me != null && !PhysicsWorld.Current.Raycast(me.position + Vector3.UnitY, -Vector3.UnitY, 3, out _, GameLayers.Solid))
            found.Add("there is no ground");
        var result = Room.Get()!.myTRoomPlayer!.game!.endGameState is 1 or 4 ? "won" : "lost";
        return $"{result}, player {(me == null ? 0 : shares[me]):P1}. {string.Join(", ", found)}";
    }

    /// <summary>Something that moves, such as the leaf of a door. What stands still keeps players out.</summary>
    private static string? FindPiercing(Host host, MovableUnit me)
    {
        Vector3[] body =
        [
            .. new[] { -1, 0, 1 }.Select(side =>
                Vector3.Lerp(me.position, me.top, 0.5f) + me.Transform.Right * (side * me.resUnit.width / 3)
            ),
        ];
        return host
            .Objects.FindAll<BlockModel>()
            .FirstOrDefault(model =>
                model.GetComponentInParent<Animator>() != null
                && model.GetComponentInParent<MovableUnit>() == null
                && Array.Exists(body, place => model.Bounds.Contains(model.Transform.InverseTransformPoint(place)))
            )
            ?.GameObject.Name;
    }

    /// <summary>Of all pixels, those that are otherwise without it.</summary>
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
