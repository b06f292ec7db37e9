/*
 * Passes whenever the test runner finds and runs this project.
 */
namespace Hubbub.Game.Tests;

public class SmokeTests
{
    [Fact]
    public void Runs() => Assert.Equal(2, 1 + 1);
}
