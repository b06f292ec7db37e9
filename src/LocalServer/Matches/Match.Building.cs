using network;

namespace Hubbub.LocalServer.Matches;

// A map that players build from inside it.
internal sealed partial class Match
{
    private static readonly Text IsTested = new("Server_Trial_IsTested");

    /// <summary>When a trial last began or was ended.</summary>
    private double _triedAt;

    /// <summary>The blocks below everybody's feet; none on maps of models.</summary>
    public Plot? Plot => _ground.Plot;

    /// <summary>Somebody opened the room to build.</summary>
    public bool IsWorkshop => Record is { mode: RoomMode.CUSTOM, playMode: false };

    /// <summary>Whose map it is; none where no player has made it.</summary>
    public TPlayer? Maker => _room.CustomMap?.creator;

    /// <summary>The blocks while they may be changed: nobody tries the map out.</summary>
    public Plot? OpenPlot => IsWorkshop && IsIdle ? Plot : null;

    /// <summary>
    /// The maker of a map may go on building while others play there. A round keeps the blocks that it began with, so that all see the
    /// same. Nor does a new one begin on blocks that lack what its mode wants.
    /// </summary>
    private void RenewGround()
    {
        if (_room.Plot is not { } plot || plot.Packed == _ground.MapData || !Ground.IsFinished(plot.Map, Record.customMapMode))
            return;
        _ground = Ground.Of(Record.mapID, plot.Copy());
        RenewRules(); // they know the ways, too
        foreach (var fighter in _fighters.Where(fighter => _bots.ContainsKey(fighter.Unit.id)))
            _bots[fighter.Unit.id] = new Bot(fighter, this); // the old one knows only the former ways
    }

    /// <summary>Begins or ends a trial of the map, for everybody. It takes as long as they like.</summary>
    public void TryOut(Fighter builder)
    {
        if (!HasSeen(builder, _triedAt + 0.5))
            return; // somebody has pressed the button twice, or two have, and mean the same
        _triedAt = Now;
        if (IsPlaying)
        {
            Rules.CleanUp();
            Wait(RoomState.IDLE);
        }
        else if (IsIdle)
        {
            _ground = Ground.Of(Record.mapID, Plot);
            _beganAt = Now;
            Talk.HideBriefing(); // it is about building
            Rules.Begin();
            Wait(RoomState.PLAYING); // turns the clients' cameras to where everybody looks now
            TellScore();
            foreach (var other in _fighters.Where(other => other != builder))
                Talk.ShowCaption(IsTested.With(builder.Name), to: other);
        }
    }

    /// <summary>Enters a state that lasts until a player ends it.</summary>
    private void Wait(int state)
    {
        (Record.state, Record.stateTimer, _until) = (state, -1, double.PositiveInfinity);
        _room.TellChange();
        Tell(new TimerUpdated { timer = Record.stateTimer });
    }
}
