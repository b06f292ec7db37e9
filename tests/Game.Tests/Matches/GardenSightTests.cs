/*
 * Looks through a SightSurvey at Grandma's garden from chosen spots and checks that about the
 * whole player is seen, with Grandma opaque where she hides nobody and gone where she would.
 */
using System.Numerics;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>In Grandma's garden, with her and her washing between the camera and the player.</summary>
[Collection("Graphics")]
public sealed class GardenSightTests
{
    [Fact]
    public void NeitherGrandmaNorHerWashingCoversThePlayer()
    {
        const int Grandma = 4010;
        const float South = 180;
        using var survey = new SightSurvey(new RoomChoice(RoomMode.SQUIDGAME));
        var grandma = Match.Scene!.units.Single(static unit => unit.tunit.dataID == Grandma);

        Assert.InRange(survey.Look(new Vector3(0.5f, 0, -5.8f), heading: 0, pitch: 12).Seen, 0.9f, 1.1f);
        Assert.Equal(1, grandma.unitSkin!.Alpha);

        foreach (var x in (float[])[-2.5f, 0, 2.5f])
        {
            Assert.InRange(survey.Look(new Vector3(x, 0, 15), South, pitch: 12).Seen, 0.9f, 1.1f);
            // Looking back from the finish she stands in between, so she must vanish wholly.
            Assert.Equal(0, grandma.unitSkin.Alpha);
        }
    }
}
