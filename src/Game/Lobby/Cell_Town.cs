/*
 * Shows a town with its number and its players, and keeps the stub for RoomDoor, so Show has to
 * come before a click can lead to that town.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>A town; a click leads there.</summary>
public sealed class Cell_Town : UICell
{
    public Text txtName = null!,
        txtMembers = null!;

    private TRoomStub _town = new();

    /// <param name="number">From 1.</param>
    public void Show(TRoomStub town, int number)
    {
        _town = town;
        txtName.Text = $"{ModeInfo.NameOf(RoomMode.TOWN)} {number}";
        txtMembers.Text = $"{town.players}/{town.maxPlayers}";
    }

    public void OnJoin() => RoomDoor.JoinListed(_town);
}
