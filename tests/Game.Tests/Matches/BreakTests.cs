/*
 * Plays the moments in which a match stands still for its player or waits for an answer: the
 * pause, leaving early, the choice of a disguise and the open scoreboard. The constructor signs a
 * player up and goes on to where a match can begin; each test then starts the match it needs. The
 * tests press the same buttons as a player and step the host until the screen or the room shows
 * the effect, since a request takes a while to be answered.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Session;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Moments in which a match waits for a player, or asks something.</summary>
public sealed class BreakTests : IDisposable
{
    private readonly SignInWorld _world = new();

    public BreakTests()
    {
        _world.SignUp("Pip");
        _world.Tap();
    }

    private static Room Room => Room.Get()!;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void TheMachineWaitsWhileThePlayerHasASnack()
    {
        _world.BeginMatch(RoomMode.PVE_01_1);
        Scene_Game.Get()!.OnClickToPauseButton();
        _world.Host.StepUntil(() => GameManager.Get().GetPopup<Popup_Pause>() != null, "the world stood still");
        // Read only once the popup is there, because the clock still runs between the click and
        // the pause.
        var left = Room.timer;
        _world.Host.StepSeconds(30);
        Assert.Equal(left, Room.timer);

        _world.Click("Resume");
        _world.Host.StepUntil(() => Time.Scale == 1, "it went on");
        _world.Host.StepSeconds(5);
        Assert.True(Room.isPlaying);
        // Five seconds were played since the break. Had the thirty of the break been counted, the
        // difference would be about 35.
        Assert.InRange(left - Room.timer, 4, 7);

        Scene_Game.Get()!.OnClickToPauseButton();
        _world.Click("Leave");
        _world.Click("Yes");
        _world.Host.StepUntil(() => Popup_GameResult.Open != null, "it was over");
        Assert.Equal(Room.TEAM_ZOMBIE, Room.troom.winnerTeam);
        // Leaving from the pause has to set time going again, or what follows the match would
        // stand still, too.
        Assert.Equal(1, Time.Scale);
    }

    /// <summary>Their ends are told by a clock that goes on.</summary>
    [Fact]
    public void BuffsAreSeenForAsLongAsTheyLastAlsoAfterABreak()
    {
        const int dash = 19;
        _world.BeginMatch(RoomMode.PVE_01_1);
        MyPlayerUnit.Get()!.UseSkill(dash);
        _world.Host.StepUntil(IsSeen, "the dash protected");
        Scene_Game.Get()!.OnClickToPauseButton();
        _world.Host.StepUntil(() => GameManager.Get().GetPopup<Popup_Pause>() != null, "the world stood still");
        _world.Host.StepSeconds(30);

        _world.Click("Resume");
        _world.Host.StepUntil(() => Time.Scale == 1, "it went on");
        // Half a second after the break the buff is still shown, and two seconds after it no
        // longer. It thus neither ran out during the break nor got the thirty seconds on top.
        _world.Host.StepSeconds(0.5f);
        Assert.True(IsSeen());
        _world.Host.StepSeconds(1.5f);
        Assert.False(IsSeen());

        // Rows without a buff may stay in the scene, so only active ones count.
        static bool IsSeen() => Host.Current.Objects.FindAll<Cell_Buff>().Any(static row => row.GameObject.ActiveSelf);
    }

    [Fact]
    public void WhoUsedSoulsGetsSomeBackAfterAMatch()
    {
        WorldClient.Get().SendPacket(new BuyChangeName { name = "Egret" }, null);
        // The wallet has to be empty first, so that the 5 further down can only be what came back.
        _world.Host.StepUntil(() => MyPlayer.Get()!.wallet.redSoul == 0, "all souls were used");
        _world.BeginMatch(RoomMode.PVE_01_1);
        Scene_Game.Get()!.OnClickToPauseButton();
        _world.Click("Leave");
        _world.Click("Yes");
        _world.Host.StepUntil(() => MyPlayer.Get()!.wallet.redSoul == 5, "some came back");
        _world.Host.StepUntil(() => Popup_GameResult.Open != null, "the result told of them");
        Assert.Equal("5", Popup_GameResult.Open!.rewardItems[0].txtCount.Text);
        MyPlayer.Get()!.UpdatePremiumTier();
        _world.Host.StepUntil(() => MyPlayer.Get()!.todayBonusReward == 5, "the server had counted them");
    }

    [Fact]
    public void AHiderChoosesADisguise()
    {
        _world.BeginAsHider();
        _world.Host.StepSeconds(8);
        _world.Click("Reroll");
        // That makes 17 seconds since the choice began, and the popup has to be open still.
        _world.Host.StepSeconds(9); // each roll gives the full time again
        // Read before the choice, as the popup is gone after it. Index 1 is the second slot, which
        // On_Slot2 takes.
        var wish = Popup_Slot.Get()!.slotName[1].Text;
        Popup_Slot.Get()!.On_Slot2();
        _world.Host.StepUntil(() => Popup_Slot.Get() == null, "the player had chosen");
        Assert.Equal(wish, LocalizerUtility.L($"hide_{MyPlayerUnit.Get()!.tunit.dataID}"));
    }

    [Fact]
    public void TheBoardFollowsTheMatch()
    {
        _world.BeginMatch(RoomMode.ZOMBIE_INFECTION);
        Scene_Game.Get()!.OnScoreboard();
        var board = _world.Host.Host.Objects.FindFirst<Popup_Scoreboard>()!;
        Assert.False(HasCounted());
        // The board was opened once and is not touched again, so it has to renew its numbers by
        // itself.
        _world.Host.StepUntil(HasCounted, "somebody had done something", seconds: 90);

        // Names and headings do not parse as numbers and are passed over, and a zero does not
        // count.
        bool HasCounted() =>
            board.GameObject.GetComponentsInChildren<Text>().Any(text => int.TryParse(text.Text, out var number) && number > 0);
    }
}
