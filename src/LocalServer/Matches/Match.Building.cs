using Hubbub.LocalServer.Maps;
using Hubbub.LocalServer.Rooms;

namespace Hubbub.LocalServer.Matches;

// A map that players build from inside it.
internal sealed partial class Match
{
    /// <summary>The blocks below everybody's feet; none on maps of models.</summary>
    public Plot? Plot => _ground.Plot;

    /// <summary>The same while they may be changed: somebody opened the room to build, and nobody tries the map out.</summary>
    public Plot? OpenPlot => Record is { mode: Mode.Custom, playMode: false, state: (int)Stage.Idle } ? Plot : null;
}
