using System.Globalization;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Services;

namespace Hubbub.Workshop;

/// <param name="Mode">Without one, a mode that is played on the map.</param>
/// <param name="Map">A file name, a row of the map table or "sample1"; without one, the mode's first.</param>
/// <param name="IsWaiting">Does not wait for the match to begin.</param>
public readonly record struct RoomChoice(int? Mode = null, string? Map = null, bool IsWaiting = false);

// The ways into the game's scenes.
public sealed partial class Preview
{
    /// <summary>A match that has not begun after so many seconds is one that never does, like the town's.</summary>
    private const float LongestWait = 45;

    /// <summary>With its number, one of the player maps that come with the server.</summary>
    private const string Sample = "sample";

    private const float LongFrame = 0.1f;
    private const int ServerStepsPerFrame = 10;

    /// <summary>The longest match, in such frames.</summary>
    private const int LongestMatch = 1000;

    public void EnterLobby(string scene = Scenes.Lobby)
    {
        SignIn();
        ((Scene_Login)GameManager.Get().scene!).OpenLobby();
        WaitForLobby();
        if (scene == Scenes.Rooms)
            ReturnToLobby(scene);
        FriendManager.Get().GetFriends();
        Test.StepSeconds(0.5f);
        CloseAll(); // the news of the day
    }

    /// <summary>Goes to a lobby from wherever the player is signed in.</summary>
    public void ReturnToLobby(string scene)
    {
        Room.Get()?.LeaveRoom(returnToLobby: false, forced: false);
        Test.StepUntil(() => Room.Get() == null, "the room was left", seconds: 20);
        GameManager.Get().scene!.GoScene(scene, forced: true);
        if (scene == Scenes.Rooms)
            Test.StepUntil(() => Scene_Lobby.instance != null, "the flat lobby was there");
        else
            WaitForLobby();
    }

    public void EnterMatch(RoomChoice choice = default)
    {
        SignIn();
        Preferences.Set(Ingameguide.Key, 1); // the hints for a first match would lie over everything
        var sample = choice.Map?.StartsWith(Sample, StringComparison.Ordinal) == true ? choice.Map[Sample.Length..] : null;
        var (mode, map) = sample == null ? Resolve(choice) : (RoomMode.CUSTOM, 0);
        if (sample != null)
            GameManager.Get().JoinRoom(mode + Constants.QUICK_JOIN_ROOM_ID, customMapID: long.Parse(sample, CultureInfo.InvariantCulture));
        else if (mode == RoomMode.CUSTOM)
            GameManager.Get().CreateRoom("Under construction", mode, "", 1, 0, playMode: false);
        else if (mode == RoomMode.CLAN_HOME)
            GameManager.Get().JoinRoom(mode + Constants.QUICK_JOIN_ROOM_ID);
        else
            GameManager.Get().JoinRoom(Server.OpenRoom(mode, map));
        Test.StepUntil(() => MyPlayerUnit.Get() != null, "the player stood in the field", seconds: 30);
        Test.StepSeconds(0.5f);
        if (choice.IsWaiting || mode is RoomMode.TOWN or RoomMode.CLAN_HOME || mode == RoomMode.CUSTOM && sample == null)
            return;
        Server.StartMatch();
        for (var waited = 0f; waited < LongestWait && Room.Get() is { isStarted: false }; waited += LongFrame)
            Test.StepFrame(LongFrame);
    }

    /// <summary>Goes into the room where the friend is.</summary>
    public void FollowFriend()
    {
        long room;
        using (_friend!.Host.Enter())
            room = Room.Get()!.id;
        using var _ = Host.Enter();
        SignIn();
        Preferences.Set(Ingameguide.Key, 1);
        GameManager.Get().JoinRoom(room);
        Test.StepUntil(() => MyPlayerUnit.Get() != null, "the friend stood in the field", seconds: 30);
    }

    /// <summary>Goes back into the match that still runs, after a new start.</summary>
    public void ReturnToMatch()
    {
        SignIn();
        ((Scene_Login)GameManager.Get().scene!).OpenLobby();
        Test.StepUntil(() => MyPlayerUnit.Get() != null, "the player was back in the field", seconds: 30);
    }

    public void PlayToTheResult() => PlayUntil(static room => room.state == Room.State.ENDED);

    /// <summary>From the next sign-in on, the player of the preview plays the matches, and does not only watch them.</summary>
    /// <param name="habit">How the player plays, by its name in <see cref="Habit"/>.</param>
    public void LetPlay(string habit)
    {
        _autoPlayer = new AutoPlayer(Server, Habit.Find(habit), _seed);
        Client.Connector = _autoPlayer;
    }

    /// <summary>Lets the bots play on. The server runs ahead, which is far quicker than stepping the client along.</summary>
    public void PlayUntil(Predicate<Room> isReached)
    {
        var wasStopped = Server.IsClockStopped;
        Server.IsClockStopped = false;
        Server.StartMatch();
        for (var frames = 0; !isReached(Room.Get()!); frames++)
        {
            if (frames == LongestMatch)
                throw new InvalidOperationException("The match does not end.");
            for (var i = 0; i < ServerStepsPerFrame; i++)
            {
                _autoPlayer?.Play(LongFrame);
                Server.Step(LongFrame);
            }
            _autoPlayer?.Follow();
            Test.StepFrame(LongFrame);
        }
        Server.IsClockStopped = wasStopped;
    }

    /// <param name="name">As the list has it; without one, the first, which has a world of blocks.</param>
    public void EnterPlayerGame(string? name = null)
    {
        StartWeb();
        EnterLobby();
        Show<Popup_Games>();
        List<Cell_Game> listed = [];
        Test.Await(() => (listed = Host.Objects.FindAll<Cell_Game>()).Count > 0, "the games were listed");
        var cell = listed.Find(each => name == null || each.txtName.Text == name)
            ?? throw new CommandLineException(
                $"There is no game '{name}'. There are: {string.Join(", ", listed.Select(static each => each.txtName.Text))}"
            );
        cell.OnPlay();
        Test.Await(() => Host.Scenes.IsLoaded(Scenes.World), "the game had come");
        Test.StepSeconds(2);
    }

    private void WaitForLobby() => Test.StepUntil(() => Scene_NewLobby.instance is { Map_Manager.IsLoading: false }, "the lobby was there");

    private void ShowSignIn()
    {
        _ = Server;
        Load(Scenes.Login);
        Test.StepSeconds(0.5f);
    }

    private void SignIn()
    {
        if (MyPlayer.Get() != null)
            return;
        Preferences.Set(Constants.Key.LOGIN_TYPE, (int)LoginType.GUEST);
        Preferences.Set(Constants.Key.GUEST_SNS_ID, _account);
        Preferences.Set(Constants.Key.GUEST_SERVER, PreparedServer.Address);
        ShowSignIn();
        Test.StepUntil(() => GameManager.Get().scene is Scene_Login { Complete: true }, "the player was signed in");
        Preferences.Set($"Lobby_Tutorial_Clear_{MyPlayer.Get()!.id}", 1);
    }

    private static (int Mode, int Map) Resolve(RoomChoice choice)
    {
        if (choice.Mode is { } named && !PreparedServer.Modes.Contains(named))
            throw new CommandLineException($"The server has no mode {named}. There are: {string.Join(", ", PreparedServer.Modes)}");
        var usual = choice.Mode ?? RoomMode.ZOMBIE_INFECTION;
        if (choice.Map == null)
            return (usual, PreparedServer.MapsOf(usual)[0]);

        var all = ResourceManager.Get().maps.Values;
        var rows = all.Where(row => $"{row.id}" == choice.Map || row.fileName.Equals(choice.Map, StringComparison.OrdinalIgnoreCase))
            .ToList();
        if (rows.Count == 0)
            throw new CommandLineException(
                $"There is no map '{choice.Map}'. There are: {string.Join(", ", all.Select(row => row.fileName).Distinct())}"
            );
        foreach (var mode in choice.Mode == null ? PreparedServer.Modes : [usual])
            if (rows.Find(row => PreparedServer.MapsOf(mode).Contains(row.id)) is { } row)
                return (mode, row.id);
        return (usual, rows[0].id);
    }
}
