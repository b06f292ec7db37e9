/*
 * Lists the names and levels of both teams and reads them anew from the room about once a second.
 * Picking a team sends nothing and only hides the contents.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Who is on which side.</summary>
public sealed class Popup_TeamSelect : UIPopup
{
    private const float SecondsBetweenLooks = 1;

    public Text teamRed = null!;
    public Text teamBlue = null!;
    public Button btCancel = null!;

    /// <summary>
    /// Below zero from the start, so the first late update fills the lists without waiting a
    /// second.
    /// </summary>
    private float _refreshTimer = -1;

    public void Initialize(bool showCancel) => btCancel.SetActive(showCancel);

    /// <summary>The server deals the teams: choosing one only puts the overview away.</summary>
    public void OnSelect(int teamTag)
    {
        PlayClick();
        contents?.SetActive(false);
    }

    public override void Refresh()
    {
        if (Room.Get() is { } room)
            Show(room.troom.players);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Cancelling stays hidden unless Initialize asks for it.
        btCancel.SetActive(false);
    }

    protected override void OnLateUpdate()
    {
        _refreshTimer -= Time.Delta;
        if (_refreshTimer >= 0)
            return;
        _refreshTimer = SecondsBetweenLooks;
        Refresh();
    }

    private void Show(IReadOnlyList<TPlayer> players)
    {
        teamRed.Text = NamesOf(players, team: 1);
        teamBlue.Text = NamesOf(players, team: 2);
    }

    /// <summary>
    /// One line per player, in the room's order. Players without game or public data are left out,
    /// and a team without players gives an empty text.
    /// </summary>
    private static string NamesOf(IEnumerable<TPlayer> players, int team) =>
        string.Join(
            '\n',
            players
                .Where(player => player.game?.team == team && player.@public != null)
                .Select(player => $"Lv.{player.@public!.level} {player.@public.name}")
        );
}
