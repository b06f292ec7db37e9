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
        var faults = RequestSite
            .All.Where(each => (each.Popup ?? each.Scene) == screen)
            .SelectMany(static each => KeyWalk.FindFaults(each));
        Assert.Equal("", string.Join("\n", faults));
    }
}
