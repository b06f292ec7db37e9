/*
 * Writes the text of the clock from one of two endless coroutines, which StartTimer picks by the
 * room's mode; PvE hides the text and runs neither. Both read the room afresh on each round, so
 * nobody has to tell them of a change.
 */
using System.Globalization;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// The clock over the match. While the room waits, it counts the players instead.
public sealed partial class Scene_Game
{
    /// <summary>
    /// Shorter than a second, so the countdown does not skip one at normal pace.
    /// </summary>
    private const float TimerPause = 0.4f;

    public Text txtTimer = null!;

    private void StartTimer()
    {
        txtTimer.SetActive(!room.isPVEMode);
        if (!room.isPVEMode)
            Run(room.mode == RoomMode.CLAN_HOME ? UpdateTimer_ClanRoom() : UpdateTimer());
    }

    private IEnumerator<Wait?> UpdateTimer()
    {
        while (true)
        {
            // An idle room comes first, whatever its timer says. A timer of 125.9 gives 2:05, one
            // of 0.5 gives 0:00, and at 0 the text is empty.
            txtTimer.Text = room switch
            {
                { isIdle: true } => PlayersOutOf(room.troom.maxPlayers),
                { timer: > 0 } => string.Create(CultureInfo.InvariantCulture, $"{(int)(room.timer / 60)}:{(int)room.timer % 60:00}"),
                _ => "",
            };
            yield return Wait.Seconds(TimerPause);
        }
    }

    /// <summary>A clan's home has a place for each of its members.</summary>
    private IEnumerator<Wait?> UpdateTimer_ClanRoom()
    {
        if (MyPlayer.Get() is not { } player)
            yield break;
        if (player.tclan == null)
        {
            txtTimer.Text = "";
            WorldClient.Get().Ask<GetClan.Result>(new GetClan(), result => player.tclan = result.clan, judge: Judge.None);
        }
        // The reply to GetClan fills tclan, and this loop waits for it.
        while (player.tclan == null)
            yield return null;
        while (true)
        {
            // The clan is tested again each round, as it may be gone by then.
            txtTimer.Text = room.isIdle && player.tclan is { } clan ? PlayersOutOf(clan.maxPlayers) : "";
            yield return Wait.Seconds(TimerPause);
        }
    }

    private string PlayersOutOf(int most) => string.Create(CultureInfo.InvariantCulture, $"{room.troom.players.Count}/{most}");
}
