using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A task that the player had in the match.</summary>
public sealed class Cell_ResultAchievement : UICell
{
    public Image imgIcon = null!;
    public Text txtName = null!;
    public GameObject objDone = null!;
}

/// <summary>Something that the player got.</summary>
public sealed class Cell_ResultReward : UICell
{
    public Image imgIcon = null!,
        imgPremium = null!;
    public Text txtName = null!,
        txtCount = null!;
}

/// <summary>An item that makes matches worth more: by how much, and for how many days.</summary>
public sealed class Cell_ResultBonus : UICell
{
    public Text txtRatio = null!,
        txtDDay = null!;
}
