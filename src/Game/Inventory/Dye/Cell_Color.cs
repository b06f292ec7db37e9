using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A colour to choose, or to see roll by.</summary>
public sealed class Cell_Color : UICell
{
    public Panel panelColor = null!;

    /// <summary>Where the choice is marked by a frame of its own.</summary>
    public GameObject? objSelected;
}
