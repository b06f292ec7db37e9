using Hubbub.Engine.Objects;

namespace Hubbub.Game.Tests.Inventory;

public sealed class HelpBubbleTests() : ItemScreenTests(Scenes.Lobby)
{
    [Fact]
    public void EscapeClosesTheHelpBeforeItsWindow()
    {
        var sale = Preview.Show<Popup_Inventory_SellItem>();
        sale.OnClickToInfo();
        AssertClosesFirst(sale.object_Info, sale);

        var stats = Preview.Show<Popup_CharacterUpgrade>();
        stats.OnClickToInfo();
        AssertClosesFirst(stats.object_Info!, stats);
    }

    private void AssertClosesFirst(GameObject help, Component window)
    {
        Do("key:Escape, wait:1");
        Assert.False(help.ActiveSelf);
        Assert.True(window.IsActiveAndEnabled);
        Do("key:Escape, wait:1");
        Assert.False(window.IsActiveAndEnabled);
    }
}
