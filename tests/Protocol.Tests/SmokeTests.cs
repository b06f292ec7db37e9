/*
 * Shows only that the test project builds and its runner finds tests.
 */
namespace Hubbub.Protocol.Tests;

public class SmokeTests
{
    [Fact]
    public void Runs() => Assert.Equal(2, 1 + 1);
}
