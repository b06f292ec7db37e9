using Hubbub.Game.Tests.Network;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Players pay for things that are to make them stronger. Some of them used to change nothing.</summary>
public sealed class PromiseTests
{
    private const int Hammer = 32002,
        FeatherDuster = 32006,
        Racket = 32010,
        WaterPistol = 32014;

    [Theory]
    [InlineData(RoomMode.PVE_01_2)]
    [InlineData(RoomMode.STORY1)]
    public void EachStatCountsWhereItsPageSaysSo(int mode) => Assert.Empty(PromiseSurvey.FindIdleStats(mode));

    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION)]
    [InlineData(RoomMode.ESCAPE_EASY)]
    [InlineData(RoomMode.NEW_ESCAPE)]
    [InlineData(RoomMode.PVE_01_2)]
    [InlineData(RoomMode.STORY1)]
    public void AHeavyWeaponHitsHarderThanAQuickOne(int mode) =>
        Assert.True(PromiseSurvey.DamageWith(Hammer, mode) > PromiseSurvey.DamageWith(FeatherDuster, mode));

    /// <summary>
    /// Quick weapons take three blows at first. A slow one that did so, too, would be a bad bargain, as would ten levels that change nothing.
    /// With a single blow the best would win by itself.
    /// </summary>
    [Theory]
    [InlineData(FeatherDuster, 1, 3)]
    [InlineData(Racket, 1, 2)]
    [InlineData(WaterPistol, 10, 2)]
    [InlineData(Hammer, 10, 2)]
    public void ABetterWeaponFellsAZombieWithFewerBlows(int weapon, int level, int blows)
    {
        const float HealthOfZombie = 60;
        var damage = PromiseSurvey.DamageWith(weapon, RoomMode.ZOMBIE_INFECTION, level);
        Assert.Equal(blows, MathF.Ceiling(HealthOfZombie / damage));
    }

    /// <summary>The last levels had no price, and the button stayed grey.</summary>
    [Fact]
    public void StoryPointsBringAWeaponToItsHighestLevel()
    {
        const int FlySwatter = 32007;
        using var rich = new RichPlayer([new TCurrency { type = (int)CurrencyType.STORY_POINT, amount = 10_000 }], (FlySwatter, 1));
        while (rich.Ask<UpgradeItem.Result>(new UpgradeItem { id = 1 }).status == StatusCode.SUCCESS) { }
        Assert.Equal(10, rich.Return().player!.privateBag!.items.Find(static item => item.dataID == FlySwatter)!.level);
    }
}
