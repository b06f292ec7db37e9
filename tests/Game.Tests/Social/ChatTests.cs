using Hubbub.Engine.UI;
using network;

namespace Hubbub.Game.Tests.Social;

/// <summary>Two players who get to know each other, on the real server.</summary>
public sealed class ChatTests : IDisposable
{
    private readonly SocialWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void EverybodyOnTheServerReadsTheTownChat()
    {
        var heron = _world.Join("Heron", out _);
        var town = heron.Ask<JoinChat.Result>(heron.World, new JoinChat { edgeServerID = 1 }).chat!;
        heron.Ask<WriteChat.Result>(heron.World, new WriteChat { chatID = town.id, text = "Is <b>anybody</b> here?" });

        var strip = _world.Find<Panel_LobbyChat>();
        _world.World.Host.StepUntil(
            () => strip.GameObject.GetComponentsInChildren<Text>().Exists(line => line.Text.Contains("Heron")),
            "the strip showed it"
        );
        _world.Click(strip);
        var window = _world.Find<Popup_GlobalChats>();
        _world.Read(window, "Is <b>anybody</b> here?");

        heron.Packets.Clear();
        window.OnEndEdit("  I am, you bastard! ");
        Assert.Equal("I am, you *******!", heron.Await<WriteChat>().message!.text);
        _world.Read(window, "I am, you *******!");

        window.OnEndEdit("Hello?");
        _world.ReadAlert(LocalizerUtility.L("-83"));
    }

    [Fact]
    public void AMegaphoneReachesEverybodyInItsColour()
    {
        var heron = _world.Join("Heron", out _);
        _world.Click(_world.Find<Panel_LobbyChat>());
        _world.Click(_world.Find<Popup_GlobalChats>().btMegaphone);
        var megaphone = _world.Find<Popup_BuyMegaphone>();
        megaphone.input.Text = "FISH!";
        _world.Click(megaphone.prefabColor.Transform.Parent!.Children[2].GameObject.GetComponent<Toggle>()!);
        _world.Click("Shout");
        var shout = heron.Await<SayMegaphone>();
        Assert.Equal(("Otter: FISH!", 0xFFFFC53A), (shout.text, shout.color));
        Assert.Equal(2500, MyPlayer.Get()!.wallet.gold);

        var strip = _world.Find<Panel_LobbyChat>();
        for (var line = 0; line < 15; line++)
            strip.AddChat("Heron", $"{line}", Panel_LobbyChat.UserChatColor);
        Assert.Equal(10, strip.scrollRect.GameObject.GetComponentsInChildren<Text>().Count);
    }

    [Fact]
    public void FriendsAreAskedAcceptedAndLost()
    {
        var heron = _world.Join("Heron", out var id);
        Assert.Equal(-3, heron.Ask<JoinChat.Result>(heron.World, new JoinChat { targetID = _world.Otter }).targetStatus);
        heron.Ask<AddFriend.Result>(heron.World, new AddFriend { playerID = _world.Otter });
        _world.World.Host.StepUntil(() => FriendManager.Get().badgeNewFriends, "the lobby showed that somebody asked");

        _world.Click(_world.Find<Lobby_Friends>().GetComponentInChildren<Button>()!);
        var window = _world.Find<Popup_GlobalChats>();
        _world.Click("Requests");
        _world.Read(window, "Heron");
        Assert.False(FriendManager.Get().badgeNewFriends);
        _world.ClickSign("Accept");
        _world.World.Host.StepUntil(() => FriendManager.Get().IsFriend(id), "they were friends");

        var chat = heron.Ask<JoinChat.Result>(heron.World, new JoinChat { targetID = _world.Otter }).chat!;
        heron.Ask<WriteChat.Result>(heron.World, new WriteChat { chatID = chat.id, text = "Swim?" });
        _world.World.Host.StepUntil(() => ChatManager.Get().badgeNewMessages, "something was new");
        _world.Click("Friends");
        _world.Click("Heron");
        _world.World.Host.StepUntil(() => window.txtChatName.Text == "Heron", "their chat was open");
        _world.Read(window.tableMessages, "Swim?");
        Assert.False(ChatManager.Get().badgeNewMessages);

        heron.Ask<RemoveFriend.Result>(heron.World, new RemoveFriend { playerID = _world.Otter });
        _world.World.Host.StepUntil(() => window.txtChatName.Text == "Town", "the lost friend's chat was closed");
        Assert.False(FriendManager.Get().IsFriend(id));
    }
}
