namespace Hubbub.LocalServer.Matches;

/// <summary>What comes after a stage or an episode that was won: the result leads there.</summary>
internal static class Sequel
{
    private static readonly Text Next = new("Server_End_Next");

    /// <summary>Names the next stage or episode, if there is one.</summary>
    public static string Tell(Match match, Fighter winner, string language) =>
        winner.Owner is { } player && FindFor(player, match.Record.mode) is { } next
            ? Next.With(new Text($"Map_{next}_Name")).In(language)
            : "";

    /// <summary>Lets all who have won play on there after the result.</summary>
    public static void Open(Match match)
    {
        foreach (var winner in match.People.Where(static person => person.HasWon))
            winner.Owner?.NextStage = FindFor(winner.Owner, match.Record.mode) ?? 0;
    }

    /// <summary>The next stage or episode, if it is open to the player. A hard one also wants its easy form to be won.</summary>
    private static int? FindFor(Player player, int mode)
    {
        var (next, record) = (mode + 1, player.Data.game!);
        var isOpen = next switch
        {
            > RoomMode.PVE_HARD_BASE and < RoomMode.PVE_HARD_MAX => record.modeState1 >= next - RoomMode.PVE_HARD_BASE,
            > RoomMode.STORY_HARD_BASE => record.modeState2 >= next - RoomMode.STORY_HARD_BASE,
            _ => true,
        };
        return isOpen && Mode.Find(next) != null ? next : null;
    }
}
