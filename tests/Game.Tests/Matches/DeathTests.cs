/*
 * Tests drive the dead-player flow from both ends: packets pushed in as if from the server, and
 * keys, clicks or touches from the player. Most begin with Fall, which enters a story match, sets
 * the vaccine stock and delivers the death together with the first offer. They then let time pass
 * with Wait and check the open popup or panel, and through Answers the replies that went out. The
 * order of pushes, waits and taps matters, because input counts differently depending on how long
 * the offer has been up.
 */
using Hubbub.Engine.Input;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>What a fallen player is offered, and what the server hears of it.</summary>
public sealed class DeathTests : MatchWorld
{
    private const int Paid = 3,
        Hello = 4701;

    /// <summary>
    /// Filtered anew from Sent at each read, in sending order, so comparing with a one-element list
    /// also proves that no second reply went out.
    /// </summary>
    private List<bool> Answers =>
        [
            .. Sent.Where(static packet => packet.type == Packet.Type.SelectUnitDeadReply)
                .Select(static packet => packet.Get<SelectUnitDeadReply>()!.respawn),
        ];

    [Fact]
    public void ATrialVaccineIsUsedFirst()
    {
        // The popup shows both kinds added up, 1 + 2 = 3. After the use one of each is left, so
        // the trial stock went from 2 to 1 and the ordinary one stayed untouched.
        Fall(vaccines: 1, trials: 2);
        Assert.Equal("x3", Popup_Dead.Open!.txtVaccineCount.Text);
        Tap(Key.Return); // meant for the chat
        Assert.Empty(Answers);
        Wait(0.6f); // a click might still be meant for the fight
        Tap(Key.H);
        Assert.Equal([true], Answers);
        Assert.Equal((1, 1), (Count(ItemIDs.VACCINE), Count(ItemIDs.VACCINE_TRIAL)));
        Assert.Null(Popup_Dead.Open);
    }

    [Fact]
    public void AFingerThatStillFightsUsesNoVaccine()
    {
        Fall(vaccines: 1, trials: 0);
        Preview.Test.UsesFinger = true;
        // Taps come 0.25 seconds apart, so the last falls 0.75 seconds after the first. That is
        // longer than the 0.6 seconds after which a key is accepted in the test above, yet none
        // may count while the tapping goes on.
        for (var tap = 0; tap < 4; tap++)
        {
            Preview.Test.Click(Hubbub.Workshop.Preview.MiddleOf(Popup_Dead.Open!.btRespawn.GameObject));
            Wait(0.25f);
        }
        var button = Hubbub.Workshop.Preview.MiddleOf(Popup_Dead.Open!.btRespawn.GameObject);
        Preview.Host.Input.Post(InputEvent.TouchDown(1, button));
        Wait(0.8f); // goes on hitting
        Preview.Host.Input.Post(InputEvent.TouchUp(1, button));
        Wait(0.1f);
        Assert.Empty(Answers);
        // With the 0.1 seconds before, the finger has now been off for 0.5 seconds, and the next
        // click is taken as meant.
        Wait(0.4f);
        Preview.Test.Click(button);
        Assert.Equal([true], Answers);
    }

    [Fact]
    public void AnOfferComesUpUnderTheOpenMenuWhichEscapeStillCloses()
    {
        Fall(vaccines: 1, trials: 0);
        // The first Escape opens the menu over the offer. The second must close the menu although
        // a newer offer has arrived meanwhile, and must leave that offer open.
        Tap(Key.Escape);
        Assert.NotNull(Preview.Host.Objects.FindFirst<Popup_MatchMenu>());
        Push(new ShowUnitDead { canRespawn = true, cnt = Paid });
        Tap(Key.Escape);
        Assert.Null(Preview.Host.Objects.FindFirst<Popup_MatchMenu>());
        Assert.NotNull(Popup_Dead.Open);
    }

    [Fact]
    public void WithoutAVaccineOnlyThePaidOffersStayUntilTheServerTakesThemBack()
    {
        // Both items are in the bag with a count of 0, so an entry alone must not bring up the
        // vaccine popup.
        Fall(vaccines: 0, trials: 0);
        Assert.Equal((null, true), (Popup_Dead.Open, Scene.panelRecovery.GameObject.ActiveSelf));
        Push(new ShowUnitDead { close = true });
        Assert.False(Scene.panelRecovery.GameObject.ActiveSelf);
        Assert.Equal([false], Answers);
    }

    [Fact]
    public void NobodyIsAskedToPayAnyMoreOnceAFriendHasHelped()
    {
        Fall(vaccines: 0, trials: 0);
        Scene.OnEmergencyRecovery();
        Assert.NotNull(GameManager.Get().GetPopup<Popup_Alert>());
        // Changed on a copy, so the player's own unit is still dead until the packet arrives and
        // the update is seen as a change.
        var helped = Copy(Me.tunit);
        helped.dead = false;
        Push(new UnitUpdated { unit = helped });
        Assert.Null(GameManager.Get().GetPopup<Popup_Alert>());
    }

    [Fact]
    public void HoweverOftenAPlayerFallsGettingUpAloneCostsLessThanForAll()
    {
        Enter(RoomMode.STORY1);
        // InRange includes both ends, so the 1 rules out a free recovery and the - 1 makes the
        // price strictly lower than the team's, even at step 99.
        foreach (var soup in (int[])[ItemIDs.EMERGENCY_RECOVERY, ItemIDs.EMERGENCY_RECOVERY_HARD])
            Assert.InRange(ResourceItem.Get(soup)!.stepCashPrice.Get(99, 0), 1, ResourceItem.Get(ItemIDs.TEAM_RECOVERY)!.cashPrice - 1);
    }

    [Fact]
    public void EmotionsWaitUntilThePlayerIsOnItsFeetAgain()
    {
        Enter(RoomMode.ESCAPE);
        MyPlayer.Get()!.bag.Add(new TItem { id = 9003, dataID = Hello });
        PushMe(static unit => unit.dead = true);
        Scene.panelEmotions.Toggle();
        var button = Scene.panelEmotions.buttons[0].Button;
        // The button stays visible while the player is dead and only refuses input.
        Assert.Equal((true, false), (button.IsActiveAndEnabled, button.Interactable));
        PushMe(static unit => unit.dead = false);
        Assert.True(button.Interactable);
    }

    [Fact]
    public void OnlyTheNewestOfferIsAnsweredWhenItsTenSecondsAreOver()
    {
        Fall(vaccines: 1, trials: 0);
        Wait(2);
        // Sent without canRespawn, which hides the respawn button.
        Push(new ShowUnitDead { cnt = Paid });
        Assert.False(Popup_Dead.Open!.btRespawn.GameObject.ActiveSelf);
        // This is 11.5 seconds after the first offer but 9.5 after the second, so a timer left
        // over from the first would already have answered. The remaining half second shows as 1,
        // and one more second brings the single refusal.
        Wait(9.5f);
        Assert.Equal("1", Popup_Dead.Open.txtTimer.Text);
        Assert.Empty(Answers);
        Wait(1);
        Assert.Equal([false], Answers);
    }

    [Fact]
    public void TheWaitForARespawnCountsDownToZero()
    {
        Enter(RoomMode.STORY1, isWaiting: true);
        var popup = GameManager.Get().ShowPopup<Popup_Respawning>();
        popup.Initialize(3);
        Assert.Equal("3.00", popup.txtTimer.Text);
        // Runs 0.2 seconds past the end to show that text and slider stop at zero instead of going
        // negative.
        Wait(3.2f);
        Assert.Equal(("0.00", 0f), (popup.txtTimer.Text, popup.slider.Value));
        Assert.Equal("0/0/0", popup.txtScore.Text);
    }

    private static int Count(int dataID) => MyPlayer.Get()!.GetItemCountByDataID(dataID, checkUntilAt: false, checkCount: true);

    private void Fall(int vaccines, int trials)
    {
        Enter(RoomMode.STORY1);
        var bag = MyPlayer.Get()!.bag;
        // Clears what the player already owns of both kinds, so the counts depend on the arguments
        // alone.
        bag.RemoveAll(static item => item.dataID is ItemIDs.VACCINE or ItemIDs.VACCINE_TRIAL);
        bag.Add(
            new TItem
            {
                id = 9001,
                dataID = ItemIDs.VACCINE,
                count = vaccines,
            }
        );
        bag.Add(
            new TItem
            {
                id = 9002,
                dataID = ItemIDs.VACCINE_TRIAL,
                count = trials,
            }
        );
        var fallen = Copy(Me.tunit);
        fallen.dead = true;
        // The death comes before the offer in the same push, so the unit is already dead when the
        // offer is handled.
        Push(new UnitUpdated { unit = fallen }, new ShowUnitDead { canRespawn = true, cnt = Paid });
    }
}
