namespace Hubbub.Game.Matches;

/// <summary>A player's statistics under the three headings of the player's side, as the result's tables have them.</summary>
internal static class ScoreColumns
{
    /// <summary>Headings and numbers; all blank in the modes that count nothing while they run.</summary>
    public static IEnumerable<(string Heading, string Number)> Of(Room room, TPlayerGame game)
    {
        var isZombie = game.team == Room.TEAM_ZOMBIE;
        var isCounted = ResultHeadings.AreShown(room.mode);
        var keys = KeysOf(room, isZombie);
        foreach (var (i, number) in NumbersOf(game).Index())
            if (isCounted && keys.ElementAtOrDefault(i + 1) is { Length: > 0 } key)
                yield return (LocalizerUtility.L(key), Utility.ToMoneyNum(number));
            else
                yield return ("", "");
    }

    /// <summary>The best first: by the first column, and those who are equal there by the last.</summary>
    public static IEnumerable<TPlayer> Sort(IEnumerable<TPlayer> players) =>
        players
            .OrderByDescending(static player => NumbersOf(player.game ?? new TPlayerGame())[0])
            .ThenByDescending(static player => NumbersOf(player.game ?? new TPlayerGame())[^1]);

    public static string SideOf(Room room, bool isZombie) =>
        LocalizerUtility.L(room.isJumpMode ? "Popup_GameResult_Humans" : KeysOf(room, isZombie)[0]);

    private static int[] NumbersOf(TPlayerGame game) =>
        game.team == Room.TEAM_ZOMBIE ? [game.kills, game.deads, game.assists] : [game.getParts, game.kills, game.assists];

    private static string[] KeysOf(Room room, bool isZombie) =>
        isZombie ? room.modeManager.resultZombieColumns : room.modeManager.resultSurvivorColumns;
}
