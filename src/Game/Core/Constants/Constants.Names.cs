using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Core;

// What players read for grades and rewards.
public static partial class Constants
{
    private static readonly string[] GradeTexts = ["D", "C", "B", "A", "S", "S+", "N"];

    public static string GetGradeText(int grade) => (uint)grade < (uint)GradeTexts.Length ? GradeTexts[grade] : "?";

    /// <summary>White for what is no grade.</summary>
    public static Color GetGradeColor(int grade) => GlobalData.GetGradeFrame(grade)?.Edge ?? Color.White;

    /// <summary>The ids of rewards that are no items.</summary>
    public static class ItemIDs
    {
        public const int COIN = Shared.ItemIDs.COIN;
        public const int RUBY = Shared.ItemIDs.RUBY;
        public const int EXP = -3;

        public static Sprite? GetSprite(int id) => ResourceItem.Get(id)?.sprite.Get();

        /// <summary>A reward in words: "500 gold", "Toaster Hat (7 days)".</summary>
        public static string GetName(int id, int count, int days)
        {
            switch (id)
            {
                case COIN:
                    return LocalizerUtility.L("GameMoney_F", count);
                case RUBY:
                    return LocalizerUtility.L("CashMoney_F", count);
                case EXP:
                    return LocalizerUtility.L("EXP_F", count);
            }
            if (ResourceItem.Get(id) is not { } item)
                return $"[id={id}, count={count}]";
            if (days >= 1)
                return $"{item.name} ({LocalizerUtility.L(days == 1 ? "Day_F" : "Days_F", days)})";
            return count > 1 ? $"{item.name} x{count}" : item.name;
        }
    }
}
