using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Whether the tables of a result say by themselves why somebody has won, and stands where he does.</summary>
public sealed class ResultRiddleTests
{
    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION)]
    [InlineData(RoomMode.NEW_ESCAPE)]
    [InlineData(RoomMode.ESCAPE_EASY)]
    [InlineData(RoomMode.HIDEANDSEEK)]
    [InlineData(RoomMode.TEMPLE)]
    [InlineData(RoomMode.NO_RULE)]
    public void TheTablesOfAResultExplainThemselves(int mode) =>
        Assert.Empty(ResultSurvey.FindRiddles(mode, "is new here", Enumerable.Range(1, 3)));
}
