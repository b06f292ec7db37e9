using System.Globalization;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>
/// In which modes a long test runs: in a few that differ, or as the environment says. With <c>HUBBUB_MODES=all</c> or
/// <c>HUBBUB_MODES=6,16</c> it also takes its time.
/// </summary>
internal static class TestedModes
{
    private static readonly string? Asked = Environment.GetEnvironmentVariable("HUBBUB_MODES");

    public static bool HaveTime => Asked != null;

    /// <summary>There are no rounds that would come to an end.</summary>
    public static bool IsEndless(int mode) => mode is RoomMode.TOWN or RoomMode.CLAN_HOME or RoomMode.CUSTOM;

    public static TheoryData<int> Of(params int[] few) =>
        Asked switch
        {
            null => [.. few],
            "all" => [.. PreparedServer.Modes],
            _ => [.. Asked.Split(',').Select(static mode => int.Parse(mode, CultureInfo.InvariantCulture))],
        };
}
