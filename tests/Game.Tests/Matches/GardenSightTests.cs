using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>In Grandma's garden, with her and her washing between the camera and the player.</summary>
public sealed class GardenSightTests
{
    [Fact]
    public void NeitherGrandmaNorHerWashingCoversThePlayer()
    {
        const int Grandma = 4010;
        const float South = 180;
        using var preview = new Preview();
        preview.EnterMatch(new RoomChoice(RoomMode.SQUIDGAME));
        preview.IsTimeStopped = true;
        var scene = Match.Scene!;
        var grandma = scene.units.Single(static unit => unit.tunit.dataID == Grandma);
        var sheet = scene
            .units.Single(static unit => unit.resUnit.isPlatform && unit.position is { X: 0, Z: < 0 })
            .GameObject.GetComponentInChildren<BlockModel>()!;

        Look(new Vector3(0.5f, 0, -5.8f), heading: 0);
        Assert.Equal((1, false), (grandma.unitSkin!.Alpha, IsWhole(sheet)));

        foreach (var x in (float[])[-2.5f, 0, 2.5f])
        {
            Look(new Vector3(x, 0, 15), South);
            Assert.Equal((0, true), (grandma.unitSkin.Alpha, IsWhole(sheet)));
        }

        void Look(Vector3 place, float heading)
        {
            MyPlayerUnit.Get()!.ClearState(place, Vector3.Transform(Vector3.UnitZ, Rotation.FromEuler(0, heading, 0)));
            scene.observeCamera!.SetView(heading, 12);
            for (var i = 0; i < 4; i++)
                preview.Host.Step(0.25f);
        }

        static bool IsWhole(BlockModel model) => model.Enabled && model.OwnMaterial.GetFloat("_Alpha", unset: 1) == 1;
    }
}
