using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Something is about to come down: a circle warns of it, and who is still in it a moment later is hurt.</summary>
internal sealed class Splashes(Match match)
{
    private const int Small = 3018,
        Large = 3023;
    private const float SmallRadius = 1.8f,
        LargeRadius = 3.6f;

    /// <summary>Seconds to get away.</summary>
    public const double Warning = 1.6;

    private readonly List<(TUnit Circle, double At)> _coming = [];

    public void AimAt(Vector3 place, bool isLarge = false) => _coming.Add((match.Put(isLarge ? Large : Small, place), match.Now + Warning));

    /// <summary>Lets those come down that are due.</summary>
    /// <returns>Who was under them, and whether it was under a large one.</returns>
    public Dictionary<Fighter, bool> Land()
    {
        Dictionary<Fighter, bool> victims = [];
        while (_coming.Count > 0 && match.Now >= _coming[0].At)
        {
            var circle = _coming[0].Circle;
            var middle = new Vector3(circle.posX, circle.posY, circle.posZ);
            var isLarge = circle.dataID == Large;
            _coming.RemoveAt(0);
            match.TakeAway(circle);
            match.Tell(new PlaySound { soundID = isLarge ? "clank" : "squirt" });
            foreach (var person in match.People)
                if (!person.Unit.dead && Vector3.Distance(person.Place, middle) < (isLarge ? LargeRadius : SmallRadius))
                    victims[person] = isLarge || victims.GetValueOrDefault(person);
        }
        return victims;
    }

    public void Clear()
    {
        foreach (var (circle, _) in _coming)
            match.TakeAway(circle);
        _coming.Clear();
    }
}
