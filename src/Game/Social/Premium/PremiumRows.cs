using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>The sign of a premium place and what it is called.</summary>
[Rectangle]
public sealed class PremiumSign : Component
{
    public Image icon = null!;
    public Text text = null!;

    public void Show(int level)
    {
        var (picture, name) = GlobalData.Get().GetRedSoulPremiumSprite(level);
        (icon.Sprite, text.Text) = (picture, name ?? "");
    }
}

/// <summary>A row for each premium place. They are made once and filled again.</summary>
[Rectangle]
public sealed class PremiumRows : Component
{
    /// <summary>Stays hidden; it has a sign and the texts "Text" and "Limit".</summary>
    public PremiumSign prefabRow = null!;

    private readonly Dictionary<int, PremiumSign> _rows = [];

    public void Show(int level, string text, string limit = "")
    {
        if (!_rows.TryGetValue(level, out var row))
            row = _rows[level] = prefabRow.Clone(prefabRow.Transform.Parent, active: true);
        row.Show(level);
        row.Get<Text>("Text")!.Text = text;
        row.Get<Text>("Limit")!.Text = limit;
        row.Get("Limit")!.SetActive(limit != "");
    }

    /// <summary>What players get for each, the highest first. The lowest brings nothing.</summary>
    public void ShowBenefits()
    {
        var (rewards, limits) = (
            GameData.Get().GetIntArray("RedSoul_VIP_Additional_Reward") ?? [],
            GameData.Get().GetIntArray("RedSoul_VIP_Reward_Limit")
        );
        for (var level = rewards.Length - 1; level > 0; level--)
            Show(
                level,
                LocalizerUtility.L("RedSoul_Premium_Additional_Reward", Utility.ToMoneyNum(rewards[level])),
                LocalizerUtility.L("PlayerInfo_RedSoul_Bonus_Max", Utility.ToMoneyNum(limits.GetSafe(level)))
            );
    }

    protected override void OnCreate() => prefabRow.SetActive(false);
}
