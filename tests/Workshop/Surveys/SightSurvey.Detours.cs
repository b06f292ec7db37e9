using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Workshop;

// Whether a view depends on the way that led to it, and whether people beside the player stay whole.
public sealed partial class SightSurvey
{
    private const int FramesOfDetour = 14,
        FramesAfterwards = 15;

    /// <summary>Seconds, on a slow machine.</summary>
    private const float FrameOfDetour = 1 / 30f;

    /// <summary>What players do and soon undo, within half a second.</summary>
    public static IReadOnlyList<Detour> Detours { get; } =
    [
        new("a glance up", Turn: 0, Down: -25, default),
        new("a glance down", Turn: 0, Down: 25, default),
        new("a quick turn", Turn: 100, Down: 0, default),
        new("a step aside", Turn: 0, Down: 0, new Vector2(1.2f, 0)),
        new("a turn while walking", Turn: -60, Down: 0, new Vector2(0, 1.6f)),
    ];

    /// <summary>What covers the player or the picture half a second after a detour, and did not cover it before, or the other way round.</summary>
    public IEnumerable<Sight> LookAgain(Vector3 place, float heading, float pitch, Detour detour)
    {
        var turn = Rotation.FromEuler(0, heading, 0);
        var step = Vector3.Transform(new Vector3(detour.Step.X, 0, detour.Step.Y), turn);
        if (step != default && !IsFree(place + step))
            return [];
        Look(place, heading, pitch);
        place = MyPlayerUnit.Get()!.position; // beside what he stood too near to
        Look(place, heading, pitch);
        var before = FindCovers();
        for (var frame = 1; frame <= FramesOfDetour; frame++)
        {
            var part = 1 - Math.Abs(2f * frame / FramesOfDetour - 1);
            MyPlayerUnit.Get()!.ClearState(place + step * part, Vector3.Transform(Vector3.UnitZ, turn));
            SetView(heading + detour.Turn * part, pitch + detour.Down * part);
            _preview.Host.Step(FrameOfDetour);
        }
        for (var frame = 0; frame < FramesAfterwards; frame++)
            _preview.Host.Step(FrameOfDetour);
        _drawn.Collect(Camera.Transform.Position, FarthestHanging);
        var after = FindCovers();
        return before
            .Keys.Union(after.Keys)
            .Where(static thing => thing.GetComponentInParent<ObstacleOnOff2>() == null)
            .Select(thing =>
            {
                var (was, now) = (before.GetValueOrDefault(thing), after.GetValueOrDefault(thing));
                var what = $"{NameOf(thing)} {(now > was ? "covers" : "no longer covers")} after {detour.Name}";
                return new Sight(Fault.Depends, what, Math.Abs(now - was), place, heading, pitch);
            });
    }

    /// <summary>
    /// Somebody beside the player or before him, who covers neither him nor much of the picture, and is seen through all the same.
    /// </summary>
    /// <param name="offset">Blocks to the right and ahead of the player.</param>
    public Sight? LookBeside(Vector3 place, float heading, float pitch, Vector2 offset, bool isFoe)
    {
        var me = MyPlayerUnit.Get()!;
        var other = Match.Scene!.units.FirstOrDefault(unit => unit != me);
        var there = place + Vector3.Transform(new Vector3(offset.X, 0, offset.Y), Rotation.FromEuler(0, heading, 0));
        if (other == null || !IsFree(there))
            return null;
        other.tunit.teamTag = isFoe ? Constants.TeamTag.ZOMBIE : Constants.TeamTag.HUMAN;
        other.ClearState(there, Vector3.UnitZ);
        Look(place, heading, pitch);
        var (view, eye, area) = (Camera.camera!, Camera.Transform.Position, Camera.camera!.PixelArea);
        var share = 0f;
        for (var x = 0; x < Columns; x++)
        for (var y = 0; y < Rows; y++)
        {
            var pixel = new Vector2(area.X + (x + 0.5f) / Columns * area.Width, area.Y + (y + 0.5f) / Rows * area.Height);
            if (IsBefore(view.ScreenToWorld(new Vector3(pixel, FarthestHanging))))
                share += 1f / Columns / Rows;
        }
        return share is 0 or > LargestPerson || PointsOf(me).Any(IsBefore)
            ? null
            : new Sight(
                Fault.Glassy,
                FormattableString.Invariant($"{(isFoe ? "a foe" : "a friend")} {offset.X:0.#} beside, {offset.Y:0.#} ahead"),
                1 - other.unitSkin!.Alpha,
                place,
                heading,
                pitch
            );

        bool IsBefore(Vector3 point)
        {
            var count = PhysicsWorld.Current.RaycastAll(eye, point - eye, Vector3.Distance(eye, point), _hits, 1 << GameLayers.Players);
            return _hits.Take(count).Any(hit => hit.Collider.GetComponentInParent<MovableUnit>() == other);
        }
    }

    /// <summary>How much of the player and of the picture each thing covers.</summary>
    private Dictionary<BlockModel, float> FindCovers()
    {
        var covers = new Dictionary<BlockModel, float>();
        AddCovers((fault, thing, share) => covers[thing] = covers.GetValueOrDefault(thing) + (fault == Fault.Haze ? 0 : share));
        return covers;
    }

    private static bool IsFree(Vector3 place) =>
        !PhysicsWorld.Current.CheckCapsule(
            place + Vector3.UnitY * (HighestStep + RadiusOfBody),
            place + Vector3.UnitY * (HeightOfBody - RadiusOfBody),
            RadiusOfBody,
            GameLayers.Solid
        );

    private static void SetView(float heading, float pitch) =>
        Camera.SetView(heading, Math.Clamp(pitch, Camera.yMinLimit, Camera.yMaxLimit));

    /// <param name="Turn">Degrees to the right.</param>
    /// <param name="Down">Degrees.</param>
    /// <param name="Step">Blocks to the right and ahead.</param>
    public sealed record Detour(string Name, float Turn, float Down, Vector2 Step);
}
