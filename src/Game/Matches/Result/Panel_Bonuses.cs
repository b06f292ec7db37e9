/*
 * Fills two rows of cells, one from the player's bag and one from his record of the match. Show is
 * the way in: it reads the server's clock once and hands that moment both to IsBonus, which picks
 * the items that still count, and to FillBonus, so that the choice and the countdown agree.
 * FillAchievement then draws the tasks, coloured by whether they are done.
 */
using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What the player owns that brings him more of everything, and the small tasks of the match.</summary>
[Rectangle]
public sealed class Panel_Bonuses : Component
{
    private const int Done = 2,
        SecondsOfDay = 86400;

    /// <summary>Each has an Icon, its Ratio and the days that are left, DDay.</summary>
    public CellRow bonusItems = null!;

    /// <summary>Each has an Image and a Name.</summary>
    public CellRow achievementItems = null!;

    public Color done,
        open;

    public void Show(Room room)
    {
        var now = WorldClient.Get().serverTime;
        bonusItems.Show(MyPlayer.Get()?.bag.Where(item => IsBonus(item, now)).ToArray() ?? [], (cell, item) => FillBonus(cell, item, now));
        achievementItems.Show(room.myTRoomPlayer.game!.achievements, FillAchievement);
    }

    /// <summary>
    /// An untilAt of 0 means no end; otherwise the item counts up to and including that moment.
    /// Items without a data row drop out here, which is why FillBonus may read the row unchecked.
    /// </summary>
    private static bool IsBonus(TItem item, double now) =>
        item.count > 0
        && (item.untilAt == 0 || item.untilAt >= now)
        && item.GetData() is { } row
        && (row.ContainsTag(Tag.COIN_BONUS) || row.ContainsTag(Tag.EXP_BONUS));

    private static void FillBonus(GameObject cell, TItem item, double now)
    {
        var row = item.GetData()!;
        cell.Get<Image>("Icon")!.Sprite = row.sprite;
        cell.Get<Text>("Ratio")!.Text = string.Create(CultureInfo.InvariantCulture, $"+{row.paramFloat * 100:0}%");
        var days = cell.Get<Text>("DDay")!;
        days.SetActive(item.untilAt != 0);
        // A day that has begun counts as whole: 36 hours left are 1.5 days, cut to 1, and show
        // D-2. Without an end the figure means nothing, and the label is hidden.
        days.Text = string.Create(CultureInfo.InvariantCulture, $"D-{(int)((item.untilAt - now) / SecondsOfDay) + 1}");
    }

    private void FillAchievement(GameObject cell, TAchievement achievement)
    {
        cell.Get<Image>("Image")!.Sprite = Host.Current.Sprites.Find($"Units/ModeAchievements/{achievement.id}");
        var name = cell.Get<Text>("Name")!;
        name.Text = LocalizerUtility.L($"ModeAchievement_{achievement.id}");
        name.Color = achievement.state >= Done ? done : open;
        cell.Get("Check")!.SetActive(achievement.state >= Done);
    }
}
