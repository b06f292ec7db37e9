using Hubbub.LocalServer.Goods;
using Hubbub.LocalServer.Players;
using Hubbub.LocalServer.Rooms;
using network;

namespace Hubbub.LocalServer.Topics;

/// <summary>How far players have come in stages and stories. No match can be won here yet, so everybody is at the beginning.</summary>
internal static class Progress
{
    private const int Lost = 2, Humans = 1;

    public static void AddTo(Router router)
    {
        router.On<GetGreatEscapeInfo>(Place.World, (session, _) => session.Reply(new GetGreatEscapeInfo.Result()));
        router.On<GetStoryModeInfo>(Place.World, (session, _) => session.Reply(new GetStoryModeInfo.Result()));
    }

    /// <summary>A match is over, and a player has his result: what that means for his tasks and on the boards.</summary>
    public static void CountMatch(Player player, TPlayerGame game, TRoom room, DateTime now)
    {
        Quests.Count(player, Deed.PLAY);
        if (game.endGameState != Lost)
        {
            Quests.Count(player, Deed.WIN);
            if (FeatOf(room.mode, game.team) is { } feat) Quests.Count(player, feat);
        }
        Quests.CountPlace(player, room.mapID);
        Rankings.Count(player, game, room.mode, now);
    }

    /// <summary>What it says about somebody to have won there.</summary>
    private static Deed? FeatOf(int mode, int team) => mode switch
    {
        Mode.JumpCourse => Deed.REACH_GOAL,
        Mode.HideAndSeek when team == Humans => Deed.HIDE,
        > 500 and <= 610 => Deed.BEAT_MACHINE,
        _ => null,
    };
}
