/*
 * Signs a guest up, cuts preferences.json off in the middle of a key once pending writes are
 * flushed, and starts again, expecting a notice about restoring and the same player id.
 */
namespace Hubbub.Game.Tests.Session;

public sealed class PreferenceAlertTests
{
    [Fact]
    public void AGuestWhosePreferencesAreDamagedIsToldAndKeepsTheAccount()
    {
        using var world = new SignInWorld();
        world.SignUp("Pip");
        world.Tap();
        var id = MyPlayer.Get()!.id;
        world.Host.Host.Preferences.Flush();
        File.WriteAllText(Path.Combine(world.Host.Host.Options.DataFolder!, "preferences.json"), "{ \"SNS_");

        world.Start();
        world.Host.StepUntil(() => world.Scene.Complete, "the player was signed in");
        Assert.Contains("restored", SignInWorld.Alert);
        Assert.Equal(id, MyPlayer.Get()!.id);
    }
}
