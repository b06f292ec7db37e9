/*
 * Shows an applicant and sends the answer through ClanRequests.Change, which reloads the window's
 * clan afterwards.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>Somebody who applied to the player's clan. Only those who lead it can answer.</summary>
public sealed class Cell_ClanRequest : UICell
{
    public PlayerFace face = null!;
    public Text txtName = null!;
    public Button btAllow = null!,
        btRefuse = null!;

    /// <summary>
    /// Without a window the answer is still sent, but no reload follows.
    /// </summary>
    private Popup_Clan? _window;
    private long _playerID;

    public void Show(TPlayer player, Popup_Clan? window)
    {
        (_window, _playerID) = (window, player.id);
        face.Show(player);
        txtName.Text = ClanLook.NameWithLevel(player);
        // The right to answer is read when the row is shown, so a changed role needs another Show
        // to reach the buttons.
        btAllow.Allow(ClanPanel.IsLeading, "Hint_LeadersOnly");
        btRefuse.Allow(ClanPanel.IsLeading, "Hint_LeadersOnly");
    }

    public void OnAnswer(bool allow) =>
        ClanRequests.Change<AllowJoinRequest.Result>(_window, new AllowJoinRequest { playerID = _playerID, allow = allow });
}
