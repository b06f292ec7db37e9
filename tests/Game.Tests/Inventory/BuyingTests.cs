using Hubbub.Engine.Services;
using Hubbub.Game.Tests.Session;
using network;

namespace Hubbub.Game.Tests.Inventory;

/// <summary>From the question whether to buy to the thing in the bag, against the real server.</summary>
public sealed class BuyingTests : IDisposable
{
    private const int Cone = 51004,
        Beret = 51001;

    private readonly SignInWorld _world = new(withLobby: true);

    public BuyingTests()
    {
        _world.SignUp("Otter");
        _world.Tap();
        _world.Host.StepUntil(() => _world.Host.Host.Scenes.IsLoaded("Square"), "the square was there");
        _world.Host.StepSeconds(1); // the curtain goes
    }

    public void Dispose() => _world.Dispose();

    private static int Cones => MyPlayer.Get()!.bag.Count(item => item.dataID == Cone);
    private static long Gold => MyPlayer.Get()!.wallet.gold;

    [Fact]
    public void APurchaseIsUncoveredAndLiesInTheBag()
    {
        var (cones, gold, told) = (Cones, Gold, 0);
        Offer(Cone, count: 2, () => told++);
        _world.Click("600");
        _world.Click("Quick, quick");
        var reward = GameManager.Get().GetPopup<Popup_ItemReward>()!;
        _world.Host.StepUntil(() => reward.IsDone, "all was uncovered");
        Assert.Equal(
            ["Traffic Cone", "Traffic Cone"],
            reward.GameObject.GetComponentsInChildren<Card_Item>().Select(card => card.textName.Text)
        );
        Assert.Equal((cones + 2, gold - 600, 1), (Cones, Gold, told));
        Assert.Equal(1, Preferences.GetInt(Constants.Key.NEW_INVENTORY_ITEM));

        _world.Click("Into the bag");
        Assert.Null(GameManager.Get().GetPopup<Popup_ItemReward>());
    }

    [Fact]
    public void WhatIsTooDearStaysInTheShop()
    {
        var gold = Gold;
        Offer(Beret, count: 1, () => Assert.Fail("nothing was bought"));
        _world.Click("9,800");
        _world.Host.StepUntil(() => SignInWorld.Alert != null, "the player read why");
        Assert.Equal("Not enough gold. The piggy bank says sorry.", SignInWorld.Alert);
        Assert.Equal((gold, false), (Gold, MyPlayer.Get()!.HasItem(Beret, checkUntilAt: false)));
    }

    private static void Offer(int id, int count, Action bought) =>
        (GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>()).Initialize(ResourceItem.Get(id)!, count, callback: bought);
}
