using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Something that is wanted, and how much of it there is.</summary>
public sealed class Cell_Amount : UICell
{
    public Text txtName = null!,
        txtState = null!;
}
