/*
 * Plays one long path through the interface by clicking on captions: craft a weapon, carry it,
 * open a room and check that the unit in the match holds it. The constructor signs a player up and
 * waits for the square, so the test starts in the lobby. Each click needs the page that the one
 * before it opened.
 */
using Hubbub.Engine.Objects;
using Hubbub.Game.Account;
using Hubbub.Game.Core;
using Hubbub.Game.Crafting;
using Hubbub.Game.Tests.Account;
using Hubbub.Game.Units;

namespace Hubbub.Game.Tests.Crafting;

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
        var (recipe, name, weapon) = MyPlayer.Get()!.IsEquippedByDataID(32007) ? ("How to Forget Bread", "Day-old Baguette", 32005) : ("How to Miss a Fly", "Fly Swatter", 32007);
        // A new player already has a recipe that is marked as new.
        Assert.True(Popup_Craft.HasNew());
        _world.Click("Craft");
        _world.Click("Recipes");
        _world.Click(recipe);
        _world.Click("Make it");
        _world.Click("Now");
        _world.Click("Yes");
        _world.Click("Into the bag");

        _world.Click("Shelf");
        _world.Click(name);
        _world.Click("Carry it");
        // Equipping takes effect some steps after the click, so the test waits for it before
        // leaving the page.
        _world.Host.StepUntil(() => MyPlayer.Get()!.IsEquippedByDataID(weapon), "it was in his hand");
        _world.Host.Press(Engine.Input.Key.Escape);
        _world.Click("Play");
        _world.Click("Zombie Infection");
        _world.Click("Open a room");
        _world.Click("Open it");
        _world.Host.StepUntil(() => MyPlayerUnit.Get() != null, "the match had begun", 20);
        // Read from the unit in the match, not from the account, to show that the weapon came
        // along.
        Assert.Equal(weapon, MyPlayerUnit.Get()!.tunit.clothes!.weapon!.dataID);
    }
}
