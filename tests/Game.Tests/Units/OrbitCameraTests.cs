/*
 * Checks where the orbit camera of a client comes to rest and how units and things near its line
 * of sight fade. Each test builds its own YardWorld, enters the host, sets the camera, steps until
 * it has settled, and compares positions, alphas or places on the screen. SetView(180, 0) puts the
 * camera on the +z side of the player, looking toward -z. The view from above, switched on by
 * enableTopView, stands on the -z side instead, so the same sign of z means opposite things in the
 * two groups of tests.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Models;
using Hubbub.Engine.Templates;
using static Hubbub.Game.Tests.Units.YardWorld;

namespace Hubbub.Game.Tests.Units;

public class OrbitCameraTests
{
    /// <summary>
    /// The distance that most tests with the view from behind ask for; a camera that nothing holds
    /// back ends at the player's z plus this.
    /// </summary>
    private const float Distance = 6;

    /// <summary>A block of two by two by two stands behind the player, its underside at that height.</summary>
    [Theory]
    [InlineData(5f, 1.5f, Layers.Default, 3.8f, 1f)] // a wall
    [InlineData(3f, 1.5f, Layers.Default, 1.8f, 0.4f)] // a wall so near that the unit's head would hide all else
    [InlineData(3f, 1.5f, GameLayers.Walls, Distance, 1f)] // a wall that opens
    [InlineData(3f, 1.5f, GameLayers.Thin, Distance, 1f)] // a lamp
    [InlineData(3f, 1.5f, GameLayers.Looks, Distance, 1f)] // the roof of a stall
    [InlineData(0.9f, 1.9f, Layers.Default, 1.7f, 0.4f)] // a crown above the unit
    [InlineData(3f, 1.5f, GameLayers.Thin, Distance, 1f, 2f)] // a tree that hides a neighbour
    [InlineData(0.5f, 0f, GameLayers.Thin, Distance, 1f, 2f)] // a bed beside the unit
    public void ItStaysBeforeWhatWouldHideThePlayer(float behind, float height, int layer, float farthest, float alpha, float aside = 0)
    {
        using var world = new YardWorld(Human(0, 6));
        var me = world.Me;
        // Declared after the world, so it is disposed first: the host is left before the world is
        // taken down.
        using var _ = me.Host.Host.Enter();
        var camera = me.Yard.orbit;
        // The camera only moves; the fading of units comes from this component, which has to sit
        // on the camera's own object.
        camera.GameObject.GetOrAddComponent<NearUnitFade>();
        camera.targetOffset = new Vector3(0, 2.5f, 0);
        camera.distance = camera.distanceMax = Distance;
        camera.yMinLimit = 0;
        camera.SetView(180, 0);
        var block = new GameObject("block") { Layer = layer };
        // The centre is one above the underside, and the near face is one closer than behind says.
        // For 5 that face is 4 from the player, and the camera may be at most 3.8 away.
        block.Transform.Position = new Vector3(aside, height + 1, 6 + behind);
        block.AddComponent<BoxCollider>().Size = new Vector3(2);
        var look = block.AddComponent<BlockModel>();
        look.Boxes = [new ModelBox()];
        // Kept to compare with later: the block must end up with this very material, and not with
        // a see-through one.
        var usual = look.OwnMaterial;

        me.Host.StepSeconds(0.3f);

        // The player is at z 6, so the difference is the camera's distance. The lower bound
        // catches a camera that comes closer than the obstacle demands.
        Assert.InRange(camera.Transform.Position.Z - 6, farthest - 0.7f, farthest + 0.05f);
        Assert.Equal(alpha, me.Unit.unitSkin!.Alpha, 0.01f);

        // From the other side the block is no longer in the way, so whatever was done to its look
        // must have been undone.
        camera.SetView(0, 0);
        me.Host.StepSeconds(0.3f);
        Assert.True(look is { Enabled: true, CastsShadow: true });
        // A material on which _Alpha was never set counts as 1, so both an untouched and a
        // restored block pass.
        Assert.Equal((usual, BlendMode.Opaque, 1), (look.Material, usual.Blend, usual.GetFloat("_Alpha", unset: 1)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ItShakesUnlessThePlayerWantsLessMotion(bool lessMotion)
    {
        using var world = new YardWorld(Human(0, 6));
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        me.Host.Host.Interface.LessMotion = lessMotion;
        var camera = me.Yard.orbit;
        me.Host.StepSeconds(0.3f);
        // Taken only once the camera has settled, as its own approach would otherwise be mistaken
        // for shaking.
        var place = camera.Transform.Position;
        camera.ShakeCam(0.1f, 1);
        me.Host.Step(3);
        // Works both ways: with less motion the camera must not have moved, and without it, it
        // must have.
        Assert.Equal(lessMotion, Vector3.Distance(place, camera.Transform.Position) < 0.0001f);
    }

    /// <summary>The camera looks along -z, and a boss stands somewhere ahead.</summary>
    [Theory]
    [InlineData(2, 3)]
    [InlineData(-12, 0)]
    public void ItStepsBackFromABoss(float boss, float retreat)
    {
        const int BunThief = 2011;
        // With 2 the boss is 4 ahead of the player and the camera steps back by 3; with -12 he is
        // 18 ahead and changes nothing.
        var thief = Zombie(0, boss);
        thief.dataID = BunThief;
        using var world = new YardWorld(Human(0, 6), thief);
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        var camera = me.Yard.orbit;
        camera.targetOffset = new Vector3(0, 2.5f, 0);
        camera.distance = camera.distanceMax = Distance;
        camera.yMinLimit = 0;
        camera.SetView(180, 0);

        // Longer than elsewhere for this view, so that the retreat is complete before the exact
        // distance is compared.
        me.Host.StepSeconds(1.5f);

        // The player's z, the usual distance and the retreat: 6 + 6 + 3 = 15 with the boss near,
        // 12 with him far.
        Assert.Equal(6 + Distance + retreat, camera.Transform.Position.Z, 0.05f);
    }

    /// <summary>One who stands between the camera and the player, whom he can bite from there, and then farther on.</summary>
    [Theory]
    [InlineData(0.2f, 1.2f, true, 1, true)]
    [InlineData(0.2f, 2.2f, false, 1, true)]
    [InlineData(0.2f, 3.5f, true, 0.3f, true)]
    [InlineData(0.8f, 3.5f, true, 1, false)]
    [InlineData(0.8f, 3.5f, false, 0.3f, true)]
    [InlineData(0.2f, 6.8f, true, 0, false)]
    public void WhoStandsBehindThePlayerStaysAroundHimUntilHeFillsThePicture(
        float aside,
        float behind,
        bool isFoe,
        float alpha,
        bool hasLine
    )
    {
        using var world = new YardWorld(Human(0, 6), isFoe ? Zombie(aside, 6 + behind) : Human(aside, 6 + behind));
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        var camera = me.Yard.orbit;
        camera.GameObject.GetOrAddComponent<NearUnitFade>();
        // The camera stands 8 behind the player, at z 14. Someone 6.8 behind him is only 1.2 in
        // front of it and must vanish entirely, while at 1.2 behind him he stays opaque.
        camera.distance = camera.distanceMax = Distance + 2;
        camera.yMinLimit = 0;
        camera.SetView(180, 0);

        me.Host.StepSeconds(1);
        // The second unit is looked up as this client sees it, since the fading belongs to the
        // viewer and not to the player he sees.
        var (own, other) = (me.Unit.unitSkin!, me.See(world.Players[1]).unitSkin!);
        Assert.Equal(alpha, other.Alpha, 0.01f);
        // The player's own figure never fades in these cases; where another covers him, the white
        // outline shows him instead.
        Assert.Equal((1, hasLine ? Color.White : Color.Clear), (own.Alpha, own.GetComponent<BlockFigure>()!.Outline));
        Assert.True(own.Rank > other.Rank);

        // The other goes to where the camera just stood while the camera turns to the opposite
        // side, so he is suddenly far beyond the player and hides nothing.
        world.Players[1].PutAt(new Vector3(0, 0, 6 + 8));
        camera.SetView(0, 0);
        me.Host.StepSeconds(0.15f);
        // After 0.15 seconds a faded unit may have reached 0.3 at most, so its return has to be
        // held back or gradual. For the cases that began at 1 the bound is 1, and they are not
        // tested here.
        Assert.InRange(other.Alpha, 0, Math.Max(alpha, 0.3f)); // who comes and goes does not blink

        me.Host.StepSeconds(2);
        Assert.Equal((1, Color.Clear), (other.Alpha, own.GetComponent<BlockFigure>()!.Outline));
    }

    /// <summary>The edge that the unit leaves would be a wall behind it.</summary>
    [Fact]
    public void InAFallOffACourseItStaysUp()
    {
        using var world = new YardWorld(Human(0, 6));
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        var camera = me.Yard.orbit;
        camera.SetView(180, 20);
        var platform = new GameObject("platform");
        // The top is at 4, where the player is put, and the platform reaches from z 7 to 11.
        platform.Transform.Position = new Vector3(0, 2, 9);
        platform.AddComponent<BoxCollider>().Size = new Vector3(6, 4, 4);
        me.PutAt(new Vector3(0, 4, 8));
        me.Host.StepSeconds(0.3f);
        var stand = camera.Transform.Position;

        // The mode is set only after the usual stand has been measured, so the fall alone happens
        // under the rules of this mode.
        me.Yard.mode = RoomMode.JUMP;
        me.Host.Step();
        // One beyond the edge at z 7, so he falls along the platform's front, with the platform
        // between him and the place behind him.
        me.PutAt(new Vector3(0, 4, 6));
        me.Host.StepUntil(() => me.Unit.position.Y < 1, "the unit fell");
        // The unit went 2 along z and has dropped by more than 3, yet the camera may have followed
        // only the first.
        Assert.Equal(stand - 2 * Vector3.UnitZ, camera.Transform.Position, (one, other) => Vector3.Distance(one, other) < 0.2f);

        me.Host.StepSeconds(1);
        // After the landing the camera does come down, by nearly the full 4 of the drop.
        Assert.InRange(camera.Transform.Position.Y, 0, stand.Y - 3.8f); // the platform is behind it again
    }

    [Theory]
    [InlineData(1, false, 0)]
    [InlineData(5.25f, true, 0.5f)]
    [InlineData(9, true, 1)]
    public void AColumnOfLightFadesBeforeTheCameraReachesIt(float way, bool isSeen, float alpha)
    {
        using var world = new YardWorld(Human(0, 6));
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        // The beam is placed relative to the camera, so the camera has to be at rest first.
        me.Host.StepSeconds(0.3f);
        var beam = new GameObject("beam");
        // Only the way along x counts: the beam stands on the ground, whatever the height of the
        // camera.
        beam.Transform.Position = me.Yard.orbit.Transform.Position with { Y = 0 } + new Vector3(way, 0, 0);
        var look = beam.AddComponent<BlockModel>();
        look.Boxes = [new ModelBox()];
        beam.AddComponent<NearBeamFade>();

        me.Host.Step(2);

        // At 1 the model is switched off altogether rather than drawn with alpha 0; at 5.25 it is
        // half faded and still drawn.
        Assert.Equal(isSeen, look.Enabled);
        Assert.Equal(alpha, look.OwnMaterial.GetFloat("_Alpha", unset: 1), 0.02f);
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void NobodyStandsBeforeThePlayerInTheLastPictureWithoutRoomForIt(bool hasRoom, float alpha)
    {
        // The camera comes to z 12, so the zombie at z 8 is between it and the player, and the one
        // at z 4 is beyond him.
        using var world = new YardWorld(Human(0, 6), Zombie(2, 8), Zombie(2, 4));
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        var camera = me.Yard.orbit;
        var fade = camera.GameObject.GetOrAddComponent<NearUnitFade>();
        (fade.clearsView, fade.madeRoomFor) = (true, hasRoom ? me.Yard.units[1] : null);
        camera.distance = camera.distanceMax = Distance;
        camera.SetView(180, 0);
        // Outlines are switched on beforehand, so that finding none at the end shows that they
        // were taken away.
        foreach (var unit in me.Yard.units)
            unit.unitSkin!.ShowOutline(true);

        me.Host.StepSeconds(0.3f);

        // In the order of the yard: the player, the zombie before him, the zombie beyond. Only the
        // middle one depends on the case.
        Assert.Equal(new float[] { 1, alpha, 1 }, me.Yard.units.Select(static unit => unit.unitSkin!.Alpha));
        Assert.All(me.Yard.units, static unit => Assert.Equal(0, unit.unitSkin!.GetComponent<BlockFigure>()!.Outline.A));
    }

    [Theory]
    [InlineData(0, -3.7f, true)] // the unit is seen through the top of it
    [InlineData(1.6f, -1.5f, true)]
    [InlineData(2, -1.5f, false)]
    [InlineData(0, -5.5f, false)]
    [InlineData(2, -0.3f, false)]
    [InlineData(0, 2, false)]
    public void FromAboveOneSeesThroughABossThatCoversThePlayer(float aside, float beyond, bool covers)
    {
        // The camera is at about z -0.6, so a negative value brings the boss toward it: -3.7 puts
        // him at z 2.3, between camera and player, while 2 puts him on the far side.
        var boss = Zombie(aside, 6 + beyond);
        boss.dataID = 308;
        using var world = new YardWorld(Human(0, 6), boss);
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        var camera = me.Yard.orbit;
        camera.GameObject.GetOrAddComponent<NearUnitFade>();
        (camera.enableTopView, camera.minY, camera.distanceZToTarget) = (true, 5.2f, -6.6f);

        me.Host.StepSeconds(2);

        // A boss who covers the player is thinned to 0.42 and not removed, so both stay visible;
        // one who stands clear of him keeps 1.
        Assert.Equal(covers ? 0.42f : 1, me.See(world.Players[1]).unitSkin!.Alpha, 0.01f);
    }

    [Theory]
    [InlineData(0, 0, 0, -6.6f)]
    [InlineData(5, 2, 3, -4.6f)]
    [InlineData(-9.5f, 2, -6.3f, -4.6f)] // or the unit would come too near to the edge of the picture
    [InlineData(0, -3, 0, -8.4f)] // before the front wall it stays nearer
    public void FromAboveItLooksBackIntoTheRoom(float x, float z, float cameraX, float cameraZ)
    {
        using var world = new YardWorld(Human(x, z));
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        var camera = me.Yard.orbit;
        (camera.enableTopView, camera.minY, camera.distanceZToTarget, camera.lookBack) = (true, 5.2f, -6.6f, 0.4f);
        camera.camera!.FieldOfView = 62;

        // Three seconds, because the camera glides to its place and the tolerance is only 0.1.
        me.Host.StepSeconds(3);

        Assert.Equal(cameraX, camera.Transform.Position.X, 0.1f);
        Assert.Equal(cameraZ, camera.Transform.Position.Z, 0.1f);
    }

    /// <summary>He was soon beyond the edge of an upright picture, and saw nothing of what he ran into.</summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(720, 1280)]
    public void FromAboveWhoRunsAsideStaysInThePicture(int width, int height)
    {
        using var world = new YardWorld(Human(0, 0));
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        ((HeadlessDisplay)me.Host.Host.Display).Size = new(width, height);
        var camera = me.Yard.orbit;
        (camera.enableTopView, camera.minY, camera.distanceZToTarget) = (true, 5.2f, -6.6f);
        camera.camera!.FieldOfView = 62;
        for (var frame = 0; frame < 60; frame++)
        {
            // Sixty frames of a sixth each make 10 units along x in one second, moved directly
            // without the motor.
            me.Unit.position += new Vector3(10 / 60f, 0, 0);
            me.Host.Step();
        }
        // He runs to the right, so he may be ahead of the middle, but not beyond 80 percent of the
        // width while the camera is still catching up.
        Assert.InRange(camera.camera.WorldToScreen(me.Unit.position).X / width, 0.5f, 0.8f);
    }

    [Fact]
    public void FromAboveTheCameraFollowsOnAfterTheWindowWasMinimised()
    {
        using var world = new YardWorld(Human(0, 0));
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        var display = (HeadlessDisplay)me.Host.Host.Display;
        var camera = me.Yard.orbit;
        (camera.enableTopView, camera.minY, camera.distanceZToTarget) = (true, 5.2f, -6.6f);
        // Lets the camera settle at the usual size, so that the frames at size zero meet a camera
        // already at work.
        me.Host.StepSeconds(1);
        var size = display.Size;
        // The default size is zero by zero. Two frames pass with it, and a place spoilt by such a
        // size would be carried into the frames that follow.
        display.Size = default;
        me.Host.Step(2);
        display.Size = size;

        me.Unit.position += new Vector3(5, 0, 0);
        me.Host.StepSeconds(3);

        // lookBack is not set here, so the camera ends straight above the player's x, at 5. A
        // place that is no number would fail this too.
        Assert.Equal(me.Unit.position.X, camera.Transform.Position.X, 0.1f);
    }

    [Theory]
    [InlineData(302, 6.5f, -8.6f)]
    [InlineData(301, 5.2f, -6.6f)]
    public void FromAboveItMakesRoomForABossButNotForSmallMonsters(int kind, float height, float z)
    {
        var foe = Zombie(0, 3);
        foe.dataID = kind;
        using var world = new YardWorld(Human(0, 0), foe);
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        var camera = me.Yard.orbit;
        (camera.enableTopView, camera.minY, camera.distanceZToTarget, camera.lookBack) = (true, 5.2f, -6.6f, 0.4f);
        camera.angleStart = new Vector3(31, 0, 0);

        me.Host.StepSeconds(3);

        // For kind 302 the camera goes 1.3 higher and 2 farther back than its settings; for 301 it
        // stays at exactly 5.2 and -6.6.
        Assert.Equal(height, camera.Transform.Position.Y, 0.1f);
        Assert.Equal(z, camera.Transform.Position.Z, 0.1f);
    }

    [Theory]
    [InlineData(0, -5)]
    [InlineData(5, -4)]
    [InlineData(-3, -8)]
    public void FromAboveABossBeforeThePlayerStaysAboveTheControls(float aside, float before)
    {
        // A negative value brings the boss toward the camera and so down in the picture: with -8
        // he stands at z -4, near its lower edge.
        var boss = Zombie(aside, 4 + before);
        boss.dataID = 302;
        using var world = new YardWorld(Human(0, 4), boss);
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        var camera = me.Yard.orbit;
        (camera.enableTopView, camera.minY, camera.distanceZToTarget, camera.lookBack) = (true, 5.2f, -6.6f, 0.4f);
        camera.angleStart = new Vector3(31, 0, 0);
        camera.camera!.FieldOfView = 62;

        me.Host.StepSeconds(3);

        var area = camera.camera.PixelArea;
        // Both have to fit at once: making room for the boss must not cost the player his place,
        // nor the other way round.
        foreach (var unit in new MovableUnit[] { me.Unit, me.See(world.Players[1]) })
        {
            var place = camera.camera.WorldToScreen(unit.position);
            Assert.InRange(place.X / area.Width, 0.1f, 0.9f);
            // Shares of the height are counted from the bottom, so 0.16 is the strip kept free for
            // the controls.
            Assert.InRange(place.Y / area.Height, 0.16f, 0.85f);
        }
    }

    /// <summary>The camera went along with the boss, and left the player beyond the edge.</summary>
    [Theory]
    [InlineData(6)]
    [InlineData(-12)]
    public void FromAboveABossFarAsideDoesNotPushThePlayerOutOfAnUprightPicture(float aside)
    {
        var boss = Zombie(aside, 1);
        boss.dataID = 302;
        using var world = new YardWorld(Human(0, 0), boss);
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        ((HeadlessDisplay)me.Host.Host.Display).Size = new(720, 1280);
        var camera = me.Yard.orbit;
        (camera.enableTopView, camera.minY, camera.distanceZToTarget, camera.lookBack) = (true, 5.2f, -6.6f, 0.4f);
        camera.angleStart = new Vector3(31, 0, 0);
        camera.camera!.FieldOfView = 62;

        me.Host.StepSeconds(3);

        // Only the player is checked: with the boss 12 aside, he has priority over showing both.
        // 720 is the width set above.
        Assert.InRange(camera.camera.WorldToScreen(me.Unit.position).X / 720, 0.2f, 0.8f);
    }

    [Theory]
    [InlineData(0.5f, 0.4f)]
    [InlineData(0, 0.08f)] // as with a tenth
    public void ADragOfTenPixelsTurnsItByTheSensitivity(float sensitivity, float degrees)
    {
        using var world = new YardWorld(Human(0, 6));
        var me = world.Me;
        using var _ = me.Host.Host.Enter();
        // Set on the shared GameManager and not on the camera, before any mouse event is posted.
        GameManager.Get().sensitivity = sensitivity;
        var camera = me.Yard.orbit;
        camera.xSpeed = 20;
        var yaw = camera.rotationYAxis;

        // The pointer is brought to the place of the press first, so that the way there is not
        // counted as part of the drag.
        me.Host.Host.Input.Post(InputEvent.MouseMove(new Vector2(300, 200)));
        me.Host.Host.Input.Post(InputEvent.MouseDown(new Vector2(300, 200)));
        me.Host.Step();
        // The press had a frame of its own, so these 10 pixels are movement with the button
        // already down.
        me.Host.Host.Input.Post(InputEvent.MouseMove(new Vector2(310, 200)));
        me.Host.Step(2);

        // With xSpeed 20, a pixel turns by 0.08 degrees times the sensitivity: 10 * 0.5 * 0.08 =
        // 0.4. A sensitivity of 0 acts as 0.1 and gives 0.08, so the view can still be turned.
        Assert.Equal(degrees, camera.rotationYAxis - yaw, 0.01f);
    }

    private static BlockModel Put(Vector3 place, Vector3 size, int layer)
    {
        var thing = new GameObject("thing") { Layer = layer };
        (thing.Transform.Position, thing.Transform.LocalScale) = (place, size);
        thing.AddComponent<BoxCollider>();
        var look = thing.AddComponent<BlockModel>();
        look.Boxes = [new ModelBox()];
        return look;
    }

    /// <summary>What is in its way fades.</summary>
    private static bl_LocalOrbitCamera LookOverHead(YardClient client)
    {
        var camera = client.Yard.orbit;
        camera.targetOffset = new Vector3(0, 2.5f, 0);
        camera.distance = camera.distanceMax = Distance;
        camera.yMinLimit = 0;
        return camera;
    }
}
