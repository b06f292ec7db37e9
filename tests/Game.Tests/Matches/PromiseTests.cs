using Hubbub.Game.Tests.Network;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Players pay for things that are to make them stronger. Some of them used to change nothing.</summary>
public sealed class PromiseTests
{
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
    public void AHeavyWeaponHitsHarderThanAQuickOne(int mode)
    {
        const int Hammer = 32002,
            FeatherDuster = 32006;
        Assert.True(PromiseSurvey.DamageWith(Hammer, mode) > PromiseSurvey.DamageWith(FeatherDuster, mode));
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
