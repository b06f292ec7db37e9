/*
 * Plays matches until they are decided, paints the scene that follows and prints a line for each
 * match with what is amiss in the picture. Look takes one match through: it lets the scene run in
 * a turned window and then in a wide one, stops the time and measures. FindPixels hides a figure,
 * paints again and takes the pixels that differ for that figure's own; shares, heads and covered
 * parts are reckoned from them. The order of steps in Look matters, because the paintings compared
 * must differ in one thing only and ShareCovered leaves the world changed.
 */
using System.Numerics;
using Hubbub.Engine.Animation;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Monkey;

/// <summary>
/// The command that looks at the last scene of matches, before the result. What somebody fills of it is what changes in the picture without
/// him, so nothing has to be known about cameras, poses and what stands before whom.
/// </summary>
internal static class Endings
{
    /// <summary>
    /// The folder follows the sign at once, as in "--pictures=out".
    /// </summary>
    private const string Pictures = "--pictures=";

    /// <summary>Of the picture. The player should be seen, and nobody else should fill it.</summary>
    private const float MinOfPlayer = 0.005f,
        MaxOfOne = 0.25f;

    /// <summary>
    /// A unit wider than this counts as the boss.
    /// </summary>
    private const float WidthOfBoss = 2;

    /// <summary>Of the player, behind things.</summary>
    private const float MaxCovered = 0.3f;

    /// <summary>Whoever takes up so much of the picture should not be without a head.</summary>
    private const float ShareWithHead = 0.02f;

    /// <summary>Around its middle.</summary>
    private const float PartOfHead = 0.5f;

    /// <summary>Of the picture, by what stands before the player or so close behind.</summary>
    private const float MaxOfWalls = 0.6f,
        DistanceBehind = 2.5f;

    /// <summary>Between where the player and the camera look; less is a face.</summary>
    private const float CosineOfProfile = -0.2f;

    /// <summary>The camera has come round by then, and the last word is still there after both.</summary>
    private const float SecondsToLook = 1.6f,
        SecondsAfterTurn = 0.9f,
        Frame = 0.1f;

    /// <summary>
    /// The differences of red, green and blue are added up and must exceed this: 30 in each makes
    /// 90 and does not count, 31 in one of them does.
    /// </summary>
    private const int MinDifference = 90;

    /// <summary>Not right in the middle of them, where one is seen through.</summary>
    private const float BesideLeaves = 1;

    private static readonly Size Size = new(640, 360),
        TurnedSize = new(360, 640);

    /// <summary>Of the player, behind the last word.</summary>
    private const float MaxBehindWord = 0.01f;

    /// <summary>How the player gets there: idle ones lose, and lie or stand where they began.</summary>
    private const string Idle = "does nothing",
        Good = "plays well",
        Bitten = "gives up",
        Cornered = "waits in a corner",
        Hidden = "sits in the leaves";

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
        // Null without that word, and then no pictures are written.
        var folder = Array.Find(words, static word => word.StartsWith(Pictures, StringComparison.Ordinal))?[Pictures.Length..];
        if (folder != null)
            Directory.CreateDirectory(folder);
        var chosen = Array.FindAll(words, static word => !word.StartsWith(Pictures, StringComparison.Ordinal));
        foreach (var (name, mode) in SurveyModes.Choose(chosen, UsualModes))
        foreach (var habit in new[] { Idle, Good, Cornered, Bitten, Hidden })
            for (var seed = 1; seed <= matches; seed++)
            {
                // This heads the printed line and also begins the names of the picture files.
                var match = $"{name}, {habit}, {seed}";
                if (Look(mode, habit, seed, folder == null ? null : $"{folder}/{match}") is { } found)
                    Console.WriteLine($"{match}: {found}");
            }
        return 0;
    }

    /// <summary>Each match is in the next language, and the player has the next hat on.</summary>
    /// <returns>None if there is nothing to hide in.</returns>
    private static string? Look(int mode, string habit, int seed, string? picture)
    {
        // Only the habit of hiding needs leaves. A mode without leafy maps is passed over here,
        // before a server is started for it.
        var leafy = habit == Hidden ? PreparedServer.LeafyMapsOf(mode).ToArray() : [];
        if (habit == Hidden && leafy.Length == 0)
            return null;
        var language = Localizer.Languages[(seed - 1) % Localizer.Languages.Count].Name;
        var display = new OffscreenDisplay(Size);
        using var preview = new Preview(new HostOptions { Display = display }, seed, language);
        // Whoever is to be hidden plays well until the match is decided, and is put beside the
        // leaves only then.
        preview.LetPlay(habit == Hidden ? Good : habit);
        preview.Server.PutOn(PreparedServer.Hats[(seed + habit.Length) % PreparedServer.Hats.Count]);
        // A custom room takes one of the built maps, a hidden player a leafy one, both by the
        // seed; otherwise no map is named.
        var map =
            mode == RoomMode.CUSTOM ? PlayedMaps.Built[seed % PlayedMaps.Built.Length]
            : leafy.Length == 0 ? null
            : $"{leafy[seed % leafy.Length]}";
        preview.EnterMatch(new RoomChoice(mode, map));
        preview.PlayUntil(static room => room.isDecided);
        var found = new List<string>();
        FindLabels("at first ");
        Keep(", at first");
        var leaves = preview.Host.Objects.FindAll<TouchAlphaGroupTrigger>();
        if (habit == Hidden)
            MyPlayerUnit.Get()?.position = leaves[seed % leaves.Count].Transform.Position + Vector3.UnitX * BesideLeaves;
        // The wide window has to come last: the display stays at that size, and IsHeadSeen and
        // ShareOfWalls reckon with Size.
        foreach (var size in new[] { TurnedSize, Size })
        {
            (display.Size, preview.IsTimeStopped) = (size, false);
            var seconds = size == TurnedSize ? SecondsToLook : SecondsAfterTurn;
            // Ends early when the room moves on to its next state, so the scene is not stepped
            // past its end.
            for (var passed = 0f; passed < seconds && Room.Get()!.state == Room.State.WILL_ENDED; passed += Frame)
                preview.Test.StepFrame(Frame);
            // From here to the next pass nothing moves by itself, so two paintings differ only by
            // what was hidden between them.
            preview.IsTimeStopped = true;
            Keep(size == Size ? "" : ", turned");
            if (ShareBehindWord(preview) is > MaxBehindWord and var hidden)
                found.Add($"the last word covers {hidden:P0} of the player{(size == Size ? "" : " in a turned window")}");
        }
        FindLabels("");
        foreach (var light in preview.Host.Objects.FindAll<SceneLight>())
            light.CastsShadows = false; // a shadow is not its figure
        Paint(preview).Dispose(); // what the light changes has changed by then
        // The painting with everything in it, against which each figure is compared. It has to
        // come after the shadows are off, or a figure's pixels would include its shadow.
        var whole = Paint(preview);

        var me = MyPlayerUnit.Get();
        var view = preview.Host.Objects.FindFirst<EndCamera>()?.Transform;
        // Two looks straight at each other give -1, a profile gives 0, so the player must be
        // turned some 12 degrees beyond the profile. Without a player or a camera there is nothing
        // to complain of.
        var isFaceSeen = me == null || view == null || Vector3.Dot(me.Transform.Forward, view.Forward) < CosineOfProfile;
        // Each unit costs one more painting. The player is looked up in here by key and so has to
        // be among the units of the scene.
        var sights = Match.Scene!.units.ToDictionary(static unit => unit, unit => FindPixels(preview, whole, unit.GameObject));
        var shares = sights.ToDictionary(static sight => sight.Key, static sight => ShareOf(sight.Value));
        if (me == null || shares[me] < MinOfPlayer)
            found.Add("the player is not seen");
        else if (me.unitSkin!.Alpha < 1)
            found.Add("one sees through the player");
        // A dead player is let off, as one who lies there need not face the camera.
        if (me is { tunit.dead: false } && !isFaceSeen)
            found.Add("one does not see the player's face");
        // In 640 by 360 pixels, somebody else is too big from more than 57600 of them, and the
        // boss counts as unseen below 1152. Platforms may fill as much as they like.
        foreach (var (unit, share) in shares)
            if (unit != me && !unit.resUnit.isPlatform && share > MaxOfOne)
                found.Add($"{unit.GameObject.Name} ({unit.tunit.dataID}) fills {share:P0}");
            else if (unit.resUnit.width > WidthOfBoss && share < MinOfPlayer)
                found.Add("the boss is not seen");
        if (view?.GetComponent<Camera>() is { } camera)
        {
            // Things, the dead, figures of 4608 pixels or fewer and skins without a head model are
            // passed over.
            foreach (var (unit, pixels) in sights)
                if (
                    shares[unit] > ShareWithHead
                    && unit is { isThing: false, tunit.dead: false }
                    && unit.unitSkin?.GameObject.Find("head")?.GetComponent<BlockModel>() is { } head
                    && !IsHeadSeen(camera, head, pixels)
                )
                    found.Add(
                        $"one does not see the head of {(unit == me ? "the player" : $"{unit.GameObject.Name} ({unit.tunit.dataID})")}"
                    );
            if (me != null && ShareOfWalls(camera, me) is > MaxOfWalls and var walls)
                found.Add($"walls close by fill {walls:P0}");
        }
        if (me != null && FindPiercing(preview.Host, me) is { } piercing)
            found.Add($"{piercing} goes through the player");
        // The ray starts one unit above the player's position and is three long, so ground up to
        // two units below the feet still counts.
        if (me != null && !PhysicsWorld.Current.Raycast(me.position + Vector3.UnitY, -Vector3.UnitY, 3, out _, GameLayers.Solid))
            found.Add("there is no ground");
        // This stays the last measurement, since ShareCovered switches off all visuals but the
        // player's and does not switch them on again.
        var covered = me == null ? 0 : ShareCovered(preview, me, shares[me]);
        if (covered > MaxCovered)
            found.Add($"things stand before {covered:P0} of the player");
        var result = Room.Get()!.myTRoomPlayer!.game!.endGameState is 1 or 4 ? "won" : "lost";
        return $"{result}, player {(me == null ? 0 : shares[me]):P1}. {string.Join(", ", found)}";

        // Called at three moments of a match, each with its own ending for the file name, so that
        // no picture overwrites another.
        void Keep(string moment)
        {
            if (picture == null)
                return;
            using var painted = Paint(preview);
            File.WriteAllBytes($"{picture}{moment}.png", painted.Encode(SKEncodedImageFormat.Png, 100).ToArray());
        }

        // Called before the scene runs and again at its end; the word for the moment goes before
        // the finding. An empty list does not match the pattern and adds nothing.
        void FindLabels(string when)
        {
            if (preview.Host.Objects.FindAll<WorldLabel>().FindAll(IsSeen) is [var first, ..] labels)
                found.Add($"{when}there are {labels.Count} labels, one of them over {first.Transform.Parent!.Name}");
        }

        // A label without a CanvasGroup counts as opaque, and one whose parts are all switched off
        // shows nothing.
        static bool IsSeen(WorldLabel label) =>
            label.Size > 0
            && label.GetComponent<CanvasGroup>() is null or { Alpha: > 0 }
            && label.Transform.Children.Any(static part => part.GameObject.ActiveSelf);
    }

    /// <summary>
    /// The part of the player's own pixels that lies within the rectangle of the last word: 50 of
    /// 2000 give 2.5%, more than MaxBehindWord allows. A player without any pixels gives 0/0, which
    /// is NaN and exceeds no limit.
    /// </summary>
    private static float ShareBehindWord(Preview preview)
    {
        if (GameManager.Get().GetPopup<Popup_DirectingLabel>() is not { } word || MyPlayerUnit.Get() is not { } me)
            return 0;
        // The word must stay transparent for both paintings, this one and that in FindPixels;
        // otherwise the pixels behind it would not change with the player and would be missed.
        word.canvasGroup.Alpha = 0;
        using var free = Paint(preview);
        var pixels = FindPixels(preview, free, me.GameObject);
        word.canvasGroup.Alpha = 1;
        var hidden = pixels.Where((isSeen, i) => isSeen && word.contentsRT.ContainsScreenPoint(PointOf(i)));
        return (float)hidden.Count() / pixels.Count(static isSeen => isSeen);

        // Pixels are numbered by rows from the top, screen points rise from the bottom. In a
        // picture 640 wide and 360 high, pixel 1290 is column 10 of row 2 and becomes (10, 358).
        Vector2 PointOf(int pixel) => new(pixel % free.Width, free.Height - pixel / free.Width);
    }

    /// <summary>Something that moves, such as the leaf of a door. What stands still keeps players out.</summary>
    private static string? FindPiercing(Host host, MovableUnit me)
    {
        // Three places at half the player's height: the middle and a third of the width to either
        // side, so 0.3 each way for a width of 0.9.
        Vector3[] body =
        [
            .. new[] { -1, 0, 1 }.Select(side =>
                Vector3.Lerp(me.position, me.top, 0.5f) + me.Transform.Right * (side * me.resUnit.width / 3)
            ),
        ];
        // A model counts if it hangs under an Animator but belongs to no unit. Its bounds are in
        // its own space, so each place is brought there first, which also holds for a turned door.
        return host
            .Objects.FindAll<BlockModel>()
            .FirstOrDefault(model =>
                model.GetComponentInParent<Animator>() != null
                && model.GetComponentInParent<MovableUnit>() == null
                && Array.Exists(body, place => model.Bounds.Contains(model.Transform.InverseTransformPoint(place)))
            )
            ?.GameObject.Name;
    }

    /// <summary>Nothing else is left in the world afterwards.</summary>
    private static float ShareCovered(Preview preview, MovableUnit me, float share)
    {
        foreach (var visual in preview.Host.Objects.FindAll<Visual>())
            if (visual.GetComponentInParent<MovableUnit>() != me)
                visual.Enabled = false;
        using var alone = Paint(preview);
        // The share in the full scene against the share when alone: 3% of the picture instead of
        // 4% means that a quarter is covered.
        return 1 - share / ShareOf(FindPixels(preview, alone, me.GameObject));
    }

    /// <summary>Some of its face, at least.</summary>
    private static bool IsHeadSeen(Camera camera, BlockModel head, bool[] pixels)
    {
        var (middle, half) = (head.Transform.TransformPoint(head.Bounds.Center), head.Bounds.Extents.Y * PartOfHead);
        // Nine spots in a square that faces the camera sideways but stands upright in the world.
        var spots = from right in new[] { -half, 0, half } from up in new[] { -half, 0, half } select (right, up);
        // More than a third has to be seen, so four of the nine: three times 3 is not more than 9.
        return spots.Count(spot => IsSeen(middle + camera.Transform.Right * spot.right + Vector3.UnitY * spot.up)) * 3 > spots.Count();

        bool IsSeen(Vector3 place)
        {
            var at = camera.WorldToScreen(place);
            // Rows of the picture count from the top, so a screen height of 0 is row 359.
            var (x, y) = ((int)at.X, Size.Height - 1 - (int)at.Y);
            // A place behind the camera has no positive depth. The bounds are tested before the
            // index, which would otherwise run out of the array or into the next row.
            return at.Z > 0 && x >= 0 && x < Size.Width && y >= 0 && y < Size.Height && pixels[y * Size.Width + x];
        }
    }

    /// <summary>Of the picture, what stands upright there.</summary>
    private static float ShareOfWalls(Camera camera, MovableUnit me)
    {
        // A ray for every 20 pixels each way, from the middle of each square: 32 by 18, so 576
        // rays.
        const int Step = 20;
        var (count, walls) = (0, 0);
        // Depth is measured along the camera's look: a player 6 units ahead gives 8.5.
        var depth = Vector3.Dot(me.position - camera.Transform.Position, camera.Transform.Forward) + DistanceBehind;
        for (var x = Step / 2; x < Size.Width; x += Step)
        for (var y = Step / 2; y < Size.Height; y += Step)
        {
            var ray = camera.ScreenToRay(new Vector2(x, y));
            // A slanting ray needs more length to reach the same depth: 8.5 at a cosine of 0.8
            // makes 10.6. All rays so end on one plane behind the player.
            var length = depth / Vector3.Dot(ray.Direction, camera.Transform.Forward);
            count++;
            // A normal with less than 0.5 upwards belongs to a surface steeper than 60 degrees, so
            // floors and gentle slopes are left out.
            if (PhysicsWorld.Current.Raycast(ray.Origin, ray.Direction, length, out var hit, GameLayers.Solid) && hit.Normal.Y < 0.5f)
                walls++;
        }
        return (float)walls / count;
    }

    private static float ShareOf(bool[] pixels) => (float)pixels.Count(static isSeen => isSeen) / pixels.Length;

    /// <summary>Of all pixels, those that are otherwise without it.</summary>
    private static bool[] FindPixels(Preview preview, SKBitmap whole, GameObject thing)
    {
        // Both paintings need the same size and moment, because pixels are compared by their
        // place. The thing is active again before the method returns, as later paintings count on
        // it.
        thing.SetActive(false);
        using var without = Paint(preview);
        thing.SetActive(true);
        return [.. whole.Pixels.Zip(without.Pixels, IsOther)];

        static bool IsOther(SKColor one, SKColor other) =>
            Math.Abs(one.Red - other.Red) + Math.Abs(one.Green - other.Green) + Math.Abs(one.Blue - other.Blue) > MinDifference;
    }

    private static SKBitmap Paint(Preview preview)
    {
        // The host takes a step of no length before each capture, so a painting can be repeated
        // without the scene moving on.
        preview.Host.Step(0);
        using var picture = preview.Host.Renderer.CapturePicture();
        return SKBitmap.FromImage(picture);
    }
}
