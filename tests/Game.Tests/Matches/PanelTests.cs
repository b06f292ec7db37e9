/*
 * Drives the panels and dialogs of a match and reads what their widgets then show. A test enters a
 * room, changes the player, the room or the units through pushed messages, or raises a game event,
 * and lets time pass where a panel needs it. It then compares texts, colours and active objects,
 * or the packets that a button sent. PushBuffs swaps the player's whole list of buffs and PutGear
 * places a goal, so several tests share these two ways of setting a scene. Times matter
 * throughout: many waits lie just before or just after the moment at which a panel changes.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The small panels and dialogs of a match.</summary>
public sealed class PanelTests : MatchWorld
{
    private const int Fast = 1,
        Dizzy = 3,
        Dash = 19,
        Banana = 1002;

    private static readonly Color Red = new(1, 0, 0);

    [Fact]
    public void ASkillCountsItsChargesAndTurnsRedWhileItIsForbidden()
    {
        Enter(RoomMode.TOWN);
        var player = Copy(Room.myTRoomPlayer);
        // The order of the list decides the buttons: Banana comes onto the first slot, which Q
        // presses, and Dash onto the second.
        player.game!.equipSkills.Clear();
        player.game.equipSkills.AddRange([Banana, Dash]);
        Push(new RoomPlayerUpdated { player = player });
        var slot = Scene.panelController.dpadSkillSlot;
        // Each round looks first and presses afterwards, so the second one sees the state after
        // one throw: a charge is left, and neither the cover nor a cool time shows.
        foreach (var charges in new[] { "2/2", "1/2" })
        {
            Assert.Equal((charges, false, ""), (slot.txtCount.Text, slot.objDisabled.ActiveSelf, slot.txtCooltime.Text));
            Tap(Key.Q);
            Wait(1.5f);
        }
        Assert.Equal(("0/2", true), (slot.txtCount.Text, slot.objDisabled.ActiveSelf));
        Assert.NotEqual("", slot.txtCooltime.Text);

        PushBuffs((Dizzy, 5));
        Assert.Equal((Red, Red), (slot.imgIcon.ShownColor, Scene.panelController.dpadSkillSlot2.icon.ShownColor));
        // Without arguments the list of buffs becomes empty, which ends the dizziness.
        PushBuffs();
        Assert.NotEqual(Red, Scene.panelController.dpadSkillSlot2.icon.ShownColor);
    }

    [Fact]
    public void ASkillTellsTheSecondsThatItReallyTakes()
    {
        Enter(RoomMode.TOWN);
        var player = Copy(Room.myTRoomPlayer);
        player.game!.equipSkills.Clear();
        player.game.equipSkills.Add(Dash);
        Push(new RoomPlayerUpdated { player = player });
        PushMe(unit => unit.decSkillCool = 0.5f);
        var usual = ResourceSkill.Get(Dash)!.coolTime;
        Tap(Key.Q);
        // Half the cool time is taken off, so a row of 10 seconds would have to show 5. The text
        // is read right after the press, before it counts down.
        Assert.Equal($"{usual / 2}", Scene.panelController.dpadSkillSlot.txtCooltime.Text);
    }

    [Fact]
    public void TheZombieButtonShinesOnceItsGaugeHasRisen()
    {
        Enter(RoomMode.PVE_01_1);
        var slot = Scene.panelController.btZombie.GetComponent<DpadZombieSlot>()!;
        Me.SetZombieGauge(100);
        GameManager.Get().DispatchEvent(GameEventType.CLEAR_STAGE);
        // The rise is shown first; 0.6 seconds later the full effect has taken its place and the
        // sweep stands at 0.
        Assert.Equal((true, false), (slot.objCharge.ActiveSelf, slot.objFull.ActiveSelf));
        Wait(0.6f);
        Assert.Equal((false, true, 0f), (slot.objCharge.ActiveSelf, slot.objFull.ActiveSelf, slot.imgCooltime.Amount));
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(2.1f, false)]
    public void WorkThatIsBrokenOffFlashes(float after, bool flashes)
    {
        Enter(RoomMode.TOWN);
        // Announces work of 2 seconds, and -1 ends it. After 1 second that is a break and flashes;
        // after 2.1 the work was done already and nothing flashes.
        GameManager.Get().DispatchEvent(GameEventType.MAP_OBJECT_ACTIVATING, 2f);
        Wait(after);
        GameManager.Get().DispatchEvent(GameEventType.MAP_OBJECT_ACTIVATING, -1f);
        Assert.Equal(flashes, Scene.panelMapObjectActivating.broken.GameObject.ActiveSelf);
        // The flash is short: a second later it must be gone in both cases.
        Wait(1);
        Assert.False(Scene.panelMapObjectActivating.broken.GameObject.ActiveSelf);
    }

    [Theory]
    [InlineData(0, 8, false, false)]
    [InlineData(-8, 0, true, false)]
    [InlineData(8, -8, false, true)]
    public void AGoalOutOfSightIsMarkedAtItsSide(float right, float ahead, bool onLeft, bool onRight)
    {
        Enter(RoomMode.NO_RULE);
        var eyes = Scene.camera!.Transform;
        // The camera may look down, so the height is taken out and the rest brought back to length
        // 1. Otherwise the goals would land nearer than the distances asked for.
        var forward = Vector3.Normalize(eyes.Forward with { Y = 0 });
        var sides = Preview.Host.Objects.FindFirst<GoalSides>()!;

        PutGear(987654, eyes.Position + eyes.Right * right + forward * ahead);
        Assert.Equal((onLeft, onRight), (sides.left[0].GameObject.ActiveSelf, sides.right[0].GameObject.ActiveSelf));
        // Stands on the opposite side at twice the distance. With -8 and 0 the first goal is 8 to
        // the left and this one 16 to the right, so the left mark has to stay.
        PutGear(987656, eyes.Position - eyes.Right * right * 2 + forward * ahead * 2); // so is the nearest of its kind
        Assert.Equal((onLeft, onRight), (sides.left[0].GameObject.ActiveSelf, sides.right[0].GameObject.ActiveSelf));

        PutGear(987655, eyes.Position + forward * 8); // one of its kind in sight is enough
        Assert.False(sides.left[0].GameObject.ActiveSelf || sides.right[0].GameObject.ActiveSelf);
    }

    /// <summary>The camera is behind, and nearer to the other one. The arrows on the ground led to the right while the mark stood on the left.</summary>
    [Fact]
    public void TheMarkedGoalIsTheNearestToThePlayer()
    {
        Enter(RoomMode.NO_RULE);
        var eyes = Scene.camera!.Transform;
        PutGear(987654, eyes.Position - eyes.Right * 9);
        // This goal is 8.5 from the player, less than the other one, so the right mark must win
        // although the other came first.
        PutGear(987655, Me.Transform.Position + eyes.Right * 8.5f);
        var sides = Preview.Host.Objects.FindFirst<GoalSides>()!;
        Assert.Equal((false, true), (sides.left[0].GameObject.ActiveSelf, sides.right[0].GameObject.ActiveSelf));
    }

    /// <summary>
    /// Lets a unit of the goal's kind join at that place. The height of the position is not used.
    /// </summary>
    private void PutGear(long id, Vector3 position)
    {
        const int gear = 3011;
        Push(
            new UnitJoined
            {
                unit = new TUnit
                {
                    id = id,
                    type = UnitType.EVENT,
                    dataID = gear,
                    hp = 1,
                    maxHP = 1,
                    posX = position.X,
                    posZ = position.Z,
                },
            }
        );
    }

    /// <summary>It used to be sent to the parts, which only humans want.</summary>
    [Fact]
    public void AZombieIsShownTheWayToAHuman()
    {
        const int gear = 3011,
            scent = 14;
        Enter(RoomMode.ZOMBIE_INFECTION);
        // Must be read before the push below turns the player into a zombie and changes this id.
        var human = Me.tunit.dataID;
        PushMe(static unit => (unit.dataID, unit.teamTag) = (ItemIDs.ZOMBIE_AVATAR_1, Room.TEAM_ZOMBIE));
        var eyes = Scene.camera!.Transform;
        // The gear is nearer, 8 to the left against 12 to the right for the human, and both bear
        // the same buff. Going by distance alone would light the left mark.
        Join(987654, UnitType.EVENT, gear, eyes.Position - eyes.Right * 8);
        Join(987655, UnitType.PLAYER, human, eyes.Position + eyes.Right * 12);
        var sides = Preview.Host.Objects.FindFirst<GoalSides>()!;
        Assert.Equal((false, true), (sides.left[0].GameObject.ActiveSelf, sides.right[0].GameObject.ActiveSelf));

        void Join(long id, int type, int dataID, Vector3 position)
        {
            var unit = new TUnit
            {
                id = id,
                type = type,
                dataID = dataID,
                teamTag = type == UnitType.PLAYER ? (uint)Room.TEAM_HUMAN : 0,
                hp = 1,
                maxHP = 1,
                posX = position.X,
                posZ = position.Z,
                buffs = new()
                {
                    buffs =
                    {
                        new TBuff { dataID = scent, untilAt = (uint)(EdgeClient.Get().serverTime + 9) },
                    },
                },
            };
            Push(new UnitJoined { unit = unit });
        }
    }

    [Fact]
    public void ARenewedBuffKeepsItsRowUntilItsTimeIsUp()
    {
        Enter(RoomMode.TOWN);
        var panel = Preview.Host.Objects.FindFirst<Panel_Buffs>()!;
        // Two buffs are given, but the second id gets no row in the panel.
        PushBuffs((Fast, 3), (987654, 3));
        var fill = Assert.Single(Fills());
        Wait(1.5f);
        // The sweep grows as time runs out, so a renewed buff has to bring it below this value.
        var over = fill.Amount;
        PushBuffs((Fast, 4));
        // The same object must still be there: the row is kept and not built anew.
        Assert.Same(fill, Assert.Single(Fills()));
        Assert.True(fill.Amount < over);
        // Just longer than the 4 seconds of the renewal, which were counted from the second push.
        Wait(4.1f);
        Assert.Empty(Fills());

        // Evaluated anew at each call, and rows that are switched off do not count.
        IEnumerable<Sweep> Fills() => panel.GameObject.GetComponentsInChildren<Sweep>().Where(static each => each.IsActiveAndEnabled);
    }

    [Fact]
    public void MessagesAndReloadsGoOnBehindAHiddenHud()
    {
        Enter(RoomMode.TOWN);
        var reloads = 0;
        Scene.panelReloading.Reload(0.3f, () => reloads++);
        Scene.ScreenShotMode_On();
        Push(new SendCenterLabel { text = "Look out" });
        // The reload of 0.3 seconds ends within this time, while the HUD is still hidden, and its
        // callback has to run all the same.
        Wait(0.5f);
        Scene.ScreenShotMode_Off();
        Assert.Equal((1, false), (reloads, Scene.panelReloading.reloading));
        Assert.Equal(["Look out"], Read(Scene.panelCenterLabel.GameObject));

        // The cancelled reload must not call back, so the count stays at 1 through the 5 seconds
        // in which the message also goes away.
        Scene.panelReloading.Reload(0.3f, () => reloads++);
        Scene.panelReloading.Cancel();
        Wait(5);
        Assert.Equal((1, false), (reloads, Scene.panelCenterLabel.IsActiveAndEnabled));
    }

    [Fact]
    public void AThingInALeftBagIsAskedForOnceAtATime()
    {
        Enter(RoomMode.TOWN);
        var popup = GameManager.Get().ShowPopup<Popup_DropInventory>();
        popup.Initialize(
            new TDropItemBag
            {
                items =
                {
                    new TItem { id = 7, dataID = 987654 },
                    new TItem { id = 8, dataID = 32005 },
                },
            }
        );
        Wait(0.5f);
        // Of the two things in the bag, the one with the id 987654 gets no button, so the single
        // cell belongs to item 8.
        var cell = Assert.Single(popup.prefabCell.Transform.Parent!.GameObject.GetComponentsInChildren<Button>());
        cell.Press();
        Assert.Equal((8, false), (Assert.Single(SentOf<GetDropItem>()).dropItemID, cell.Interactable));
        Preview.Test.StepUntil(() => cell.Interactable, "the answer came");
    }

    [Fact]
    public void WhatIsDraggedFramesThePlaceBelowIt()
    {
        Enter(RoomMode.TOWN);
        var player = Copy(Room.myTRoomPlayer);
        player.gameBag!.items[0] = new TItem { id = 1, dataID = 3301 };
        Push(new RoomPlayerUpdated { player = player });
        Scene.OnShowInventory();
        Wait(1);
        // Sorted by index, since the search need not return the slots in their order on the
        // screen.
        var slots = Preview.Host.Objects.FindAll<DropObject>().OrderBy(static slot => slot.index).ToArray();
        Preview.Host.Input.Post(InputEvent.MouseDown(MiddleOf(slots[0])));
        foreach (var place in new[] { 1, 2, 3 })
        {
            // Steps between the moves let each place be entered and left again, so a border left
            // behind on 1 or 2 would show up.
            Preview.Test.Step(2);
            Preview.Host.Input.Post(InputEvent.MouseMove(MiddleOf(slots[place])));
        }
        Preview.Test.Step(2);
        // The button is still held, so the drag goes on and the last place alone is framed.
        Assert.Equal([3], slots.Where(static slot => slot.imgDropBorder.ActiveSelf).Select(static slot => slot.index));

        static Vector2 MiddleOf(DropObject slot) => slot.GameObject.Rectangle!.ToScreen(slot.GameObject.Rectangle.Rect.Center);
    }

    /// <summary>
    /// Other servers give more places than ours. The title and the buttons were outside the window, and a finger took things along instead of
    /// moving on to the rest.
    /// </summary>
    [Fact]
    public void ABagWithFortyPlacesFitsIntoTheWindow()
    {
        Enter(RoomMode.TOWN);
        var player = Copy(Room.myTRoomPlayer);
        player.gameBag = new TPlayerGameBag();
        player.gameBag.items.AddRange(Enumerable.Range(1, 40).Select(static id => new TItem { id = id, dataID = 3301 }));
        Push(new RoomPlayerUpdated { player = player });
        Scene.OnShowInventory();
        Wait(1);
        var bag = Preview.Host.Objects.FindFirst<Panel_Inventory_Bag>()!;
        // The middle of the title and of the button must be at least 40 away from the window's
        // upper and lower edge.
        foreach (var part in new[] { bag.txtBtText.GameObject.Rectangle!, bag.btUse.GameObject.Rectangle! })
            Assert.InRange(part.ToScreen(part.Rect.Center).Y, 40, Preview.Host.Display.Size.Height - 40);

        var things = bag.GetComponentInChildren<ScrollView>()!;
        var fifth = bag.GameObject.GetComponentsInChildren<DropObject>()[4].GameObject.Rectangle!;
        // An upright swipe moves the list and a level one takes the thing along; both start on the
        // fifth thing.
        Swipe(new Vector2(0, 60));
        Assert.InRange(things.Offset.Y, 10, 200);
        Swipe(new Vector2(60, 0)); // this takes a thing along
        Assert.NotNull(DragObject.draggingObject);

        void Swipe(Vector2 way)
        {
            var from = fifth.ToScreen(fifth.Rect.Center);
            // Lifts the finger that the swipe before left down. At the end it stays down on
            // purpose, because the drag is checked while it is still going on.
            Preview.Host.Input.Post(InputEvent.TouchUp(1, from));
            Preview.Host.Input.Post(InputEvent.TouchDown(1, from));
            // The way is covered in quarters with a frame between, 15 at a time for 60, as a
            // finger would move.
            for (var i = 1; i <= 4; i++)
            {
                Preview.Test.Step();
                Preview.Host.Input.Post(InputEvent.TouchMove(1, from + way * i / 4));
            }
            Preview.Test.Step(2);
        }
    }

    [Theory]
    [InlineData(RoomMode.TEMPLE, 1)]
    [InlineData(RoomMode.TOWN, 0)]
    public void WhoDoesNothingForThreeMinutesLeavesAMatch(int mode, int leavings)
    {
        Enter(mode, isWaiting: true);
        Preview.Server.IsClockStopped = false; // a server that stands still this long counts as lost
        Wait(10);
        // The key starts the three minutes again. The check after 179 more seconds comes 189 after
        // entering, so it would fail if the key did not count; 2 more make 181 and pass the limit.
        Tap(Key.K);
        Wait(179);
        Assert.Empty(SentOf<LeaveRoom>());
        Wait(2);
        Assert.Equal(leavings, SentOf<LeaveRoom>().Count);
    }

    [Fact]
    public void TheLimitsFollowWhatIsBuilt()
    {
        Enter(RoomMode.CUSTOM, isWaiting: true);
        var tile = ResourceTile.Get(CustomTile.RED_SPAWN)!;
        var limit = tile.LimitIn(Room.troom.customMapMode)!;
        // One below and one above the limits are wrong, the limits themselves are still right.
        foreach (var count in new[] { limit.min - 1, limit.min, limit.max, limit.max + 1 })
        {
            Scene.terrain.tileCnt[CustomTile.RED_SPAWN] = count;
            GameManager.Get().DispatchEvent(GameEventType.TILE_MODIFIED);
            Wait(0.1f);
            var texts = Scene.sidePanels.panelBlockLimits.GameObject.GetComponentsInChildren<Text>().ToList();
            // The count is the text that follows the tile's name in the panel.
            var state = texts[texts.FindIndex(text => text.Text == tile.name) + 1];
            Assert.Equal($"{count}/{limit.max}", state.Text);
            Assert.Equal(count != limit.min && count != limit.max, state.Color == Scene.sidePanels.panelBlockLimits.wrong);
        }
    }

    [Fact]
    public void TheCursorOfARangeLiesBetweenItsCorners()
    {
        Enter(RoomMode.CUSTOM, isWaiting: true);
        var cursor = Template.Create<TileCursor>("Prefabs/Terrain/TileCursor");
        cursor.terrain = Scene.terrain;
        cursor.SetRangeCursor(new Vector3i(4, 0, 2), new Vector3i(1, 0, 1), removes: true);
        // The middle is taken on each axis: (4 + 1) / 2 is 2.5 and (2 + 1) / 2 is 1.5, then turned
        // from the terrain's space into the world's.
        Assert.Equal(Scene.terrain.Transform.TransformPoint(new Vector3(2.5f, 0, 1.5f)), cursor.Transform.Position);
        Assert.Equal((new Vector3i(1, 0, 1), true, false), (cursor.pos, cursor.negative.ActiveSelf, cursor.range.ActiveSelf));
        // Without a first corner there is no range, and the cursor hides.
        cursor.SetRangeCursor(null, new Vector3i(1, 0, 1), removes: true);
        Assert.False(cursor.GameObject.ActiveSelf);
    }

    [Fact]
    public void TheTeamsAreLookedUpAgainEverySecond()
    {
        Enter(RoomMode.TEMPLE, isWaiting: true);
        var popup = GameManager.Get().ShowPopup<Popup_TeamSelect>();
        // The popup has read the teams once by now, so the new players can only appear through a
        // later look.
        Wait(0.1f);
        PushRoom(static room =>
        {
            room.players.Clear();
            foreach (var (team, name) in new[] { (1, "Ann"), (2, "Bo"), (1, "Cy") })
                room.players.Add(
                    new TPlayer
                    {
                        id = 900 + room.players.Count,
                        @public = new() { name = name, level = 12 },
                        game = new() { team = team },
                    }
                );
        });
        Wait(1);
        // Team 1 goes to the red text and team 2 to the blue one, a line for each player in the
        // order of the room.
        Assert.Equal(("Lv.12 Ann\nLv.12 Cy", "Lv.12 Bo"), (popup.teamRed.Text, popup.teamBlue.Text));
    }

    [Fact]
    public void WhoCannotChooseADisguiseGetsOneByChance()
    {
        Enter(RoomMode.HIDEANDSEEK);
        var popup = Popup_Slot.Get()!;
        popup.Init(210003, 210015, 210005);
        Wait(0.2f);
        // After 0.2 of ten seconds 9.8 are left, shown without the fraction as 9.
        Assert.Equal(("9", false), (popup.remainingTimeText.Text, popup.slot1Button.Interactable));
        // Brings the time to 9.8 seconds, just before the choice is made; the next wait leads past
        // the tenth.
        Wait(9.6f);
        Assert.Empty(SentOf<SelectObject>());
        Wait(1);
        var pick = Assert.Single(SentOf<SelectObject>());
        // The choice is random, so any of the three slots is right.
        Assert.InRange(pick.select_slot, 0, 2);
        Assert.False(pick.re_roll || popup.IsAlive);
    }

    [Fact]
    public void TheWeaponButtonCountsTheSecondsUntilTheNextBlow()
    {
        const int unarmed = 17;
        Enter(RoomMode.ZOMBIE_INFECTION);
        var wait = Scene.panelController.txtAttackWait;
        // PushBuffs cuts the end down to a whole second. Begun early in a second, 4 seconds leave
        // about 3.8 after the first wait and show 3; begun late, they would already show 2.
        Preview.Test.StepUntil(static () => EdgeClient.Get().serverTime % 1 < 0.1, "a second began"); // buffs end with whole ones
        PushBuffs((unarmed, 4));
        Wait(0.1f);
        Assert.Equal("3", wait.Text);
        Wait(1);
        Assert.Equal("2", wait.Text);
        Assert.False(DeskRow.IsFaded(Scene.panelController.btShot));
        // So long a time is not counted down: the text stays empty and the button fades instead.
        PushBuffs((unarmed, 9999));
        Wait(0.1f);
        Assert.Equal("", wait.Text);
        Assert.True(DeskRow.IsFaded(Scene.panelController.btShot)); // nothing to wait for
    }

    /// <summary>
    /// Replaces all buffs of the player. The end is cut to whole seconds, so 4 seconds given at
    /// 100.7 end at 104 and last 3.3.
    /// </summary>
    private void PushBuffs(params (int ID, int Seconds)[] buffs) =>
        PushMe(unit =>
        {
            unit.buffs = new();
            foreach (var (id, seconds) in buffs)
                unit.buffs.buffs.Add(new TBuff { dataID = id, untilAt = (uint)(EdgeClient.Get().serverTime + seconds) });
        });
}
