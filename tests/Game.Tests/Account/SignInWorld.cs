using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Account;
using Hubbub.Game.Core;
using Hubbub.Game.Network;
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Network;
using Hubbub.LocalServer;
using network;

namespace Hubbub.Game.Tests.Account;

/// <summary>
/// The whole client with its own content, driven by clicks, and the real server, all in virtual time. The lobby is a bare one: it is
/// where the road ends.
/// </summary>
public sealed class SignInWorld : IDisposable
{
    public const int WorldPort = 20001, EdgePort = 20002;

    private readonly TestContent _content = new();
    private readonly VirtualCalendar _calendar = new();
    private readonly Server _server;

    public SignInWorld()
    {
        _content.Write("Scenes/Scene_Lobby.xml", "<Canvas><with><BareScene/></with></Canvas>");
        _content.Write("Scenes/Scene_Match.xml", "<Canvas><with><MatchScene/></with></Canvas>");
        _server = new Server(new ServerOptions { TimeProvider = _calendar });
        UseRealServers();
        Start();
    }

    public VirtualNetwork Network { get; } = new();
    public TestHost Host { get; private set; } = null!;
    public Scene_Login Scene => (Scene_Login)GameManager.Get().scene!;

    /// <summary>What the player reads in an alert; null without one.</summary>
    public static string? Alert => GameManager.Get().GetPopup<Popup_Alert>()?.txtDesc.Text;

    /// <summary>Starts the client, again with what it has saved.</summary>
    public void Start()
    {
        Host?.Dispose();
        Host = new TestHost(new HostOptions
        {
            ContentRoots = [_content.Folder, TestContent.Shipped],
            ComponentAssemblies = [.. GameSetup.ComponentAssemblies, typeof(BareScene).Assembly],
            DataFolder = Path.Combine(_content.Folder, "data"),
        });
        Host.Stepping += seconds =>
        {
            _calendar.Advance(seconds);
            Network.Step(seconds);
            _server.Step();
        };
        GameSetup.Prepare(Host.Host);
        Client.Connector = Network;
        ServerAddresses.World = $"server:{WorldPort}";
        Host.Host.Scenes.Load(GameSetup.StartScene);
        Host.Step();
    }

    public void UseRealServers()
    {
        Network.Listen(WorldPort, () => _server.Welcome(Place.World));
        Network.Listen(EdgePort, () => _server.Welcome(Place.Edge));
    }

    /// <summary>Clicks the button with that label when it can be pressed.</summary>
    public void Click(string label)
    {
        Button? button = null;
        Host.StepUntil(() => (button = Host.Host.Objects.FindAll<Button>().Find(each => each.Label == label && each.CanPress)) != null, $"'{label}' was there");
        Host.StepSeconds(0.5f); // panels come in and overlays go
        var box = button!.GameObject.Rectangle!;
        Host.Click(box.ToScreen(box.Rect.Center));
    }

    /// <summary>A new guest chooses a name.</summary>
    public void SignUp(string name)
    {
        Click("Play now");
        EnterName(name);
    }

    public void EnterName(string name)
    {
        Host.StepUntil(() => Host.Host.Objects.FindFirst<Popup_CreateAccount>() != null, "the player was asked for a name");
        Host.Host.Objects.FindFirst<Popup_CreateAccount>()!.inputName.Text = name;
        Click("That's me");
    }

    /// <summary>From the ready sign-in to the lobby.</summary>
    public void Tap()
    {
        Host.StepUntil(() => Scene.Complete, "the player was signed in");
        Host.StepSeconds(0.5f);
        Host.Click(new Vector2(700, 500));
        Host.StepUntil(() => GameManager.Get().scene is BareScene, "the lobby was there");
    }

    public void Dispose()
    {
        Host.Dispose();
        _server.Dispose();
        _content.Dispose();
    }
}

/// <summary>A scene that a lost connection does not end.</summary>
internal sealed class MatchScene : Scene_Base
{
    protected override bool isMatch => true;

    /// <summary>The server has no room to come back to; a match would end on hearing so.</summary>
    public override void HandleEvent(GameEvent e)
    {
        if (e.args[0] is not Packet { type: Packet.Type.JoinLastRoomResult }) base.HandleEvent(e);
    }
}
