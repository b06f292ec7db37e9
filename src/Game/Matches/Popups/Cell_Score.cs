using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A line of the scoreboard: a player, or the heading of a side.</summary>
public sealed class Cell_Score : UICell
{
    public Text txtName = null!;

    /// <summary>For each number.</summary>
    public Text[] columns = [];

    // Of a player
    public PlayerFace? face;
    public GameObject? objMine;

    public void Write(string name, IEnumerable<string> numbers)
    {
        txtName.Text = name;
        foreach (var (column, text) in numbers.Index())
            columns[column].Text = text;
    }
}
