/*
 * Drives one whole client through the town, the waiting room and a finished match. Enter signs up
 * a player and brings it into a room of the wanted mode; the tests then act through the scene,
 * through packets or through clicks on labels. Answers from the server take time, so they step the
 * host until the expected state shows. Put moves the player without walking.
 */
using System.Numerics;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Session;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>What there is to do between matches, and what they bring.</summary>
public sealed class TownTests : IDisposable
{
    /// <summary>
    /// The dataID of the item that raises the gains of a match by a fifth.
    /// </summary>
    private const int GoodWeek = 57103;

    private readonly SignInWorld _world = new();

    private static Scene_Game Scene => Scene_Game.Get()!;
    private static MyPlayerUnit Me => MyPlayerUnit.Get()!;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void InTheTownEverybodyCanBeAZombieForAWhile()
    {
        Enter(RoomMode.TOWN);
        var zone = _world.Host.Host.Objects.FindAll<EnterTrigger>().Find(static trigger => trigger.key == MovableUnit.TeamZone)!;
        Put(zone.Transform.Position with { X = 0 }); // chance may have started the player inside the zone
        _world.Host.StepSeconds(0.5f);
        Scene.OnTownChangeTeam();
        // If this call were obeyed as well, the player would turn back at once. It is still a
        // zombie more than three seconds later, so the call was dropped and not merely postponed;
        // the next one then works.
        Scene.OnTownChangeTeam(); // too soon
        _world.Host.StepUntil(() => Me.isZombie, "the player was hungry");
        _world.Host.StepSeconds(3.2f);
        Assert.True(Me.isZombie);
        Scene.OnTownChangeTeam();
        _world.Host.StepUntil(() => !Me.isZombie, "the player was human again");

        // Checked outside the zone first, so that the panel's appearance can be put down to
        // entering it. Inside, the button for changing sides is hidden.
        Assert.False(Scene.panelController.panel_TownAutoAttack.GameObject.ActiveSelf);
        Put(zone.Transform.Position);
        _world.Host.StepUntil(() => Scene.panelController.panel_TownAutoAttack.GameObject.ActiveSelf, "the player could practise");
        Assert.False(Scene.panelTown.bt_TownChangeTeam.GameObject.ActiveSelf);
    }

    [Fact]
    public void TheFlagIsTheEndOfAJumpCourse()
    {
        const int ReachTheEnd = 304;
        Enter(RoomMode.TOWN);
        // Reports the entry directly, so the course need not be run.
        _world.Host.Host.Objects.FindAll<EnterTrigger>().Find(static trigger => trigger.key == "flag")!.SendPacketEnter(Me);
        _world.Host.StepUntil(
            () => MyPlayer.Get()!.achievements.Exists(static one => one is { id: ReachTheEnd, param1: 1 }),
            "the mission was done"
        );
    }

    [Fact]
    public void TheTelevisionAsksBeforeItIsOn()
    {
        Enter(RoomMode.TOWN);
        var screen = _world.Host.Host.Objects.FindFirst<TownScreen>()!;
        // The first toggle just opens the question, and the screen stays dark until it is
        // answered. Switching off below needs no answer.
        Scene.ToggleTownTv();
        _world.Host.StepSeconds(0.5f);
        Assert.False(screen.programme.ActiveSelf);
        _world.Click("Yes");
        _world.Host.StepUntil(() => screen.programme.ActiveSelf, "it was on");
        Scene.ToggleTownTv();
        _world.Host.StepUntil(() => !screen.programme.ActiveSelf, "it was off");
    }

    [Theory]
    [InlineData("melon", Room.TEAM_ZOMBIE)]
    [InlineData("", Room.TEAM_HUMAN)] // among strangers nobody chooses
    public void FriendsChooseTheirSides(string secret, int team)
    {
        Enter(RoomMode.TEMPLE, secret);
        // The button for changing sides shows in a room with a secret and not in an open one.
        Assert.Equal(secret != "", Scene.btChangeTeam.GameObject.ActiveSelf);
        for (var i = 0; i < 2; i++) // a double click does not lead back
            EdgeClient.Get().SendPacket(new ChangeTeam());
        _world.Host.StepSeconds(0.5f);
        Assert.Equal(team, Room.Get()!.myTRoomPlayer.game!.team);
        EdgeClient.Get().SendPacket(new StartGame());
        _world.Host.StepUntil(() => Room.Get()!.isPlaying, "the match began");
        // The side has to survive the start of the match, when teams could be dealt out anew.
        Assert.Equal(team, Room.Get()!.myTRoomPlayer.game!.team);
    }

    [Fact]
    public void AGoodWeekBringsMoreAndTheResultSaysSo()
    {
        Enter(RoomMode.ZOMBIE_INFECTION);
        // The item is bought before the match starts, so that it counts for the whole of it.
        WorldClient.Get().SendPacket(new BuyCashItem { itemID = GoodWeek, cnt = 1 });
        _world.Click("Start!");
        _world.PlayToTheEnd();

        // As coins are always 20 more than the experience, a fifth more of both is 24.
        var game = Room.Get()!.myTRoomPlayer.game!;
        // The usual difference of 20 becomes 20 * 1.2 = 24, and one either way is left for
        // rounding.
        Assert.InRange(game.gotGameMoney - game.gotEXP, 23, 25);
        game.achievements.Add(new TAchievement { id = 6 }); // a bitten player has lost the earlier ones
        Popup_GameResult.Open!.OnNext();
        var shown = Popup_GameResult.Open!.panelPersonalResult.GetComponentsInChildren<Text>().ConvertAll(static text => text.Text);
        // Coins and experience each show the addition, and each shows the days that remain.
        Assert.Equal(2, shown.Count(static text => text == "+20%"));
        Assert.Equal(2, shown.Count(static text => text == "D-7"));
    }

    /// <summary>
    /// The given height is ignored and replaced by 1. Changing the record alone is not enough:
    /// HandleTUnit applies it to the unit, with fixPosition so that the place is taken over.
    /// </summary>
    private static void Put(Vector3 position)
    {
        (Me.tunit.posX, Me.tunit.posY, Me.tunit.posZ) = (position.X, 1, position.Z);
        Me.HandleTUnit(Me.tunit, fixPosition: true);
    }

    private void Enter(int mode, string secret = "")
    {
        _world.SignUp("Pip");
        _world.Tap();
        _world.EnterRoom(mode, secret);
    }
}
