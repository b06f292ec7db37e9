namespace Hubbub.Shared;

/// <summary>What the tables of a result list, by string keys: a table's title, then its three columns. An empty key leaves one blank.</summary>
public static class ResultHeadings
{
    /// <summary>What happened to a player rather than what the player did.</summary>
    public const string Falls = "Popup_GameResult_Deaths";

    public static string[] Of(int mode, bool isZombie)
    {
        var side = isZombie ? "Popup_GameResult_Zombies" : "Popup_GameResult_Humans";
        return mode switch
        {
            RoomMode.ZOMBIE_INFECTION =>
            [
                side,
                "Popup_GameResult_Infect",
                "Popup_GameResult_InterruptEscaping",
                "Popup_GameResult_EscapeAtCenter",
            ],
            RoomMode.TEMPLE =>
            [
                isZombie ? "Popup_GameResult_Team1" : "Popup_GameResult_Team2",
                "Popup_GameResult_Kills",
                Falls,
                "Popup_GameResult_Occupied",
            ],
            RoomMode.NEW_ESCAPE when isZombie => [side, "Popup_GameResult_CatchHuman", "Popup_GameResult_Extinguish", ""],
            RoomMode.NEW_ESCAPE => [side, "Popup_GameResult_GotEmber", "Popup_GameResult_Ignite", "Popup_GameResult_EnableBrazier"],
            _ when RoomMode.isStoryMode(mode) && !isZombie =>
            [
                side,
                "Popup_GameResult_Kills",
                "Popup_GameResult_Damage",
                "Popup_GameResult_Support",
            ],
            _ when isZombie => [side, "Popup_GameResult_CatchHuman", "Popup_GameResult_Attacked", "Popup_GameResult_PreventRescue"],
            _ => [side, "Popup_GameResult_GotParts", "Popup_GameResult_Hit", "Popup_GameResult_Rescue"],
        };
    }

    /// <summary>False for modes whose tables show something else, such as places, and where nobody counts anything.</summary>
    public static bool AreShown(int mode) =>
        mode
            is not (
                RoomMode.SQUIDGAME
                or RoomMode.SQUIDGAME_HARD
                or RoomMode.JUMP
                or RoomMode.HIDEANDSEEK
                or RoomMode.TOWN
                or RoomMode.CLAN_HOME
            );
}
