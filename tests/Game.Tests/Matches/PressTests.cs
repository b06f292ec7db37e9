using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>
/// What is pressed for as long as people do works, and still holds a few seconds later. The monkey's "presses" tries everything there is.
/// </summary>
public sealed class PressTests
{
    [Fact]
    public void WhatIsDroppedFromTheBagStaysDown() => Check(PressPlace.Bag(RoomMode.ZOMBIE_INFECTION), "trash Drop");

    [Fact]
    public void FurnitureThatIsChosenShows() =>
        Check(PressPlace.Building.First(static place => place.Screen == nameof(Popup_Furniture)), "Bench");

    private static void Check(PressPlace place, string press)
    {
        var tried = new List<string>();
        Assert.Empty(PressSurvey.FindFaults(place, press, tried.Add));
        Assert.Single(tried);
    }
}
