/*
 * Drives the lobby's mode, stage, story, town and weapon pickers as a signed-up player. The
 * constructor signs up and then has EdgeClient report sent packets into _sent. Joins filters the
 * room requests out of that list, which is how tests tell whether a button asked for a room. Tests
 * open popups through GameManager, feed them modes, rooms or items, and step the host so the
 * interface can catch up before they look. A few go on into a real room to see what the server
 * charges. xUnit creates a new instance for each test case, so neither the world nor the list is
 * shared.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Session;
using network;

namespace Hubbub.Game.Tests.Lobby;

/// <summary>The mode picker and the popups behind its cards, against the real server.</summary>
public sealed class PickerTests : IDisposable
{
    private readonly SignInWorld _world = new(withLobby: true);
    private readonly List<Packet> _sent = [];

    public PickerTests()
    {
        _world.SignUp("Otter");
        _world.Tap();
        _world.Host.StepSeconds(2);
        // Hooked last, so that _sent holds what the test causes and not the traffic of signing up.
        EdgeClient.Get().sendCallback = _sent.Add;
    }

    private static GameManager Game => GameManager.Get();
    /// <summary>
    /// Looked up in the bag at each use, so it follows changes. Single throws unless the bag holds
    /// exactly one stamina entry.
    /// </summary>
    private static TItem Stamina => MyPlayer.Get()!.bag.Single(item => item.dataID == ItemIDs.STAMINA);
    /// <summary>
    /// Evaluated anew at each use, so it includes packets sent since the last look.
    /// </summary>
    private IEnumerable<JoinRoom> Joins =>
        _sent.Where(packet => packet.type == Packet.Type.JoinRoom).Select(packet => packet.Get<JoinRoom>()!);

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(RoomMode.TOWN, typeof(Popup_GameMode))]
    [InlineData(RoomMode.TUTORIAL, typeof(Popup_GameMode))]
    [InlineData(RoomMode.PVE_HARD_MAX, typeof(Popup_PVEMode))]
    [InlineData(RoomMode.STORY_HARD_MAX, typeof(Popup_StoryMode))]
    [InlineData(RoomMode.CUSTOM, typeof(Popup_CustomMode))]
    public void ThePickerHidesBehindOneModePopupAndTakesItAlongWhenItCloses(int mode, Type expected)
    {
        var picker = Game.SpawnPopup_Normal<Popup_SelectMode>();
        picker.OnSubmit(mode);
        // A second choice while a mode popup is already open must not add another popup.
        picker.OnSubmit(RoomMode.JUMP);
        _world.Host.StepSeconds(1);
        Assert.IsType(expected, Assert.Single(Shown()));

        _world.Host.Press(Key.Escape);
        // Escape closes only the mode popup, and the very same picker comes back into view.
        Assert.Same(picker, Assert.Single(Shown()));
        picker.OnSubmit(mode);
        // Hidden while its mode popup is open, the picker must take that popup down too.
        picker.Hide();
        _world.Host.StepSeconds(1);
        Assert.Empty(Shown());
        Assert.Empty(Joins);

        List<UIPopup_Base> Shown() => _world.Host.Host.Objects.FindAll<UIPopup_Base>().FindAll(Game.IsOpen);
    }

    [Fact]
    public void TheKeyboardComesBackFromASheetToItsCard()
    {
        Game.SpawnPopup_Normal<Popup_SelectMode>();
        _world.Host.StepSeconds(1);
        _world.Host.Press(Key.Down);
        _world.Host.Press(Key.Right);
        var focus = _world.Host.Host.Interface.Focus;
        // The card is remembered before Return opens the sheet, because focus moves away from it
        // in the meantime.
        var card = focus.Reached;
        _world.Host.Press(Key.Return);
        _world.Host.StepSeconds(1);
        Assert.NotNull(Game.GetPopup<Popup_GameMode>());
        _world.Host.Press(Key.Escape);
        // One more step after Escape lets the focus settle on the card before it is compared.
        _world.Host.Step();
        Assert.NotNull(card);
        Assert.Same(card, focus.Reached);
    }

    [Fact]
    public void TheSheetKeepsNothingOfTheModeBefore()
    {
        var sheet = Game.SpawnPopup_Normal<Popup_GameMode>();
        sheet.Initialize(RoomMode.ZOMBIE_INFECTION);
        _world.Host.Step();
        // Five active children: three steps at the even positions, with something that is not a
        // Cell_ModeStep between each pair.
        Assert.Equal([true, false, true, false, true], Steps().Select(step => step.GetComponent<Cell_ModeStep>() != null));

        sheet.Initialize(RoomMode.TUTORIAL);
        _world.Host.Step();
        // The tutorial has no steps to show, so those of the mode before must have disappeared.
        Assert.Empty(Steps());

        sheet.Initialize(RoomMode.NO_RULE);
        _world.Host.Step();
        // Comparing with the mode's own reward count would reveal icons left over from an earlier
        // mode.
        Assert.Equal(ModeInfo.MapOf(RoomMode.NO_RULE)!.rewardInfo.Count, sheet.reward.GameObject.GetComponentsInChildren<ItemUI>().Count);
        sheet.OnClickToRoom_Create();
        Assert.Equal(ModeInfo.MapOf(RoomMode.NO_RULE)!.name, Game.GetPopup<Popup_CreateRoom>()!.txtTitle.Text);
        sheet.OnClickToRoom_QuickJoin();
        // The list has one entry, so opening the create popup sent no join and quick join sent
        // just one, without name, secret or custom map.
        Assert.Equal([(-4988L, "", 0L, "")], Joins.Select(join => (join.id, join.secret, join.customMapID, join.name)));

        IEnumerable<Engine.Objects.GameObject> Steps() =>
            sheet.Cell_help.Transform.Parent!.Children.Select(child => child.GameObject).Where(step => step.ActiveSelf);
    }

    [Fact]
    public void ARewardUnderTheMouseStaysThereWhenTheRoomsAreCountedAnew()
    {
        var sheet = Game.SpawnPopup_Normal<Popup_GameMode>();
        sheet.Initialize(RoomMode.ZOMBIE_INFECTION);
        sheet.Initialize(RoomMode.NO_RULE);
        // Copied to an array before the refresh, because Children would otherwise show the state
        // afterwards. Rebuilt icons would be different objects and would lose the mouse.
        var icons = sheet.reward.Children.ToArray();
        sheet.Refresh();
        Assert.Equal(icons, sheet.reward.Children);
    }

    [Fact]
    public void StagesAreLockedByTheRowOfTheirMap()
    {
        var picker = OpenStages([500, 502, 501, 599], [600, 610, 699]);
        // Of the four normal rows only 501 and 502 are listed. 500 and 599 are left out, and the
        // highest listed row is selected although it came second.
        Assert.Equal((2, 502), (picker.tableModes.Count, picker.selectedMode));
        picker.OnQuickJoin();
        // 502 is selected but locked, as the table below shows, so quick join sends nothing.
        Assert.Empty(Joins);

        (int Row, bool IsOpen, string Key)[] cases =
        [
            (501, true, "5_2"),
            (502, false, "1"),
            (601, false, "1"),
            (503, false, "1_2"),
            (510, false, "5"),
            (610, false, "5_2"),
            (511, true, "5_2"),
            (3001, true, "5_2"),
        ];
        foreach (var (row, isOpen, key) in cases)
        {
            // A map made of nothing but an ID is enough, since only the row number decides the
            // lock here.
            var map = new ResourceMap(new TXMLElement("Map", "", [new TXMLAttribute("ID", $"{row}")]));
            picker.LockText(map);
            picker.RefreshButton(map);
            Assert.Equal((isOpen, !isOpen), (picker.objButton_QuckStart.GameObject.ActiveSelf, picker.objButton_Lock.ActiveSelf));
            Assert.Equal(LocalizerUtility.L("PVEMode_Check_Chapter_" + key), picker.textLimitLevel_2.Text);
        }

        picker.switchHard.Press();
        // The hard list drops 600 and 699 in the same way, which leaves 610.
        Assert.Equal((1, 610, true), (picker.tableModes.Count, picker.selectedMode, picker.objModeGradation_HardBack.ActiveSelf));
        picker.Hide();
        // With no normal stages the picker still opens on the normal side. Nothing is selected, so
        // selectedMode is 0 and quick join must stay silent.
        picker = OpenStages([], [601]);
        picker.OnQuickJoin();
        Assert.Equal((0, false), (picker.selectedMode, picker.switchHard.IsOn));
        Assert.Empty(Joins);
    }

    [Fact]
    public void StagesCanBeLookedAtWhileTheServerThinks()
    {
        // Holds back the server's answers, so the click below has to work without one.
        _world.Network.Delay = 8;
        var picker = OpenStages([501, 502], []);
        _world.Click(ModeInfo.MapOf(502)!.name);
        Assert.Equal(502, picker.selectedMode);
        // Only after this wait does the alert about the silent server appear. The selection was
        // checked before it.
        _world.Host.StepSeconds(15.5f);
        Assert.StartsWith("The server does not answer.", SignInWorld.Alert);
    }

    [Fact]
    public void AStageCostsStaminaWhichComesBack()
    {
        var picker = OpenStages([501], []);
        var full = Stamina.count;
        // A stage costs five points, so four are one too few: the purchase popup must open and no
        // join may go out.
        Stamina.count = 4;
        picker.OnQuickJoin();
        Assert.NotNull(_world.Host.Host.Objects.FindFirst<Popup_BuyItem>());
        Assert.Empty(Joins);

        Stamina.count = full;
        picker.OnQuickJoin();
        _world.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the player was inside", 20);
        // Entering the room costs nothing yet. The five points go when the stage begins, which the
        // next wait checks.
        Assert.Equal((RoomMode.PVE_01_1, full), (Room.Get()!.mode, Stamina.count));
        Assert.False(Scene_Game.Get()!.btStart.GameObject.ActiveSelf); // it starts by itself
        _world.Host.StepUntil(() => Stamina.count == full - 5, "it had begun", 20);
        Room.Get()!.LeaveRoom(returnToLobby: true, forced: false);
        _world.Host.StepUntil(() => Stamina.untilAt > WorldClient.Get().serverTime, "the next point was announced");
        // One point returned: full - 5 + 1 = full - 4. The wait has a limit of 185 because the
        // point needs simulated time to come back.
        _world.Host.StepUntil(() => Stamina.count == full - 4, "a point came back", 185);
    }

    [Fact]
    public void EpisodesThatAreNotPlayableStayListedButCannotBeSelected()
    {
        var picker = Game.SpawnPopup_Normal<Popup_StoryMode>();
        // The third list names the episodes that are not playable. 1000 is not listed and 2001
        // belongs to the other tab, so this tab shows 1001 and 1002 and selects the playable 1002.
        picker.Initialize([1000, 1001, 1002, 2001], [], [1001, 2001]);
        _world.Host.StepSeconds(0.5f);
        Assert.Equal((2, 1002, true), (picker.tableModes.Count, picker.selectedMode, picker.objLimitLevel.ActiveSelf));
        Assert.False(picker.objButton_CreateRoom.ActiveSelf);

        _world.Click(LocalizerUtility.L("Popup_StoryMode_ComingSoon"));
        // Clicking the episode still to come only raises the alert. The selection stays on 1002.
        Assert.Equal((LocalizerUtility.L("Popup_StoryMode_ComingSoon_Alert"), 1002), (SignInWorld.Alert, picker.selectedMode));
        // This tab offers only 2001, which is not playable, so nothing is selected and quick join
        // has no stage to ask for.
        picker.tab.selected = 1;
        picker.OnQuickJoin();
        Assert.Equal(0, picker.selectedMode);
        Assert.Empty(Joins);
    }

    [Fact]
    public void TheServerTakesTheTicketForTheHardStatueGame()
    {
        JoinFromTheSheet();
        _world.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the player was inside", 20);
        EdgeClient.Get().SendPacket(new StartGame());
        // The ticket is spent when the match starts, so the test sends StartGame first and then
        // waits for the count to reach zero.
        _world.Host.StepUntil(() => MyPlayer.Get()!.CountItems(ItemIDs.SQUID_GAME_HARD_TICKET) == 0, "the match had begun", 20);
        Room.Get()!.LeaveRoom(returnToLobby: true, forced: false);
        _world.Host.StepUntil(() => _world.Host.Host.Scenes.IsLoaded(Scenes.Lobby), "the player was back");
        _world.Host.StepSeconds(2);

        // The second attempt has no ticket left. The server must answer with the alert that names
        // it, and no room may open.
        JoinFromTheSheet();
        _world.Host.StepUntil(() => SignInWorld.Alert?.Contains("Footsteps Ticket") == true, "the player read what entry costs");
        Assert.Null(Room.Get());

        static void JoinFromTheSheet()
        {
            var sheet = Game.SpawnPopup_Normal<Popup_GameMode>();
            sheet.Initialize(RoomMode.SQUIDGAME_HARD);
            sheet.OnClickToRoom_QuickJoin();
        }
    }

    [Fact]
    public void TheTownPickerNumbersItsTownsAnewAndJoinsNothingWithoutOne()
    {
        TRoomStub town = new() { mode = RoomMode.TOWN };
        // The jump room is skipped and uses up no number. The same stub given twice still becomes
        // two towns.
        Assert.Equal(["Town 1", "Town 2"], Open([town, new TRoomStub { mode = RoomMode.JUMP }, town]));
        // Numbering starts at 1 again for a new list, and the second town of the previous one is
        // gone.
        Assert.Equal(["Town 1"], Open([town]));
        Assert.Empty(Open([]));
        Game.GetPopup<Popup_SelectTown>()!.QuickJoinTown();
        Assert.Empty(Joins);

        List<string> Open(TRoomStub[] rooms)
        {
            // Closes the picker of the previous call. On the first call none is open, and the null
            // check passes over that.
            Game.GetPopup<Popup_SelectTown>()?.OnCancel();
            var picker = Game.SpawnPopup_Normal<Popup_SelectTown>();
            picker.Initialize(rooms);
            _world.Host.Step();
            return picker
                .prefabButton.Transform.Parent!.GameObject.GetComponentsInChildren<Cell_Town>()
                .ConvertAll(static town => town.txtName.Text);
        }
    }

    [Fact]
    public void AClickOnATownCountsAlsoWhenTheRoomsAreListedAnewMeanwhile()
    {
        var picker = Game.SpawnPopup_Normal<Popup_SelectTown>();
        // The town has a secret, so a click that counts opens the password popup, which is easy to
        // detect without joining.
        TRoomStub[] towns =
        [
            new()
            {
                name = "Pond",
                mode = RoomMode.TOWN,
                hasSecret = true,
            },
        ];
        picker.Initialize(towns);
        _world.Host.Step(3);
        var button = picker.prefabButton.Transform.Parent!.GameObject.GetComponentInChildren<Cell_Town>()!.GameObject.Rectangle!;
        // Converted to a screen position once, because mouse events are posted in screen
        // coordinates and both must hit the same spot.
        var point = button.ToScreen(button.Rect.Center);
        var input = _world.Host.Host.Input;
        input.Post(InputEvent.MouseMove(point));
        input.Post(InputEvent.MouseDown(point));
        _world.Host.Step();
        // The rooms are listed anew between press and release. A click tied to a button that was
        // thrown away would be lost here.
        picker.Initialize(towns);
        _world.Host.Step();
        input.Post(InputEvent.MouseUp(point));
        _world.Host.Step();
        Assert.NotNull(_world.Host.Host.Objects.FindFirst<Popup_Input>());
    }

    [Fact]
    public void ALockedTownIsPassedByOrAsksForItsPassword()
    {
        TRoomStub locked = new()
        {
            name = "Pond",
            mode = RoomMode.TOWN,
            hasSecret = true,
            players = 5,
            maxPlayers = 8,
        };
        TRoomStub open = new() { mode = RoomMode.TOWN, maxPlayers = 8 };
        // The locked town has five players and the open one none, yet the open one wins: a secret
        // outweighs a livelier crowd.
        Assert.Same(open, Popup_SelectTown.ChooseLiveliest([open, locked]));

        var picker = Game.SpawnPopup_Normal<Popup_SelectTown>();
        picker.Initialize([locked]);
        // With only a locked town to choose from, quick join asks for its password and sends no
        // join before that.
        picker.QuickJoinTown();
        Assert.Equal("Pond's Secret", _world.Host.Host.Objects.FindFirst<Popup_Input>()!.txtTitle.Text);
        Assert.Empty(Joins);
    }

    [Fact]
    public void TheWeaponPickerReportsEachChoiceOnce()
    {
        var owned = MyPlayer.Get()!.bag.First(item => item.GetData() is { type: ResourceItem.Type.WEAPON, category: > 0 });
        var told = new List<int>();
        // Cancelling must report -1, and only once.
        Open([ItemIDs.WEAPON_1, ItemIDs.WEAPON_2, owned.dataID]).OnClickToCancel();
        Open([ItemIDs.UPGRADE_MATERIAL, owned.dataID]);
        _world.Click($"Lv{owned.level}");
        // The choice is told as a position in the given items: the owned weapon is second, hence
        // 1. A repeated report from either popup would lengthen the list.
        Assert.Equal([-1, 1], told);

        Popup_SelectWeapon Open(int[] items)
        {
            var picker = Game.SpawnPopup_Normal<Popup_SelectWeapon>();
            picker.Initialize("", "", items, told.Add);
            return picker;
        }
    }

    /// <summary>
    /// Opens the stage picker with the normal rows first and the hard rows second, then gives it
    /// half a second to fill its table.
    /// </summary>
    private Popup_PVEMode OpenStages(int[] normal, int[] hard)
    {
        var picker = Game.SpawnPopup_Normal<Popup_PVEMode>();
        picker.Initialize(normal, hard);
        _world.Host.StepSeconds(0.5f);
        return picker;
    }
}
