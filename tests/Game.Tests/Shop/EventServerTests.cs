/*
 * Plays one well-supplied player against the server and moves the calendar to see what a new day
 * or an expired loan changes. The tests send requests through the small helpers at the end, then
 * read the outcome from the player's record. Counter and Task call Return() on each read, while
 * Record is read directly where that call should not come in between. Play runs a whole stage,
 * which is how days of play and matches get counted.
 */
using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Shop;

/// <summary>Presents and tasks that follow the calendar. The first day is a Monday.</summary>
public sealed class EventServerTests : IDisposable
{
    /// <summary>
    /// Numbers of tasks. ComeIn shares its value with the state Rewarded below, so the two must not
    /// be mixed up in a comparison.
    /// </summary>
    private const int Chatterbox = 104,
        FirstWords = 302,
        ComeIn = 101;
    /// <summary>
    /// The states of a task in their order. A reward is granted only at Reached; asking at Open or
    /// Rewarded gives -1.
    /// </summary>
    private const int Open = 0,
        Reached = 100,
        Rewarded = 101;

    /// <summary>
    /// The coins pay for the avatars that the tests below borrow.
    /// </summary>
    private readonly RichPlayer _player = new((ItemIDs.CHRISTMAS_COIN, 20), (ItemIDs.STAMINA, 60));

    public void Dispose() => _player.Dispose();

    [Fact]
    public void AStampADayMakesAWeekOfPresents()
    {
        var stamped = new List<int>();
        for (var day = 0; day < 8; day++)
        {
            Assert.Equal(0, Stamp());
            Assert.Equal(-1, Stamp()); // once a day
            // Read after the refused second stamp, so it also shows that a refusal does not move
            // the count.
            stamped.Add(Counter(ItemIDs.ATTENDANCE_REPEATABLE_7).param1);
            _player.Sleep(days: 1);
        }
        Assert.Equal([1, 2, 3, 4, 5, 6, 7, 1], stamped); // Monday again
    }

    [Fact]
    public void AVideoBringsTheNextPresentOnceADay()
    {
        Assert.Equal(-1, Stamp(isAd: true)); // the free one comes first
        // The elements are evaluated from left to right: the free stamp, the one for a video, and
        // a second video that is refused. Two stamps succeeded, hence the 2 below.
        Assert.Equal([0, 0, -1], new[] { Stamp(), Stamp(isAd: true), Stamp(isAd: true) });
        Assert.Equal(2, Counter(ItemIDs.ATTENDANCE_REPEATABLE_7).param1);

        // ToArray sends all six requests now, before the day changes. The sixth brings no items,
        // so its sum is 0.
        var gold = Enumerable.Range(0, 6).Select(_ => Receive(Constants.EventType.AD_FREEGOLDS, isAd: true)).ToArray();
        Assert.Equal([100, 150, 200, 250, 400, 0], gold.Select(result => result.addItems.Sum(item => item.count)));
        _player.Sleep(days: 1);
        Assert.Equal(100, Receive(Constants.EventType.AD_FREEGOLDS, isAd: true).addItems[0].count);
    }

    /// <summary>
    /// No report is sent here, so the 40 steps must come from the state the player starts with.
    /// </summary>
    [Fact]
    public void ALastingMissionGoesOnWhereItStoodUnderItsFormerNumber() => Assert.Equal((Open, 40), (Task(305).state, Task(305).param1));

    [Fact]
    public void ATaskIsDoneStepByStepRewardedOnceAndThereAgainTheNextDay()
    {
        Assert.Equal(Reached, Task(ComeIn).state);
        Assert.Equal(-1, Reward(Chatterbox).status);
        Report(Chatterbox, 3);
        Report(Chatterbox, 1000); // the client may exaggerate, but not much
        // 3 and then 1000 steps leave the count at 5, where the task is reached, not at 1003.
        Assert.Equal((Reached, 5), (Task(Chatterbox).state, Task(Chatterbox).param1));

        Assert.Equal(100, Assert.Single(Reward(Chatterbox).addItems).count);
        Assert.Equal((Rewarded, -1), (Task(Chatterbox).state, Reward(Chatterbox).status));
        Report(102, 3); // matches are counted by the server alone
        Assert.Equal(Open, Task(102).state);

        Report(FirstWords, 1);
        _player.Sleep(days: 1);
        // A new day sets the rewarded Chatterbox back to Open with 0 steps, while FirstWords,
        // reached but not yet rewarded, keeps its state.
        Assert.Equal((Open, 0, Reached), (Task(Chatterbox).state, Task(Chatterbox).param1, Task(FirstWords).state));
    }

    [Fact]
    public void ASeasonsTasksWaitOnTheirPageWithoutAWord()
    {
        const int singAlong = 6007,
            firstBells = 6101;
        // Reports add up: the first 5 are too few for the reward, and with the second 5 the task
        // is full.
        Report(singAlong, 5);
        Assert.Equal(-1, Reward(singAlong).status);
        Report(singAlong, 5);
        // Taken from Record, since Task would call Return() first. The task still counts as open
        // here and shows as reached only after the request for the event's page below.
        Assert.Equal(Open, _player.Record.achievements.Find(static task => task.id == singAlong)!.state); // or a client would announce it
        var news = _player.Ask<GetNotices.Result>(new GetNotices { inEvent = true });
        Assert.DoesNotContain(news.mails, static mail => mail.item?.dataID == ItemIDs.CHRISTMAS_COIN); // few lobbies have a use for them

        Assert.Equal((Reached, Reached), (Task(singAlong).state, Task(firstBells).state));
        Assert.Equal([5, 3], new[] { singAlong, firstBells }.Select(task => Assert.Single(Reward(task).addItems).count));
        Assert.Equal(-1, Reward(singAlong).status);
    }

    [Fact]
    public void PiecesOfASeasonsPictureAreEarnedAndTheRestIsPaid()
    {
        const int picture = 64002,
            errand = 407,
            pieces = 12,
            take = 0,
            change = 1,
            complete = 2,
            price = 240;
        // Kept for its id, which Use sends each time. Its other values are those of this moment,
        // so later checks fetch the item again.
        var own = Counter(picture);
        // The three parameters hold the numbers of the picture's current tasks, which must differ
        // and all be open.
        Assert.Equal(3, new[] { own.param2, own.param3, own.param4 }.Distinct().Count(task => Task(task).state == Open));
        // Draws until the errand is among the tasks; the number of turns depends on chance.
        while (_player.Return().achievements.TrueForAll(task => task.id != errand))
            Assert.Equal(0, Use(change)); // they are drawn
        _player.Ask<BuyCashItem.Result>(new BuyCashItem { itemID = 51002, cnt = 1 });
        // The purchase fulfils the errand. Here exp counts the pieces earned and param1 those
        // whose present was taken, so one piece is waiting.
        Assert.Equal((1, 0), (Counter(picture).exp, Counter(picture).param1));
        Assert.Equal(Rewarded, Task(errand).state); // nothing waits that would light the missions' badge

        var gold = _player.Record.player!.@private!.gameMoney;
        // Taking with nothing left to take also answers 0, so the status proves little; the gold,
        // up by 300 once and not twice, does.
        Assert.Equal([0, 0], new[] { Use(take), Use(take) });
        Assert.Equal((1, gold + 300), (Counter(picture).param1, _player.Record.player!.@private!.gameMoney));

        // Held before the payment, because Souls asks for the current amount at each use.
        var souls = Souls;
        Assert.Equal([0, -1], new[] { Use(complete), Use(complete) });
        Assert.Equal((pieces, 1, souls - price + 30), (Counter(picture).exp, Counter(picture).level, Souls)); // with what the first piece brings
        Use(take);
        // This second take adds 15 + 50 to the balance checked above.
        Assert.Equal(souls - price + 30 + 15 + 50, Souls);
        Assert.DoesNotContain(_player.Record.achievements, static task => task.id is > 400 and < 500);

        int Use(int action) => _player.Ask<UseCashItem.Result>(new UseCashItem { itemID = own.id, param1 = action }).status;
    }

    /// <summary>Its number is that of trait points where something is bought.</summary>
    [Fact]
    public void ExperienceAsARewardIsNoTraitPoints()
    {
        const int regular = 102;
        for (var match = 0; match < 3; match++)
            Play();
        var (exp, points) = Account();
        // The item bears the number of trait points with a count of 50, but must be booked as
        // experience.
        Assert.Contains(Reward(regular).addItems, static item => (item.dataID, item.count) == (ItemIDs.TRAIT_MONEY, 50));
        // A level costs 100: with 60 before, 60 + 50 - 100 leaves 10 and adds one point. Booked as
        // trait points, the reward would have added 50.
        Assert.Equal((exp + 50 - 100, points + 1), Account()); // the next level, which brings one

        (int, long) Account() => _player.Return().player!.@private! is var account ? (account.exp, account.traitMoney) : default;
    }

    [Fact]
    public void WhoIsBorrowedStaysAfterFourDaysOfPlay()
    {
        const int spacePip = 107;
        _player.Ask<BuyEventCashItem.Result>(new BuyEventCashItem { itemID = spacePip, currenyTypeID = ItemIDs.CHRISTMAS_COIN });
        Wear(spacePip);
        for (var day = 1; day <= 4; day++)
        {
            // Asked before the day's stage, so on the fourth day only three are counted and the
            // answer is still no.
            Assert.Equal(-1, Keep());
            Play();
            if (day == 1)
                Play(); // counts once a day
            Assert.Equal(day, Counter(spacePip).param1);
            // No sleep after the fourth day, so the reward is asked for on the same day.
            if (day < 4)
                _player.Sleep(days: 1);
        }
        Assert.Equal(0, Keep());
        // An untilAt of 0 means that the avatar has no time limit any more.
        Assert.Equal((1, 0u), (Counter(spacePip).count, Counter(spacePip).untilAt));

        // An avatar that does not stay goes, and does not come back by itself.
        const int beeMina = 109;
        _player.Ask<BuyEventCashItem.Result>(new BuyEventCashItem { itemID = beeMina, currenyTypeID = ItemIDs.CHRISTMAS_COIN });
        Assert.Equal(0, Wear(beeMina));
        Assert.Equal(beeMina, _player.Return().player!.@public!.avatar!.dataID);
        _player.Sleep(days: 6);
        // Six days and 23 hours pass without the loan ending; the hour below completes the seven
        // days.
        Wait(hours: 23);
        // Drops earlier updates, so that the one awaited below can only stem from the last hour.
        _player.Player.Packets.Clear();
        Wait(hours: 1); // in the middle of a day
        // The player falls back to the avatar earned above, not to the one borrowed.
        Assert.Equal(spacePip, _player.Player.Await<PlayerUpdated>().player!.@public!.avatar!.dataID);
        Assert.NotEqual(0, Wear(beeMina));

        void Wait(int hours)
        {
            _player.World.Calendar.Advance(hours * 3600);
            _player.Player.Host.StepSeconds(1);
        }

        int Wear(int avatar) => _player.Ask<UseCashItem.Result>(new UseCashItem { itemID = Counter(avatar).id }).status;
        int Keep() => _player.Ask<GetInfiniteAvatarEventReward.Result>(new GetInfiniteAvatarEventReward { dataID = spacePip }).status;
    }

    /// <summary>The page of the event looks at the first one in the bag.</summary>
    [Fact]
    public void WhoIsBorrowedAgainCanStayAsWell()
    {
        const int spacePip = 107;
        Borrow();
        Play();
        Assert.Equal(1, Counter(spacePip).param1);
        _player.Sleep(days: 8);
        Borrow();
        for (var day = 1; day <= 4; day++)
        {
            // The day counted in the first loan is gone: the second starts at 0 and reaches 3
            // before the last stage.
            Assert.Equal(day - 1, Counter(spacePip).param1);
            Play();
            _player.Sleep(days: 1);
        }
        _player.Ask<GetInfiniteAvatarEventReward.Result>(new GetInfiniteAvatarEventReward { dataID = spacePip });
        _player.Return();
        // Counter finds the first match in the bag, so an expired loan left in front of the kept
        // avatar would fail here.
        Assert.Equal((1, 0u), (Counter(spacePip).count, Counter(spacePip).untilAt));

        void Borrow()
        {
            _player.Ask<BuyEventCashItem.Result>(new BuyEventCashItem { itemID = spacePip, currenyTypeID = ItemIDs.CHRISTMAS_COIN });
            _player.Return();
            _player.Ask<UseCashItem.Result>(new UseCashItem { itemID = Counter(spacePip).id });
        }
    }

    [Fact]
    public void NobodySellsWhatIsBorrowed()
    {
        const int spacePip = 107;
        _player.Ask<BuyEventCashItem.Result>(new BuyEventCashItem { itemID = spacePip, currenyTypeID = ItemIDs.CHRISTMAS_COIN });
        _player.Return();
        using (_player.Player.Host.Host.Enter())
            _player.Player.World.SendPacket(new LockCashItem { itemID = Counter(spacePip).id, locked = false });
        // The refusal comes as an alert and not as a result, so it is awaited by its type.
        Assert.Equal("Items with a time limit stay locked.", _player.Player.Await<Alert>().text);
        var sale = new SellItem();
        sale.materialIDs.Add(Counter(spacePip).id);
        Assert.True(_player.Ask<SellItem.Result>(sale).status < 0);
        Assert.True(Counter(spacePip) is { count: 1, locked: true });
    }

    [Fact]
    public void NobodyKeepsABorrowedCostumeForWantOfAnother()
    {
        const int spacePip = 107;
        _player.Ask<BuyEventCashItem.Result>(new BuyEventCashItem { itemID = spacePip, currenyTypeID = ItemIDs.CHRISTMAS_COIN });
        _player.Ask<UseCashItem.Result>(new UseCashItem { itemID = Counter(spacePip).id });
        _player.Sleep(days: 8);
        // The expired loan was being worn, so the server has to put another avatar in its place,
        // and the player owns that one exactly once.
        Assert.Equal(ItemIDs.AVATAR_1, _player.Record.player!.@public!.avatar!.dataID);
        Assert.Equal(1, Counter(ItemIDs.AVATAR_1).count);
    }

    /// <summary>Enters a stage, and gives up.</summary>
    private void Play()
    {
        var player = _player.Player;
        player.EnterEdge(_player.Return());
        var joined = player.Ask<JoinRoom.Result>(player.Edge, new CreateRoom { name = "Melons at eight", mode = RoomMode.PVE_01_1 });
        Assert.Equal("", joined.message);
        using (player.Host.Host.Enter())
            player.Edge.SendPacket(new StartGame());
        // An ENDED update from an earlier call would otherwise end the wait below at once, as
        // tests play several stages in a row.
        player.Packets.Clear();
        player.Host.StepUntil(
            () =>
            {
                // Sent again at each check until the room reports its end, so success does not
                // hang on the moment of a single packet.
                using (player.Host.Host.Enter())
                    player.Edge.SendPacket(new EndGame());
                return player.Packets.Any(static packet =>
                    packet.type == Packet.Type.RoomUpdated && packet.Get<RoomUpdated>()!.room!.state == Room.State.ENDED
                );
            },
            "the stage was over",
            seconds: 60
        );
    }

    private long Souls => _player.Return().currencies.Find(static entry => entry.type == (int)CurrencyType.RED_SOUL)!.amount;

    private int Stamp(bool isAd = false) => Receive(Constants.EventType.ATTENDANCE_REPEATABLE_7, isAd).status;

    private EventRewardReceive.Result Receive(int type, bool isAd) =>
        _player.Ask<EventRewardReceive.Result>(new EventRewardReceive { eventType = type, isAd = isAd });

    private GetAchievementReward.Result Reward(int task) =>
        _player.Ask<GetAchievementReward.Result>(new GetAchievementReward { achievementID = task });

    /// <summary>
    /// Sends the number of further steps, not a total, and waits for no answer; the effect shows in
    /// a later read.
    /// </summary>
    private void Report(int task, int times) =>
        _player.Player.World.SendPacket(
            new IncreaseAchievement
            {
                achievement = new TAchievement { id = task, param1 = times },
            }
        );

    /// <summary>
    /// Finds the first item with this number. A missing one gives null despite the sign, and the
    /// caller fails on its first access.
    /// </summary>
    private TItem Counter(int id) => _player.Return().player!.privateBag!.items.Find(item => item.dataID == id)!;

    private TAchievement Task(int id) => _player.Return().achievements.Find(task => task.id == id)!;
}
