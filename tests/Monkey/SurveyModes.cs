namespace Hubbub.Monkey;

/// <summary>What the modes are called on the command line of a survey.</summary>
internal static class SurveyModes
{
    /// <summary>The same mode, from the other side.</summary>
    public const string Seek = "seek";

    private static readonly Dictionary<string, int> All = new()
    {
        ["infection"] = RoomMode.ZOMBIE_INFECTION,
        ["playground"] = RoomMode.NO_RULE,
        ["built"] = RoomMode.CUSTOM, // a brawl on players' maps
        ["light"] = RoomMode.NEW_ESCAPE,
        ["night"] = RoomMode.ESCAPE,
        ["escape"] = RoomMode.ESCAPE_EASY,
        ["hide"] = RoomMode.HIDEANDSEEK,
        [Seek] = RoomMode.HIDEANDSEEK,
        ["footsteps"] = RoomMode.SQUIDGAME,
        ["footsteps2"] = RoomMode.SQUIDGAME_HARD,
        ["temple"] = RoomMode.TEMPLE,
        ["jump"] = RoomMode.JUMP,
        ["kitchen"] = RoomMode.PVE_01_1,
        ["kitchen2"] = RoomMode.PVE_01_2,
        ["kitchen5"] = RoomMode.PVE_03_1,
        ["kitchen10"] = RoomMode.PVE_05_2,
        ["story"] = RoomMode.STORY1,
        ["story2"] = RoomMode.STORY2,
        ["story3"] = RoomMode.STORY3,
        ["hard"] = RoomMode.PVE_HARD_01_1,
        ["hard2"] = RoomMode.PVE_HARD_01_2,
        ["hard5"] = RoomMode.PVE_HARD_03_1,
        ["hard10"] = RoomMode.PVE_HARD_05_2,
    };

    public static string Names => string.Join(", ", All.Keys);

    /// <param name="usual">Those of a survey for which none were chosen.</param>
    public static IEnumerable<(string Name, int Mode)> Choose(string[] chosen, string[] usual) =>
        (chosen.Length > 0 ? chosen : usual).Select(static name =>
            All.TryGetValue(name, out var mode)
                ? (name, mode)
                : throw new ArgumentException($"No mode is called '{name}'. There are: {Names}")
        );
}
