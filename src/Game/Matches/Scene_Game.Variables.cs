namespace Hubbub.Game.Matches;

// Numbers that the things on a map share between all players: open doors, lit fires.
public sealed partial class Scene_Game
{
    private readonly List<long> _fieldVariables = [];

    /// <summary>0 for a variable that the field does not have.</summary>
    public long GetFieldVar(int id) => id >= 0 && id < _fieldVariables.Count ? _fieldVariables[id] : 0;

    /// <param name="send">It was this player's doing: the others have to know.</param>
    public void SetFieldVar(int id, long value, bool send)
    {
        if (id < 0 || id >= _fieldVariables.Count || _fieldVariables[id] == value)
            return;
        _fieldVariables[id] = value;
        var change = new FieldVariableUpdated { id = id, value = value };
        if (send)
            EdgeClient.Get().SendPacket(change);
        GameManager.Get().DispatchEvent(GameEventType.MAP_VARIABLE_UPDATED, change);
    }

    private void TakeVariables(byte[]? data)
    {
        _fieldVariables.Clear();
        if (data == null)
            return;
        try
        {
            _fieldVariables.AddRange(Utility.LoadProtobuf<TFieldVariables>(data, decompress: true).values);
        }
        catch (InvalidDataException exception)
        {
            Log.Warning($"The field's variables are unreadable, so it has none: {exception.Message}");
        }
    }
}
