/*
 * Checks that the help bubbles of three item windows can be closed by keyboard without closing the
 * window or losing the focus. The tests open each window in the lobby that ItemScreenTests
 * provides, and two helpers press the keys and look at the bubble.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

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

    [Fact]
    public void AnyKeyOfTheMenusClosesWhatItHasOpened()
    {
        var upgrade = Upgrade(Owned(Cap)[0]);
        TryKeys(upgrade.button_info, upgrade.info);
        Preview.CloseAll();
        var stats = Preview.Show<Popup_CharacterUpgrade>();
        TryKeys(
            stats.GameObject.GetComponentsInChildren<Button>().Find(static button => button.Icon == "info")!.GameObject,
            stats.object_Info!
        );
    }

    /// <summary>
    /// Return opens the bubble from its button, and the key under test closes it again. The focus
    /// must still be on the help button afterwards: Tab and Down may not move it on, and the next
    /// round needs it there to open the bubble.
    /// </summary>
    private void TryKeys(GameObject help, GameObject bubble)
    {
        var focus = Preview.Host.Interface.Focus;
        Do("wait:1");
        focus.Return(help.GetComponent<Button>()!);
        foreach (var key in (Key[])[Key.Return, Key.Space, Key.Tab, Key.Down])
        {
            Do($"key:{Key.Return}");
            Assert.True(bubble.ActiveInHierarchy);
            Do($"key:{key}");
            Assert.Equal((false, help), (bubble.ActiveInHierarchy, (focus.Reached as Component)?.GameObject));
        }
    }

    /// <summary>
    /// The bubble must be open already. The first Escape takes only the bubble, and the second one
    /// the window.
    /// </summary>
    private void AssertClosesFirst(GameObject help, Component window)
    {
        Do("key:Escape, wait:1");
        Assert.False(help.ActiveSelf);
        Assert.True(window.IsActiveAndEnabled);
        Do("key:Escape, wait:1");
        Assert.False(window.IsActiveAndEnabled);
    }
}
