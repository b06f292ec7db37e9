using Hubbub.LocalServer;
using Hubbub.LocalServer.Matches;
using network;

namespace Hubbub.Workshop;

/// <summary>What a player gets to read when much happens at once.</summary>
public static class CaptionSurvey
{
    /// <summary>
    /// All that a player reads who stands beside a ring as the way out opens, falls there, and is a zombie before all of it could be told;
    /// then catches somebody as the way out opens anew.
    /// </summary>
    public static IReadOnlyList<string> Play()
    {
        using var room = new SurveyRoom(RoomMode.TOWN, seed: 1);
        var (match, player) = (room.Match, room.Player);
        var read = new List<string>();
        Wait(5);
        read.Clear(); // what one reads on coming in
        match.Talk.ShowCaption(new Text("Server_Ring_StepIn"), Priority.Hint, player.Me);
        Wait(0.5f);
        match.Talk.ShowCaption(new Text("Server_WayOut_Open"), Priority.News, player.Me);
        match.Combat.KnockOut(player.Me);
        Wait(1);
        match.Talk.ShowCaption(new Text("Server_Hunt_TwoLeft"), Priority.News, player.Me);
        Wait(1);
        player.Me.Unit.teamTag = Rules.Zombies;
        match.Talk.ShowCaption(new Text("Server_Infection_Bitten"), Priority.News, player.Me);
        Wait(8);
        match.Talk.ShowCaption(new Text("Server_WayOut_Guard"), Priority.News, player.Me);
        Wait(1);
        match.Talk.ShowCaption(new Text("Server_Hunt_Caught", "Ann"), Priority.Turn, player.Me, sound: "well_done");
        Wait(8);
        return read;

        void Wait(float seconds)
        {
            for (var end = match.Now + seconds; match.Now < end; )
            {
                room.Advance(static (_, _) => { });
                if (read.LastOrDefault() != player.Caption)
                    read.Add(player.Caption);
            }
        }
    }
}
