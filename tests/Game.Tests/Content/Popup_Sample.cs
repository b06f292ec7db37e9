/*
 * Gives the sample window its content: Choose writes a number as text, and List has the table fill
 * one Cell_Sample for each item, row by row.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Tests.Content;

/// <summary>The window that the documents build.</summary>
public sealed class Popup_Sample : UIPopup
{
    public Text? txtAnswer;
    public UITableView? table;

    public void Choose(int answer) => txtAnswer!.Text = $"{answer}";

    public void List(ResourceItem[] items)
    {
        // A layout may do without a table; txtAnswer must be there before Choose.
        if (table != null)
            table.Initialize(items.Length, (row, cell) => cell.GetComponent<Cell_Sample>()!.Show(items[row]));
    }
}

public sealed class Cell_Sample : UICell
{
    public Image imgIcon = null!;
    public Text txtName = null!;

    public void Show(ResourceItem item) => (imgIcon.Sprite, txtName.Text) = (item.sprite, item.name);
}
