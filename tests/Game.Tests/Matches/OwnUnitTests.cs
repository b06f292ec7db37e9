using System.Numerics;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The player's unit on real maps, with the rows that the game ships.</summary>
public sealed class OwnUnitTests : MatchWorld
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheKitchensWallThrowsAStoneBackOnlyWithTheBonus(bool hasBonus)
    {
        Enter(RoomMode.PVE_01_1);
        if (hasBonus)
            Preview.Server.GiveBuff(BuffIDs.PVE_WALLREBOUND);
        Wait(0.1f);
        Me.position = Me.position with { X = 6 };
        Me.UseSkill(SkillIDs.THROW_STONE, dir: Vector3.UnitX);
        Preview.Test.StepUntil(() => Shot != null, "it flew");
        Preview.Test.StepUntil(() => Shot is null or { rigidbody.Velocity.X: < -1 }, "it met the wall", 1);
        Assert.Equal(hasBonus, Shot != null);
    }

    [Theory]
    [InlineData(-1, -1, 0)]
    [InlineData(0, 0, 1)] // no direction is along +z
    public void WhereTheServerPutsHimHeTurnsAndConfirmsOnce(float dirX, float expectedX, float expectedZ)
    {
        Enter(RoomMode.TOWN);
        Me.starter.FPSmotor.Reset(120, 0);
        var record = Copy(Me.tunit);
        (record.dirX, record.dirZ) = (dirX, 0);
        Sent.Clear();
        Me.HandleTUnit(record, fixPosition: true);
        Assert.Equal(1, CountSent(Packet.Type.UnitMove));
        Wait(0.2f);
        Assert.InRange(Vector3.Distance(new Vector3(expectedX, 0, expectedZ), Me.direction), 0, 0.01f);
    }

    [Fact]
    public void ChargesComeBackOneCoolTimeAfterAnother()
    {
        const int banana = 1002;
        Enter(RoomMode.TOWN);
        for (var presses = 0; presses < 3; presses++)
            Me.UseSkill(banana);
        Assert.Equal(2, CountSent(Packet.Type.UnitShotSkill));

        Preview.Server.IsClockStopped = false;
        foreach (var ready in (int[])[1, 2])
        {
            for (var passed = 0f; passed < Me.GetSkillCoolTime(banana) + 0.5f; passed += 0.25f)
                Preview.Test.StepFrame(0.25f);
            Assert.Equal(ready, Me.GetSkillStackCount(banana));
        }
    }

    [Fact]
    public void ADizzyPlayerNeitherStrikesNorThrows()
    {
        const int dizzy = 3;
        Enter(RoomMode.ZOMBIE_INFECTION);
        Preview.Server.GiveBuff(dizzy);
        Wait(0.1f);
        Tap(Engine.Input.Key.F);
        Tap(Engine.Input.Key.Q);
        Assert.Equal(0, CountSent(Packet.Type.UnitComponentMessage) + CountSent(Packet.Type.UnitShotSkill));

        Me.RemoveBuff(dizzy);
        Tap(Engine.Input.Key.Q);
        Assert.Equal(1, CountSent(Packet.Type.UnitShotSkill));
    }

    [Fact]
    public void AnAttachPointSitsBetweenItsBonesAndAFoesTrailIsOff()
    {
        Enter(RoomMode.TEMPLE);
        var foe = Scene.units.First(unit => !Me.IsAllyWith(unit) && unit.type == UnitType.PLAYER);
        var mine = AddTrail(Me);
        var his = AddTrail(foe);
        var target = mine.GetComponent<TrailTarget>()!;
        target.bones = [new BoneWeight { bone = Me.GameObject, weight = 0.5f }, new BoneWeight { bone = foe.GameObject, weight = 0.5f }];
        Wait(1);
        Assert.True(mine.IsEmitting);
        Assert.False(his.IsEmitting);
        Assert.InRange(Vector3.Distance((Me.position + foe.position) / 2, target.Transform.Position), 0, 0.01f);

        static ParticleSystem AddTrail(MovableUnit unit)
        {
            var point = new GameObject("trail");
            point.Transform.SetParent(unit.Transform);
            var particles = point.AddComponent<ParticleSystem>();
            particles.Loops = true;
            point.AddComponent<TrailTarget>().Refresh();
            return particles;
        }
    }

    [Fact]
    public void AMapCanShowWhereOneWalks()
    {
        Enter(RoomMode.TOWN);
        var map = Preview.Host.Objects.FindFirst<MapRoot>()!;
        map.navMesh = new GameObject("walkable").AddComponent<MeshRenderer>();
        map.navMesh.Mesh = new Mesh();
        var display = new GameObject("display");
        display.Transform.SetParent(map.Transform);
        var shown = display.AddComponent<MeshRenderer>();
        display.AddComponent<NavMeshRenderer>();
        Wait(0.1f);
        Assert.Same(map.navMesh.Mesh, shown.Mesh);
    }

    private ShotSkill? Shot => Preview.Host.Objects.FindAll<ShotSkill>().Find(shot => shot.GetSenderMovableUnit() == Me);
}
