using System.Globalization;

namespace Hubbub.Engine.Animation;

/// <summary>
/// Which clip is played when. Each layer is in one of its states. A later layer covers the earlier ones on the bones that its clip moves,
/// so that arms can wave while legs run.
/// </summary>
[TemplateData(IsShared = true)]
public sealed class StateMachine
{
    public List<Parameter> Parameters { get; set; } = [];
    public List<AnimationLayer> Layers { get; set; } = [];

    /// <summary>States and parameters that are spoken of but not there.</summary>
    internal IEnumerable<string> FindMistakes()
    {
        var parameters = Parameters.Select(parameter => parameter.Name).ToHashSet();
        foreach (var layer in Layers)
        {
            var states = layer.States.Select(state => state.Name).ToHashSet();
            var tags = layer.States.Select(state => state.Tag).ToHashSet();
            foreach (var transition in layer.Transitions.Concat(layer.States.SelectMany(state => state.Transitions)))
            {
                foreach (var state in transition.From.Where(name => !tags.Contains(name)).Append(transition.To))
                    if (!states.Contains(state))
                        yield return $"the layer '{layer.Name}' has no state '{state}'";
                foreach (var condition in transition.When)
                    if (!parameters.Contains(condition.Name))
                        yield return $"there is no parameter '{condition.Name}'";
            }
            foreach (var state in layer.States)
                if (state.SpeedBy != "" && !parameters.Contains(state.SpeedBy))
                    yield return $"there is no parameter '{state.SpeedBy}'";
        }
    }

    /// <summary>
    /// A number for a name, the same in every run: for code that sets a parameter or asks for a state many times a second.
    /// </summary>
    public static int Hash(string name)
    {
        var hash = 2166136261;
        foreach (var letter in name)
            hash = (hash ^ letter) * 16777619;
        return (int)hash;
    }
}

public enum ParameterKind
{
    Int,
    Bool,
    Float,
    Trigger,
}

/// <summary>A value that the game sets and transitions look at. A trigger falls back as soon as a transition has used it.</summary>
[TemplateData]
public sealed class Parameter
{
    public string Name { get; set; } = "";
    public ParameterKind Kind { get; set; }
    public float Value { get; set; }
}

[TemplateData]
public sealed class AnimationLayer
{
    public string Name { get; set; } = "";

    /// <summary>The first one is where it begins.</summary>
    public List<AnimationState> States { get; set; } = [];

    /// <summary>Those that lead out of several states; looked at before a state's own.</summary>
    public List<Transition> Transitions { get; set; } = [];
}

[TemplateData]
public sealed class AnimationState
{
    private string _name = "";

    public string Name
    {
        get => _name;
        set => (_name, Hash) = (value, StateMachine.Hash(value));
    }

    /// <summary>See <see cref="StateMachine.Hash"/>.</summary>
    public int Hash { get; private set; }

    public string Tag { get; set; } = "";

    /// <summary>None leaves everything to the layers below.</summary>
    public AnimationClip? Clip { get; set; }

    public float Speed { get; set; } = 1;

    /// <summary>A parameter that the speed is multiplied by.</summary>
    public string SpeedBy { get; set; } = "";

    public List<Transition> Transitions { get; set; } = [];
}

/// <summary>A way to another state. Without conditions it is taken when the clip has ended.</summary>
[TemplateData]
public sealed class Transition
{
    /// <summary>For a transition of a layer: the states it leads out of, by their names or tags; none means any.</summary>
    public List<string> From { get; set; } = [];

    public string To { get; set; } = "";

    /// <summary>All must hold: "LowerState = 1, !Dead, Jump".</summary>
    public List<Condition> When { get; set; } = [];

    /// <summary>The share of the clip that has to be over first.</summary>
    public float After { get; set; }

    /// <summary>Seconds in which one pose turns into the other.</summary>
    public float Blend { get; set; } = 0.12f;

    internal bool LeadsFrom(AnimationState state) => From.Count == 0 || From.Contains(state.Name) || From.Contains(state.Tag);
}

/// <summary>"Name", "!Name", or "Name = 2" with =, !=, &lt; or >.</summary>
public sealed class Condition
{
    private static readonly string[] Signs = ["!=", "=", "<", ">"];

    private readonly string _sign;
    private readonly float _value;

    private Condition(string name, string sign, float value) => (Name, Hash, _sign, _value) = (name, StateMachine.Hash(name), sign, value);

    public string Name { get; }
    public int Hash { get; }

    public static Condition Parse(string text)
    {
        text = text.Trim();
        foreach (var sign in Signs)
            if (text.IndexOf(sign, StringComparison.Ordinal) is > 0 and var place)
                return float.TryParse(text.AsSpan(place + sign.Length), NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
                    ? new Condition(text[..place].Trim(), sign, value)
                    : throw new FormatException($"'{text}' compares with something that is no number");
        return text.StartsWith('!') ? new Condition(text[1..].Trim(), "=", 0) : new Condition(text, "!=", 0);
    }

    internal bool Holds(float value) =>
        _sign switch
        {
            "=" => value == _value,
            "!=" => value != _value,
            "<" => value < _value,
            _ => value > _value,
        };
}
