/*
 * Breaks a signed-in player's connection at different moments of a match and checks what is there
 * after the return. A test brings the session to some state, notes what must survive, loses the
 * connection and compares. Interrupt does the losing and comes back only when another Scene_Game
 * has its map and its player unit, so scenes, units and popups are fetched again afterwards
 * instead of being kept in variables. Two tests break the network themselves, because they look at
 * the time before that return is complete.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Network;
using Hubbub.Game.Tests.Session;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>A lost connection costs a player nothing but the seconds: the match is found as it was left.</summary>
public sealed class InterruptionTests : IDisposable
{
    /// <summary>A connection that is lost sooner is not opened again.</summary>
    private const float SecondsToTrustASignIn = 5;

    /// <summary>
    /// xUnit creates the class anew for each test and each row of data, so no test meets the
    /// player, room or preferences of another through this field.
    /// </summary>
    private readonly SignInWorld _world = new();

    public InterruptionTests()
    {
        _world.SignUp("Pip");
        _world.Tap();
    }

    /// <summary>
    /// Asked for at each use, as Interrupt ends in a different scene object.
    /// </summary>
    private static Room Room => Room.Get()!;
    private static Scene_Game Scene => Scene_Game.Get()!;

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// The stage has to wait after the return in both rows, even if the player had not paused it
    /// before.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AStageThatCanWaitDoesSo(bool isPaused)
    {
        _world.BeginMatch(RoomMode.PVE_01_1);
        _world.Host.StepSeconds(6);
        if (isPaused)
            Scene.OnClickToPauseButton();
        _world.Host.StepSeconds(1);
        var health = MyPlayerUnit.Get()!.tunit.hp;
        var view = Scene.observeCamera.Transform.Position;
        // Put straight into the client's list without a packet. After the return, the pause popup
        // must show exactly one active slot.
        MyPlayerUnit.Get()!.pvebuffLsit.Add(BuffIDs.PVE_ATTACK_UP);
        Interrupt();
        Until(() => GameManager.Get().GetPopup<Popup_Pause>() != null, "it waited for the player");
        Assert.Single(GameManager.Get().GetPopup<Popup_Pause>()!.gobs, static slot => slot.ActiveSelf);
        // Monsters that went on would hurt the player within these seconds. The fall in health
        // after "Resume" proves that they were only waiting.
        _world.Host.StepSeconds(20);
        Assert.Equal((true, health), (Room.isPlaying, MyPlayerUnit.Get()!.tunit.hp));
        Assert.InRange(Vector3.Distance(view, Scene.observeCamera.Transform.Position), 0, 1.5f);

        _world.Click("Resume");
        Until(() => MyPlayerUnit.Get()!.tunit.hp < health, "the monsters went on", seconds: 60);
    }

    [Fact]
    public void ThePlayerStillLooksTheSameWayAndIsSparedTheSameChats()
    {
        const long Chatterbox = 77;
        _world.BeginMatch(RoomMode.ZOMBIE_INFECTION);
        // Far from where the unit faces, so a camera merely set behind the unit again would miss
        // the tolerance of one degree.
        var yaw = MyPlayerUnit.Get()!.Transform.Euler.Y + 120;
        Scene.observeCamera.SetView(yaw, Scene.observeCamera.rotationXAxis);
        Room.AddBlockChat(Chatterbox, true);
        _world.Host.StepSeconds(0.5f);
        Interrupt();
        Assert.Equal(0, MathF.Abs(Rotation.Difference(yaw, Scene.observeCamera.rotationYAxis)), 1f);
        Assert.True(Room.IsBlockedChat(Chatterbox));
    }

    [Fact]
    public void ASkillCanStillBeChosen()
    {
        _world.EnterRoom(RoomMode.NEW_ESCAPE);
        // The question comes soon after the start, so the sign-in has to be old enough before
        // that.
        _world.Host.StepSeconds(SecondsToTrustASignIn);
        _world.Click("Start!");
        Until(() => Open<Popup_SelectSkill>() != null, "the player was asked");
        var before = Room.myTRoomPlayer.game!.equipSkills[1];
        Interrupt();
        Until(() => Open<Popup_SelectSkill>() != null, "the player was asked again");
        var skill = Open<Popup_SelectSkill>()!;
        skill.tabBar.buttons[1]!.Press();
        skill.OnOK();
        // The list may have fewer than two entries while this polls, and an index would throw
        // then.
        Until(() => Room.myTRoomPlayer.game!.equipSkills.ElementAtOrDefault(1) != before, "the player had another one");
    }

    [Fact]
    public void AHiderCanStillChooseADisguise()
    {
        _world.BeginAsHider();
        Interrupt();
        Until(() => Popup_Slot.Get() != null, "the player was asked again");
        _world.Host.StepSeconds(2);
        // Read from the popup that opened after the return, as the offer before it is not
        // compared.
        var wish = Popup_Slot.Get()!.slotName[1].Text;
        Popup_Slot.Get()!.On_Slot2();
        Until(() => Popup_Slot.Get() == null, "the player had chosen");
        Assert.Equal(wish, LocalizerUtility.L($"hide_{MyPlayerUnit.Get()!.tunit.dataID}"));
    }

    [Fact]
    public void WhoHasFallenCanStillPayToGetUp()
    {
        _world.BeginMatch(RoomMode.STORY1_HARD);
        // Nobody plays here, so the monsters need time to fell the player. The second wait is
        // short because the panel has to be back almost at once.
        Until(() => Scene.panelRecovery.IsActiveAndEnabled, "the player could pay to get up", seconds: 200);
        Interrupt();
        Until(() => Scene.panelRecovery.IsActiveAndEnabled, "the player still could", seconds: 3);
    }

    [Theory]
    [InlineData(RoomMode.PVE_01_1)]
    [InlineData(RoomMode.ZOMBIE_INFECTION)]
    public void TheResultOpensAgain(int mode)
    {
        _world.BeginMatch(mode);
        // The stage is ended by a packet, while the other mode is played to its end.
        if (mode == RoomMode.PVE_01_1)
            EdgeClient.Get().SendPacket(new EndGame { winnerTeam = Room.TEAM_ZOMBIE });
        _world.PlayToTheEnd();
        _world.Host.StepSeconds(2);
        var shown = Popup_GameResult.Open!.txtHeader.Text;
        var experience = Read();
        // Opening the result a second time must not count the match again.
        var matches = Preferences.GetInt(Constants.Key.PLAY_COUNTER);
        var hasFog = Scene.mapRoot!.air!.HasFog;
        Interrupt();
        Until(() => Popup_GameResult.Open != null, "it was there");
        _world.Host.StepSeconds(2);
        Assert.Equal(hasFog, Scene.mapRoot!.air!.HasFog);
        // Tuples are evaluated from left to right, so the header is read before Read() may turn
        // the page, in the same order as before the interruption.
        Assert.Equal(
            (shown, experience, matches),
            (Popup_GameResult.Open!.txtHeader.Text, Read(), Preferences.GetInt(Constants.Key.PLAY_COUNTER))
        );
        _world.Click("Leave");
        Until(() => GameManager.Get().scene is not Scene_Game, "the player was out");

        string Read()
        {
            // The popup after the return is a new one and has to be moved on again. Both readings
            // wait the same 3 seconds before they take the text.
            if (mode != RoomMode.PVE_01_1)
                Popup_GameResult.Open!.OnNext();
            _world.Host.StepSeconds(3);
            return Popup_GameResult.Open!.txtEXP.Text;
        }
    }

    [Fact]
    public void AWaitingRoomStillWaits()
    {
        _world.Host.StepSeconds(SecondsToTrustASignIn);
        GameManager.Get().CreateRoom("Bring snacks", RoomMode.ZOMBIE_INFECTION, "", 1, 0, playMode: true);
        // The connection goes while the map is still loading, when there is a scene but no map
        // root yet.
        Until(() => Scene_Game.Get()?.map.imgTransition.GameObject.ActiveSelf == true, "the map was loading");
        Assert.Null(Scene.mapRoot);
        Interrupt();
        // The return was a new sign-in, which needs its own seconds before the second loss.
        _world.Host.StepSeconds(SecondsToTrustASignIn);
        Interrupt();
        _world.Click("Start!");
        Until(() => Room.isPlaying, "the match began");
    }

    [Fact]
    public void WhoLeavesBeforeTheMatchIsBackIsOut()
    {
        _world.BeginMatch(RoomMode.TEMPLE);
        _world.Host.StepSeconds(SecondsToTrustASignIn);
        _world.Network.Break();
        // Without this wait the next condition would be met at once by the old sign-in.
        Until(static () => !EdgeClient.Get().signedIn, "the connection was lost");
        Until(static () => EdgeClient.Get().signedIn, "the player was signed in again");
        // Falls between the sign-in and the return of the match, which must not pull the player
        // back into the room.
        Room.LeaveRoom(returnToLobby: true, forced: false);
        _world.Host.StepSeconds(3);
        Assert.Null(GameManager.Get().room);
        Assert.True(Scenes.IsInLobby);
    }

    /// <summary>The world server is tried again every few seconds, and the match may be there in between.</summary>
    [Fact]
    public void AMatchIsBackBeforeTheWorldServer()
    {
        _world.BeginMatch(RoomMode.TEMPLE);
        _world.Host.StepSeconds(SecondsToTrustASignIn);
        // Only the port of the world server refuses, so the match can come back on its own in the
        // meantime.
        _world.Network.Refuse(TestWorld.WorldPort);
        _world.Network.Break();
        _world.Host.StepSeconds(8);
        _world.Servers.Listen();
        _world.Host.StepSeconds(3);
        // Uses Room.Get() with a null check, so a missing room fails the comparison instead of
        // throwing.
        Assert.Equal((true, true), (Room.Get()?.isPlaying == true, GameManager.Get().scene is Scene_Game));
        Assert.True(WorldClient.Get().signedIn);
    }

    private static T? Open<T>()
        where T : Component => Host.Current.Objects.FindFirst<T>();

    private void Until(Func<bool> condition, string what, float seconds = 10) => _world.Host.StepUntil(condition, what, seconds);

    /// <summary>Loses the connection, and waits until the player stands in the field again.</summary>
    private void Interrupt()
    {
        // The old scene also has a map, so without this comparison the wait could end before the
        // loss was noticed.
        var before = GameManager.Get().scene;
        _world.Network.Break();
        Until(
            () => GameManager.Get().scene is Scene_Game && GameManager.Get().scene != before && Scene.mapRoot != null,
            "the player was back"
        );
        // The map can be there before the unit, and tests read the unit right after this method.
        Until(() => MyPlayerUnit.Get() != null, "the player stood there");
        _world.Host.StepSeconds(0.6f);
    }
}
