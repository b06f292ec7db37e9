/*
 * Watches the content folders and rebuilds whatever a saved file had a part in. Watcher events
 * pass through Note to the dispatcher, which gathers their paths and runs Apply after a pause;
 * Apply then picks scenes to load and roots to replace. It knows the roots from Remember, which
 * hears of created templates from construction until Dispose.
 */
using Hubbub.Engine.Assets;

namespace Hubbub.Engine.Templates;

/// <summary>
/// For developers of screens: a saved file shows in the running game. Scenes made from it are loaded again, popups are made anew in their
/// place, for the caller to fill. A file that is not well-formed changes nothing.
/// </summary>
public sealed class LiveContent : IDisposable
{
    /// <summary>Editors write a file in several steps; so many seconds without another one mean that it is complete.</summary>
    private const double SecondsOfCalm = 0.1;

    private readonly Host _host;
    private readonly Action<GameObject>? _remade;
    private readonly List<FileSystemWatcher> _watchers = [];
    private readonly List<(GameObject Root, Template Template)> _made = [];
    /// <summary>
    /// Template.Uses looks its files up in this set, so the comparer makes that match ignore case
    /// too.
    /// </summary>
    private readonly HashSet<string> _changed = new(StringComparer.OrdinalIgnoreCase);
    private double _lastChange;

    public LiveContent(Host host, Action<GameObject>? remade = null)
    {
        _host = host;
        _remade = remade;
        host.Templates.Created += Remember;
        try
        {
            foreach (var folder in host.Content.Folders)
                Watch(folder);
        }
        catch (IOException exception)
        {
            Log.Warning($"Saved files will not show in the running game: {exception.Message}");
        }
    }

    public void Dispose()
    {
        _host.Templates.Created -= Remember;
        foreach (var watcher in _watchers)
            watcher.Dispose();
    }

    private void Watch(string folder)
    {
        var watcher = new FileSystemWatcher(folder) { IncludeSubdirectories = true };
        _watchers.Add(watcher);
        watcher.Changed += (_, change) => Note(folder, change.FullPath);
        watcher.Created += (_, change) => Note(folder, change.FullPath);
        watcher.Renamed += (_, change) => Note(folder, change.FullPath);
        watcher.EnableRaisingEvents = true;
    }

    private void Remember(GameObject root, Template template)
    {
        // Dead roots leave the list only here, at the next creation, so Apply has to test IsAlive
        // itself.
        _made.RemoveAll(static known => !known.Root.IsAlive);
        _made.Add((root, template));
    }

    /// <summary>
    /// FileSystemWatcher raises its events on pool threads; the shared set and time are therefore
    /// touched only in posted actions.
    /// </summary>
    private void Note(string folder, string file) =>
        _host.Dispatcher.Post(() =>
        {
            _changed.Add(Path.GetRelativePath(folder, file).Replace('\\', '/'));
            _lastChange = _host.Clock.UnscaledNow;
            _host.Dispatcher.Post(Apply, SecondsOfCalm);
        });

    private void Apply()
    {
        // Each event posts its own Apply, and only one after the last event gets through. With
        // events at 0 and 0.06 s, the run at 0.10 sees 0.04 s of calm and returns; the one at 0.16
        // does the work and empties the set for later runs.
        if (_changed.Count == 0 || _host.Clock.UnscaledNow - _lastChange < SecondsOfCalm)
            return;
        _host.Content.Rescan();
        _changed.RemoveWhere(file => !IsWellFormed(file));
        // Both queries must end in arrays: they read _changed, which is cleared before the
        // rebuilding, and Replace adds to _made through Remember.
        var scenes = _host.Scenes.All.Where(scene => _host.Templates.FindScene(scene.Name)?.Uses(_changed) == true).ToArray();
        var popups = _made
            .Where(made => made.Template.Uses(_changed))
            .Select(Outermost)
            .Distinct()
            .Where(made => made.Root.IsAlive && !scenes.Contains(made.Root.Scene))
            .ToArray();
        _changed.Clear();

        foreach (var (root, template) in popups)
            Replace(root, template);
        foreach (var scene in scenes)
            _host.Scenes.Load(scene.Name);
    }

    private bool IsWellFormed(string file)
    {
        if (!file.EndsWith(".xml", StringComparison.OrdinalIgnoreCase) || _host.Content.ReadText(file) is not { } text)
            return false;
        if (SourceFile.Parse(file, text).Fault is not { } fault)
            return true;
        Log.Error(fault.ToString());
        return false;
    }

    /// <summary>A cell goes with the popup that filled it.</summary>
    private (GameObject Root, Template Template) Outermost((GameObject Root, Template Template) made)
    {
        // Goes on to the top, so the highest remembered ancestor wins. Without a match Find gives
        // a default tuple, whose null Root fails the pattern.
        for (var at = made.Root.Transform.Parent; at != null; at = at.Parent)
            if (_made.Find(other => other.Root == at.GameObject) is { Root: not null } above)
                made = above;
        return made;
    }

    private void Replace(GameObject old, Template template)
    {
        var place = old.Transform.SiblingIndex;
        // The old object is destroyed only after its parent, active state and sibling index have
        // been handed on.
        var made = template.Create(old.Transform.Parent, old.ActiveSelf);
        made.Transform.SiblingIndex = place;
        old.Destroy();
        _remade?.Invoke(made);
    }
}
