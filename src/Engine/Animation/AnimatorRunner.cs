using Hubbub.Engine.Assets;
using Hubbub.Engine.Templates;

namespace Hubbub.Engine.Animation;

/// <summary>
/// Moves every animated object of a host once a frame, in the order they were enabled, and finds clips and state machines by name.
/// </summary>
public sealed class AnimatorRunner
{
    private const string Folder = "Animations/";

    private readonly TemplateLibrary _templates;
    private readonly Dictionary<string, object?> _known = new(StringComparer.OrdinalIgnoreCase);
    private readonly List<IAnimated?> _running = [];
    private readonly Action<IAnimated> _animate;

    internal AnimatorRunner(ContentLibrary content, TemplateLibrary templates, Clock clock)
    {
        _templates = templates;
        _animate = animated => animated.Animate(clock);
        templates.Values.Add(name => Find<AnimationClip>(name) ?? throw new FormatException($"there is no animation '{Folder}{name}'"));
        templates.Values.Add(name => Find<StateMachine>(name) ?? throw new FormatException($"there is no state machine '{Folder}{name}'"));
        content.Changed += _known.Clear;
        content.Checks.Add(Folder, ".xml", (path, errors) =>
        {
            if (templates.Read(path, errors, typeof(AnimationClip), typeof(StateMachine)) is not StateMachine machine)
                return;
            foreach (var mistake in machine.FindMistakes())
                errors.Add(path, 1, mistake);
        });
    }

    /// <summary>The clip or state machine in that file below Animations; null when there is none.</summary>
    public T? Find<T>(string name)
        where T : class, new()
    {
        if (_known.TryGetValue(name, out var known))
            return known as T;
        var found = _templates.Read<T>(Folder + name);
        if (found is AnimationClip { Name: "" } clip)
            clip.Name = name;
        if (found is StateMachine machine)
            foreach (var mistake in machine.FindMistakes())
                Log.Error($"{Folder}{name}.xml: {mistake}");
        _known[name] = found;
        return found;
    }

    internal void Add(IAnimated animated) => _running.Add(animated);

    // What is switched off during a run leaves a gap, which is closed before the next one.
    internal void Remove(IAnimated animated) => _running[_running.IndexOf(animated)] = null;

    internal void Run()
    {
        _running.RemoveAll(static animated => animated == null);
        var count = _running.Count;
        for (var i = 0; i < count; i++)
            if (_running[i] is { } animated)
                Guarded.Run(_animate, animated);
    }
}

/// <summary>A component that poses its object once a frame.</summary>
internal interface IAnimated
{
    void Animate(Clock clock);
}
