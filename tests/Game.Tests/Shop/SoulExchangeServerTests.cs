/*
 * Sends exchange requests straight to the server, without a window, and checks what it grants.
 * Link stores a wallet address, Exchange returns the status, which is negative for a refusal, and
 * Terms reads the pools and the rest of the daily limit. Each test has a rich player of its own,
 * whose balance shows what really changed.
 */
using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Shop;

/// <summary>Who gets how many souls in exchange, whatever a client asks for.</summary>
public sealed class SoulExchangeServerTests : IDisposable
{
    private const string Address = "0x52908400098527886E0F7030069857D2E4169EE7";
    private const int GiveRed = 1,
        GiveSuper = 2;

    private readonly RichPlayer _rich = new();

    private long RedSouls => _rich.Return().currencies.Find(static entry => entry.type == (int)CurrencyType.RED_SOUL)!.amount;

    public void Dispose() => _rich.Dispose();

    [Theory]
    [InlineData(GiveRed, 39, 0)]
    [InlineData(GiveRed, -40, 0)]
    [InlineData(GiveRed, 2_200, 0)] // more than 20 super souls, which are enough for a day
    [InlineData(GiveRed, long.MaxValue, 0)]
    [InlineData(GiveSuper, 1, 0)] // has none
    [InlineData(GiveSuper, -1, 0)]
    [InlineData(3, 40, 0)]
    public void WhatIsNotAllowedChangesNothing(int type, long whole, int rest)
    {
        // Linked first, so that the refusal is due to the type or the amount. For 2,200 that is
        // 2200 * 1000 / 102200, less 5%, or 20.45 super souls.
        Link(Address);
        Assert.True(Exchange(type, whole, rest) < 0);
        Assert.Equal((RichPlayer.Souls, 100_000L), (RedSouls, Terms().redSoulPoolHigh));
    }

    [Theory]
    [InlineData(Address, true)]
    [InlineData("", false)]
    [InlineData("0x5290", false)]
    [InlineData(Address + "\n", false)]
    public void OnlyAWalletCanHoldSuperSouls(string address, bool isOne) =>
        Assert.Equal((isOne, isOne), (Link(address) >= 0, Exchange(GiveRed, 40) >= 0));

    [Fact]
    public void SoulsGoThereAndBackForAFeeAndADayEnds()
    {
        Link(Address);
        Assert.Equal(0, Exchange(GiveRed, 1_000));
        // 1000 * 1000 / 101000, less 5%
        Assert.Equal((RichPlayer.Souls - 1_000, 10.59405941m), (RedSouls, LeftToday()));
        // This would give about 11.05 super souls, more than the 10.59 that are left.
        Assert.True(Exchange(GiveRed, 1_200) < 0);
        Assert.Equal(0, Exchange(GiveSuper, 9, 40_594_058)); // all but one hundred-millionth
        // The way back costs no fee: 9.40594058 * 101000 / 1000 is about 950, so about 50 of the
        // 1,000 are lost.
        Assert.InRange(RedSouls, RichPlayer.Souls - 60, RichPlayer.Souls - 40);
        Assert.True(Exchange(GiveSuper, 1) < 0);
        _rich.Sleep(1);
        Assert.Equal(20, LeftToday());
    }

    private int Link(string address) => _rich.Ask<SetWalletAddress.Result>(new SetWalletAddress { address = address }).status;

    /// <summary>
    /// The rest counts hundred-millionths: 9 and 40_594_058 make 9.40594058.
    /// </summary>
    private int Exchange(int type, long whole, int rest = 0) =>
        _rich
            .Ask<ExchangeSoul.Result>(
                new ExchangeSoul
                {
                    type = type,
                    amountHigh = whole,
                    amountLow = rest,
                }
            )
            .status;

    private GetExchangeSoulProperty.Result Terms() => _rich.Ask<GetExchangeSoulProperty.Result>(new GetExchangeSoulProperty());

    private decimal LeftToday() => new SplitAmount(Terms().remainAmountHigh, Terms().remainAmountLow).ToDecimal();
}
