using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>
/// How far players have come in stages and stories. It is kept in the part of their record that only matches use otherwise.
/// </summary>
internal static class Progress
{
    private const int Humans = 1;

    public static void AddTo(Router router)
    {
        router.On<GetGreatEscapeInfo>(ServerKind.World, (session, _) =>
            session.Reply(new GetGreatEscapeInfo.Result { clearStage = session.Player.Data.game!.modeState1 })
        );
        router.On<GetStoryModeInfo>(ServerKind.World, (session, _) =>
            session.Reply(new GetStoryModeInfo.Result { clearEpisode = session.Player.Data.game!.modeState2 })
        );
    }

    /// <summary>A match is over, and a player has a result: what that means for the player's tasks and on the boards.</summary>
    public static void CountMatch(Player player, TPlayerGame game, int points, TRoom room, DateTime now)
    {
        Achievements.Count(player, AchievementAction.PLAY);
        if (game.endGameState is Rules.Won or Rules.Escaped)
        {
            Achievements.Count(player, AchievementAction.WIN);
            OpenNext(player.Data.game!, room.mode);
            Emblems.Award(player, room.mode);
            if (FeatOf(room.mode, game.team) is { } feat)
                Achievements.Count(player, feat);
        }
        Achievements.CountPlace(player, room.mapID);
        Rankings.Count(player, game, points, room, now);
        TimedAvatars.Count(player, now);
        Traits.Practise(player, room.mode, game.gotEXP);
        if (PremiumService.Treat(player, now) is > 0 and var souls)
        {
            game.rewards.Add(new TItem { dataID = ItemIDs.RED_SOUL, count = souls }); // shown in the result, paid already
            game.premiumRewardRate = 1;
        }
    }

    private static void OpenNext(TPlayerGame record, int mode)
    {
        if (mode is >= RoomMode.PVE_01_1 and <= RoomMode.PVE_05_2)
            record.modeState1 = Math.Max(record.modeState1, mode - RoomMode.PVE_01_1 + 1);
        if (mode is >= RoomMode.STORY1 and <= RoomMode.STORY3)
            record.modeState2 = Math.Max(record.modeState2, mode - RoomMode.STORY1 + 1);
    }

    /// <summary>The achievement action that a win in that mode counts for.</summary>
    private static AchievementAction? FeatOf(int mode, int team) =>
        mode switch
        {
            RoomMode.JUMP => AchievementAction.REACH_GOAL,
            RoomMode.HIDEANDSEEK when team == Humans => AchievementAction.HIDE,
            _ when RoomMode.isPVEMode(mode) => AchievementAction.WIN_PVE,
            _ => null,
        };
}
