using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Nobody is bitten under a lamp with a ring. Zombies get used to one under which humans stay for long, and shy at it again when it has been
/// left alone for as long.
/// </summary>
internal sealed class Lamplight(Match match)
{
    /// <summary>Enough for who comes there badly hurt.</summary>
    private const int SecondsToRest = 20;

    private static readonly Text IsOver = new("Server_Escape_LightIsOver");

    private readonly Dictionary<Vector3, Lamp> _lamps = [];

    public void Begin()
    {
        _lamps.Clear();
        foreach (var place in match.Plan.Lamps)
            _lamps[place] = new Lamp { Ring = match.Put(UnitRows.LampRing, place) };
    }

    /// <summary>The lamp that protects who is there.</summary>
    public Vector3? At(Vector3 place) =>
        match.Plan.LampAt(place) is { } lamp && _lamps.TryGetValue(lamp, out var light) && light.Ring != null ? lamp : null;

    /// <summary>To be called each second.</summary>
    public void Step(IReadOnlyCollection<Fighter> humans)
    {
        foreach (var (place, lamp) in _lamps)
        {
            Fighter[] guests = [.. humans.Where(human => match.Plan.LampAt(human.Place) == place)];
            lamp.SecondsUsed = Math.Clamp(lamp.SecondsUsed + (guests.Length > 0 ? 1 : -1), 0, SecondsToRest);
            if (lamp.SecondsUsed == 0)
                lamp.Ring ??= match.Put(UnitRows.LampRing, place);
            else if (lamp.SecondsUsed == SecondsToRest && TakeRing(lamp))
                foreach (var guest in guests)
                    match.Talk.Impress(IsOver, guest);
        }
    }

    /// <summary>The lamp there protects nobody any more.</summary>
    public void End(Vector3 place)
    {
        if (match.Plan.LampAt(place) is { } near && _lamps.Remove(near, out var lamp))
            TakeRing(lamp);
    }

    private bool TakeRing(Lamp lamp)
    {
        if (lamp.Ring == null)
            return false;
        match.TakeAway(lamp.Ring);
        lamp.Ring = null;
        return true;
    }

    private sealed class Lamp
    {
        /// <summary>Shows that it protects those below it.</summary>
        public TUnit? Ring { get; set; }

        public int SecondsUsed { get; set; }
    }
}
