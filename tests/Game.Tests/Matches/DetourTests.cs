using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Who comes to a view around a corner or by a detour sees no less.</summary>
public sealed class DetourTests
{
    private const int Places = 6;

    /// <summary>Of the picture, by one thing that also cuts the player's own figure.</summary>
    private const float LargestCut = 0.35f;

    /// <summary>Of the player or the picture.</summary>
    private const float LargestDifference = 0.1f;

    /// <summary>The camera is around the corner then, and the house would fill half the picture.</summary>
    [Theory]
    [MemberData(nameof(SightTests.Maps), MemberType = typeof(SightTests))]
    public void NoHouseCutsWhoStandsAtItsCorner(string map)
    {
        using var survey = new SightSurvey(map);
        if (survey.IsFromAbove)
            return;
        var seen = 0;
        var sights = survey
            .FindCorners()
            .ToList()
            .SelectMany(corner => survey.Look(corner.Place, corner.Heading, SightTests.PitchOf(seen++)));
        Assert.DoesNotContain(sights, static sight => sight is { Fault: SightSurvey.Fault.Cuts, Share: > LargestCut });
    }

    /// <summary>Who glances up or steps aside and back sees the same as before.</summary>
    [Theory]
    [MemberData(nameof(SightTests.Maps), MemberType = typeof(SightTests))]
    public void AViewDoesNotDependOnTheWayToIt(string map)
    {
        using var survey = new SightSurvey(map);
        if (survey.IsFromAbove)
            return;
        var seen = 0;
        var found = new List<SightSurvey.Sight>();
        foreach (var place in survey.Choose(Places).ToList())
        foreach (var detour in SightSurvey.Detours)
            found.AddRange(survey.LookAgain(place, seen * SightTests.Turn % 360, SightTests.PitchOf(seen++), detour));
        Assert.DoesNotContain(found, static sight => sight.Share > LargestDifference);
    }
}
