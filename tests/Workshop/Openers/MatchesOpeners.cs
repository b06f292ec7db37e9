/*
 * Registers popups that lie over a match, and a few that are opened over the lobby. A mode given
 * here puts the popup over a match of that mode, and a scene given by name wins over the place
 * that Openers would derive from the class. Some popups open as they do in play, by a message
 * pushed from the server or by playing to the end, and their steps must deal with what follows.
 */
using Hubbub.Engine.Maths;
using Hubbub.Engine.Tweens;
using network;

namespace Hubbub.Workshop;

internal sealed class MatchesOpeners : Openers
{
    public MatchesOpeners()
    {
        In<Popup_CustomMode_Tiles>(RoomMode.CUSTOM);
        Via<Popup_Dead>(
            preview =>
            {
                MyPlayerUnit.Get()!.tunit.dead = true; // for the living it closes at once
                preview.Server.Push(new ShowUnitDead { canRespawn = true, cnt = 3 });
            },
            RoomMode.STORY1
        );
        With<Popup_DirectingLabel>(popup =>
            popup.Show("The doors are open", Color.White, 0, [new TDirectingLabelValue { directing_type = "Stay", duration = 60 }])
        );
        With<Popup_DropInventory>(popup =>
            popup.Initialize(
                new TDropItemBag
                {
                    name = "Grub",
                    items =
                    {
                        new TItem
                        {
                            id = 1,
                            dataID = 3301,
                            count = 4,
                        },
                    },
                }
            )
        );
        In<Popup_CustomMode_Trigger>(RoomMode.CUSTOM);
        In<Popup_Furniture>(RoomMode.CUSTOM);
        Via<Popup_GameResult>(preview =>
        {
            preview.PlayToTheResult();
            // Playing to the end may already have opened the result, and then a second one must
            // not be laid over it. Otherwise it is shown by hand, with its columns set before it
            // is initialized.
            if (Popup_GameResult.Open != null)
                return;
            var again = preview.Show<Popup_GameResult>();
            again.SetColumns(Room.Get()!.modeManager);
            again.InitializeWhenEnded(Room.Get());
        });
        With<Popup_LevelUp>(popup => popup.Init(isLevelup: true, 80003, 80005, 80110, callback: null, isFirst: true), RoomMode.PVE_01_1);
        In<Popup_MatchMenu>(RoomMode.TOWN);
        In<Popup_Pause>(RoomMode.PVE_01_1);
        In<Popup_PlayerInfoPVE>(RoomMode.PVE_01_1);
        With<Popup_Respawning>(popup => popup.Initialize(5));
        Via<Popup_SelectSkill>(preview =>
        {
            preview.Server.Push(new ShowSelectSkill { dataIDs = { 11, 14, 18 } });
            Popup_SelectSkill? popup = null;
            // The popup need not be there right after the push, so the test steps until it is
            // found. The condition itself fills the variable that the next lines use.
            preview.Test.StepUntil(() => (popup = preview.Host.Objects.FindFirst<Popup_SelectSkill>()) != null, "the skills were there");
            popup!.canvasGroup.KillTweens(); // it comes slowly, and the match would begin meanwhile
            popup.canvasGroup.Alpha = 1;
        });
        With<Popup_Slot>(popup => popup.Init(210003, 210015, 210005), RoomMode.HIDEANDSEEK);
        In<Popup_TeamSelect>(RoomMode.TOWN);
        In<Popup_EditRoom>(RoomMode.TOWN);
        With<Popup_ReportPlayer>(
            popup =>
                popup.Initialize(
                    new TPlayer
                    {
                        id = 1,
                        @public = new TPlayerPublic { name = "Mina" },
                    }
                ),
            scene: Scenes.Lobby
        );
        // Offers the sixteen rows 32001 to 32016, as the second argument of Range is a count and
        // not an end.
        With<Popup_SelectWeapon>(popup => popup.Initialize("", "", [.. Enumerable.Range(32001, 16)], null), scene: Scenes.Lobby);
        In<Popup_KeySettings>(scene: Scenes.Lobby);
        In<Popup_Menu>(scene: Scenes.Lobby);
        In<Popup_Menu_Macros>(scene: Scenes.Lobby);
    }
}
