namespace Hubbub.Game.PlayerGames;

/// <summary>
/// A page of the game's layout, as a tree of controls. One that was not loaded only knows its record, and makes controls of it when asked.
/// </summary>
public sealed class ScriptPage
{
    private readonly ScriptClient _client;
    private readonly TGameLayoutPage _TPage;

    internal ScriptPage(TGameLayoutPage page, ScriptClient client, bool load)
    {
        _TPage = page;
        _client = client;
        if (load)
            controls = [.. page.controls.Select(new ScriptControlMaker(client).Make).OfType<ScriptControl>()];
    }

    public string name => _TPage.name;
    public bool autoRun => _TPage.autoRun;
    public List<ScriptControl>? controls { get; }

    /// <summary>The first control of that name, from the outside in.</summary>
    public ScriptControl? GetControl(string name)
    {
        if (controls is { Count: > 0 })
            return Walk().FirstOrDefault(control => control.name == name);
        return _TPage.controls.Find(record => record.id == name) is { } record ? new ScriptControlMaker(_client).Make(record) : null;
    }

    public List<ScriptControl>? GetControls(string name) =>
        controls is { Count: > 0 } ? [.. Walk().Where(control => control.name == name)] : null;

    public void Destroy()
    {
        foreach (var control in controls ?? [])
            control.Destroy();
        _client.RemovePage(this);
    }

    /// <summary>Row by row. Scripts may have linked the controls in a circle.</summary>
    private IEnumerable<ScriptControl> Walk()
    {
        var waiting = new Queue<ScriptControl?>(controls!);
        var seen = new HashSet<ScriptControl>();
        while (waiting.TryDequeue(out var control))
        {
            _client.script.Watch.Check();
            if (control == null || !seen.Add(control))
                continue;
            yield return control;
            foreach (var child in control.children)
                waiting.Enqueue(child);
        }
    }
}
