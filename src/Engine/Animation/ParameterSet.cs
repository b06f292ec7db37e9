namespace Hubbub.Engine.Animation;

/// <summary>The values of one animated object's parameters, by the hash of their names.</summary>
internal sealed class ParameterSet
{
    private readonly Dictionary<int, (ParameterKind Kind, float Value)> _values = [];

    public ParameterSet(IEnumerable<Parameter> parameters)
    {
        foreach (var parameter in parameters)
            _values[StateMachine.Hash(parameter.Name)] = (parameter.Kind, parameter.Value);
    }

    public bool Has(int hash) => _values.ContainsKey(hash);

    public float Get(int hash) => _values.TryGetValue(hash, out var known) ? known.Value : 0;

    /// <summary>A parameter that this object does not have is nobody's business.</summary>
    public void Set(int hash, float value)
    {
        if (_values.TryGetValue(hash, out var known))
            _values[hash] = (known.Kind, value);
    }

    public bool Meets(List<Condition> conditions)
    {
        for (var i = 0; i < conditions.Count; i++)
            if (!conditions[i].Holds(Get(conditions[i].Hash)))
                return false;
        return true;
    }

    /// <summary>Lets the triggers among the conditions fall back; false when there was none.</summary>
    public bool UseTriggers(List<Condition> conditions)
    {
        var used = false;
        for (var i = 0; i < conditions.Count; i++)
        {
            if (!_values.TryGetValue(conditions[i].Hash, out var known) || known.Kind != ParameterKind.Trigger)
                continue;
            _values[conditions[i].Hash] = (known.Kind, 0);
            used = true;
        }
        return used;
    }
}
