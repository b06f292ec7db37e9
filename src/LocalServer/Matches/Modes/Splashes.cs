using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Hot grease aims at where a player stands. A circle warns him, and who is still in it a moment later is burnt.</summary>
internal sealed class Splashes(Match match)
{
    private const int Circle = 3018;
    private const float Radius = 1.8f;
    private const double Warning = 1.6;

    private readonly List<(TUnit Circle, double At)> _coming = [];

    public void AimAt(Fighter player) => _coming.Add((match.Put(Circle, player.Place), match.Now + Warning));

    /// <summary>Lets those come down that are due.</summary>
    /// <returns>Who was under them.</returns>
    public List<Fighter> Land()
    {
        List<Fighter> burnt = [];
        while (_coming.Count > 0 && match.Now >= _coming[0].At)
        {
            var circle = _coming[0].Circle;
            var middle = new Vector3(circle.posX, circle.posY, circle.posZ);
            _coming.RemoveAt(0);
            match.TakeAway(circle);
            match.Tell(new PlaySound { soundID = "squirt" });
            burnt.AddRange(
                match.People.Where(person => !person.Unit.dead && Vector3.Distance(person.Place, middle) < Radius).Except(burnt)
            );
        }
        return burnt;
    }

    public void Clear()
    {
        foreach (var (circle, _) in _coming)
            match.TakeAway(circle);
        _coming.Clear();
    }
}
