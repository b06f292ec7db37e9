/*
 * Opens the scenes and popups that Screens lists and asks two things of them: that closing them
 * leaves no component behind, and that their words can be read in each language and window shape.
 * For the first, AssertNothingPilesUp compares all components before and after. For the second,
 * Proofread gathers faults in _unreadable, and AssertAllWasReadable must come last, so that one
 * failure lists them all.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Content;

/// <summary>All that the game and the workshop ship, opened one by one as a player would, on a wide and on a tall screen.</summary>
public sealed class ScreenTests : IDisposable
{
    private static readonly Size Wide = new(1280, 720);
    private static readonly Size Tall = new(720, 1280);

    /// <summary>From nearly square to very wide ones.</summary>
    private static readonly Size[] Shapes = [Tall, new(1280, 1024), new(1024, 768), new(1280, 800), Wide, new(1720, 720)];

    private readonly Preview _preview = new();
    /// <summary>
    /// A fault that turns up again in the same words is kept once, and the list comes out in a
    /// steady order.
    /// </summary>
    private readonly SortedSet<string> _unreadable = [];

    public static TheoryData<string> AllScenes() => [.. Screens.Scenes];

    public static TheoryData<string> AllPopups() => [.. Screens.Popups.Keys];

    public void Dispose() => _preview.Dispose();

    [Fact]
    public void NoContentFileHasAMistake()
    {
        var mistakes = _preview.Host.Content.Checks.Run().Errors;
        Assert.True(mistakes.Count == 0, string.Join("\n", mistakes));
    }

    [Theory, MemberData(nameof(AllScenes))]
    public void ASceneOpensClosesAndOpensAgain(string name)
    {
        // The action runs two or three times in a row, so it has to end where it can begin again.
        AssertNothingPilesUp(() =>
        {
            _preview.Enter(name, new RoomChoice(IsWaiting: true));
            Assert.True(_preview.Host.Scenes.IsLoaded(name));
            Paint();
            if (name == Scenes.Game)
                Room.Get()!.LeaveRoom(returnToLobby: true, forced: false);
            _preview.Test.StepSeconds(1);
            _preview.Enter(Scenes.Login);
            // Walks over a copy, because unloading changes which scenes there are.
            foreach (var scene in _preview.Host.Scenes.All.ToArray())
                _preview.Host.Scenes.Unload(scene);
            _preview.Test.Step();
            // The player and both connections are ended by hand, so that the next run starts
            // without them, as the first did.
            GameManager.Get().DestroyMyPlayer();
            WorldClient.Get().Close();
            EdgeClient.Get().Close();
        });
    }

    [Theory, MemberData(nameof(AllPopups))]
    public void APopupLeavesNothingBehindAndCanBeReadInEveryLanguage(string name)
    {
        // Entered outside the counted action, so that only what the popup itself adds is measured.
        _preview.EnterFor(name, choice: new RoomChoice(IsWaiting: true));
        _preview.Server.IsClockStopped = true; // or what the bots do would count as left over
        AssertNothingPilesUp(() =>
        {
            var popup = _preview.Open(name);
            Paint();
            Close(popup);
        });

        _preview.Server.IsClockStopped = false; // or the client would give the silent server up
        foreach (var (language, _) in Localizer.Languages)
        {
            // The language is set before the popup opens, so each one is built in it. The scenes
            // below are entered once and have to change their words while open.
            Speak(language);
            var popup = _preview.Open(name);
            _preview.Settle();
            foreach (var _ in _preview.TurnPages(popup))
                Proofread(popup);
            Close(popup);
        }
        AssertAllWasReadable();
    }

    /// <summary>The matches are those with the longest names and those with controls of their own.</summary>
    [Theory]
    [InlineData(Scenes.Login, null)]
    [InlineData(Scenes.Lobby, null)]
    [InlineData(Scenes.Rooms, null)]
    [InlineData(nameof(Scene_Clan), null)]
    [InlineData(nameof(Scene_Creator), null)]
    [InlineData(Scenes.World, null)]
    [InlineData(Scenes.Game, RoomMode.TOWN)]
    [InlineData(Scenes.Game, RoomMode.SQUIDGAME_HARD)]
    [InlineData(Scenes.Game, RoomMode.PVE_01_1)]
    [InlineData(Scenes.Game, RoomMode.STORY1)]
    [InlineData(Scenes.Game, RoomMode.CUSTOM)]
    public void ASceneCanBeReadInEveryLanguage(string scene, int? mode)
    {
        _preview.Enter(scene, new RoomChoice(mode, IsWaiting: true));
        foreach (var (language, _) in Localizer.Languages)
        {
            Speak(language);
            // Only canvases at the top are taken; one inside another is looked at along with its
            // parent.
            foreach (var canvas in _preview.Host.Objects.FindAll<Canvas>().Where(static canvas => canvas.Transform.Parent == null))
            foreach (var _ in _preview.TurnPages(canvas.GameObject))
                Proofread(canvas.GameObject);
        }
        AssertAllWasReadable();
    }

    [Theory]
    [InlineData(Scenes.Login)]
    [InlineData(Scenes.Lobby)]
    [InlineData(Scenes.Rooms)]
    [InlineData(nameof(Popup_Shop))]
    [InlineData(nameof(Popup_Inventory_New))]
    [InlineData(nameof(Popup_GameResult))]
    public void WhoBelongsIntoThePictureIsSeenInWindowsOfEveryShape(string name)
    {
        if (Screens.Scenes.Contains(name))
            _preview.Enter(name);
        else
        {
            _preview.EnterFor(name);
            _preview.Open(name);
        }
        _preview.Test.StepSeconds(1);
        _preview.IsTimeStopped = true;
        // A toast joins the login scene before the shapes are tried, so that its words are judged
        // as well.
        if (name == Scenes.Login)
            GameManager.Get().ShowToast(LocalizerUtility.L("AlertServerDisconnected"));
        foreach (var size in Shapes)
        {
            _preview.WindowSize = size;
            _preview.Test.StepSeconds(0.4f);
            // Each fault carries its window's size, such as "720x1280: ...", so the same fault in
            // two shapes gives two entries.
            _unreadable.UnionWith(
                Proofreader
                    .FaultsOn(_preview.Host)
                    .Concat(Proofreader.FaultsInPicture(_preview.Host))
                    .Select(fault => $"{size.Width}x{size.Height}: {fault}")
            );
        }
        AssertAllWasReadable();
    }

    /// <summary>
    /// The row is the map's ID expected in the room. "picnic" is given without a mode and must come
    /// out as ZOMBIE_INFECTION, while "market" must keep the mode asked for.
    /// </summary>
    [Theory]
    [InlineData("picnic", null, 3, RoomMode.ZOMBIE_INFECTION)]
    [InlineData("market", RoomMode.HIDEANDSEEK, 20, RoomMode.HIDEANDSEEK)]
    public void APreviewOfAMapIsARunningMatchThere(string map, int? mode, int row, int played)
    {
        _preview.EnterMatch(new RoomChoice(mode, map));
        var room = Room.Get()!;
        Assert.Equal((row, played, Room.State.PLAYING), (room.troom.mapID, room.mode, room.state));
    }

    /// <summary>As the settings do it: the tables' names change, too.</summary>
    private static void Speak(string language)
    {
        GameManager.Get().SetLanguage(language);
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        // Emptied after the change, so that what is spawned next is made anew and does not come
        // out of a pool with words of the former language.
        ObjectPoolManager.Bankrupt();
    }

    private void Close(GameObject popup)
    {
        _preview.Close(popup);
        _preview.CloseAll(); // those that led there
        // Lets the closing come to its end before components are counted or the next popup opens.
        _preview.Test.StepSeconds(0.3f);
    }

    private void Proofread(GameObject screen)
    {
        // Tall comes first, so the display is wide again afterwards and the next page or language
        // starts from there.
        foreach (var size in (Size[])[Tall, Wide])
        {
            ((HeadlessDisplay)_preview.Host.Display).Size = size;
            _preview.Test.Step(3); // lists fill their new size a frame later
            // A popup may go away by itself during the steps; then there is nothing left to read.
            if (screen.IsAlive)
                _unreadable.UnionWith(FaultsOn(screen).Select(fault => $"{(size == Tall ? "tall" : "wide")}: {fault}"));
        }
    }

    /// <summary>Also what lies over others, unless the popup only says something, and that elsewhere than here.</summary>
    private IEnumerable<string> FaultsOn(GameObject screen) =>
        screen.GetComponentInChildren<Button>() == null ? Proofreader.FaultsIn(screen) : Proofreader.FaultsOn(_preview.Host);

    private void AssertAllWasReadable() => Assert.True(_unreadable.Count == 0, string.Join("\n", _unreadable));

    /// <summary>The first time fills the pools, and some lists are only built the second time. What leaks does so every time.</summary>
    private void AssertNothingPilesUp(Action openAndClose)
    {
        openAndClose();
        // If the second run adds nothing, that settles it. Otherwise a third decides: a list that
        // adds 5 components in the second run and none in the third passes, while a leak of one
        // each time is still there and fails.
        if (AddedBy(openAndClose).Count == 0)
            return;
        var added = AddedBy(openAndClose);
        Assert.True(added.Count == 0, $"Left behind:\n{string.Join("\n", added)}");
    }

    private List<string> AddedBy(Action action)
    {
        var before = Everything();
        action();
        var after = Everything();
        // Remove takes out one equal entry at a time, so numbers count: A, A before and A, A, A
        // after leave one A. What has vanished meanwhile is ignored.
        foreach (var component in before)
            after.Remove(component);
        return after;
    }

    private void Paint()
    {
        foreach (var size in (Size[])[Tall, Wide])
        {
            ((HeadlessDisplay)_preview.Host.Display).Size = size;
            _preview.Test.StepSeconds(0.25f);
            _preview.Host.Renderer.CapturePicture().Dispose(); // paints, although there is no screen
        }
    }

    /// <summary>
    /// Hidden components count, too. They are compared by their text and not by identity, so one
    /// that was replaced by another with the same text is no leftover.
    /// </summary>
    private List<string> Everything() =>
        [.. _preview.Host.Objects.FindAll<Component>(includeInactive: true).Select(component => component.ToString()).Order()];
}
