using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>In which modes a long test runs: a few that differ, or all when the environment says <c>HUBBUB_MODES=all</c>.</summary>
internal static class TestedModes
{
    public static bool AreAll { get; } = Environment.GetEnvironmentVariable("HUBBUB_MODES") == "all";

    public static TheoryData<int> Of(params int[] few) => [.. AreAll ? PreparedServer.Modes : few];
}
