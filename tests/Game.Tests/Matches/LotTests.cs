using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Maps as players build them, with hills, holes and rooms, and flags in odd places: everybody can play there.</summary>
public sealed class LotTests
{
    [Theory]
    [InlineData(12)]
    [InlineData(4)]
    [InlineData(8)]
    public void AMapBuiltAtRandomCanBePlayed(int seed)
    {
        using var survey = new LotSurvey(seed);
        Assert.Empty(survey.Faults);
    }
}
