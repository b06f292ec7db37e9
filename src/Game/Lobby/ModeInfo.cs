using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Lobby;

/// <summary>Under which tab players look for a mode.</summary>
public enum ModeKind
{
    All,
    Versus,
    Jump,
    Stages,
    ByPlayers,
}

/// <summary>How a mode presents itself, wherever there is a card, a row or a sheet for it.</summary>
public static class ModeInfo
{
    public static string NameOf(int mode) => LocalizerUtility.L($"Mode_{mode}");

    /// <summary>Its first map, which also says what there is to win. None when the tables lack one.</summary>
    public static ResourceMap? MapOf(int mode) =>
        GameData.Get().GetIntArray($"Mode_{mode}_Maps") is [var first, ..] ? ResourceMap.Get(first) : null;

    /// <summary>What happens there, in a sentence.</summary>
    public static string DescOf(int mode) => LocalizerUtility.LRaw($"ModeHelp_{mode}", null) ?? MapOf(mode)?.desc ?? "";

    public static Sprite? PictureOf(int mode) => Utility.LoadResource<Sprite>($"ModeIcon/modeicon_{mode}.png");

    /// <summary>The theme has a colour for each, and one for all stages of a kind.</summary>
    public static Color ColorOf(int mode)
    {
        var colors = Host.Current.Templates.Theme.Colors;
        if (colors.TryGetValue($"mode{mode}", out var own))
            return own;
        return colors[KindOf(mode) == ModeKind.Stages ? FamilyOf(mode) : "modeOther"];
    }

    public static ModeKind KindOf(int mode) =>
        mode switch
        {
            RoomMode.TOWN or RoomMode.CLAN_HOME or RoomMode.NO_RULE or RoomMode.TUTORIAL => ModeKind.All,
            RoomMode.JUMP => ModeKind.Jump,
            _ when RoomMode.isPVEMode(mode) || RoomMode.isStoryMode(mode) => ModeKind.Stages,
            _ when RoomMode.isCustomMode(mode) => ModeKind.ByPlayers,
            _ => ModeKind.Versus,
        };

    private static string FamilyOf(int mode) =>
        RoomMode.isPVEHardMode(mode) ? "modePVEHard"
        : RoomMode.isPVEMode(mode) ? "modePVE"
        : RoomMode.isStoryHardMode(mode) ? "modeStoryHard"
        : "modeStory";
}
