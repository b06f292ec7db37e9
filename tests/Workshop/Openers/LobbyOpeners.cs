namespace Hubbub.Workshop;

internal sealed class LobbyOpeners : Openers
{
    public LobbyOpeners()
    {
        With<Popup_CreateRoom>(popup => popup.Initialize(RoomMode.ZOMBIE_INFECTION, 0));
        Via<Popup_CustomMode_Details>(preview => preview.Show<Popup_CustomMode_Details>().Initialize(preview.Server.Server.Maps.Find(1)!));
        In<Popup_EditRoom>(RoomMode.TOWN);
        Via<Popup_ExitGame>(_ => Popup_ExitGame.Ask());
        With<Popup_GameMode>(popup => popup.Initialize(RoomMode.ZOMBIE_INFECTION));
        With<Popup_PVEMode>(popup =>
            popup.Initialize(GameData.Get().GetIntArray("PVEModes")!, GameData.Get().GetIntArray("PVEHardModes")!)
        );
        With<Popup_ReportPlayer>(popup => popup.Initialize(Friend));
        Via<Popup_SelectTown>(preview =>
            preview.Show<Popup_SelectTown>().Initialize(preview.Server.Server.Hall.Rooms.Select(room => room.ToStub()))
        );
        With<Popup_SelectWeapon>(popup => popup.Initialize([32000, 32001, 32003, 32012], null));
        With<Popup_StoryMode>(popup =>
            popup.Initialize(GameData.Get().GetIntArray("StoryModes")!, GameData.Get().GetIntArray("DevModes")!)
        );
    }
}
