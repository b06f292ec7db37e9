using network;

namespace Hubbub.LocalServer.Matches;

// A map that players build from inside it.
internal sealed partial class Match
{
    private static readonly Text Trial = new("Server_Building_Test");

    /// <summary>The blocks below everybody's feet; none on maps of models.</summary>
    public Plot? Plot => _ground.Plot;

    /// <summary>Somebody opened the room to build.</summary>
    public bool IsWorkshop => Record is { mode: RoomMode.CUSTOM, playMode: false };

    /// <summary>The blocks while they may be changed: nobody tries the map out.</summary>
    public Plot? OpenPlot => IsWorkshop && IsIdle ? Plot : null;

    /// <summary>Everybody stands on what there is so far, or goes on building. It takes as long as they like.</summary>
    public void TryOut()
    {
        (Record.state, Record.stateTimer) = ((int)(IsPlaying ? Stage.Idle : Stage.Playing), -1);
        _room.TellChange();
        Tell(new TimerUpdated { timer = Record.stateTimer });
        if (IsPlaying)
            Announce(Trial);
    }
}
