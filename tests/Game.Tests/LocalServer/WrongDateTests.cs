/*
 * Plays through what happens to an account whose server ran with a wrong date for a while. The
 * constructor signs a new player up and then moves the calendar a year ahead, so each test begins
 * at the wrong date and has to go back with ComeBack(-Year) itself. ComeBack restarts the server
 * at another time and signs the same account in again; UseUp takes what is there once a day and so
 * shows whether a new day has begun. The account's data is the answer to the last sign-in, so it
 * is only as fresh as the last ComeBack.
 */
using Hubbub.Game.Tests.Network;
using Hubbub.Shared;
using network;

namespace Hubbub.Game.Tests.LocalServer;

/// <summary>A player has one session with the date a year ahead, and comes back when it is right again.</summary>
public sealed class WrongDateTests : IDisposable
{
    private const int Stamp = 0;
    private const double Year = 365 * 86_400.0,
        Day = 86_400;

    private readonly TestContent _data = new();
    private readonly TestWorld _world;
    private readonly TestPlayer _player;
    private LoginResult _account;

    public WrongDateTests()
    {
        _world = new TestWorld(_data.Folder);
        _player = _world.Join();
        _account = _player.SignIn();
        _player.Ask<Signup.Result>(_player.World, new Signup { name = "Otter" });
        _player.Await<GotNewMails>();
        ComeBack(Year);
    }

    public void Dispose()
    {
        // The world runs on the content's folder, so it ends first.
        _world.Dispose();
        _data.Dispose();
    }

    [Fact]
    public void NothingWaitsForThatDate()
    {
        _player.EnterEdge(_account);
        var stage = new CreateRoom { name = "Room", mode = RoomMode.PVE_01_1 };
        Assert.Equal(0, _player.Ask<JoinRoom.Result>(_player.Edge, stage).status);
        _player.Host.StepSeconds(10); // it has begun and costs stamina
        UseUp();
        ComeBack(-Year);
        // This passes only if the stamp and the bonus taken a year ahead do not count as today's.
        UseUp();
        // Left as they were, these times would still be about 31.5 million seconds away.
        Assert.InRange(Until(ItemIDs.STAMINA), -60, 180);
        Assert.InRange(Until(ItemIDs.CRAFT_SHOP), 1, 4 * 3600);
    }

    [Fact]
    public void LettersStayUntilTheirDaysHavePassed()
    {
        var letters = Letters();
        Assert.NotEmpty(letters);
        ComeBack(-Year);
        // The second set has to be within the first: each old letter is still there, and new ones
        // may have come.
        Assert.Subset(Letters().ToHashSet(), letters.ToHashSet());

        // 31 times 0.99 makes about 30.7 days, passed in steps of a little less than one.
        for (var day = 0; day < 31; day++)
            ComeBack(Day * 0.99);
        Assert.DoesNotContain(Letters(), letters.Contains);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(365)]
    public void WhatWasReachedGoesOn(int daysAhead)
    {
        const int emotionsOfTheWeek = 204,
            christmasPurchases = 6002;
        ComeBack(-Year);
        UseUp();
        for (var day = 0; day < 2; day++)
        {
            ComeBack(Day);
            UseUp();
        }
        _player.World.SendPacket(
            new IncreaseAchievement
            {
                achievement = new TAchievement { id = emotionsOfTheWeek, param1 = 4 },
            }
        );
        _player.Host.StepSeconds(1);

        ComeBack(daysAhead * Day);
        UseUp();
        // Together with the leap before, this is one day later: 30 - 29, or 365 - 364.
        ComeBack((1 - daysAhead) * Day);
        // Three purchases were made on the right days. The one made ahead would be a fourth, and
        // does not count.
        Assert.Equal((4, 3), (Progress(emotionsOfTheWeek), Progress(christmasPurchases)));
        UseUp();
        Assert.Equal("민아", Mails()[0].senderName); // who writes on the fourth day in a row
        // A new sign-in is needed to see the attendance that the last stamp has changed.
        ComeBack(60);
        Assert.Equal(4, _account.player!.privateBag!.items.Find(static item => item.dataID == ItemIDs.ATTENDANCE_REPEATABLE_7)!.param1);
    }

    private int Progress(int achievement) => _account.achievements.Find(entry => entry.id == achievement)?.param1 ?? -1;

    /// <summary>Stamps the player's card and takes the happy hour's bonus, both of which are there once a day.</summary>
    private void UseUp()
    {
        // The second round has to be refused, so a call also fails if the last one was on the same
        // day.
        foreach (var isFirst in (bool[])[true, false])
        {
            var stamped = _player.Ask<EventRewardReceive.Result>(_player.World, new EventRewardReceive { eventType = Stamp });
            var bought = _player.Ask<BuyCashItem.Result>(_player.World, new BuyCashItem { itemID = ItemIDs.GET_HOTTIME_REWARD });
            Assert.Equal((isFirst, isFirst), (stamped.status == 0, bought.status == 0));
        }
    }

    private List<long> Letters() => Mails().ConvertAll(static mail => mail.id);

    private List<TMail> Mails() => _player.Ask<GetNotices.Result>(_player.World, new GetNotices()).mails;

    private double Until(int row) =>
        _account.player!.privateBag!.items.Find(item => item.dataID == row)!.untilAt
        - (_world.Calendar.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds;

    private void ComeBack(double secondsLater)
    {
        // The calendar moves while the server restarts, so the new one begins with the other date.
        _world.RestartServer(() => _world.Calendar.Advance(secondsLater));
        _account = _player.SignIn(_account.snsID);
        _player.Host.StepSeconds(2);
    }
}
