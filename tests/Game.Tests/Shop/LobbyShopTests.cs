using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Account;
using Hubbub.Game.Achievements;
using Hubbub.Game.Core;
using Hubbub.Game.Events;
using Hubbub.Game.Inventory;
using Hubbub.Game.Rankings;
using Hubbub.Game.Shop;
using Hubbub.Game.Tests.Account;
using network;

namespace Hubbub.Game.Tests.Shop;

/// <summary>The doors of the lobby behind which there is something to get, clicked through against the real server.</summary>
public sealed class LobbyShopTests : IDisposable
{
    private readonly SignInWorld _world = new(withLobby: true);

    public LobbyShopTests()
    {
        _world.SignUp("Otter");
        _world.Tap();
        _world.Host.StepUntil(() => _world.Host.Host.Scenes.IsLoaded("Square"), "the square was there");
        _world.Host.StepSeconds(1); // the curtain goes
    }

    public void Dispose() => _world.Dispose();

    private static MyPlayer Me => MyPlayer.Get()!;

    [Fact]
    public void ATurnOfACapsuleMachineIsUncoveredAndLiesInTheBag()
    {
        var (souls, things) = (Me.wallet.redSoul, Me.bag.Count(static item => item.count > 0));
        _world.Click("Shop");
        _world.Click("People");
        var shop = Find<Popup_Shop>();
        Assert.Single(shop.GameObject.GetComponentsInChildren<Shop_Panel>());
        _world.Click("Turn once");
        Find<Popup_BuyItem>().buttonOk.Press();
        var scene = Find<Cinematic_Reward>();
        _world.Host.StepUntil(() => scene.buttonSkip.IsActive(), "one could skip");
        scene.buttonSkip.Press();
        _world.Host.StepUntil(() => Find<Popup_ItemReward>().IsDone, "the capsule was open");
        Assert.Equal((souls - 30, things + 1), (Me.wallet.redSoul, Me.bag.Count(static item => item.count > 0)));

        _world.Click("Into the bag");
        _world.Host.StepUntil(() => !scene.IsActive(), "the stage was empty");
        _world.Click("View chances");
        Assert.Equal("Friend Capsule", Find<Popup_GachaInfo>().txtHeader.Text);
    }

    [Fact]
    public void AHatIsTriedOnAndThenBought()
    {
        var gold = Me.wallet.gold;
        _world.Click("Shop");
        _world.Click("Shelves");
        var boat = _world.Host.Host.Objects.FindAll<Cell_ShopProduct>().Find(static cell => cell.Product is { id: 51005 } && cell.IsActive())!;
        boat.OnClickToCard();
        Assert.Equal((true, false), (boat.objTried!.ActiveSelf, boat.objOwned!.ActiveSelf));
        boat.Price.Press();
        Find<Popup_BuyItem>().buttonOk.Press();
        _world.Host.StepUntil(() => Find<Popup_ItemReward>().IsDone, "the hat was there");
        Assert.Equal((gold - 300, true), (Me.wallet.gold, boat.objOwned.ActiveSelf));
    }

    [Fact]
    public void TheStampOfTheDayIsTakenOnce()
    {
        var gold = Me.wallet.gold;
        _world.Click("Melon Week");
        var events = Find<Popup_Events>();
        _world.Click("Stamp me");
        _world.Host.StepUntil(() => Find<Popup_ItemReward>().IsDone, "the present was there");
        var day = events.panelAttendanceRepeatable_7!.cells[0]!;
        Assert.Equal((gold + 300, true, false), (Me.wallet.gold, day.objCheck.ActiveSelf, day.objToday.ActiveSelf));
        Assert.False(events.panelAttendanceRepeatable_7.btnClaim.Interactable);
    }

    [Fact]
    public void EachVideoPaysMoreAndTheEventsOpenWhatWaits()
    {
        OutsideServices.RewardedAds = new ServiceTests.Videos();
        var gold = Me.wallet.gold;
        _world.Click("Melon Week");
        foreach (var (watched, sum) in new[] { (1, 100), (2, 250) })
        {
            _world.Click("Free gold");
            _world.Click("Watch a video");
            _world.Host.StepUntil(() => Find<Popup_ItemReward>().IsDone, "the gold was there");
            _world.Click("Into the bag");
            Assert.Equal((watched, gold + sum), (Panel_Ad_FreeGolds.CurrentIndex(), Me.wallet.gold));
        }

        _world.Click("Seven bells"); // the first rings by itself
        _world.Host.StepUntil(() => Find<Popup_ItemReward>().IsDone, "the bells were there");
        Assert.Equal(3, Me.wallet.GetAmount(CurrencyType.CHRISTMAS_COIN));
    }

    [Fact]
    public void ComingInIsTheFirstTaskOfTheDay()
    {
        var gold = Me.wallet.gold;
        _world.Click("Missions");
        var missions = Find<Popup_Mission>();
        _world.Host.StepSeconds(0.5f);
        Tasks().Single(static task => task.txtName.Text == "Good Morning").btComplete.Press();
        _world.Host.StepUntil(() => Find<Popup_ItemReward>().IsDone, "the reward was there");
        _world.Click("Into the bag");
        Assert.Equal(gold + 100, Me.wallet.gold);
        Assert.DoesNotContain(Tasks(), static task => task.btComplete.Interactable); // the others have to be done first

        _world.Click("Pictures");
        _world.Click("Holiday Frame");
        Assert.Equal("Holiday Frame (0/9)", Find<Popup_Frame>().txtHeader.Text);

        IEnumerable<Cell_Achievement> Tasks() => missions.table.cells.Select(static cell => cell.GetComponent<Cell_Achievement>()!);
    }

    [Fact]
    public void BoardsShowThePlayerAmongTheOthers()
    {
        _world.Click("Ranks");
        var board = Find<Popup_Ranking>().rankings;
        _world.Host.StepUntil(() => board.myCell.IsActive(), "the board was there");
        Assert.Equal("-", board.myCell.txtRank.Text); // nobody has escaped yet
        Assert.True(board.table.Count > 10);

        _world.Click("Levels");
        _world.Click("This week");
        _world.Host.StepUntil(() => board.myCell.IsActive(), "the other board was there");
        Assert.Equal((false, "LV.1 Otter"), (board.weekly, board.myCell.txtName.Text));
    }

    private T Find<T>() where T : Component
    {
        T? found = null;
        _world.Host.StepUntil(() => (found = _world.Host.Host.Objects.FindFirst<T>()) != null, $"{typeof(T).Name} was open");
        return found!;
    }
}
