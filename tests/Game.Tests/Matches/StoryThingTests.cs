/*
 * Tries out things on a story's screen: the timing dial of a lever, the waiting text after a
 * skipped cut scene, and the jump of a new score. Enter starts the match and then hooks the
 * client's sending, so that _touched collects the touches sent from then on; most tests judge by
 * that list. Levers and canvases are created by hand instead of being taken from the map, and time
 * passes only through the preview's steps. Enter must therefore come before anything that is
 * expected to be noted.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Templates;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>What only the third story has: the timing dial, and a word for those who wait in a cut scene.</summary>
public sealed class StoryThingTests : IDisposable
{
    private readonly Preview _preview = new();
    private readonly List<ObjectTouched> _touched = [];

    private static Panel_Activating_Event Dial => Scene_Game.Get()!.panelMapObjectActivating_Event;

    public void Dispose() => _preview.Dispose();

    [Theory]
    [InlineData(RoomMode.STORY3, true, true, false)]
    [InlineData(RoomMode.STORY3, true, false, true)]
    [InlineData(RoomMode.STORY3, false, false, false)]
    [InlineData(RoomMode.STORY1, true, false, false)]
    public void AHoldFailsOnlyWhenItsDialIsMissed(int mode, bool isTouchEvent, bool stopsInTime, bool isCancelled)
    {
        Enter(mode);
        var lever = CreateLever(isTouchEvent);
        var hit = new DamagePackage { unit = MyPlayerUnit.Get() };
        lever.OnHit(hit);
        // Without this second hit the hand runs past its mark, and in the rows where a dial
        // appears the hold counts as cancelled.
        if (stopsInTime)
        {
            _preview.Test.StepUntil(() => Dial.Cursor.GameObject.ActiveSelf, "the hand ran");
            // The hand makes 360 degrees in aniEndTime, and this stops it 25 degrees before
            // successValue. With a value of 205 and a time of 2, that would be 180 / 360 * 2 = 1
            // second.
            _preview.Test.StepSeconds((Dial.successValue - 25) / 360 * Dial.aniEndTime);
            lever.OnHit(hit);
        }
        // Longer than the lever's openTimer of 2, so a hold that nothing interrupts is over.
        _preview.Test.StepSeconds(2.5f);
        Assert.Equal(isCancelled, Assert.Single(_touched).cancel);
        Assert.False(Dial.GameObject.ActiveSelf);
    }

    [Fact]
    public void AButtonThatIsHeldIsOnePress()
    {
        Enter(RoomMode.STORY3);
        var lever = CreateLever(isTouchEvent: true);
        Press();
        Assert.True(lever.touching);
        // A frame without a hit separates two presses; without it the next one would count as the
        // same press going on.
        _preview.Test.Step();
        Press(); // too early: the hand has just begun
        Assert.False(lever.touching);
        _preview.Test.Step();
        Press(frames: 150); // the hand has run all the way round
        _preview.Test.Step();
        // From here on no dial is asked for, so a long hold alone succeeds.
        lever.isTouchEvent = false;
        Press(frames: 150); // longer than it takes
        // In order: stopped too early, never stopped, and held to the end without a dial.
        Assert.Equal([true, true, false], _touched.Select(static touched => touched.cancel));
        Assert.False(lever.touching);

        // Hits the lever in each frame, as a held button does: 5 frames are one short press.
        void Press(int frames = 5)
        {
            for (var frame = 0; frame < frames; frame++)
            {
                lever.OnHit(new DamagePackage { unit = MyPlayerUnit.Get() });
                _preview.Test.Step();
            }
        }
    }

    [Theory]
    [InlineData(RoomMode.STORY3, "System_Skip_Waiting", true)]
    [InlineData(RoomMode.STORY3, "Something else", false)]
    [InlineData(RoomMode.STORY1, "System_Skip_Waiting", false)]
    public void WhoSkipsReadsThatOthersStillWatch(int mode, string answer, bool staysShown)
    {
        Enter(mode);
        var canvas = Template.Create<GameCanvasScene>("Prefabs/Field/GameCanvasScene");
        _preview.Test.Step();
        canvas.GetComponentInChildren<CutSceneSkip>()!.SkipButton();
        Assert.Equal("skip", Assert.Single(_touched).name);
        _preview.Server.Push(new ShowBriefing { text = answer, duration = 1 });
        // Far longer than the text's duration of 1, so a text still shown afterwards is one that
        // was kept on purpose.
        _preview.Test.StepSeconds(8);
        Assert.Equal(staysShown, canvas.briefing.GameObject.ActiveSelf);
    }

    /// <summary>Who waits for a match hops about, and may still do so when its first scene begins.</summary>
    [Fact]
    public void ALeapDoesNotSkipACutSceneThatHasJustBegun()
    {
        Enter(RoomMode.STORY3);
        Template.Create<GameCanvasScene>("Prefabs/Field/GameCanvasScene");
        // Leaps at about 0.4, 0.8 and 1.2 seconds are ignored, though they come in a row; the one
        // at about 1.8 skips.
        for (var leap = 0; leap < 3; leap++)
        {
            _preview.Test.StepSeconds(0.4f);
            _preview.Test.Press(Key.Space);
        }
        Assert.Empty(_touched);
        _preview.Test.StepSeconds(0.6f);
        _preview.Test.Press(Key.Space);
        Assert.Single(_touched);
    }

    [Fact]
    public void ANewScoreJumpsAndSettles()
    {
        Enter(RoomMode.STORY1);
        var panel = Template.Create<Panel_Challenger>("Prefabs/Field/Panel_Challenger", Scene_Game.Get()!.Transform);
        panel.ShakeMyScore();
        // Twice the size at once, before any frame has passed, and back to normal within 0.6
        // seconds.
        Assert.Equal(new Vector3(2), panel.txtMyScore.Transform.LocalScale);
        _preview.Test.StepSeconds(0.6f);
        Assert.Equal(Vector3.One, panel.txtMyScore.Transform.LocalScale);
    }

    private TouchObjectLoadingHitMark CreateLever(bool isTouchEvent)
    {
        var lever = new GameObject().AddComponent<TouchObjectLoadingHitMark>();
        lever.key = "lever";
        lever.openTimer = 2;
        // Makes a failed hold send its touch as well, so that the tests can read the cancel mark.
        lever.sendCancel = true;
        lever.isTouchEvent = isTouchEvent;
        _preview.Test.Step();
        return lever;
    }

    private void Enter(int mode)
    {
        _preview.EnterMatch(new RoomChoice(mode, IsWaiting: true));
        _preview.Test.StepSeconds(1);
        // Set only after the first second, so touches sent while the match was being entered are
        // not counted.
        EdgeClient.Get().sendCallback = packet =>
        {
            if (packet.Open() is ObjectTouched touched)
                _touched.Add(touched);
        };
    }
}
