/*
 * Times one simulated frame of a crowd on block terrain, for units that stand, that are placed by
 * their transform and that walk by CharacterController.Move. Compare builds a scene for each of
 * these in a Host of its own and races the actions that Scene returns. Such an action enters its
 * host, moves the units and steps the host, so a scene goes on from turn to turn instead of
 * starting afresh. All scenes draw from the same seed, which gives the contenders equal maps.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;

namespace Hubbub.Bench;

/// <summary>A frame with 200 moving units on a map of blocks, with zones to walk through, in a host without graphics.</summary>
internal static class PhysicsTopic
{
    private const int Units = 200;
    private const int Side = 128;
    private const float Frame = 1 / 60f;

    public static void Run()
    {
        Race.Header($"{Units} units, one frame", "standing", "moved by others", "each walking by itself");
        Compare("blocks and 30 zones", balls: 0);
        Compare("and 100 balls in their way", balls: 100);

        // Scene starts from the same seed and draws its first chunk first, so these are the 21
        // boxes of that chunk.
        var boxes = Blocks(new Random(1));
        Race.Header("a chunk of blocks that changed", "new collision mesh");
        Race.Run($"{boxes.Length} boxes", () => CollisionMesh.From(boxes));
    }

    private static void Compare(string row, int balls)
    {
        using Host first = new(),
            second = new(),
            third = new();
        Race.Run(row, Scene(first, Standing, balls), Scene(second, MovedByOthers, balls), Scene(third, Walking, balls));
    }

    /// <summary>
    /// The baseline: what remains is entering the host, looping over the units and the step itself.
    /// </summary>
    private static void Standing(CharacterController unit, int frame) { }

    /// <summary>As remote players are: placed by their transform.</summary>
    private static void MovedByOthers(CharacterController unit, int frame) => unit.Transform.Position += Way(unit, frame);

    /// <summary>As the local player and computer-driven ones are: pressed to the ground, sliding along walls, taking steps.</summary>
    private static void Walking(CharacterController unit, int frame) => unit.Move(Way(unit, frame) - new Vector3(0, 0.3f, 0));

    /// <summary>Round in circles of its own size, 5 blocks a second.</summary>
    private static Vector3 Way(CharacterController unit, int frame)
    {
        // The remainder makes units turn 1 to 7 times as fast. At 5 / 60 blocks a frame, index 0
        // turns 0.002 radians a frame on a radius of about 42 blocks, and index 6 turns 0.014 on
        // about 6.
        float turn = frame * 0.002f * (1 + unit.Transform.SiblingIndex % 7);
        return new Vector3(MathF.Sin(turn), 0, MathF.Cos(turn)) * (5 * Frame);
    }

    private static Action Scene(Host host, Action<CharacterController, int> move, int balls)
    {
        // Makes the host current while its objects are created. This ends when Scene returns, so
        // the action has to enter the host again in each turn.
        using var _ = host.Enter();
        var random = new Random(1);
        for (int x = 0; x < Side; x += 16)
        for (int z = 0; z < Side; z += 16)
            Chunk(new Vector3(x, 0, z), random);
        for (int i = 0; i < 30; i++)
        {
            var zone = new GameObject("zone").AddComponent<BoxCollider>();
            zone.Transform.Position = Somewhere(random, 1);
            (zone.Size, zone.IsTrigger) = (new Vector3(6, 2, 6), true);
        }
        // A parent of their own gives the units sibling indexes from 0 to 199, from which Way
        // derives their circles.
        var crowd = new GameObject("units").Transform;
        var units = new CharacterController[Units];
        for (int i = 0; i < Units; i++)
        {
            units[i] = new GameObject("unit").AddComponent<CharacterController>();
            units[i].Transform.SetParent(crowd);
            units[i].Transform.Position = Somewhere(random, 0);
            (units[i].Radius, units[i].Height, units[i].Center) = (0.4f, 1.8f, new Vector3(0, 0.9f, 0));
        }
        // The balls come last in the random draws, so zones and units start in the same places
        // with and without them.
        for (int i = 0; i < balls; i++)
        {
            var ball = new GameObject("ball").AddComponent<SphereCollider>();
            ball.Transform.Position = Somewhere(random, 1);
            ball.GameObject.AddComponent<Rigidbody>();
        }

        // Captured by the action, so it counts on through warm-up and rounds, and the units follow
        // their circles without a jump.
        int frame = 0;
        return () =>
        {
            using var current = host.Enter();
            frame++;
            foreach (var unit in units)
                move(unit, frame);
            host.Step(Frame);
        };
    }

    private static void Chunk(Vector3 corner, Random random)
    {
        var chunk = new GameObject("chunk").AddComponent<MeshCollider>();
        chunk.Transform.Position = corner;
        chunk.Mesh = CollisionMesh.From(Blocks(random));
    }

    /// <summary>Flat ground with some low and some high blocks, in as many boxes as a chunk of a played map has.</summary>
    private static Bounds[] Blocks(Random random)
    {
        // The top of the ground lies at y = 0, the height at which the units are placed. Ten of
        // the 20 blocks are 0.25 high and ten are 2; several may land on the same spot.
        var boxes = new List<Bounds> { new(new Vector3(0, -1, 0), new Vector3(16, 0, 16)) };
        for (int i = 0; i < 20; i++)
        {
            var at = new Vector3(random.Next(16), 0, random.Next(16));
            boxes.Add(new Bounds(at, at + new Vector3(1, i % 2 == 0 ? 0.25f : 2, 1)));
        }
        return boxes.ToArray();
    }

    /// <summary>
    /// Stays 8 blocks away from the edges: with a side of 128, x and z lie between 8 and 120.
    /// </summary>
    private static Vector3 Somewhere(Random random, float height) =>
        new(8 + random.NextSingle() * (Side - 16), height, 8 + random.NextSingle() * (Side - 16));
}
