using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Session;

/// <summary>
/// The whole client with its own content, driven by clicks, and the real server, all in virtual time.
/// </summary>
public sealed class SignInWorld : IDisposable
{
    private readonly TestContent _content = new();
    private readonly bool _withLobby;
    private readonly bool _ownsServers;

    /// <param name="withLobby">The real lobby, for tests that go on from there.</param>
    /// <param name="hasSocialBots">See <see cref="Hubbub.LocalServer.ServerOptions.HasSocialBots"/>.</param>
    public SignInWorld(bool withLobby = false, bool hasSocialBots = false)
        : this(new TestWorld(hasSocialBots: hasSocialBots), withLobby) => _ownsServers = true;

    private SignInWorld(TestWorld servers, bool withLobby)
    {
        Servers = servers;
        _withLobby = withLobby;
        if (!withLobby)
            _content.Write("Scenes/Scene_Lobby.xml", "<Canvas><with><BareScene/></with></Canvas>");
        _content.Write("Scenes/Scene_Match.xml", "<Canvas><with><MatchScene/></with></Canvas>");
        Start();
    }

    /// <summary>The servers, and others who play there.</summary>
    public TestWorld Servers { get; }

    public VirtualNetwork Network => Servers.Network;
    public TestHost Host { get; private set; } = null!;
    public Scene_Login Scene => (Scene_Login)GameManager.Get().scene!;

    /// <summary>What the player reads in an alert; null without one.</summary>
    public static string? Alert => GameManager.Get().GetPopup<Popup_Alert>()?.txtDesc.Text;

    /// <summary>Starts the client, again with what it has saved.</summary>
    public void Start()
    {
        Host?.Dispose();
        Host = new TestHost(
            new HostOptions
            {
                ContentRoots = [_content.Folder, TestContent.Shipped],
                ComponentAssemblies = [.. GameSetup.ComponentAssemblies, typeof(BareScene).Assembly],
                DataFolder = Path.Combine(_content.Folder, "data"),
            }
        );
        using var _ = Host.Host.Enter();
        Servers.StepWith(Host);
        GameSetup.Prepare(Host.Host);
        Client.Connector = Network;
        ServerAddresses.World = $"server:{TestWorld.WorldPort}";
        Host.Host.Scenes.Load(GameSetup.StartScene);
        Host.Step();
    }

    /// <summary>A second whole client on the same servers. A step of either one moves both.</summary>
    public SignInWorld AddClient()
    {
        var other = new SignInWorld(Servers, _withLobby);
        Host.Stepping += seconds => Follow(other.Host, seconds);
        other.Host.Stepping += seconds => Follow(Host, seconds);
        return other;

        static void Follow(TestHost host, float seconds)
        {
            host.Calendar.Advance(seconds);
            host.Host.Step(seconds);
        }
    }

    /// <summary>Clicks the button that says this, when it can be pressed.</summary>
    public void Click(string text) => Click(button => Says(button, text), $"'{text}'");

    private void Click(Predicate<Button> isMeant, string what)
    {
        Button? button = null;
        Host.StepUntil(
            () => (button = Host.Host.Objects.FindAll<Button>().Find(each => each.CanPress && isMeant(each))) != null,
            $"{what} was there"
        );
        Host.StepUntil(() => Scene_NewLobby.instance?.Map_Manager.imgTransition.GameObject.ActiveSelf != true, "the curtain was gone");
        Host.StepSeconds(0.5f); // panels come in and overlays go
        var box = button!.GameObject.Rectangle!;
        Host.Click(box.ToScreen(box.Rect.Center));
    }

    /// <summary>Opens a room and waits until the player stands in its field.</summary>
    public void EnterRoom(int mode, string secret = "")
    {
        GameManager.Get().CreateRoom("Melons at eight", mode, secret, 1, 0, playMode: true);
        Host.StepUntil(() => MyPlayerUnit.Get() != null, "the player stood in the field");
        Host.StepSeconds(1);
    }

    /// <summary>Opens a room and starts its match.</summary>
    public void BeginMatch(int mode)
    {
        EnterRoom(mode);
        if (Room.Get()!.isIdle)
            Click("Start!");
        Host.StepUntil(() => Room.Get()!.isPlaying, "the match began", seconds: 40); // one waits for who chooses a skill
        Host.StepSeconds(0.5f);
    }

    /// <summary>Begins matches until chance lets the player hide, who is then asked as what.</summary>
    public void BeginAsHider()
    {
        BeginMatch(RoomMode.HIDEANDSEEK);
        for (var tries = 0; Popup_Slot.Get() == null && tries < 12; tries++)
        {
            Room.Get()!.LeaveRoom(returnToLobby: true, forced: false);
            Host.StepUntil(() => GameManager.Get().scene is not Scene_Game, "the player was out");
            BeginMatch(RoomMode.HIDEANDSEEK);
        }
    }

    /// <summary>
    /// Until the match's result shows. The player keeps walking, for a match throws out players who do nothing for minutes.
    /// </summary>
    public void PlayToTheEnd()
    {
        Host.Host.Input.Post(InputEvent.KeyDown(Key.W));
        Host.StepUntil(() => Popup_GameResult.Open != null, "the result showed", seconds: 300);
        Host.Host.Input.Post(InputEvent.KeyUp(Key.W));
    }

    /// <summary>A new guest chooses a name.</summary>
    public void SignUp(string name)
    {
        PlayAsGuest();
        EnterName(name);
    }

    public void PlayAsGuest() => Click("Play now");

    public void EnterName(string name)
    {
        Host.StepUntil(() => Host.Host.Objects.FindFirst<Popup_CreateAccount>() != null, "the player was asked for a name");
        Host.Host.Objects.FindFirst<Popup_CreateAccount>()!.inputName.Text = name;
        Click("Use this name");
    }

    /// <summary>From the ready sign-in to the lobby, which greets only newcomers.</summary>
    public void Tap(bool isNewcomer = false)
    {
        Host.StepUntil(() => Scene.Complete, "the player was signed in");
        if (!isNewcomer)
            Preferences.Set($"Lobby_Tutorial_Clear_{MyPlayer.Get()!.id}", 1);
        Host.StepSeconds(0.5f);
        Host.Click(new Vector2(700, 500));
        Host.StepUntil(() => Host.Host.Scenes.IsLoaded(Scenes.Lobby), "the lobby was there");
        if (!_withLobby)
            return;
        Host.Step(2);
        if (GameManager.Get().GetPopup<Popup_Notice>() is not { } news)
            return; // read already
        Host.StepUntil(() => news.contents!.ActiveSelf, "the news were there");
        Host.Press(Key.Escape);
    }

    /// <summary>Clicks the button with that icon, the first one if there are several.</summary>
    public void ClickIcon(string icon) => Click(button => button.Icon == icon, $"the button with '{icon}'");

    private static bool Says(Button button, string text) =>
        button.GameObject.GetComponentsInChildren<Text>().Exists(part => part.Text == text);

    public void Dispose()
    {
        Host.Dispose();
        if (_ownsServers)
            Servers.Dispose();
        _content.Dispose();
    }
}

/// <summary>A scene that a lost connection does not end.</summary>
internal sealed class MatchScene : Scene_Base
{
    public override bool isMatch => true;

    /// <summary>The server has no room to come back to; a match would end on hearing so.</summary>
    public override void HandleEvent(GameEvent e)
    {
        if (e.args[0] is not Packet { type: Packet.Type.JoinLastRoomResult })
            base.HandleEvent(e);
    }
}
