namespace Hubbub.Game.Matches;

/// <summary>Lets the master of a room rename it or change its password. The level that it asks for stays.</summary>
public sealed class Popup_EditRoom : UIPopup_Base
{
    public RoomForm form = null!;

    public override void Initialize()
    {
        base.Initialize();
        if (Room.Get() is { } room)
            form.Fill(room.troom.name, room.troom.secret, room.troom.levelLimit);
    }

    public void OnOK()
    {
        GameManager.Get().PlayFX("click");
        if (!form.Check())
            return;
        EdgeClient.Get().Ask<EditRoom.Result>(new EditRoom { name = form.RoomName, secret = form.Secret }, _ => this.OrNull()?.Hide());
    }
}
