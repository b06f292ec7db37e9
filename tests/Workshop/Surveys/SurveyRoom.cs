using Hubbub.LocalServer;
using Hubbub.LocalServer.Matches;
using Hubbub.LocalServer.Rooms;
using Hubbub.Testing;
using network;
using Match = Hubbub.LocalServer.Matches.Match;

namespace Hubbub.Workshop;

/// <summary>A room of a simulated player and the bots, on a server of its own and in virtual time.</summary>
internal sealed class SurveyRoom : IDisposable
{
    /// <summary>Seconds.</summary>
    public const float Step = 0.05f;

    /// <summary>The players' maps that come with the server and are made for a brawl.</summary>
    private static readonly long[] BuiltForBrawls = [3, 1];

    private readonly VirtualCalendar _calendar = new();
    private readonly List<string> _faults = [];
    private readonly Server _server;

    /// <summary>Opens a room whose match has just been started, on the mode's next map for the next seed.</summary>
    /// <param name="isRegular">The player has been coming for a while, and is well equipped.</param>
    /// <param name="isWaiting">Nobody has started it yet.</param>
    public SurveyRoom(int mode, int seed, bool isRegular = false, bool isWaiting = false)
    {
        _server = new Server(
            new ServerOptions
            {
                TimeProvider = _calendar,
                Seed = seed,
                BotRooms = 0,
                HasSocialBots = false,
                Fault = _faults.Add,
            }
        );
        for (var map = 1; map < seed; map++)
            _server.Hall.Close(_server.Hall.Open(Mode.Find(mode)!, ""));
        Player = new SurveyPlayer(_server, seed, isRegular);
        var lot = mode == RoomMode.CUSTOM ? BuiltForBrawls[seed % BuiltForBrawls.Length] : 0;
        Player.Send(new JoinRoom { id = mode + Constants.QUICK_JOIN_ROOM_ID, customMapID = lot });
        _server.Step();
        if (!isWaiting)
            Player.Send(new StartGame());
    }

    public SurveyPlayer Player { get; }
    public Match Match => Player.Match;

    /// <param name="act">What the player does with a step of the match in which it is on its feet.</param>
    public void Advance(Action<SurveyPlayer, float> act)
    {
        _calendar.Advance(Step);
        Player.Play(act, Step);
        _server.Step();
        if (_faults.Count > 0)
            throw new InvalidOperationException(string.Join('\n', _faults));
    }

    /// <summary>The player only looks on until the next match has begun.</summary>
    public void SkipMatch()
    {
        while (!Match.IsPlaying)
            Advance(static (_, _) => { });
        while (Match.IsPlaying)
            Advance(static (_, _) => { });
        while (!Match.IsPlaying)
            Advance(static (_, _) => { });
        Player.Knockouts.Clear();
    }

    /// <summary>Lets the time of the match run out.</summary>
    public void EndMatch()
    {
        if (Match.IsPlaying)
            PreparedServer.EndTime(_server, Match.Record.id);
    }

    public void Dispose() => _server.Dispose();
}
