/*
 * Plays one match with up to three clients on a shared network and looks for differences between
 * what they see. Begin signs them in, brings them into one room and starts the match. Play then
 * holds a key for a second, and Compare collects faults, round after round until the match or the
 * time is over. Static access such as Room.Get() depends on whose host is entered, so looks at a
 * client go through At or Enter.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Game.Tests.Session;
using Hubbub.Workshop;
using network;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Game.Tests.Matches;

/// <summary>
/// Two play and a third one watches, on a server that sends no more than it must. All see the same match, and each sees it as it is.
/// </summary>
public sealed class SparingServerTests : IDisposable
{
    /// <summary>
    /// Seconds per step, which makes about twenty steps for a round of Play.
    /// </summary>
    private const float Frame = 0.05f;
    /// <summary>
    /// Rounds of one second each: the first for endless modes and short runs, the second as the
    /// limit for a match that should end by itself.
    /// </summary>
    private const int Seconds = 15,
        LongestMatch = 700;

    private readonly SignInWorld _pip = new();
    private readonly List<SignInWorld> _clients;
    /// <summary>
    /// A set, because the same fault may turn up again every second and should be reported once.
    /// </summary>
    private readonly SortedSet<string> _faults = [];

    /// <summary>
    /// The other two are made from the first client and share its network, which is why Dispose
    /// goes backwards and ends with it.
    /// </summary>
    public SparingServerTests() => _clients = [_pip, _pip.AddClient(), _pip.AddClient()];

    public static TheoryData<int> Modes { get; } =
        TestedModes.Of(RoomMode.ZOMBIE_INFECTION, RoomMode.TEMPLE, RoomMode.HIDEANDSEEK, RoomMode.STORY1);

    public void Dispose()
    {
        foreach (var client in _clients.AsEnumerable().Reverse())
            client.Dispose();
    }

    [Theory]
    [MemberData(nameof(Modes))]
    public void AllSeeTheSameMatch(int mode)
    {
        // Must be in place before Begin, so that signing in and joining already go through it.
        _pip.Network.Sparing = new SparingServer(repliesFirst: mode % 2 == 1);
        Begin(mode);
        var longest = !TestedModes.HaveTime || TestedModes.IsEndless(mode) ? Seconds : LongestMatch;
        for (var second = 0; second < longest && At(_pip, () => TestedModes.IsEndless(mode) || Room.Get()!.isPlaying); second++)
        {
            Play(second);
            Compare();
        }
        if (_faults.Count > 0)
            Assert.Fail(string.Join("\n", _faults));
    }

    /// <summary>
    /// Enters the client's host for the length of the call and leaves it again, even if the look
    /// throws.
    /// </summary>
    private static T At<T>(SignInWorld player, Func<T> look)
    {
        using var _ = player.Host.Host.Enter();
        return look();
    }

    private static void At(SignInWorld player, Action act)
    {
        using var _ = player.Host.Host.Enter();
        act();
    }

    private void Begin(int mode)
    {
        // A mode with two places keeps two clients. The third is shut down and dropped, and then
        // nobody watches.
        var places = Math.Min(_clients.Count, PreparedServer.PlacesIn(mode));
        foreach (var unneeded in _clients.Skip(places))
            unneeded.Host.Host.Dispose();
        _clients.RemoveRange(places, _clients.Count - places);
        foreach (var (i, client) in _clients.Index())
        {
            using var _ = client.Host.Host.Enter();
            // Only the third client watches, and its connector has to be set before it signs up.
            if (i == 2)
                Client.Connector = new SpectatorConnector(_pip.Network);
            client.SignUp($"Pip {i}");
            client.Tap();
            Engine.Services.Preferences.Set(Ingameguide.Key, 1);
        }
        if (mode == RoomMode.CLAN_HOME)
            MeetInClan();
        else
            At(_pip, () => GameManager.Get().CreateRoom("Melons at eight", mode, "", 1, 0, playMode: true));
        // The room's ID can be read only when its maker is inside, and the others need it to join.
        Wait(static () => MyPlayerUnit.Get() != null);
        var room = At(_pip, static () => Room.Get()!.id);
        foreach (var client in _clients.Skip(1))
            At(client, () => GameManager.Get().JoinRoom(room));
        Wait(() => _clients.TrueForAll(static client => At(client, static () => Scene_Game.Get() is { mapRoot: not null })));
        At(_pip, static () => EdgeClient.Get().SendPacket(new StartGame()));
        Wait(() => TestedModes.IsEndless(mode) || Room.Get()!.isPlaying);

        // Only members of one clan are let in, and the first of them opens its house.
        void MeetInClan()
        {
            At(_pip, static () => WorldClient.Get().SendPacket(new CreateClan { name = "Melons" }));
            Wait(static () => MyPlayer.Get()!.@public.clanID != 0);
            var clan = At(_pip, static () => MyPlayer.Get()!.@public.clanID);
            foreach (var client in _clients.Skip(1))
                At(client, () => WorldClient.Get().SendPacket(new JoinClan { id = clan }));
            Wait(() => _clients.TrueForAll(client => At(client, static () => MyPlayer.Get()!.@public.clanID) == clan));
            At(_pip, static () => GameManager.Get().JoinRoom(RoomMode.CLAN_HOME + Constants.QUICK_JOIN_ROOM_ID));
        }

        void Wait(Func<bool> condition) => At(_pip, () => _pip.Host.StepUntil(condition, "the match went on", seconds: 40));
    }

    /// <summary>
    /// Every client presses the same key, and the keys take turns, so second 6 is W again. Time is
    /// advanced through the first client alone.
    /// </summary>
    private void Play(int second)
    {
        Key[] ways = [Key.W, Key.D, Key.F, Key.A, Key.Space, Key.S];
        var key = ways[second % ways.Length];
        foreach (var client in _clients)
            client.Host.Host.Input.Post(InputEvent.KeyDown(key));
        for (var passed = 0f; passed < 1; passed += Frame)
            _pip.Host.StepFrame(Frame);
        foreach (var client in _clients)
            client.Host.Host.Input.Post(InputEvent.KeyUp(key));
    }

    private void Compare()
    {
        foreach (var client in _clients)
            using (client.Host.Host.Enter())
                _faults.UnionWith(MatchLook.FindStale(_pip.Host.Step));
        if (_clients.Count > 2 && At(_clients[2], static () => Room.Get() is { isPlaying: true, observing: true, observeUnit: null }))
            _faults.Add("who only watches sees nobody");
        if (FindDifferences().Count == 0)
            return;
        // A difference counts only if some remain after one more frame.
        _pip.Host.StepFrame(Frame); // a message may have reached only some of them yet
        _faults.UnionWith(FindDifferences());

        // Sets the first client's view against the others. A unit that one of them does not have
        // is passed over, so only differing descriptions of the same ID count.
        List<string> FindDifferences()
        {
            var views = _clients.ConvertAll(static client => At(client, Describe));
            return
            [
                .. from unit in views[0]
                from view in views.Skip(1)
                where view.TryGetValue(unit.Key, out var other) && other != unit.Value
                select $"one sees {unit.Value}, another {view[unit.Key]}",
            ];
        }

        // Puts what must agree into one text per unit. Positions are left out, so a unit that
        // stands elsewhere on another screen is no difference.
        static Dictionary<long, string> Describe() =>
            Scene_Game
                .Get()!
                .units.ToDictionary(
                    static unit => unit.tunit.id,
                    static unit =>
                        $"{unit.tunit.name} ({unit.tunit.dataID}, side {unit.tunit.teamTag}) with {unit.tunit.hp} of {unit.tunit.maxHP}, "
                        + $"{unit.tunit.buffs?.buffs.Count} buffs, speed {unit.tunit.moveSpeed}"
                );
    }
}
