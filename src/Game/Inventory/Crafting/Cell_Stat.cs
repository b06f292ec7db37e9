using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A line with a stat and its value.</summary>
public sealed class Cell_Stat : UICell
{
    public Text txtName = null!,
        txtValue = null!;

    public void Show(string name, string value)
    {
        txtName.Text = name;
        txtValue.Text = value;
    }
}
