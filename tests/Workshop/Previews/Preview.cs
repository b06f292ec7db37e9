using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using Hubbub.Testing;

namespace Hubbub.Workshop;

/// <summary>The whole client beside a <see cref="PreparedServer"/>, led to a screen the way a player gets there.</summary>
public sealed partial class Preview : IDisposable
{
    /// <summary>Seconds that a popup takes to go.</summary>
    private const float Closing = 0.3f;

    private const int MaxPopups = 20;

    private readonly string _folder = Directory.CreateTempSubdirectory("hubbub-preview-").FullName;
    private readonly string _account;
    private readonly int _seed;
    private readonly HostOptions _options;
    private PreparedServer? _server;
    private AutoPlayer? _autoPlayer;
    private Preview? _friend;

    public Preview(HostOptions? options = null, int seed = 1, string? language = null)
        : this(options, seed, language, PreparedServer.Account) { }

    private Preview(HostOptions? options, int seed, string? language, string account)
    {
        _seed = seed;
        _account = account;
        _options = (options ?? new HostOptions()) with
        {
            ContentRoots = Screens.Folders,
            ComponentAssemblies = ComponentAssemblies,
            DataFolder = _folder,
            Seed = seed,
        };
        Start(language);
    }

    public static IReadOnlyList<Assembly> ComponentAssemblies { get; } = [.. GameSetup.ComponentAssemblies, typeof(Preview).Assembly];

    public TestHost Test { get; private set; }
    public Host Host => Test.Host;

    /// <summary>Frames go on and the server answers, but no countdown moves and nothing comes due.</summary>
    public bool IsTimeStopped
    {
        get => Test.IsCalendarStopped;
        set => Test.IsCalendarStopped = Server.IsClockStopped = value;
    }

    public Size WindowSize
    {
        get => Host.Display.Size;
        set => ((HeadlessDisplay)Host.Display).Size = value;
    }

    /// <summary>The game was closed, like one whose process ends, and waits for <see cref="Restart"/>.</summary>
    public bool IsClosed => Host.Lifetime.IsCancellationRequested;

    /// <summary>Started when it is first needed.</summary>
    public PreparedServer Server => _server ??= StartServer();

    /// <summary>The client of a second player, on the same server. A step of either one moves both.</summary>
    public Preview AddFriend(HostOptions options)
    {
        Server.AddFriend();
        _friend = new Preview(options, _seed, language: null, PreparedServer.FriendAccount) { _friend = this, _server = Server };
        using var _ = _friend.Host.Enter();
        _friend.Join(Server);
        return _friend;
    }

    /// <param name="choice">For a match: its mode and map. For a player-made game: its name.</param>
    public void Enter(string scene, RoomChoice choice = default)
    {
        switch (scene)
        {
            case Scenes.Login:
                ShowSignIn();
                break;
            case Scenes.Lobby or Scenes.Rooms:
                EnterLobby(scene);
                break;
            case Scenes.Game:
                EnterMatch(choice);
                break;
            case nameof(Scene_Clan):
                EnterLobby();
                GameManager.Get().scene!.GoScene(scene);
                Test.StepSeconds(0.5f);
                break;
            case Scenes.World:
                EnterPlayerGame(choice.Map);
                break;
            default:
                Load(scene);
                if (Host.Objects.FindFirst<Scene_Creator>() is { } creator)
                    Garden.ShowIn(creator);
                break;
        }
    }

    /// <summary>Goes to where a player meets that popup, unless a scene is named.</summary>
    public void EnterFor(string popup, string? scene = null, RoomChoice choice = default)
    {
        var opener = Openers.For(popup);
        if (opener.NeedsWeb)
            StartWeb();
        Enter(scene ?? opener.Scene, choice with { Mode = choice.Mode ?? opener.Mode });
    }

    /// <summary>Opens a popup over the present scene and waits until it is there.</summary>
    /// <param name="open">Another way than the usual one.</param>
    public GameObject Open(string popup, Action<Preview>? open = null)
    {
        if ((Screens.ClassOf(popup) ?? Openers.ClassOfVariant(popup)) is not { } type)
            return Template.Create(Screens.Popups[popup], Host.Objects.FindFirst<Canvas>()!.Transform, active: true);
        (open ?? Openers.For(popup).Open)(this);
        Component? opened = null;
        Test.StepUntil(
            () => (opened = Host.Objects.FindAll<Component>().FindLast(each => each.GetType() == type)) != null,
            $"{popup} was open"
        );
        return opened!.GameObject;
    }

    /// <summary>Opens a popup by its class, in the layer that its layout's folder stands for.</summary>
    public Component Show(Type popup)
    {
        var game = GameManager.Get();
        if (popup.IsAssignableTo(typeof(UIPopup)))
            return Call(nameof(game.ShowPopup));
        return Screens.Popups[popup.Name].Contains("/System/", StringComparison.Ordinal)
            ? Call(nameof(game.SpawnPopup_System))
            : Call(nameof(game.SpawnPopup_Normal));

        Component Call(string name)
        {
            var method = typeof(GameManager).GetMethods().First(each => each.Name == name && each.IsGenericMethod).MakeGenericMethod(popup);
            var defaults = Array.ConvertAll(method.GetParameters(), static _ => Type.Missing);
            return (Component)method.Invoke(game, BindingFlags.DoNotWrapExceptions, null, defaults, null)!;
        }
    }

    public T Show<T>()
        where T : Component => (T)Show(typeof(T));

    /// <summary>Takes a popup away, also one that would rather ask first or stay.</summary>
    public void Close(GameObject popup)
    {
        if (popup.IsAlive && popup.GetComponent<UIPopup_Base>() is { } pooled)
        {
            pooled.Hide();
            Wait(Closing);
            if (!GameManager.Get().IsOpen(pooled))
                return;
        }
        if (popup.IsAlive)
            popup.Destroy();
    }

    /// <summary>Closes all that the back key closes.</summary>
    public void CloseAll()
    {
        for (var closed = 0; GameManager.Get().HidePopup(); closed++)
        {
            if (closed == MaxPopups)
                throw new InvalidOperationException("The back key does not get rid of the open popups.");
            Wait(Closing);
        }
    }

    /// <summary>Ends the game and starts it anew beside the same server, with what it has saved.</summary>
    /// <param name="withServer">The server starts anew, too, and nothing is left but what it has saved.</param>
    public void Restart(bool withServer = false)
    {
        var (ended, size) = (Test, WindowSize);
        if (!IsClosed)
            ended.Dispose();
        if (withServer)
            Server.Restart();
        Start(language: null);
        using var _ = Host.Enter();
        if (WindowSize != size)
            WindowSize = size;
        Test.Calendar.Advance((ended.Calendar.GetUtcNow() - Test.Calendar.GetUtcNow()).TotalSeconds);
        if (_server != null)
            Join(_server);
    }

    /// <summary>Ends the server and the second player, but keeps the host.</summary>
    public void EndServer()
    {
        if (_friend is { IsClosed: false })
            _friend.Host.Dispose();
        if (_friend != null)
            Directory.Delete(_friend._folder, recursive: true);
        _server?.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    public void Dispose()
    {
        try
        {
            Test.Dispose();
        }
        finally
        {
            EndServer();
        }
    }

    private PreparedServer StartServer()
    {
        var server = new PreparedServer(_seed, fault => Host.Log.Write(new LogEntry(LogLevel.Error, $"In the server: {fault}", null)));
        Join(server);
        return server;
    }

    [MemberNotNull(nameof(Test))]
    private void Start(string? language)
    {
        Test = new TestHost(_options);
        Test.Stepping += MoveFriend;
        using var _ = Host.Enter(); // another host may be current
        Config.defaultLanguage = language;
        GameSetup.Prepare(Host);
    }

    private void MoveFriend(float seconds)
    {
        if (_friend == null)
            return;
        _friend.Test.Calendar.Advance(seconds);
        if (!_friend.IsClosed)
            _friend.Host.Step(seconds);
    }

    private void Join(PreparedServer server)
    {
        Test.Stepping += server.Step;
        Client.Connector = server.Network;
        ServerAddresses.World = PreparedServer.Address;
    }

    private void StartWeb() => Config.fixWebHost = Server.StartWeb(Path.Combine(_folder, "web"));

    private void Load(string scene)
    {
        Host.Scenes.Load(scene);
        Test.Step(2);
    }
}
