using System.Text;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// Runs the scripts of a player-made game. They know it as "Client": what is public here is theirs, unless it is hidden.
/// </summary>
public sealed partial class ScriptClient : EventListener
{
    private const int MaxCompiledTexts = 10_000;

    private readonly MyPlayingGame _game;
    private readonly ScriptInterpreter _script = new();
    private readonly Dictionary<string, ScriptEventPublisher> _topics = [];
    private readonly Dictionary<string, ScriptPage> _pages = [];
    private readonly Dictionary<string, DynValue> _compiledMap = [];
    private readonly DynValue[] _systemGlobals;
    private readonly int _usualFrameRate = Host.Current.TargetFrameRate;
    private Scene_World? _scene;
    private ScriptCamera _scriptCamera = new(null);
    private bool _isLoading;

    [MoonSharpHidden]
    public ScriptClient(MyPlayingGame game)
    {
        _game = game;
        GameManager.Get().AddListener(this);
        WorldClient.Get().AddListener(this);
        onInit = new ScriptEventPublisher(_script);
        onTick = new ScriptEventPublisher(_script);
        Stage = new ScriptStage(_script.Watch);
        _systemGlobals = [.. _script.Globals.Keys];
        _script.Stopped += TellOfStop;
    }

    /// <summary>A map has been loaded.</summary>
    public ScriptEventPublisher onInit { get; }

    /// <summary>A frame begins; tells how many seconds the last one took.</summary>
    public ScriptEventPublisher onTick { get; }

    /// <summary>In the order in which they run.</summary>
    [MoonSharpHidden]
    public List<TScript> runScripts { get; } = [];

    /// <summary>That of the running game.</summary>
    internal static ScriptClient Current => MyPlayingGame.Get()!.scriptManager;

    internal ScriptInterpreter script => _script;
    internal ScriptStage Stage { get; }

    /// <summary>
    /// The game begins in a new scene, perhaps after a lost connection. What the scripts have set up went with the old one, and they will do
    /// it again: without this they would hear each event twice.
    /// </summary>
    [MoonSharpHidden]
    public void Reset()
    {
        onInit.Clear();
        onTick.Clear();
        _topics.Clear();
        _pages.Clear();
        _delayedCalls = _waitingRequests = 0;
    }

    /// <summary>Begins the game in its scene: first the scripts, then the pages that show by themselves.</summary>
    [MoonSharpHidden]
    public void Run(Scene_World scene)
    {
        _scene = scene;
        _scriptCamera = new ScriptCamera(scene.tpsCamera);
        Clear();
        LoadAutoRunPages();
    }

    [MoonSharpHidden]
    public void Update(float dt)
    {
        _sentInFrame = 0;
        if (Stage.Stalls(Host.Current.Clock.RealDelta))
            EndScripts("they put too much on the screen");
        if (onTick.HasListeners)
            onTick.Call(dt);
    }

    /// <summary>The scripts have had their turn in this frame, and what they made is about to be drawn.</summary>
    [MoonSharpHidden]
    public void WatchStage()
    {
        if (Stage.IsBuried())
            EndScripts("they paint the whole screen over and over");
    }

    [MoonSharpHidden]
    public void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MAP_LOADED)
            onInit.Call();
        else if (e is { type: GameEventType.SOCKET_GOT_PACKET, args: [Packet { type: Packet.Type.FireGameEvent } packet, ..] })
            Receive(packet.Get<FireGameEvent>());
    }

    [MoonSharpHidden]
    public void Destroy()
    {
        GameManager.Get().RemoveListener(this);
        WorldClient.Get().RemoveListener(this);
        _script.Close();
        Host.Current.TargetFrameRate = _usualFrameRate;
    }

    [MoonSharpHidden]
    public Table CreateTable() => _script.CreateTable();

    /// <summary>
    /// Starts the scripts anew. Pages and the listeners of topics stay. A script that asks for this while it loads gets no second start.
    /// </summary>
    public void ReloadScript()
    {
        if (!_isLoading)
            Clear();
    }

    /// <summary>Runs a text with what stands in the table as globals, and returns its first result.</summary>
    /// <exception cref="InterpreterException">It is no Lua, or it failed.</exception>
    /// <exception cref="ScriptStoppedException">It went over a limit.</exception>
    public DynValue DoString(string text, Table? context = null) => _script.Run(text, chunk =>
        {
            foreach (var entry in context?.Pairs.ToArray() ?? [])
                _script.Globals.Set(entry.Key, entry.Value);
            return _script.Call(Compiled(chunk));
        });

    /// <summary>The same for a button of a page: nobody is there to hear of an error.</summary>
    internal void RunAction(string text) => _script.TryRun(text, action => DoString(action));

    internal void LoadAutoRunPages()
    {
        foreach (var page in _game.data.layoutPages)
            if (page.autoRun)
                _script.TryRun(page.name, LoadPage);
    }

    private DynValue Compiled(string text)
    {
        if (_compiledMap.TryGetValue(text, out var function))
            return function;
        if (_compiledMap.Count >= MaxCompiledTexts)
            _compiledMap.Clear();
        return _compiledMap[text] = _script.Compile(text);
    }

    /// <summary>Forgets what the scripts have set up, and runs them.</summary>
    private void Clear()
    {
        onInit.Clear();
        onTick.Clear();
        foreach (var key in _script.Globals.Keys.Except(_systemGlobals).ToArray())
            _script.Globals.Remove(key);
        SetGlobals();
        _isLoading = true;
        try
        {
            _script.TryRun(runScripts, RunAll);
        }
        finally
        {
            _isLoading = false;
        }
    }

    /// <summary>The first that fails ends the loading: the rest counts on it.</summary>
    private DynValue RunAll(List<TScript> scripts)
    {
        foreach (var entry in scripts)
            _script.Call(_script.Compile(TextOf(entry), entry.name));
        return DynValue.Void;
    }

    private void SetGlobals()
    {
        var globals = _script.Globals;
        globals["Client"] = this;
        globals["Camera"] = _scriptCamera;
        _script.SetFunction("Point", ScriptPoint.New);
        _script.SetFunction("Color", ScriptColor.New);
        _script.SetFunction("Rect", ScriptRect.New);
        _script.SetFunction("Image", ScriptImage.New);
        _script.SetFunction("Text", ScriptText.New);
        _script.SetFunction("Slider", ScriptSlider.New);
        _script.SetFunction("Button", ScriptButton.New);
        _script.SetFunction("Panel", ScriptPanel.New);
        _script.SetFunction("ScrollPanel", ScriptScrollPanel.New);
        _script.SetFunction("GridPanel", ScriptGridPanel.New);
        _script.SetFunction("InputField", ScriptInputField.New);
        globals["DpadController"] = new ScriptDpadController(_scene?.leftController);
        globals["Top"] = new ScriptTop();
        globals["Utility"] = new ScriptUtility(this);
        globals["Input"] = new ScriptInput();
        _script.SetFunction("Sprite", ScriptSprite.New);
    }

    private void EndScripts(string reason)
    {
        Log.Warning($"The scripts were ended: {reason}");
        _script.Close();
        Stage.Clear();
        TellOfStop(reason);
    }

    private void TellOfStop(string reason) =>
        GameManager
            .Get()
            .ShowToast(_script.IsHalted ? LocalizerUtility.L("Games_ScriptsEnded") : LocalizerUtility.L("Games_ScriptStopped"));

    private static string TextOf(TScript entry)
    {
        try
        {
            using var data = new MemoryStream(Utility.Decompress(entry.data ?? []));
            return Encoding.UTF8.GetString(ProjectScrambler.Unscramble(data, Config.projectKey)).TrimStart('\uFEFF');
        }
        catch (InvalidDataException exception)
        {
            throw new ScriptRuntimeException("{0} cannot be read: {1}", entry.name, exception.Message);
        }
    }
}
