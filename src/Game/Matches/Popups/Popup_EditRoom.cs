namespace Hubbub.Game.Matches;

/// <summary>Lets the master of a room rename it or change its password. The level that it asks for stays.</summary>
public sealed class Popup_EditRoom : UIPopup_Base
{
    public RoomForm form = null!;

    public override void Initialize()
    {
        base.Initialize();
        if (Room.Get() is not { } room)
            return;
        form.Fill(room.troom.name, room.troom.secret, room.troom.levelLimit);
        form.inputLevel.Placeholder = LocalizerUtility.L(
            room.isStoryMode ? "Popup_CreateRoom_Level_Placeholder_Story" : "Popup_CreateRoom_Level_Placeholder"
        );
    }

    public void OnOK()
    {
        GameManager.Get().PlayFX("click");
        if (!form.Check())
            return;
        EdgeClient
            .Get()
            .Ask<EditRoom.Result>(
                new EditRoom { name = form.RoomName, secret = form.Secret },
                _ => this.OrNull()?.Hide(),
                withLoading: true
            );
    }
}
