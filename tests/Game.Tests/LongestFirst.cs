using Hubbub.Game.Tests.Content;
using Hubbub.Game.Tests.Matches;
using Xunit.Sdk;
using Xunit.v3;

[assembly: TestCollectionOrderer(typeof(Hubbub.Game.Tests.LongestFirst))]

namespace Hubbub.Game.Tests;

/// <summary>Classes run side by side. One that takes minutes begins early, or all cores but one would wait for it at the end.</summary>
public sealed class LongestFirst : ITestCollectionOrderer
{
    private static readonly string[] Longest =
    [
        "Graphics", // the driver's threads crash beside each other, so all that draw are one collection
        .. new[]
        {
            typeof(BalanceTests),
            typeof(ScreenTests),
            typeof(FreshScreenTests),
            typeof(SideTests),
            typeof(MatchTests),
            typeof(PanelTests),
            typeof(TownTests),
            typeof(InterruptionTests),
            typeof(TwoPlayerTests),
            typeof(SparingServerTests),
            typeof(HudTests),
            typeof(ModeTests),
        }.Select(static type => type.FullName!),
    ];

    public IReadOnlyCollection<TTestCollection> OrderTestCollections<TTestCollection>(IReadOnlyCollection<TTestCollection> testCollections)
        where TTestCollection : ITestCollection => [.. testCollections.OrderBy(Rank)];

    private static int Rank<TTestCollection>(TTestCollection collection)
        where TTestCollection : ITestCollection
    {
        var rank = Array.FindIndex(Longest, name => $"{collection.TestCollectionDisplayName} ".Contains($"{name} "));
        return rank < 0 ? Longest.Length : rank;
    }
}
