/*
 * Checks on the running client what a mode's manager does to the scene: the zombie warning, the
 * bar of a race, the course, the camera and the tutorial's hints. A test enters a match through
 * Preview, mostly with the server's clock stopped so that the match does not move on by itself. It
 * then changes units, room state or input by hand, steps the preview and reads the scene. The test
 * framework builds a new instance for each case, so no preview is shared between them.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Workshop;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>What the modes do on the client while a match runs.</summary>
public sealed class ModeManagerTests : IDisposable
{
    private readonly Preview _preview = new();

    public void Dispose() => _preview.Dispose();

    private static Scene_Game Scene => Scene_Game.Get()!;

    /// <summary>
    /// The zombie stands 3 to the side in each case, so only height and mode differ: 3.5 up is
    /// noticed and 4.5 up is not, which puts the limit between them. In STORY1 the zombie counts as
    /// following, yet the warning panel stays hidden.
    /// </summary>
    [Theory]
    [InlineData(RoomMode.ESCAPE, 3.5f, true, true)]
    [InlineData(RoomMode.ESCAPE, 4.5f, false, false)] // on another floor
    [InlineData(RoomMode.STORY1, 0, true, false)]
    public void ANearZombieIsNoticed(int mode, float above, bool isFollowing, bool isWarned)
    {
        _preview.EnterMatch(new RoomChoice(mode, IsWaiting: true));
        _preview.Server.IsClockStopped = true;
        Keep(AddZombie(), new Vector3(3, above, 0));
        Assert.Equal(isFollowing, ModeManagerBase.isZombieFollowingMyUnit);
        Assert.Equal(isWarned, Scene.panelZombieBurst.goWarning.ActiveSelf);
        Assert.Equal(isWarned, Scene.panelZombieBurst.GameObject.ActiveSelf);
    }

    /// <summary>
    /// The limit lies between 14 and 16. The third zombie is far inside it at 3, but goes unnoticed
    /// because its starter has been disabled.
    /// </summary>
    [Theory]
    [InlineData(14, false, true)]
    [InlineData(16, false, false)]
    [InlineData(3, true, false)] // like a piece of a course
    public void OnlyABodyWithinTheMapsRangeIsNoticed(float away, bool isOnlyALook, bool isFollowing)
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.ESCAPE, IsWaiting: true));
        _preview.Server.IsClockStopped = true;
        var zombie = AddZombie();
        if (isOnlyALook)
            zombie.starter.AllDisable();
        Keep(zombie, new Vector3(away, 0, 0));
        Assert.Equal(isFollowing, ModeManagerBase.isZombieFollowingMyUnit);
    }

    /// <summary>
    /// The clock keeps running here, because the bar has to appear with the start and the runners
    /// have to move. Afterwards a runner is removed and another added, and the bar must follow each
    /// change within one step.
    /// </summary>
    [Fact]
    public void TheBarOfARaceComesWithItsStartAndFollowsTheRunners()
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.JUMP, IsWaiting: true));
        var bar = Scene.panelRace.playerProgress;
        Assert.False(bar.GameObject.ActiveSelf);
        _preview.Server.StartMatch();
        _preview.Test.StepUntil(
            () => bar.GameObject.GetComponentsInChildren<PlayerProgressRank>().Count > 0,
            "the runners were on the bar",
            seconds: 15
        );
        var markers = bar.GameObject.GetComponentsInChildren<PlayerProgressRank>();
        Assert.Equal(Room.Get()!.troom.players.Count, markers.Count);
        // Later children lie over earlier ones, so being last keeps the player's own marker
        // visible in a crowd. The same is asked again below, after a latecomer has been added.
        Assert.True(markers[^1].isMyPlayer);
        var start = bar.points[0].AnchoredPosition.X;
        // More than 50 beyond the first point shows that markers move with their runners and do
        // not just wait at the start.
        _preview.Test.StepUntil(
            () => markers.Exists(marker => marker.GameObject.Rectangle!.AnchoredPosition.X > start + 50),
            "one was ahead",
            seconds: 30
        );

        // A playerID above 0 picks a real runner rather than a piece of the course, and the
        // player's own unit is spared because its marker is checked at the end.
        Scene.units.First(static unit => unit.tunit.playerID > 0 && unit != MyPlayerUnit.Get()).Destroy();
        _preview.Test.Step();
        Assert.Equal(markers.Count - 1, bar.GameObject.GetComponentsInChildren<PlayerProgressRank>().Count);
        var late = AddUnit(ItemIDs.AVATAR_1, teamTag: 1);
        _preview.Test.Step();
        var now = bar.GameObject.GetComponentsInChildren<PlayerProgressRank>();
        Assert.Equal(markers.Count, now.Count);
        Assert.Contains(now, marker => marker.unit == late);
        Assert.True(now[^1].isMyPlayer);
    }

    /// <summary>
    /// "5" is valid JSON but no object, while "not JSON" cannot be parsed at all, so the two fail
    /// at different points of reading.
    /// </summary>
    [Theory]
    [InlineData("5")]
    [InlineData("not JSON")]
    public void APieceWithoutAPlanStillJoinsTheCourse(string freeData)
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.JUMP, IsWaiting: true));
        // Pieces of the course are units too, told apart by the highest possible team tag.
        var pieces = Scene.units.Where(unit => unit.tunit.teamTag == uint.MaxValue).ToArray();
        pieces[1].tunit.freeData = freeData;
        var race = (ModeManagerJump)Room.Get()!.modeManager;
        // The course was already laid out on entry, so it is worked out again by hand after the
        // second piece has been spoilt. That piece must still begin where the first ends, and the
        // last must still have a length.
        race.OnEndLoadMap(new WelcomeField());
        Assert.Equal(race.GetMapData("index_0")!.end, race.GetMapData("index_1")!.start);
        Assert.True(race.GetMapData($"index_{pieces.Length - 1}")!.totalLength > 0);
    }

    [Fact]
    public void TheMakerOfAMapWalksOnlyWhileTryingItAndItsDoorsKeepTheirVariables()
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.CUSTOM));
        _preview.Server.IsClockStopped = true;
        var room = Room.Get()!;
        // With a range of 1 there is a single number to hand out, so a second Take tells whether
        // the registry still remembers the first. Both give 1 in the first try-out. In the second,
        // UsedFieldVarID gives null because it kept its number, and UsedID gives 1 again because
        // it was emptied.
        SharedNumbers[] registries = [RandomMaterialDoorObjectHitMark.UsedFieldVarID, RandomDoorObjectLoadingHitMark.UsedID];
        Assert.Equal(CameraType.FLY_CAMERA, Scene.cameraType);
        // Facing along X is a heading of 90 degrees, which the camera must take over when it
        // changes from flying to following.
        MyPlayerUnit.Get()!.Transform.Forward = Vector3.UnitX;
        room.HandleStateChanged(Room.State.PLAYING);
        Assert.Equal((CameraType.THIRD_PERSON, 90), (Scene.cameraType, MathF.Round(Scene.observeCamera.rotationYAxis)));
        Assert.Equal([1, 1], registries.Select(static numbers => numbers.Take(groupID: 9, range: 1)));

        room.HandleStateChanged(Room.State.IDLE);
        Assert.Equal(CameraType.FLY_CAMERA, Scene.cameraType);
        room.HandleStateChanged(Room.State.PLAYING);
        Assert.Equal([null, 1], registries.Select(static numbers => numbers.Take(groupID: 9, range: 1)));
    }

    [Fact]
    public void TheLessonBeginsBeforeTheMatchDoes()
    {
        // The clock is stopped before the entry, unlike in the tests above, so the match cannot
        // start and the first phrase must come without it.
        _preview.Server.IsClockStopped = true;
        _preview.EnterMatch(new RoomChoice(RoomMode.TUTORIAL, IsWaiting: true));
        var lesson = (ModeManagerTutorial)Room.Get()!.modeManager;
        Assert.Equal((false, ModeManagerTutorial.Phrase.DPAD), (Room.Get()!.isPlaying, lesson.phrase));
        lesson.NextPhrase();
        _preview.Test.StepSeconds(1);
        // The marker's own height is replaced by 0, so the player has to stand on the ground
        // beneath it.
        var belowTheSpot = Scene.mapRoot!.GameObject.Find("@Player_2")!.Transform.Position with { Y = 0 };
        Assert.True(Vector3.Distance(belowTheSpot, MyPlayerUnit.Get()!.position) < 0.5f);
    }

    [Fact]
    public void TheLessonNamesTheKeysThatThePlayerHasJustChosen()
    {
        _preview.Server.IsClockStopped = true;
        _preview.EnterMatch(new RoomChoice(RoomMode.TUTORIAL));
        GameManager.Get().SpawnPopup_Normal<Popup_KeySettings>();
        // The toast is already up while the jump key is changed from Space to M, so its text has
        // to be renewed in place.
        _preview.Do("wait:0.5,Space,key:M,wait:0,OK,wait:0.5");
        Assert.EndsWith("M jumps.", GameManager.Get().GetPopup<Popup_TutorialToast>()!.text.Text);
    }

    [Fact]
    public void TheLessonNamesNoKeysToAFinger()
    {
        _preview.Server.IsClockStopped = true;
        _preview.EnterMatch(new RoomChoice(RoomMode.TUTORIAL));
        var withKeys = Hint();
        // From here a click counts as a touch. The hint must follow the latest kind of input: the
        // click brings the pad, and after Tab and another touch, LeftShift must bring back the
        // very text from the start.
        _preview.Test.UsesFinger = true;
        _preview.Test.Click(default);
        Assert.Contains("pad on the left", Hint());
        _preview.Test.Press(Key.Tab);
        _preview.Test.Click(default);
        _preview.Test.Press(Key.LeftShift);
        Assert.Equal(withKeys, Hint());
        var toast = GameManager.Get().GetPopup<Popup_TutorialToast>()!.Transform;
        Assert.NotSame(toast, toast.Parent!.Children[^1]); // the scores lie over it

        static string Hint() => GameManager.Get().GetPopup<Popup_TutorialToast>()!.text.Text;
    }

    private static MovableUnit AddZombie() => AddUnit(ItemIDs.ZOMBIE_AVATAR_1, Room.TEAM_ZOMBIE);

    /// <summary>
    /// The id is fixed, so a test can add only one such unit without two sharing it. No playerID is
    /// set, which leaves it at 0.
    /// </summary>
    private static MovableUnit AddUnit(int dataID, uint teamTag) =>
        Scene.CreateUnit(
            new TUnit
            {
                id = 900,
                dataID = dataID,
                teamTag = teamTag,
                rescueDelay = -1,
            },
            isMyPlayer: false
        );

    private void Keep(MovableUnit unit, Vector3 fromMe)
    {
        // The place is set again before each step, because the unit or the player may move in
        // between and the distance under test would drift.
        for (var i = 0; i < 15; i++)
        {
            unit.position = MyPlayerUnit.Get()!.position + fromMe;
            _preview.Test.Step();
        }
    }
}
