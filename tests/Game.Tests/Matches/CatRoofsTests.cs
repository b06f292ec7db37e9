using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

public sealed class CatRoofsTests
{
    private const float Roof = 9;

    /// <summary>In the streets the houses would hide the player.</summary>
    [Fact]
    public void NobodyJumpsDown()
    {
        using var preview = new Preview();
        preview.EnterMatch(new RoomChoice(Map: "sample3", IsWaiting: true));
        var me = MyPlayerUnit.Get()!;

        // Players begin with their faces to -z.
        foreach (
            var (x, z, way) in ((float, float, Key)[])
                [
                    (14.4f, 20, Key.A), // over the street
                    (14.4f, 41, Key.A), // where its stairs would end
                    (27.4f, 18, Key.A),
                    (17.5f, 14.5f, Key.W), // off a plank
                    (12, 6, Key.W), // off the end of a row
                    (9.6f, 24, Key.D), // over a ridge
                    (24, 36.4f, Key.S),
                ]
        )
        {
            me.Transform.Position = new Vector3(x, Roof, z);
            preview.Host.Input.Post(InputEvent.KeyDown(way));
            preview.Host.Input.Post(InputEvent.KeyDown(Key.Space));
            preview.Test.StepSeconds(1.5f);
            preview.Host.Input.Post(InputEvent.KeyUp(Key.Space));
            preview.Host.Input.Post(InputEvent.KeyUp(way));
            preview.Test.StepSeconds(0.7f);
            Assert.True(me.Transform.Position.Y > Roof - 0.1f, $"From {x} {z} one gets to {me.Transform.Position}.");
        }
        Assert.All(Scene_Game.Get()!.units, static unit => Assert.InRange(unit.Transform.Position.Y, Roof - 0.1f, Roof + 4));
    }
}
