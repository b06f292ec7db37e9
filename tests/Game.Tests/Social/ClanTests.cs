using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Social;

/// <summary>The whole life of a clan, from its founding to its end.</summary>
public sealed class ClanTests : IDisposable
{
    private readonly SocialWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void AClanIsFoundedJoinedGivenToAndSells()
    {
        _world.Click("Clan");
        var window = _world.Find<Popup_Clan>();
        _world.Click("Found a clan");
        var form = _world.Find<Popup_CreateClan>();
        form.inputName.Text = " Ponders ";
        form.toggleJoinTypes[1].IsOn = true;
        _world.Click("OK");
        _world.Read(window, "Ponders");
        Assert.Equal(ClanRole.MASTER, MyPlayer.Get()!.clanRole);

        // Somebody knocks, and is let in
        var heron = _world.Join("Heron", out _);
        heron.Ask<JoinClan.Result>(heron.World, new JoinClan { id = window.tclan!.id });
        Assert.Null(Clan(heron));
        window.RequestUpdate();
        _world.Click("Members");
        _world.ClickSign("Allow");
        _world.World.Host.StepUntil(() => window.tclan!.players.Count == 2, "there were two");
        Assert.Equal("Ponders", Clan(heron)!.name);

        // A gift fills the cash box and earns points
        _world.Click("Gifts");
        var donate = _world.Find<Scene_Clan_Donate>();
        Assert.Equal("Gold gifts left today: 10", donate.txtDonateGameMoney.Text);
        for (var gift = 0; gift < 4; gift++)
        {
            _world.Click("500");
            _world.Click("Yes");
        }
        _world.World.Host.StepUntil(() => donate.txtClanMoney.Text == "400", "the cash box was fuller");
        Assert.Equal("Gold gifts left today: 6", donate.txtDonateGameMoney.Text);
        Assert.Equal(
            4,
            heron.Packets.FindLast(packet => packet.type == Packet.Type.ClanDonateHistory)!.Get<ClanDonateHistory>()!.playerNames.Count
        );

        _world.Click("20");
        _world.Click("Yes");
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.wallet.redSoul == 30, "the souls were given");

        // The clan rents soup, and its members buy it with their points
        _world.Click(_world.Find<Scene_Clan_Joined>().GetComponent<UITabBar>()!.buttons[2]!);
        _world.Click("400");
        _world.Click("Yes");
        _world.Click("40");
        _world.Click("Yes");
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.CountItems(ItemIDs.VACCINE) == 3, "the soup was there");
        Assert.Equal(60, MyPlayer.Get()!.CountItems(ItemIDs.CLAN_POINT));
        _world.Find<Popup_ItemReward>().Hide();

        // Nobody closes a clan over the heads of others; whoever has the keys must hand them over
        Assert.True(heron.Ask<DestroyClan.Result>(heron.World, new DestroyClan()).status < 0);
        Assert.True(heron.Ask<KickClanPlayer.Result>(heron.World, new KickClanPlayer { playerID = _world.Otter }).status < 0);
        _world.Click("Members");
        _world.Click("Lv1 Heron");
        _world.Click("Hand over the keys");
        _world.Click("Yes");
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.tplayer.clan!.role == ClanRole.SUB_MASTER, "the keys were Heron's");
        heron.Ask<KickClanPlayer.Result>(heron.World, new KickClanPlayer { playerID = _world.Otter });
        _world.World.Host.StepUntil(() => window.tclan == null, "the window had followed");
        _world.Read(window, "Ponders"); // in the list, to begin again
    }

    [Fact]
    public void WhenItsHeadDeletesHisAccountTheNextOneGetsTheKeys()
    {
        var heron = _world.Join("Heron", out var id);
        heron.Ask<CreateClan.Result>(heron.World, new CreateClan { name = "Ponders" });
        WorldClient.Get().SendPacket(new JoinClan { id = Clan(heron)!.id });
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.@public.clanName == "Ponders", "Otter was in");

        heron.Ask<RemoveRegistration.Result>(heron.World, new RemoveRegistration { playerID = id, nickname = "Heron" });

        _world.World.Host.StepUntil(() => MyPlayer.Get()!.tplayer.clan!.role == ClanRole.MASTER, "Otter had the keys");
    }

    private static TClan? Clan(TestPlayer player) => player.Ask<GetClan.Result>(player.World, new GetClan()).clan;
}
