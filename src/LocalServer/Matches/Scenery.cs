using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Units in the field that nobody can hurt: things, figures, and marks on the ground.</summary>
internal sealed class Scenery(Match match)
{
    private const double SecondsOfFlash = 2;

    private readonly List<TUnit> _props = [];

    /// <summary>The names of figures that are called something else in each language.</summary>
    private readonly Dictionary<TUnit, Text> _names = [];
    private readonly List<(TUnit Unit, double Until)> _flashes = [];

    public TUnit? Find(long unitID) => _props.Find(prop => prop.id == unitID);

    /// <summary>All of them as that player sees them, for the next message: it is encoded as soon as it is sent.</summary>
    public IReadOnlyList<TUnit> For(Player reader)
    {
        NameFor(reader);
        return _props;
    }

    /// <summary>Puts up something that everybody sees and nobody can hurt.</summary>
    public TUnit Put(int dataID, Vector3 position, Vector3 direction = default) => Put(PropAt(dataID, position, direction));

    public TUnit Put(TUnit prop)
    {
        _props.Add(Enter(prop));
        match.Tell(new UnitJoined { unit = prop });
        return prop;
    }

    /// <summary>Puts up a figure with a name, which each player reads in the own language.</summary>
    public void Put(TUnit prop, Text name)
    {
        _props.Add(Enter(prop));
        _names[prop] = name;
        foreach (var fighter in match.Fighters)
            if (fighter.Owner is { } reader)
            {
                NameFor(reader);
                fighter.Edge?.Send(new UnitJoined { unit = prop });
            }
    }

    /// <summary>Puts up something that only that player sees, until the field is shown anew.</summary>
    public TUnit Show(Fighter reader, int dataID, Vector3 position, Vector3 direction)
    {
        var prop = Enter(PropAt(dataID, position, direction));
        reader.Edge?.Send(new UnitJoined { unit = prop });
        return prop;
    }

    /// <summary>Puts up something that is gone by itself, like a cloud of dust.</summary>
    public TUnit Flash(int dataID, Vector3 position, double seconds = SecondsOfFlash)
    {
        var unit = Put(dataID, position);
        _flashes.Add((unit, match.Now + seconds));
        return unit;
    }

    public void TakeAway(TUnit prop)
    {
        _names.Remove(prop);
        if (_props.Remove(prop))
            match.Tell(new UnitLeft { unitID = prop.id });
    }

    public void Clear()
    {
        while (_props.Count > 0)
            TakeAway(_props[^1]);
    }

    public void Step()
    {
        for (var i = _flashes.Count - 1; i >= 0; i--)
            if (match.Now >= _flashes[i].Until)
            {
                TakeAway(_flashes[i].Unit);
                _flashes.RemoveAt(i);
            }
    }

    private void NameFor(Player reader)
    {
        foreach (var (prop, name) in _names)
            prop.name = name.In(reader.Language);
    }

    private TUnit Enter(TUnit prop)
    {
        (prop.id, prop.type) = (match.NextUnitID(), UnitType.EVENT);
        prop.rescueDelay = Fighter.Untouchable;
        return prop;
    }

    private static TUnit PropAt(int dataID, Vector3 position, Vector3 direction) =>
        new()
        {
            dataID = dataID,
            posX = position.X,
            posY = position.Y,
            posZ = position.Z,
            dirX = direction.X,
            dirZ = direction.Z,
            hp = 1,
            maxHP = 1,
        };
}
