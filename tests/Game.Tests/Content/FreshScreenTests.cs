/*
 * Each test brings a Preview into a lobby or a match, hands it to a FreshLook, mostly together
 * with a set of ServerPushes, and expects no findings back. xUnit makes a new instance for each
 * case, so no case sees what another did to _preview. The findings are put into a list before the
 * assertion, so that the count and the message, which names them all, come from the same single
 * search.
 */
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Content;

/// <summary>An open screen shows what it would show if it were opened now, whatever happens meanwhile.</summary>
public sealed class FreshScreenTests : IDisposable
{
    private readonly Preview _preview = new();

    /// <summary>
    /// One case stands for one key of FreshLook.Popups, not for one popup: the test takes all
    /// popups filed under that key in turn.
    /// </summary>
    public static TheoryData<string> AllPlaces() => [.. FreshLook.Popups.Select(static place => place.Key)];

    public void Dispose() => _preview.Dispose();

    [Theory]
    [InlineData(Scenes.Lobby), InlineData(Scenes.Rooms), InlineData(Scenes.Lobby, true)]
    public void ALobbyIsAsGoodAsAfterANewStart(string name, bool isUpright = false)
    {
        _preview.EnterLobby(name);
        // The window is turned before the look begins, so the upright case meets the pushes with
        // the screen already tall.
        if (isUpright)
            ServerPushes.TurnWindow(_preview);
        var found = new FreshLook(_preview).FindStaleLobby(name, ServerPushes.AtOnce).ToList();
        Assert.True(found.Count == 0, string.Join("\n", found));
    }

    [Theory]
    [InlineData(Scenes.Lobby), InlineData(Scenes.Rooms)]
    public void ALobbySpeaksANewLanguageAtOnce(string name)
    {
        _preview.EnterLobby(name);
        var found = new FreshLook(_preview).FindStaleLobby(name, ServerPushes.AnotherLanguage).ToList();
        Assert.True(found.Count == 0, string.Join("\n", found));
    }

    /// <summary>The goal and the room's name are the server's words.</summary>
    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION), InlineData(RoomMode.TUTORIAL), InlineData(RoomMode.CUSTOM)]
    public void AMatchFollowsANewLanguageAndATurnedWindowAtOnce(int mode)
    {
        var found = new FreshLook(_preview).FindStaleMatch(mode, ServerPushes.InAMatch).ToList();
        Assert.True(found.Count == 0, string.Join("\n", found));
    }

    /// <summary>The monkey's command "screens POPUP" tells more of one.</summary>
    [Theory, MemberData(nameof(AllPlaces))]
    public void AnOpenPopupIsAsGoodAsAFreshOne(string place)
    {
        var popups = FreshLook.Popups[place].ToList();
        // The first popup alone decides what is entered. The others under the same key are looked
        // at in those surroundings too, so popups that need another scene belong under another
        // key.
        _preview.EnterFor(popups[0], choice: new RoomChoice(IsWaiting: true));
        var look = new FreshLook(_preview);
        var found = popups.SelectMany(popup => look.FindStalePages(popup, ServerPushes.AtOnce)).ToList();
        Assert.True(found.Count == 0, string.Join("\n", found));
    }

    [Fact]
    public void ANewStartOfTheServerForgetsNothing()
    {
        _preview.EnterLobby();
        GameManager.Get().SetLanguage("Korean"); // in English a text looks right without its key, too
        // All pushes happen in their given order before the search starts, so it judges what they
        // leave behind together and not each one alone.
        foreach (var happen in ServerPushes.OfTheAccount)
            happen(_preview);
        var found = new FreshLook(_preview).FindForgotten().ToList();
        Assert.True(found.Count == 0, string.Join("\n", found));
    }

    /// <summary>A match goes on while only the world server is away.</summary>
    [Fact]
    public void WhatIsOpenOverAMatchFollowsWhatHappenedWithoutTheWorldServer()
    {
        string[] popups =
        [
            nameof(Popup_SelectWeapon),
            nameof(Popup_PlayerInfo),
            nameof(Popup_Clan),
            nameof(Popup_BuyItem),
            nameof(Popup_ChangeName),
            nameof(Popup_Invate),
        ];
        _preview.EnterMatch(new RoomChoice(RoomMode.TOWN));
        var look = new FreshLook(_preview);
        var found = popups.SelectMany(popup => look.FindStalePages(popup, ServerPushes.WhileAway)).ToList();
        Assert.True(found.Count == 0, string.Join("\n", found));
    }
}
