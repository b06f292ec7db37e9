using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Network;
using Hubbub.Game.Tests.Session;
using network;

namespace Hubbub.Game.Tests.Social;

/// <summary>
/// Otter stands in the lobby and is clicked through it; Heron is another player on the same server, driven packet by packet.
/// </summary>
public sealed class SocialWorld : IDisposable
{
    public SocialWorld(bool hasSocialBots = false)
    {
        World = new SignInWorld(withLobby: true, hasSocialBots);
        World.SignUp("Otter");
        World.Tap();
        World.Host.StepUntil(() => World.Host.Host.Scenes.IsLoaded("Square"), "the square was there");
        World.Host.StepSeconds(1); // the curtain goes
    }

    public SignInWorld World { get; }
    public long Otter => MyPlayer.Get()!.id;

    /// <summary>Signs another player up, who is on both servers then.</summary>
    public TestPlayer Join(string name, out long id)
    {
        var player = World.Servers.Join();
        var signedIn = player.SignIn();
        id = player.Ask<Signup.Result>(player.World, new Signup { name = name }).player!.id;
        player.EnterEdge(signedIn);
        return player;
    }

    /// <summary>Signs another player up, who is Otter's friend then.</summary>
    public TestPlayer Befriend(string name, out long id)
    {
        var player = Join(name, out id);
        player.Ask<AddFriend.Result>(player.World, new AddFriend { playerID = Otter });
        var friend = id;
        FriendManager.Get().AddFriend(friend);
        World.Host.StepUntil(() => FriendManager.Get().IsFriend(friend), "they were friends");
        return player;
    }

    /// <summary>All that Otter sends from now on, pings aside.</summary>
    public List<Packet> RecordSent()
    {
        List<Packet> sent = [];
        WorldClient.Get().sendCallback = EdgeClient.Get().sendCallback = packet =>
        {
            if (packet.type != Packet.Type.Ping)
                sent.Add(packet);
        };
        return sent;
    }

    public void Click(string text) => World.Click(text);

    /// <summary>Clicks a button that shows only a sign, by its name in the layout.</summary>
    public void ClickSign(string name)
    {
        Button? button = null;
        World.Host.StepUntil(
            () => (button = World.Host.Host.Objects.FindAll<Button>().Find(each => each.CanPress && each.GameObject.Name == name)) != null,
            $"{name} was there"
        );
        Click(button!);
    }

    public void Click(Component part)
    {
        World.Host.StepSeconds(0.5f);
        var box = part.GameObject.Rectangle!;
        World.Host.Click(box.ToScreen(box.Rect.Center));
        World.Host.StepSeconds(0.3f);
    }

    public T Find<T>()
        where T : Component
    {
        T? found = null;
        World.Host.StepUntil(
            () => (found = World.Host.Host.Objects.FindAll<T>().Find(part => part.IsActiveAndEnabled)) != null,
            $"{typeof(T).Name} was open"
        );
        return found!;
    }

    /// <summary>Waits until a part of the interface says this.</summary>
    public void Read(Component part, string text) =>
        World.Host.StepUntil(
            () => part.GameObject.GetComponentsInChildren<Text>().Exists(each => each.Text == text),
            $"'{text}' was to be read in {part.GetType().Name}"
        );

    public void ReadAlert(string text)
    {
        World.Host.StepUntil(() => SignInWorld.Alert != null, "the player read something", 20);
        Assert.Equal(text, SignInWorld.Alert);
        Click("OK");
    }

    public void Dispose() => World.Dispose();
}
