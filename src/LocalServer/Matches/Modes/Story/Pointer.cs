using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>An arrow that hangs over the one place where the players are needed.</summary>
internal sealed class Pointer(Match match)
{
    private TUnit? _arrow;

    public void Show(Vector3 position)
    {
        Hide();
        _arrow = match.Scenery.Put(UnitRows.Pointer, position);
    }

    public void Hide()
    {
        if (_arrow != null)
            match.Scenery.TakeAway(_arrow);
        _arrow = null;
    }
}
