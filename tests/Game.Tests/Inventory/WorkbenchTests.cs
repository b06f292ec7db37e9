using Hubbub.Engine.Objects;
using Hubbub.Game.Tests.Session;

namespace Hubbub.Game.Tests.Inventory;

/// <summary>From the lobby to a thing that the player has made himself.</summary>
public sealed class WorkbenchTests : IDisposable
{
    private readonly SignInWorld _world = new(withLobby: true);

    public WorkbenchTests()
    {
        _world.SignUp("Otter");
        _world.Tap();
        _world.Host.StepUntil(() => _world.Host.Host.Scenes.IsLoaded("Square"), "the square was there");
        _world.Host.StepSeconds(1); // the curtain goes
    }

    public void Dispose() => _world.Dispose();

    [Fact]
    public void AWeaponIsMadeAndCarriedIntoTheNextMatch()
    {
        // Everybody begins with some weapon: this makes another one.
        var (recipe, name, weapon) = MyPlayer.Get()!.IsEquippedByDataID(32007)
            ? ("How to Forget Bread", "Day-old Baguette", 32005)
            : ("How to Miss a Fly", "Fly Swatter", 32007);
        Assert.True(Popup_Craft.HasNew());
        _world.Click("Craft");
        _world.Click("Recipes");
        _world.Click(recipe);
        _world.Click("Make it");
        _world.Click("Now");
        _world.Click("Yes");
        _world.Click("OK");

        _world.Click("Shelf");
        _world.Click(name);
        _world.Click("Carry it");
        _world.Host.StepUntil(() => MyPlayer.Get()!.IsEquippedByDataID(weapon), "it was in his hand");
        _world.Host.Press(Engine.Input.Key.Escape);
        _world.Click("Play");
        _world.Click("Zombie Infection");
        _world.Click("Create room");
        _world.Click("Open it");
        _world.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the match had begun", 20);
        Assert.Equal(weapon, MyPlayerUnit.Get()!.tunit.clothes!.weapon!.dataID);
    }

    [Fact]
    public void TheWheelStopsOnWhatTheServerGave()
    {
        var gold = MyPlayer.Get()!.wallet.gold;
        _world.Click("Power");
        _world.Click("Turn the wheel");
        var board = _world.Host.Host.Objects.FindFirst<Panel_TraitsUpgrade>()!;
        _world.Host.StepUntil(() => MyPlayer.Get()!.wallet.gold < gold, "it was paid");
        _world.Host.StepSeconds(2);
        Assert.False(board.btn_Upgrade.Interactable);
        Assert.All(board.Items, cell => Assert.Equal("Lv. 0", cell.txt_TraitsLevel.Text)); // nothing is given away yet
        _world.Host.StepUntil(() => board.btn_Upgrade.Interactable, "the light stood still");
        var won = Assert.Single(board.Items, cell => cell.Select.ActiveSelf);
        Assert.Equal(("Lv. 1", gold - 200, "210"), (won.txt_TraitsLevel.Text, MyPlayer.Get()!.wallet.gold, board.txt_ButtonGold.Text));
        Assert.Equal(3, board.Items.Count(cell => cell.IsOpen));
    }

    [Fact]
    public void ATraitNeedsPractice()
    {
        _world.Click("Traits");
        _world.Click("Learn it");
        _world.Host.StepUntil(() => SignInWorld.Alert == "Not yet. Play a little more in this mode.", "the player read why not");
        Assert.False(Popup_Traits.HasNew());
    }
}
