namespace Hubbub.Game.Matches;

/// <summary>Numbers that the things on a map share between all players: open doors, lit fires.</summary>
public sealed class FieldNumbers
{
    private readonly List<long> _values = [];

    /// <summary>0 for one that the field does not have.</summary>
    public long this[int id] => id >= 0 && id < _values.Count ? _values[id] : 0;

    /// <param name="send">It was this player's doing: the others have to know.</param>
    public void Set(int id, long value, bool send)
    {
        if (id < 0 || id >= _values.Count || _values[id] == value)
            return;
        _values[id] = value;
        var change = new FieldVariableUpdated { id = id, value = value };
        if (send)
            EdgeClient.Get().SendPacket(change);
        GameManager.Get().DispatchEvent(GameEventType.MAP_VARIABLE_UPDATED, change);
    }

    /// <summary>Takes those of a new field.</summary>
    public void Load(byte[]? data)
    {
        _values.Clear();
        if (data == null)
            return;
        try
        {
            _values.AddRange(Utility.LoadProtobuf<TFieldVariables>(data, decompress: true).values);
        }
        catch (InvalidDataException exception)
        {
            Log.Warning($"The field's variables are unreadable, so it has none: {exception.Message}");
        }
    }
}
