using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Data;

/// <summary>What players see of a reward, which is an item or an amount of gold, rubies or experience.</summary>
public static class RewardNames
{
    extension(Constants.ItemIDs)
    {
        public static Sprite? GetSprite(int id) => ResourceItem.Get(id)?.sprite.Get();

        /// <summary>"500 gold", "Toaster Hat (7 days)". It is the same for every grade.</summary>
        public static string GetName(int id, int grade, int count, int days) =>
            id switch
            {
                Constants.ItemIDs.COIN => LocalizerUtility.L("GameMoney_F", count),
                Constants.ItemIDs.RUBY => LocalizerUtility.L("CashMoney_F", count),
                Constants.ItemIDs.EXP => LocalizerUtility.L("EXP_F", count),
                _ => NameOfItem(id, count, days),
            };
    }

    private static string NameOfItem(int id, int count, int days)
    {
        if (ResourceItem.Get(id) is not { } item)
            return $"[id={id}, count={count}]";
        if (days >= 1)
            return $"{item.name} ({LocalizerUtility.L(days == 1 ? "Day_F" : "Days_F", days)})";
        return count > 1 ? $"{item.name} x{count}" : item.name;
    }
}
