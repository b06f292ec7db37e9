/*
 * Checks how UITabBar keeps its buttons, pages and listeners in step. The constructor builds a bar
 * of two toggles around a plain button and steps once, so the default tab is already chosen when a
 * test begins. _heard collects the calls in order, and Look sums up the visible state.
 */
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Tests.Core;

public sealed class TabBarTests : IDisposable
{
    private readonly GameWorld _world = new();
    private readonly List<string> _heard = [];
    private readonly UITabBar _bar;

    public TabBarTests()
    {
        var holder = GameObject.CreateRectangle("bar", _world.Scene.UIRoot);
        _bar = holder.AddComponent<UITabBar>();
        _bar.buttons = [Add<Toggle>("first"), Add<Button>("second"), Add<Toggle>("third")];
        // Only the first tab has a page: the second has null, and the third lies beyond the end of
        // the array.
        _bar.pages = [Add<Page>("page").GameObject.Rectangle, null];
        _bar.defaultPage = 2;
        _bar.pages[0]!.GameObject.GetComponent<Page>()!.Chosen = () => _heard.Add("page");
        _bar.onChanged.Add(() => _heard.Add($"changed to {_bar.selected}"));
        _world.Host.Step();

        T Add<T>(string name)
            where T : Component, new() => GameObject.CreateRectangle(name, holder.Transform).AddComponent<T>();
    }

    public void Dispose() => _world.Dispose();

    [Fact]
    public void ATabShowsItsPageAndNoOther()
    {
        Assert.Equal("1 1 3", Look()); // the third has no page
        _bar.buttons[0]!.Press();
        Assert.Equal("0 1 1", Look());
        _bar.buttons[1]!.Press();
        Assert.Equal("1 0 2", Look());
        _bar.selected = 0;
        _bar.buttons[0]!.Press(); // it stays chosen
        Assert.Equal("0 1 1", Look());
        // The page hears of its choice before onChanged fires. Setting selected to 0 and then
        // pressing that same tab yields one pair of notes, not two.
        Assert.Equal(["changed to 2", "page", "changed to 0", "changed to 1", "page", "changed to 0"], _heard);
    }

    [Fact]
    public void TheTuningValuesCloseTabsOfTheClan()
    {
        ResourceManager.Get().Reload();
        _bar.Type = "Clan_Tab";
        // A 0 at a tab's index closes that tab, here the first; the second still opens.
        GameData.Get().GetIntArray("Clan_Tab")![0] = 0;
        _heard.Clear();
        _bar.buttons[0]!.Press();
        // A press flips a toggle, so two presses check that neither flip leaves the closed tab
        // switched on.
        _bar.buttons[0]!.Press();
        Assert.Empty(_heard);
        Assert.Equal("1 1 3", Look());
        _bar.OnClick(1);
        Assert.Equal(["changed to 1"], _heard);
    }

    /// <summary>The page hidden, the plain button free to press, and the toggle that is on.</summary>
    private string Look()
    {
        // FindIndex gives -1 when no toggle is on, which becomes 0 and is then read as the second
        // tab, the plain button.
        var on = Array.FindIndex(_bar.buttons, button => button is Toggle { IsOn: true }) + 1;
        return $"{(_bar.pages[0]!.GameObject.ActiveSelf ? 0 : 1)} {(_bar.buttons[1]!.Interactable ? 1 : 0)} {(on == 0 ? 2 : on)}";
    }

    private sealed class Page : Component, IUITabBarPage
    {
        public Action? Chosen;

        public void OnTabEnabled() => Chosen?.Invoke();
    }
}
