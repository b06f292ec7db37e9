/*
 * Checks when the client offers a rewarded video and what it does with the claim that follows. Two
 * of the tests sign a player up through SignInWorld first, because the trace of the last reward
 * lies in that player's bag. The claim test then moves the client from the real server to a
 * scripted peer, so that each case can choose the status of the answer.
 */
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Session;

public sealed class VideoRewardTests : IDisposable
{
    private readonly SignInWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(3600, false), InlineData(-3600, true)]
    public void ARewardIsOfferedAgainWhenTheLastOneHasRunOut(int secondsLeft, bool isOffered)
    {
        _world.SignUp("Otter");
        _world.Tap();
        var videos = AdvertisementManager.Get();
        Assert.True(videos.AvaiableAdRewardItem(AdUnit.Equipment_Normal, null));
        Assert.False(videos.AvaiableAdRewardItem((AdUnit)11, null));

        // The bag item with the reward's own number stands for the last claim, and its untilAt
        // decides: an hour ahead blocks the offer, an hour past no longer does.
        MyPlayer
            .Get()!
            .bag.Add(
                new TItem
                {
                    dataID = GameData.Get().GetIntArray("Advertisement_Reward_Id")![1],
                    untilAt = (uint)(WorldClient.Get().serverTime + secondsLeft),
                }
            );
        var countdown = _world
            .Host.Host.Templates.Find("Parts/Cell_ShopProduct")!
            .Create(null, active: false)
            .GetComponentInChildren<Perioditem>(true)!;
        // Starts the timer opposite to the waiting state expected below: with 3600 it is off,
        // although the cell must end up waiting.
        countdown.Timer.SetActive(isOffered);
        Assert.Equal(isOffered, videos.AvaiableAdRewardItem(AdUnit.Equipment_Normal, countdown));
        Assert.Equal(!isOffered, countdown.IsWaiting);
    }

    [Theory]
    [InlineData(0, true, null)]
    [InlineData(-28, false, "Sold out")]
    [InlineData(-96, false, null)] // the same claim twice: the first one was answered
    public void AWatchedVideoIsExchangedForItsRewardAndAnotherIsLoaded(int status, bool isGranted, string? alert)
    {
        _world.SignUp("Otter");
        _world.Tap();
        var videos = Videos.Offer();
        BuyCashItem? claim = null;
        _world.Network.Listen(1, () => new Network.Peer
            {
                Got = (peer, packet) =>
                {
                    if (packet.type != Packet.Type.BuyCashItem)
                        return;
                    claim = packet.Get<BuyCashItem>();
                    // Both refusals carry the text, so the missing alert at -96 must come from the
                    // status alone. The packet's id ties the answer to its request.
                    peer.Send(new BuyCashItem.Result { status = status, message = status < 0 ? "Sold out" : "" }, packet.id);
                },
            });
        WorldClient.Get().Connect("server", 1);
        _world.Host.StepUntil(() => WorldClient.Get().connected, "the client connected");

        var wasShown = false;
        bool? outcome = null;
        AdvertisementManager.Get().ClickRewardAd(AdUnit.Equipment_Normal, _ => wasShown = true, done => outcome = done, isRewardItem: true);
        _world.Host.StepUntil(() => outcome != null, "the answer came");
        Assert.Equal((GameData.Get().GetIntArray("Advertisement_Reward_Id")![1], 1), (claim!.itemID, claim.adUnitID));
        Assert.Equal((isGranted, isGranted, alert), (wasShown, outcome!.Value, SignInWorld.Alert));
        Assert.Equal(videos.Loaded[1], videos.Loaded[^1]);
    }

    [Fact]
    public void WhoPressesBeforeAVideoHasLoadedIsTold()
    {
        // Null means no answer yet. Nothing steps the host here, so the callback has to run before
        // ClickRewardAd returns.
        bool? outcome = null;
        AdvertisementManager.Get().ClickRewardAd(AdUnit.PVE_Buff_Reroll, null, done => outcome = done, isRewardItem: false);
        Assert.Equal((false, LocalizerUtility.L("Alert_VideoAD_NotReady")), (outcome, SignInWorld.Alert));
    }
}
