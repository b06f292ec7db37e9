/*
 * Checks small components that move, light or animate scene objects, each test in a GameWorld of
 * its own. A test builds its objects in code, sets the components' fields, steps the host so that
 * they update, and reads transforms, colours or material values back. Where a check follows
 * without a step, the effect has to be immediate.
 */
using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Models;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Core;

namespace Hubbub.Game.Tests.Units;

/// <summary>What maps and effects are dressed with.</summary>
public sealed class DressingTests : IDisposable
{
    private readonly GameWorld _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void AShadowStaysOnTheGround()
    {
        // One unit high and centred at -0.5, the box has its top at y = 0 and reaches from -2 to 2
        // in x and z.
        var ground = new GameObject("ground").AddComponent<BoxCollider>();
        (ground.Size, ground.Center) = (new Vector3(4, 1, 4), new Vector3(0, -0.5f, 0));
        var ball = new GameObject("ball").Transform;
        var shadow = new GameObject("shadow").AddComponent<FakeShadow>();
        shadow.Transform.SetParent(ball);
        shadow.offset = new Vector3(0, 0.1f, 0);
        ball.Position = new Vector3(1, 1.5f, 0);
        _game.Host.Step(2);
        // The parent is at height 1.5, so a plain child would float at its side. The shadow must
        // be at ground height 0 plus its offset of 0.1.
        Assert.True(Vector3.Distance(new Vector3(1, 0.1f, 0), shadow.Transform.Position) < 0.01f);
        ball.Position = new Vector3(9, 1.5f, 0); // beside it is nothing
        _game.Host.Step(2);
        // x = 9 is beyond the box's edge at 2. With no ground below, the shadow must be far above,
        // not left at its last place.
        Assert.True(shadow.Transform.Position.Y > 100, "It hangs in the air.");
    }

    [Fact]
    public void ThingsTurnFollowAndFlyOff()
    {
        var wheel = new GameObject("wheel").AddComponent<Game.Units.Effects.Rotation>();
        // The axis works as degrees per second: one second gives 90 degrees, and the tolerance of
        // 4 leaves room for the frame steps.
        wheel.Axis = new Vector3(0, 90, 0);
        var rider = new GameObject("rider").AddComponent<FollowBone>();
        rider.target = wheel.Transform;
        wheel.Transform.Position = new Vector3(3, 2, 1);
        // Turned by 90 degrees about Y, forward is +X, so at speed 10 the drop is near x = 10
        // after one second. It must be gone after 2.2 seconds.
        var drop = new GameObject("drop").AddComponent<ProjectileMove>();
        (drop.Speed, drop.Transform.LocalEuler) = (10, new Vector3(0, 90, 0));

        _game.Host.StepSeconds(1);
        Assert.Equal(90, rider.Transform.LocalEuler.Y, 4f);
        Assert.Equal(wheel.Transform.Position, rider.Transform.Position);
        Assert.Equal(10, drop.Transform.Position.X, 0.5f);
        _game.Host.StepSeconds(1.2f);
        Assert.False(drop.IsAlive);

        // The follower has to outlive its target and stay at the last position it took.
        wheel.GameObject.Destroy();
        _game.Host.Step(2);
        Assert.Equal(new Vector3(3, 2, 1), rider.Transform.Position);
    }

    [Fact]
    public void ATorchIsSwitchedByItsUse()
    {
        var torch = new GameObject("torch").AddComponent<ItemToggleEquipment>();
        torch.ItemToggle = new GameObject("flame");
        // The flame starts active like any new object, so the first check shows that Action itself
        // put it out.
        torch.Action();
        Assert.False(torch.ItemToggle.ActiveSelf);
        torch.IsActive = true;
        torch.Action();
        Assert.True(torch.ItemToggle.ActiveSelf);
    }

    [Fact]
    public void ASectionBringsItsEveningAndACameraSeesThroughFog()
    {
        var air = new GameObject("air").AddComponent<Atmosphere>();
        var sun = new GameObject("sun").AddComponent<SceneLight>();
        var section = new GameObject("section");
        // The section is inactive before the cycle is added, so its fog must not reach the air
        // until the section is switched on.
        section.SetActive(false);
        var evening = section.AddComponent<DayNightCycle>();
        (evening.air, evening.fog, evening.fogEndDistance, evening.ambientColor) = (air, true, 40, Color.Parse("#334466"));
        _game.Host.Step();
        Assert.NotEqual(40, air.FogEnd);
        section.SetActive(true);
        _game.Host.Step();
        Assert.Equal((true, 40, evening.ambientColor), (air.HasFog, air.FogEnd, air.LightFromAbove));
        section.SetActive(false);

        // LightColor goes to the sun and AmbientColor to the air's light from below. AmbientColor
        // is not set here, so its default is what must arrive.
        var light = air.GameObject.AddComponent<LightSetting>();
        (light.air, light.DirectionLight, light.LightColor) = (air, sun, Color.Parse("#FFAA55"));
        _game.Host.Step();
        Assert.Equal((light.LightColor, light.AmbientColor), (sun.Color, air.LightFromBelow));

        var camera = new GameObject("camera").AddComponent<Camera>();
        // While the camera is off, enableFog can be set before the component first takes effect.
        // No step follows, so both switching the object on and disabling the component must act at
        // once.
        camera.GameObject.SetActive(false);
        var clear = camera.GameObject.AddComponent<CameraFogSettings>();
        clear.enableFog = false;
        camera.GameObject.SetActive(true);
        Assert.False(camera.HasFog);
        clear.Enabled = false;
        Assert.True(camera.HasFog);
    }

    [Fact]
    public void ASurfaceFlowsAndKeepsItsValues()
    {
        var water = new GameObject("water").AddComponent<MeshRenderer>();
        // The material is kept in a variable because the animator must end up writing to the
        // renderer's own copy, which water.Material returns later.
        var shared = water.Material = new Material("Sprite");
        water.GameObject.AddComponent<ParticleUVAnimator>().speed = new Vector2(0.5f, 0);
        var ghost = new GameObject("ghost").AddComponent<BlockModel>();
        var keeper = ghost.GameObject.AddComponent<MaterialFloatArrayKeeper>();
        (keeper.property, keeper.floatArray) = ("_Alpha", [0.4f]);
        _game.Host.StepSeconds(1);
        // Overwrites the kept value from outside; one step later the keeper must have put 0.4
        // back.
        ghost.OwnMaterial.Set("_Alpha", 1);
        _game.Host.Step();
        Assert.Equal(0.4f, ghost.OwnMaterial.GetFloat("_Alpha"));
        Assert.True(water.Material!.Has("_MainTex_ST"));
        Assert.False(shared.Has("_MainTex_ST")); // others who show it stand still
    }

    [Fact]
    public void APictureFadesOverTheScreen()
    {
        var fade = GameObject.CreateRectangle("fade").AddComponent<FadeComponent>();
        fade.BG = fade.GameObject.AddComponent<CanvasGroup>();
        _game.Host.Step();
        Assert.Equal(0, fade.BG.Alpha);
        // The delay does not hold the fade back: the first step already lowers alpha from 1 to
        // between 0.9 and 0.95, and two more seconds bring it to 0.
        fade.Fade(1, 0, delay: 4);
        _game.Host.Step();
        Assert.InRange(fade.BG.Alpha, 0.9f, 0.95f);
        _game.Host.StepSeconds(2);
        Assert.Equal(0, fade.BG.Alpha);
    }

    [Fact]
    public void NobodyBumpsIntoACloud()
    {
        var map = new GameObject("@Map");
        var (house, sky) = (new GameObject("house").AddComponent<BlockModel>(), new GameObject("sky").AddComponent<CloudManager>());
        var cloud = new GameObject("cloud").AddComponent<BlockModel>();
        // Both models get the same box, so only their place in the hierarchy can make the
        // difference.
        house.Boxes = cloud.Boxes = [new ModelBox()];
        cloud.Transform.SetParent(sky.Transform);
        house.Transform.SetParent(map.Transform);
        sky.Transform.SetParent(map.Transform);
        // Added last, because the colliders are checked without a step: the children must be in
        // place when MapRoot looks for them.
        map.AddComponent<MapRoot>();
        Assert.Equal((true, false), (house.GetComponent<MeshCollider>() != null, cloud.GetComponent<MeshCollider>() != null));
    }
}
