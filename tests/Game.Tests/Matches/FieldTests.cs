/*
 * Walks a signed-in player around the picnic field of a locally hosted game and checks that doors,
 * bell, hedge, goose, fog, items and bag respond. The constructor signs up, passes through the
 * town, leaves it and waits until the player's unit stands in the field, so each test starts
 * there. Tests place the player directly, press keys or drag the mouse, then step the host,
 * because nothing happens until time is stepped. Results are read from field variables, the lying
 * and carried sandwiches, and the messages on screen.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Session;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The picnic grounds, as one player has them before anybody is hungry: whatever stands there does something.</summary>
public sealed class FieldTests : IDisposable
{
    /// <summary>
    /// The first four are ids of field variables, by which the field keeps the state of its doors
    /// and bell. The last is the data id of an item.
    /// </summary>
    private const int PantryDoor = 1,
        GardenGate = 2,
        Bolt = 3,
        Bell = 5,
        Sandwich = 3301;

    private readonly SignInWorld _world = new();

    public FieldTests()
    {
        _world.SignUp("Pip");
        _world.Tap();
        _world.EnterRoom(RoomMode.ZOMBIE_INFECTION); // the town comes first
        // The town has to be left completely before the next join, hence the wait for a scene that
        // is no game.
        Room.Get()!.LeaveRoom(returnToLobby: true, forced: false);
        _world.Host.StepUntil(() => GameManager.Get().scene is not Scene_Game, "the player was out again");
        GameManager.Get().JoinRoom(RoomMode.ZOMBIE_INFECTION + Constants.QUICK_JOIN_ROOM_ID);
        _world.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the player stood in the field");
        _world.Host.StepSeconds(1);
    }

    /// <summary>
    /// Looked up anew at each use, because the objects change with the scene.
    /// </summary>
    private static Scene_Game Scene => Scene_Game.Get()!;
    private static MyPlayerUnit Me => MyPlayerUnit.Get()!;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void ANewCentreMessageReplacesTheLastAndStartsItsTimeAnew()
    {
        var panel = Scene.panelCenterLabel;
        GameManager.Get().ShowCenterLabel("first");
        _world.Host.StepSeconds(3);
        GameManager.Get().ShowCenterLabel(" second ");
        // The first message is now 7 seconds old and the second 4. The panel still shows, so the
        // time began anew, and it is gone at 5. The blanks around the text are trimmed.
        _world.Host.StepSeconds(4);
        Assert.Equal((true, "second"), (panel.IsActiveAndEnabled, panel.txtNotice.Text));
        _world.Host.StepSeconds(1);
        Assert.False(panel.IsActiveAndEnabled);

        // The overlay outlives scenes, so somebody must have hidden it.
        Assert.NotNull(UIPopupController.Get());
        Assert.False(GameManager.Get().IsLoadingShown);
    }

    [Fact]
    public void DoorsAndGates()
    {
        Reach(new Vector3(-12, 0, -7.4f));
        Assert.Equal(1, Scene.GetFieldVar(PantryDoor));
        _world.Host.StepUntil(() => Scene.GetFieldVar(PantryDoor) == 0, "it fell shut by itself");

        Stand(new Vector3(6.6f, 0, -8.4f), heading: 90);
        _world.Host.Host.Input.Post(InputEvent.KeyDown(Key.F)); // as long as it is held, the gate refuses in every frame
        _world.Host.StepSeconds(0.5f);
        Assert.True(Says("This gate is bolted."));
        // The gate refuses in each frame while the key is held. Full opacity shows that the
        // repeated message does not keep restarting its fade.
        Assert.Equal(1, Scene.panelCenterLabel.GetComponent<CanvasGroup>()!.Alpha);
        _world.Host.Host.Input.Post(InputEvent.KeyUp(Key.F));
        // Draws the bolt, without which the gate would refuse again.
        Reach(new Vector3(3.8f, 0, -4));
        Assert.Equal(1, Scene.GetFieldVar(Bolt));
        Reach(new Vector3(6.6f, 0, -8.4f), heading: 90);
        Assert.True(Me.HasState(UnitState.ACTIVATING));
        // Opening takes a while, and stepping away breaks it off: after 2.6 seconds the gate is
        // still shut. The second try stays put and succeeds.
        Me.Transform.Position += new Vector3(-0.6f, 0, 0); // too curious to wait
        _world.Host.StepSeconds(2.6f);
        Assert.Equal(0, Scene.GetFieldVar(GardenGate));
        Reach(new Vector3(6.6f, 0, -8.4f), heading: 90);
        _world.Host.StepUntil(() => Scene.GetFieldVar(GardenGate) == 1, "the gate was open", 3);
        Assert.False(Me.HasState(UnitState.ACTIVATING));
    }

    [Fact]
    public void AHumanOpensADoorWithoutSwinging()
    {
        var door = _world.Host.Host.Objects.FindFirst<DoorObjectHitMark>()!;
        door.OnHit(new DamagePackage { unit = Me });
        Assert.True(Me.disableAttackAnimation);
        // A mark that is no door clears the flag again, so the next blow is swung as usual.
        new GameObject().AddComponent<TouchObjectHitMark>().OnHit(new DamagePackage { unit = Me });
        Assert.False(Me.disableAttackAnimation);
    }

    [Fact]
    public void WhatEruptsComesToRestNearbyAndUpright()
    {
        var position = new Vector3(0, 1.5f, 6);
        var record = new TDropItem
        {
            id = 900,
            posY = position.Y,
            posZ = position.Z,
            item = new TItem { dataID = Sandwich, count = 1 },
        };
        // Made without erupting, so that the throw set on the next line is the same in each run.
        var drop = Scene.CreateDropItem(record, erupt: false);
        drop.rigidbody.Velocity = new Vector3(4, 2, 0);
        _world.Host.StepSeconds(3);
        // It started at X 0 with a speed of 4, so it must have moved, but not rolled away.
        Assert.InRange(drop.Transform.Position.X, 1, 7);
        Assert.True(drop.rigidbody.Velocity.Length() < 0.1f);
        Assert.Equal(1, drop.stand.Up.Y, 0.01f);
    }

    [Fact]
    public void LunchIsForAllWhoPickItUp()
    {
        Reach(new Vector3(0, 0, 1.8f));
        _world.Host.StepUntil(() => Scene.GetFieldVar(Bell) == 1, "it rang", 3);
        _world.Host.StepUntil(() => Lying.Count() > 6, "food came down");
        // Lets the food settle before it is counted.
        _world.Host.StepSeconds(1.5f);
        // Counted beforehand, because the tests below ask for one more sandwich than this and
        // fewer on the ground.
        var (served, had) = (Lying.Count(), Carried); // something may have fallen on the player's head
        Me.Transform.Position = Lying.First(drop => drop.resItem!.id == Sandwich).Transform.Position;
        _world.Host.StepUntil(() => Carried > had, "the player had it");
        Assert.True(Lying.Count() < served);

        Reach(new Vector3(0, 0, 1.8f));
        Assert.True(Says("Not yet."));
    }

    [Fact]
    public void BetweenAHedgeAndAGoose()
    {
        var hedge = _world.Host.Host.Objects.FindAll<TouchAlphaGroupTriggerChild>()[0];
        Me.Transform.Position = hedge.Transform.Position;
        _world.Host.StepSeconds(0.2f);
        Assert.Equal((true, 1, true), (hedge.transparent.ActiveSelf, TouchAlphaGroupTrigger.enabledCount, Me.IsIn("hedge")));
        // Finding the food proves that the player has arrived and that time has passed for the
        // hedge to notice the leaving.
        Me.Transform.Position = new Vector3(-10, 0, -11);
        _world.Host.StepUntil(() => Carried == 1, "the player found something in the pantry");
        Assert.Equal((false, 0, false), (hedge.transparent.ActiveSelf, TouchAlphaGroupTrigger.enabledCount, Me.IsIn("hedge")));

        var goose = _world.Host.Host.Objects.FindFirst<ActiveUnitWalkTrigger>()!;
        // Two blocks beside the goose, near enough for it to come for the sandwich.
        Me.Transform.Position = goose.Transform.Position + new Vector3(2, 0, 0);
        _world.Host.StepUntil(() => Carried == 0, "it had taken the lunch");
    }

    [Fact]
    public void ABagIsTidiedUpByHand()
    {
        Me.Transform.Position = new Vector3(-10, 0, -11);
        _world.Host.StepUntil(() => Carried == 1, "the player found something in the pantry");
        Scene.OnShowInventory();
        _world.Host.StepSeconds(1);
        var objects = _world.Host.Host.Objects;
        objects.FindFirst<Panel_Inventory_Bag>()!.OnUseItem();
        _world.Host.StepUntil(() => objects.FindFirst<Popup_CenterLabel>() != null, "the player read why a healthy one keeps the lunch");
        // Sorted by index, so that a position in the array is the slot's number in the bag.
        var slots = objects.FindAll<DropObject>().OrderBy(slot => slot.index).ToArray();
        Drag(slots[0].GameObject, MiddleOf(slots[5].GameObject));
        _world.Host.StepUntil(() => slots[5].titem != null && slots[0].titem == null, "it lay elsewhere");

        var before = Lying.Count();
        // A point near the corner of the screen, away from the slots: letting go there puts the
        // item on the ground.
        Drag(slots[5].GameObject, new Vector2(20, 20));
        _world.Host.StepUntil(() => Carried == 0, "the player had put it down");
        Assert.Equal(before + 1, Lying.Count());
        var requests = 0;
        // Counts the client's requests to pick something up while the player stands on the item.
        EdgeClient.Get().sendCallback = packet => requests += packet.Open() is GetDropItem ? 1 : 0;
        // The highest id belongs to the newest drop, the one just put down.
        Me.Transform.Position = Lying.MaxBy(static drop => drop.tdropItem.id)!.Transform.Position;
        _world.Host.StepSeconds(2);
        Assert.Equal(0, Carried); // it is not picked up again at once
        // At least one request shows that the client did try. At most five in two seconds shows
        // that it does not ask in each frame.
        Assert.InRange(requests, 1, 5); // and the server is left in peace
        var position = Me.Transform.Position;
        // Going away and coming back is what makes the item available to the player again.
        Me.Transform.Position = position + new Vector3(0, 0, 9);
        _world.Host.StepSeconds(1);
        Me.Transform.Position = Lying.MaxBy(static drop => drop.tdropItem.id)!.Transform.Position;
        _world.Host.StepUntil(() => Carried > 0, "the player had come back for it");
    }

    /// <summary>The server has to know: the fog bites.</summary>
    [Fact]
    public void WhoIsLostInTheFogSaysSoOnceASecond()
    {
        var reports = 0;
        EdgeClient.Get().sendCallback = packet => reports += packet.Open() is UnitMove { command: (int)Command.IN_FOG } ? 1 : 0;
        // The fog's clear circle has a radius of 30. Around the player it gives no reports; with
        // its middle 40 blocks away the player is outside, and 2.5 seconds hold two reports.
        Scene.capsuleFog.Reset(Me.position, 30);
        Scene.capsuleFog.GameObject.SetActive(true);
        _world.Host.StepSeconds(2.5f);
        Assert.Equal(0, reports);
        Scene.capsuleFog.Reset(Me.position + new Vector3(40, 0, 0), 30);
        _world.Host.StepSeconds(2.5f);
        Assert.Equal(2, reports);
    }

    [Fact]
    public void WhatIsAtHandIsTakenByItsNumber()
    {
        Me.Transform.Position = new Vector3(-1.6f, 3.9f, -12.7f);
        _world.Host.StepUntil(() => Room.Get()!.CountGameItems() == 1, "the player found something good up there");
        // Pressing the number of an empty place must not use up the item in the first.
        _world.Host.Press(Key.Digit2); // an empty place
        _world.Host.StepSeconds(0.5f);
        Assert.Equal(1, Room.Get()!.CountGameItems());
        _world.Host.Press(Key.Digit1);
        _world.Host.StepUntil(() => Room.Get()!.CountGameItems() == 0, "it was gone");
        // The item is not merely gone: it has left its effect on the player.
        Assert.NotEmpty(Me.tunit.buffs!.buffs);
    }

    /// <summary>What slowed the player down must not be taken off a speed that is new.</summary>
    [Theory]
    [InlineData(13)] // under a paper bag
    [InlineData(18)] // in quick boots
    public void ATrickBeforeTheMatchIsOverWhenItBegins(int skill)
    {
        var usual = Me.tunit.moveSpeed;
        EdgeClient.Get().SendPacket(new UnitShotSkill { dataSkillID = skill });
        // Waits until the trick has changed the speed. Otherwise the match could begin before it,
        // and the test would prove nothing.
        _world.Host.StepUntil(() => Me.tunit.moveSpeed != usual, "it worked");
        EdgeClient.Get().SendPacket(new StartGame());
        _world.Host.StepUntil(() => Room.Get()!.state == Room.State.PLAYING, "the match ran");
        // Leaves time for a belated end of the trick to spoil the speed.
        _world.Host.StepSeconds(4);
        Assert.Equal(usual, Me.tunit.moveSpeed);
    }

    private void Drag(GameObject from, Vector2 to)
    {
        var input = _world.Host.Host.Input;
        input.Post(InputEvent.MouseMove(MiddleOf(from)));
        input.Post(InputEvent.MouseDown(MiddleOf(from)));
        _world.Host.Step();
        // Five moves with a frame after each, at 0.2, 0.4 and so on of the way, so that the
        // interface sees a drag and not a click.
        for (var i = 1; i <= 5; i++)
        {
            input.Post(InputEvent.MouseMove(Vector2.Lerp(MiddleOf(from), to, i / 5f)));
            _world.Host.Step();
        }
        input.Post(InputEvent.MouseUp(to));
        _world.Host.Step();
    }

    private static Vector2 MiddleOf(GameObject slot) => slot.Rectangle!.ToScreen(slot.Rectangle.Rect.Center);

    /// <summary>
    /// Looks up ids 1 to 50 and drops those without an item. Items with higher ids are not counted.
    /// </summary>
    private static IEnumerable<DropItem> Lying => Enumerable.Range(1, 50).Select(id => Scene.GetDropItemByID(id)).OfType<DropItem>();
    private static int Carried => Room.Get()!.CountGameItemByDataID(Sandwich);

    /// <summary>
    /// A message may stand in a popup or in the centre panel. The panel counts only while active,
    /// because it keeps its old text when hidden.
    /// </summary>
    private bool Says(string text) =>
        _world.Host.Host.Objects.FindAll<Popup_CenterLabel>().Exists(label => label.text.Text.StartsWith(text, StringComparison.Ordinal))
        || Scene_Game.Get()!.panelCenterLabel is { IsActiveAndEnabled: true } panel
            && panel.txtNotice.Text.StartsWith(text, StringComparison.Ordinal);

    /// <summary>Goes there and reaches out, to the south unless told otherwise.</summary>
    private void Reach(Vector3 position, float heading = 180)
    {
        Stand(position, heading);
        _world.Host.Press(Key.F);
        // Gives the touched thing time to respond before the caller looks.
        _world.Host.StepSeconds(0.3f);
    }

    private void Stand(Vector3 position, float heading)
    {
        // The short step after placing lets the field notice the new position before a key is
        // pressed.
        Me.Transform.Position = position;
        Me.starter.FPSmotor.Reset(heading, 0);
        _world.Host.StepSeconds(0.1f);
    }
}
