/*
 * Breaks the connection during a match and checks that the player gets back into the same
 * situation. The theory leaves the work to TwinMatch.FindLosses and reports all findings in one
 * message, while the cut scene is followed by hand in a Preview.
 */
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The monkey's command "losses" tries all modes, and more moments.</summary>
public sealed class LostConnectionTests
{
    [Theory]
    [InlineData(RoomMode.PVE_01_1, "after a skill", "a zombie for a while")]
    [InlineData(RoomMode.ZOMBIE_INFECTION, "fallen", "with a buff", "at the result", "in the next match")]
    public void AMatchIsAsItWouldBeWithoutTheLoss(int mode, params string[] moments)
    {
        // Only moments whose key is named in the test data are tried; a name without such a key is
        // passed over silently.
        var found = TwinMatch
            .FindLosses(mode, TwinMatch.MomentsToTheResult.Where(each => moments.Contains(each.Key)).ToDictionary())
            .ToList();
        Assert.True(found.Count == 0, string.Join("\n", found));
    }

    [Fact]
    public void WhoComesBackToACutSceneGoesOnWatching()
    {
        using var preview = new Preview();
        preview.EnterMatch(new RoomChoice(RoomMode.STORY1));
        preview.Test.StepUntil(IsCutScene, "the story had begun with a cut scene", seconds: 90);
        preview.Test.StepSeconds(ServerPushes.SecondsToTrustASignIn);
        preview.IsTimeStopped = true;
        preview.Server.Network.Break();
        // The scene must be gone first, or the next wait would be met at once by the old one.
        preview.Test.StepUntil(static () => !IsCutScene(), "the match was left", seconds: 20);
        preview.Test.StepUntil(IsCutScene, "the cut scene was back", seconds: 20);

        static bool IsCutScene() => Scene_Game.Get()?.mapRoot?.cutsceneObjects.Exists(static scene => scene.ActiveInHierarchy) == true;
    }
}
