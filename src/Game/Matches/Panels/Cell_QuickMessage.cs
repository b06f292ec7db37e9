using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Something to say with one press: a few words, or an emotion.</summary>
public sealed class Cell_QuickMessage : UICell
{
    public Text txtName = null!;

    /// <summary>Of an emotion.</summary>
    public Image? imgIcon;

    public Button Button => field ??= GetComponent<Button>()!;
}
