/*
 * Registers lobby popups that need arguments or preparation, with modes from the game's data and
 * with the map and the towns from the preview's own server.
 */
namespace Hubbub.Workshop;

internal sealed class LobbyOpeners : Openers
{
    public LobbyOpeners()
    {
        With<Popup_CreateRoom>(popup => popup.Initialize(RoomMode.ZOMBIE_INFECTION, 0));
        Via<Popup_CustomMode>(preview => preview.Show<Popup_CustomMode>(), needsWeb: true);
        Via<Popup_CustomMode_Details>(preview => preview.Show<Popup_CustomMode_Details>().Initialize(preview.Server.Server.Maps.Find(1)!));
        With<Popup_GameMode>(popup => popup.Initialize(RoomMode.ZOMBIE_INFECTION));
        Via<Popup_LobbyTutorial>(preview =>
        {
            // The mark is kept per player and must go before the popup is shown, or one left by an
            // earlier run could count as a finished tutorial.
            Engine.Services.Preferences.Delete($"Lobby_Tutorial_Clear_{Me.id}");
            preview.Show<Popup_LobbyTutorial>();
        });
        With<Popup_PVEMode>(popup =>
            popup.Initialize(GameData.Get().GetIntArray("PVEModes")!, GameData.Get().GetIntArray("PVEHardModes")!)
        );
        Via<Popup_SelectTown>(preview =>
            preview.Show<Popup_SelectTown>().Initialize(preview.Server.Server.Hall.Rooms.Select(room => room.ToStub()))
        );
        With<Popup_StoryMode>(popup =>
            popup.Initialize(GameData.Get().GetIntArray("StoryModes")!, [], GameData.Get().GetIntArray("DevModes")!)
        );
    }
}
