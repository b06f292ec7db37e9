using Hubbub.LocalServer.Goods;
using Hubbub.LocalServer.Players;
using network;

namespace Hubbub.LocalServer.Topics;

/// <summary>How far players have come in stages and stories. No match can be won here yet, so everybody is at the beginning.</summary>
internal static class Progress
{
    private const int Lost = 2;

    public static void AddTo(Router router)
    {
        router.On<GetGreatEscapeInfo>(Place.World, (session, _) => session.Reply(new GetGreatEscapeInfo.Result()));
        router.On<GetStoryModeInfo>(Place.World, (session, _) => session.Reply(new GetStoryModeInfo.Result()));
    }

    /// <summary>A match is over, and a player has his result: what that means for his tasks and on the boards.</summary>
    public static void CountMatch(Player player, TPlayerGame game, TRoom room, DateTime now)
    {
        Quests.Count(player, Deed.PLAY);
        if (game.endGameState != Lost) Quests.Count(player, Deed.WIN);
        Quests.CountPlace(player, room.mapID);
        Rankings.Count(player, game, room.mode, now);
    }
}
