/*
 * Plays with the keyboard alone. One test lets KeyWalk search the sites of a screen for faults;
 * the other two press Return again and again and count what that sets off. These make their own
 * Preview, place the focus with Focus.Return, and wait after each press, because the outcome
 * depends on the time between presses.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.UI;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Content;

/// <summary>Who plays without a mouse gets everywhere and back. The monkey's command "keys" looks at all screens.</summary>
public sealed class KeyWalkTests
{
    [Theory]
    [InlineData(Scenes.Lobby)]
    [InlineData(nameof(Popup_GlobalChats))]
    [InlineData(nameof(Popup_Clan))]
    [InlineData(nameof(Popup_CreateRoom))]
    [InlineData(nameof(Popup_CustomMode))]
    [InlineData(nameof(Popup_CustomMode_Tiles))]
    [InlineData(nameof(Popup_CharacterUpgrade))]
    [InlineData(nameof(Popup_ItemReward))]
    [InlineData(nameof(Popup_Menu))]
    [InlineData(nameof(Popup_Mission))]
    [InlineData(nameof(Popup_PlayerInfo))]
    [InlineData(nameof(Popup_Bag))]
    [InlineData(nameof(Popup_RoomList))]
    public void TheKeyboardNeverGoesAstray(string screen)
    {
        // A site goes by its popup's name if it has one, else by its scene's. The lobby case
        // therefore takes only sites without a popup, not those of popups opened over the lobby.
        var faults = RequestSite
            .All.Where(each => (each.Popup ?? each.Scene) == screen)
            .SelectMany(static each => KeyWalk.FindFaults(each));
        Assert.Equal("", string.Join("\n", faults));
    }

    /// <summary>Not to get past a prize or a wheel, and not on a screen that has just opened.</summary>
    [Theory]
    [InlineData(nameof(Popup_Shop), "Gacha_One", 1)]
    [InlineData(nameof(Popup_Shop), null, 0)]
    [InlineData(nameof(Popup_PVEMode), null, 0)]
    [InlineData(nameof(Popup_CharacterUpgrade), "btn_Upgrade", 1)]
    [InlineData(nameof(Popup_Inventory_Management), "btnAddOption", 1)] // it asks nothing
    public void NobodyPaysByGoingOnPressingReturn(string screen, string? chosen, int payments)
    {
        using var preview = new Preview();
        preview.EnterFor(screen);
        MyPlayer.Get()!.bag.First(static item => item.dataID == ItemIDs.STAMINA).count = 0; // to play on, some would have to be bought
        var opened = preview.Open(screen);
        preview.Wait(1);
        // The pages turn while the sequence is walked, and the search ends at the first match, so
        // the popup stays on the page that shows the chosen button. Without one the first page
        // will do.
        Assert.Contains(preview.TurnPages(opened), _ => chosen == null || preview.Touchable().Exists(thing => thing.Name == chosen));
        var button = chosen == null ? null : preview.Find(chosen).GetComponent<Button>();
        if (button != null)
            preview.Host.Interface.Focus.Return(button);
        GoOnPressing();
        Assert.Equal(payments, preview.Server.Payments);
        // The focus must not have wandered off to something else, and where no button was chosen
        // it must still be nowhere.
        Assert.Same(button, preview.Host.Interface.Focus.Reached);

        // This adds to the wait of 1 after the last press, so the next one comes after 3 instead
        // of 1. That is enough for a second payment: 1 becomes 2, while 0 stays 0.
        preview.Wait(2);
        GoOnPressing();
        Assert.Equal(2 * payments, preview.Server.Payments); // after a pause it is meant

        void GoOnPressing()
        {
            for (var i = 0; i < 14; i++)
            {
                preview.Test.Press(Key.Return);
                preview.Wait(1);
            }
        }
    }

    [Fact]
    public void GoingOnPressingReturnCollectsAllRewards()
    {
        using var preview = new Preview();
        preview.EnterFor(nameof(Popup_Mission));
        preview.Open(nameof(Popup_Mission));
        preview.Wait(1);
        var rewards = FindRewards();
        // With a single reward the presses would not show that Return leads on from one to the
        // next.
        Assert.True(rewards.Count > 1);
        preview.Host.Interface.Focus.Return(rewards[0]);
        for (var i = 0; i < 7 * rewards.Count; i++)
        {
            preview.Test.Press(Key.Return);
            preview.Wait(1.2f);
        }
        // Searched anew, since the first list still holds the old buttons. A collected reward
        // passes if its button is gone or can no longer be pressed.
        Assert.Empty(FindRewards());

        List<Button> FindRewards() =>
            preview
                .Host.Objects.FindAll<Button>()
                .FindAll(static button => button.GameObject.Name == "objButtonComplete" && button.CanPress);
    }
}
