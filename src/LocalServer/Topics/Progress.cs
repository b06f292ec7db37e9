using Hubbub.LocalServer.Players;
using network;

namespace Hubbub.LocalServer.Topics;

/// <summary>How far players have come in stages and stories. It is kept in the part of their record that only matches use otherwise.</summary>
internal static class Progress
{
    private const int FirstStage = 501, LastStage = 510, FirstStory = 1001, LastStory = 1003;

    public static void AddTo(Router router)
    {
        router.On<GetGreatEscapeInfo>(Place.World, (session, _) => session.Reply(new GetGreatEscapeInfo.Result { clearStage = session.Player.Data.game!.modeState1 }));
        router.On<GetStoryModeInfo>(Place.World, (session, _) => session.Reply(new GetStoryModeInfo.Result { clearEpisode = session.Player.Data.game!.modeState2 }));
    }

    /// <summary>A player has won in that mode, which may open the next one.</summary>
    public static void Note(Player player, int mode)
    {
        var record = player.Data.game!;
        if (mode is >= FirstStage and <= LastStage) record.modeState1 = Math.Max(record.modeState1, mode - FirstStage + 1);
        if (mode is >= FirstStory and <= LastStory) record.modeState2 = Math.Max(record.modeState2, mode - FirstStory + 1);
        player.IsChanged = true;
    }
}
