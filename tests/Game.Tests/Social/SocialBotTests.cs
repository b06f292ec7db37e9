using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Social;

/// <summary>Whoever plays alone is not alone.</summary>
public sealed class SocialBotTests
{
    [Fact]
    public void ANewcomerFindsFriendsWhoAnswer()
    {
        using var world = new SocialWorld(hasSocialBots: true);
        var host = world.World.Host;
        FriendManager.Get().GetFriends();
        host.StepUntil(() => FriendManager.Get().friends.Count == 2, "two friends were there");
        Assert.NotEmpty(ChatManager.Get().edgeServerChat!.messages);
        Assert.True(Popup_PlayerInfo.HasNew());

        var bao = FriendManager.Get().friends.Single(friend => friend.@public!.name == "Bao");
        Popup_GlobalChats.OpenChatWith(bao.id);
        var window = world.Find<Popup_GlobalChats>();
        host.StepUntil(() => window.txtChatName.Text == "Bao", "their chat was open");
        window.OnEndEdit("Is there bread?");
        host.StepUntil(
            () => ChatManager.Get().GetChat(ChatManager.Get().selectedChatID)!.messages.Values.Any(line => line.senderID == bao.id),
            "Bao answered"
        );

        host.StepUntil(() => FriendManager.Get().followers.Count == 1, "Grub had thought about it", 30);
        Assert.True(FriendManager.Get().badgeNewFriends);

        // Clearing one friend's mark leaves Grub's on the server
        var isReloaded = false;
        FriendManager.Get().ClearUnreadFriends(bao.id, () => FriendManager.Get().GetFriends(() => isReloaded = true), null);
        host.StepUntil(() => isReloaded, "the lists had come again");
        Assert.Equal([FriendManager.Get().followers[0].id], FriendManager.Get().unreadIDs);
    }

    [Fact]
    public void WhatBotsHaveWrittenIsReadInThePlayersLanguage()
    {
        using var folder = new Testing.TestContent();
        using var world = new TestWorld(folder.Folder, hasSocialBots: true);
        var player = world.Join();
        var signedIn = player.SignIn(language: "Korean");
        player.Ask<Signup.Result>(player.World, new Signup { name = "Otter" });
        player.EnterEdge(signedIn);
        var friend = player.Ask<GetFriends.Result>(player.World, new GetFriends()).friends[0];

        var chat = player.Ask<JoinChat.Result>(player.World, new JoinChat { edgeServerID = 1 });
        var profile = player.Ask<GetPlayerInfo.Result>(player.World, new GetPlayerInfo { playerID = friend.id, visit = true });
        var clans = player.Ask<SearchClans.Result>(player.World, new SearchClans());
        var maps = player.Ask<GetCustomMaps.Result>(player.World, new GetCustomMaps { keyword = "고양이" });

        Assert.NotEmpty(chat.messages);
        string[] read = [profile.player!.details!.introduction, clans.clans[0].desc, Assert.Single(maps.searchResults).desc];
        Assert.All(chat.messages.Select(line => line.text).Concat(read), text => Assert.Matches("[가-힣]", text));
    }

    [Fact]
    public void WhatPlayersHaveWithEachOtherIsKept()
    {
        using var folder = new Testing.TestContent();
        using var world = new TestWorld(folder.Folder, hasSocialBots: true);
        var player = world.Join();
        var signedIn = player.SignIn();
        player.Ask<Signup.Result>(player.World, new Signup { name = "Otter" });
        player.EnterEdge(signedIn);
        var friend = player.Ask<GetFriends.Result>(player.World, new GetFriends()).friends[0];
        var chat = player.Ask<JoinChat.Result>(player.World, new JoinChat { targetID = friend.id }).chat!;
        player.Ask<WriteChat.Result>(player.World, new WriteChat { chatID = chat.id, text = "See you tomorrow" });
        player.Ask<CreateClan.Result>(player.World, new CreateClan { name = "Ponders" });

        world.RestartServer();
        player.SignIn(signedIn.snsID);
        Assert.Equal(2, player.Ask<GetFriends.Result>(player.World, new GetFriends()).friends.Count);
        Assert.Equal("See you tomorrow", player.Ask<ListChat.Result>(player.World, new ListChat()).chats.Single().lastMessage);
        Assert.Equal("Ponders", player.Ask<GetClan.Result>(player.World, new GetClan()).clan!.name);
    }
}
