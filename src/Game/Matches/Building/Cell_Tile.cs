using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Something to build with, or to set down. The chosen one has a frame.</summary>
public sealed class Cell_Tile : UICell
{
    /// <summary>None for the tool that takes things away.</summary>
    public Image? imgIcon;

    /// <summary>Where there is room for it.</summary>
    public Text? txtName;

    /// <summary>Where the choice stays visible.</summary>
    public GameObject? objSelected;

    public Button Button => field ??= GetComponent<Button>()!;
}
