using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using SkiaSharp;
using Match = Hubbub.Game.Units.Match;

namespace Hubbub.Workshop;

/// <summary>Puts a player on a map, looks around and counts in small pictures how much of him is seen, and what is before him.</summary>
public sealed class SightSurvey : IDisposable
{
    /// <summary>How much a pixel has to change, in red, green and blue together. Less is only the edge of something.</summary>
    private const int MinDifference = 24;

    // In blocks
    private const float BesidePlayer = 0.4f,
        HighestStep = 0.7f,
        Chest = 1.1f,
        Girth = 0.45f;

    private const float OutOfSight = 30;

    private const int WeightOfOpenGround = 3;

    /// <summary>People come to a waiting room one by one.</summary>
    private const int SecondsForOthers = 10;

    /// <summary>The part of the player that has to be seen. With less, somebody covers him.</summary>
    private const float MinUncovered = 0.95f;

    /// <summary>The part of the picture that a person may fill. Who is larger in it may be seen through.</summary>
    private const float LargestPerson = 0.08f;

    private readonly Preview _preview = new(new HostOptions { Display = new OffscreenDisplay(new Size(320, 180)) });

    /// <summary>Something that players fetch. It hangs as high as their heads.</summary>
    private GameObject? _find;

    public SightSurvey(string map)
        : this(new RoomChoice(Map: map, IsWaiting: true)) { }

    public SightSurvey(RoomChoice choice)
    {
        _preview.EnterMatch(choice);
        _preview.IsTimeStopped = true;
        foreach (var canvas in _preview.Host.Objects.FindAll<Canvas>())
            (canvas.GetComponent<CanvasGroup>() ?? canvas.GameObject.AddComponent<CanvasGroup>()).Alpha = 0;
    }

    private static bl_LocalOrbitCamera Camera => Match.Scene!.observeCamera!;

    public void Dispose() => _preview.Dispose();

    /// <summary>Places to stand, most of them beside something, since in the open nothing hides anybody.</summary>
    public IEnumerable<Vector3> Choose(int count)
    {
        var random = new Random(1);
        var heights = _preview.Server.FreePlaces.ToDictionary(static position => (position.X, position.Z), static position => position.Y);
        return _preview
            .Server.FreePlaces.OrderBy(position => random.NextSingle() * (IsBesideSomething(position) ? 1 : WeightOfOpenGround))
            .Take(count)
            .Select(StepUpToWall);

        bool IsBesideSomething(Vector3 position) =>
            !IsLevel(position, 1, 0) || !IsLevel(position, -1, 0) || !IsLevel(position, 0, 1) || !IsLevel(position, 0, -1);

        bool IsLevel(Vector3 position, int x, int z) =>
            heights.TryGetValue((position.X + x, position.Z + z), out var height) && height - position.Y < HighestStep;
    }

    /// <param name="heading">In degrees, as the pitch, which goes down.</param>
    public Sight Look(Vector3 position, float heading, float pitch)
    {
        MyPlayerUnit.Get()!.ClearState(position, Vector3.Transform(Vector3.UnitZ, Rotation.FromEuler(0, heading, 0)));
        Camera.SetView(heading, Math.Clamp(pitch, Camera.yMinLimit, Camera.yMaxLimit));
        for (var i = 0; i < 4; i++)
            _preview.Host.Step(0.25f);

        var me = MyPlayerUnit.Get()!;
        var own = VisualsOf(me);
        var others = _preview.Host.Objects.FindAll<Visual>().FindAll(thing => IsShown(thing) && !own.Contains(thing));
        var units = Match
            .Scene!.units.SelectMany(VisualsOf)
            .Concat(others.Where(static thing => thing is Ground or BlobShadow))
            .ToHashSet();
        var view = Camera.camera!;
        view.HasShadows = false;
        var (all, withoutMe) = (TakePicture(), TakePictureWithout(own));
        var (far, backdrop) = (view.Far, view.Backdrop);
        (view.Far, view.Backdrop, view.HasFog) = (
            Math.Max(0.5f, Vector3.Dot(me.center - view.Transform.Position, view.Transform.Forward) - BesidePlayer),
            Backdrop.Color,
            false
        );
        var near = TakePictureWithout([.. own, .. units]);
        var nothing = TakePictureWithout([.. own, .. others]);
        (view.Far, view.Backdrop, view.HasFog) = (far, backdrop, true);
        var (alone, empty) = (TakePictureWithout(others), TakePictureWithout([.. own, .. others]));
        view.HasShadows = true;
        return new Sight(
            (float)Compare(all, withoutMe) / Math.Max(1, Compare(alone, empty)),
            (float)Compare(near, nothing) / near.Length,
            position,
            heading,
            pitch
        );
    }

    /// <summary>Whether anybody else has come, as <see cref="LookPast"/> and <see cref="LookBeside"/> need.</summary>
    public bool WaitForOthers()
    {
        _preview.IsTimeStopped = false;
        for (var i = 0; i < SecondsForOthers && !Match.Scene!.units.Any(IsOther); i++)
            _preview.Test.StepSeconds(1);
        _preview.IsTimeStopped = true;
        return Match.Scene!.units.Any(IsOther);
    }

    /// <summary>
    /// The same with somebody else and a key between the player and the camera: the other one at such a part of the way, the key at half of
    /// it.
    /// </summary>
    public Sight LookPast(Vector3 position, float heading, float pitch, float part, bool isFoe)
    {
        Look(position, heading, pitch);
        var eye = Camera.Transform.Position;
        PutOther(Vector3.Lerp(position, eye, part) with { Y = position.Y }, isFoe);
        _find ??= Template.Create("Prefabs/Finds/Key");
        _find.Transform.Position = Vector3.Lerp(position, eye, part / 2) with { Y = position.Y };
        var sight = Look(position, heading, pitch);
        _find.Transform.Position = -OutOfSight * Vector3.UnitY;
        return sight with { Company = FormattableString.Invariant($", {(isFoe ? "a foe" : "a friend")} at {part:P0} of the way") };
    }

    /// <summary>How faint somebody else is who stands there, and covers neither the player nor much of the picture.</summary>
    /// <param name="offset">Blocks to the right and ahead of the player.</param>
    public float LookBeside(Vector3 position, float heading, float pitch, Vector2 offset, bool isFoe)
    {
        var turn = Rotation.FromEuler(0, heading, 0);
        var other = PutOther(position + Vector3.Transform(new Vector3(offset.X, 0, offset.Y), turn), isFoe);
        var isCovered = Look(position, heading, pitch).Seen < MinUncovered;
        var share = (float)Compare(TakePicture(), TakePictureWithout(VisualsOf(other))) / TakePicture().Length;
        return isCovered || share is 0 or > LargestPerson ? 0 : 1 - other.unitSkin!.Alpha;
    }

    private static MovableUnit PutOther(Vector3 position, bool isFoe)
    {
        var other = Match.Scene!.units.First(IsOther);
        other.tunit.teamTag = isFoe ? Constants.TeamTag.ZOMBIE : Constants.TeamTag.HUMAN;
        other.ClearState(position, Vector3.UnitZ);
        return other;
    }

    private static bool IsOther(MovableUnit unit) => unit != MyPlayerUnit.Get() && unit.unitSkin?.IsFigure == true;

    /// <summary>People lean against things rather than stand in the middle of a block.</summary>
    private static Vector3 StepUpToWall(Vector3 position)
    {
        for (var side = 0; side < 4; side++)
        {
            var way = Vector3.Transform(Vector3.UnitZ, Rotation.FromEuler(0, side * 90, 0));
            if (PhysicsWorld.Current.Raycast(position + Vector3.UnitY * Chest, way, 1.5f, out var wall, GameLayers.Solid))
                return position + way * Math.Max(0, wall.Distance - Girth);
        }
        return position;
    }

    private static bool IsShown(Visual thing) => thing is { Enabled: true, GameObject.ActiveInHierarchy: true };

    private static List<Visual> VisualsOf(MovableUnit unit) =>
        unit.unitSkin?.GameObject.GetComponentsInChildren<Visual>().FindAll(IsShown) ?? [];

    private SKColor[] TakePictureWithout(List<Visual> things)
    {
        things.ForEach(static thing => thing.Enabled = false);
        var picture = TakePicture();
        things.ForEach(static thing => thing.Enabled = true);
        return picture;
    }

    private SKColor[] TakePicture()
    {
        using var picture = _preview.Host.Renderer.CapturePicture();
        using var pixels = SKBitmap.FromImage(picture);
        return pixels.Pixels;
    }

    private static int Compare(SKColor[] one, SKColor[] other) =>
        one.Zip(other)
            .Count(static pair =>
                Math.Abs(pair.First.Red - pair.Second.Red)
                    + Math.Abs(pair.First.Green - pair.Second.Green)
                    + Math.Abs(pair.First.Blue - pair.Second.Blue)
                > MinDifference
            );

    /// <param name="Seen">The part of the player's figure that is seen.</param>
    /// <param name="Covered">The part of the picture that is covered by what is nearer than he is.</param>
    public sealed record Sight(float Seen, float Covered, Vector3 Position, float Heading, float Pitch, string Company = "")
    {
        /// <summary>With the command that shows it.</summary>
        public override string ToString() =>
            FormattableString.Invariant(
                $"{Seen:P0} seen, {Covered:P0} covered: put {Position.X:0.##} {Position.Y:0.##} {Position.Z:0.##} {Heading:0} {Pitch:0}{Company}"
            );
    }
}
