using System.Text;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// Runs the scripts of a player-made game. They know it as "Client": what is public here is theirs, unless it is hidden.
/// </summary>
public sealed partial class ScriptClient : EventListener
{
    private readonly MyPlayingGame _game;
    private readonly ScriptInterpreter _interpreter = new();
    private readonly Dictionary<string, ScriptEventPublisher> _topics = [];
    private readonly Dictionary<string, ScriptPage> _pages = [];
    private readonly Dictionary<string, DynValue> _compiledMap = [];
    private Scene_World? _scene;
    private bool _isLoading;

    [MoonSharpHidden]
    public ScriptClient(MyPlayingGame game)
    {
        _game = game;
        GameManager.Get().AddListener(this);
        WorldClient.Get().AddListener(this);
        onInit = new ScriptEventPublisher(_interpreter);
        onTick = new ScriptEventPublisher(_interpreter);
    }

    /// <summary>A map stands.</summary>
    public ScriptEventPublisher onInit { get; }

    /// <summary>A frame begins; tells how many seconds the last one took.</summary>
    public ScriptEventPublisher onTick { get; }

    /// <summary>In the order in which they run.</summary>
    [MoonSharpHidden]
    public List<TScript> runScripts { get; } = [];

    /// <summary>Begins the game in its scene: first the scripts, then the pages that show by themselves.</summary>
    [MoonSharpHidden]
    public void Run(Scene_World scene)
    {
        _scene = scene;
        ReloadScript();
        foreach (var page in _game.data.layoutPages)
            if (page.autoRun)
                LoadPage(page.name);
    }

    [MoonSharpHidden]
    public void Update(float dt) => onTick.Call(dt);

    [MoonSharpHidden]
    public void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MAP_LOADED)
            onInit.Call();
        else if (e is { type: GameEventType.SOCKET_GOT_PACKET, args: [Packet { type: Packet.Type.FireGameEvent } packet, ..] })
            Receive(packet.Get<FireGameEvent>()!);
    }

    [MoonSharpHidden]
    public void Destroy()
    {
        GameManager.Get().RemoveListener(this);
        WorldClient.Get().RemoveListener(this);
        onInit.Clear();
        onTick.Clear();
        _topics.Clear();
    }

    [MoonSharpHidden]
    public Table CreateTable() => _interpreter.CreateTable();

    /// <summary>Starts the scripts anew. Pages and the listeners of topics stay. A script that asks for this while it loads gets no second start.</summary>
    public void ReloadScript()
    {
        if (_isLoading)
            return;
        _isLoading = true;
        try
        {
            onInit.Clear();
            onTick.Clear();
            _interpreter.ClearGlobals();
            SetGlobals();
            foreach (var script in runScripts)
                _interpreter.Call(_interpreter.Compile(TextOf(script), script.name));
        }
        // One that fails ends the loading: the rest counts on it.
        catch (InterpreterException exception)
        {
            Log.Warning($"A script failed while it was loaded: {exception.DecoratedMessage ?? exception.Message}");
        }
        catch (InvalidDataException exception)
        {
            Log.Warning($"A script cannot be read: {exception.Message}");
        }
        finally
        {
            _isLoading = false;
        }
    }

    /// <summary>Runs a text with what stands in the table as globals, and returns what it returns.</summary>
    public DynValue DoString(string text, Table? context = null)
    {
        foreach (var entry in context?.Pairs ?? [])
            _interpreter.Globals.Set(entry.Key, entry.Value);
        if (!_compiledMap.TryGetValue(text, out var function))
        {
            if (_compiledMap.Count >= MostTexts)
                _compiledMap.Clear();
            function = _compiledMap[text] = _interpreter.Compile(text);
        }
        return _interpreter.Call(function);
    }

    /// <summary>The same for a button of a page: nobody is there to hear of an error.</summary>
    internal void RunAction(string text)
    {
        try
        {
            DoString(text);
        }
        catch (InterpreterException exception)
        {
            Log.Warning($"The action of a button failed: {exception.DecoratedMessage ?? exception.Message}");
        }
    }

    internal ScriptButton MakeButton(string text, ScriptRect? rect = null) => new(_interpreter, text, rect);

    private void SetGlobals()
    {
        Set("Client", this);
        Set("Camera", new ScriptCamera(_scene?.tpsCamera));
        Make("Point", ScriptPoint.New);
        Make("Color", ScriptColor.New);
        Make("Rect", ScriptRect.New);
        Make("Image", ScriptImage.New);
        Make("Text", ScriptText.New);
        Make("Slider", ScriptSlider.New);
        Make("Button", MakeButton);
        Make("Panel", ScriptPanel.New);
        Make("ScrollPanel", ScriptScrollPanel.New);
        Make("GridPanel", ScriptGridPanel.New);
        Make("InputField", ScriptInputField.New);
        Set("DpadController", new ScriptDpadController(_scene?.leftController));
        Set("Top", new ScriptTop());
        Set("Utility", new ScriptUtility(_interpreter));
        Set("Input", new ScriptInput());
        Make("Sprite", ScriptSprite.New);

        void Set(string name, object value) => _interpreter.Globals[name] = value;
        void Make(string name, Delegate maker) => Set(name, maker);
    }

    private static string TextOf(TScript script)
    {
        using var data = new MemoryStream(Utility.Decompress(script.data ?? []));
        return Encoding.UTF8.GetString(ProjectScrambler.Unscramble(data, Config.projectKey));
    }
}
