using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Lobby;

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
        return colors.TryGetValue($"mode{mode}", out var own) ? own : colors[FamilyOf(mode)];
    }

    private static string FamilyOf(int mode) =>
        mode switch
        {
            _ when RoomMode.isPVEHardMode(mode) => "modePVEHard",
            _ when RoomMode.isPVEMode(mode) => "modePVE",
            _ when RoomMode.isStoryHardMode(mode) => "modeStoryHard",
            _ when RoomMode.isStoryMode(mode) => "modeStory",
            _ => "modeOther",
        };
}
