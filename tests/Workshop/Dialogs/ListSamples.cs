/*
 * Fills three kinds of table with invented people: a long ranking, a chat that grows and a list in
 * sections that shrinks. Each sample registers callbacks, or itself as the delegate, in OnStart;
 * the table then asks for counts and cells, and the sample writes into the PersonSample on the
 * cell. The samples own the data, so they call ReloadData after changing it.
 */
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

/// <summary>People to fill lists with.</summary>
internal static class Cast
{
    /// <summary>
    /// Names and faces share an index, so both arrays must keep the same length and order. Person
    /// 12 wraps to 2, which is 민아 with Mina's face.
    /// </summary>
    private static readonly string[] Names = ["Mina", "Pip", "민아", "Otto", "Juno", "まり", "Moss", "Nilo", "Bao", "Grub"];
    private static readonly string[] Faces = ["Mina", "Pip", "Mina", "Otto", "Juno", "Mari", "Moss", "Nilo", "Bao", "Grub"];

    /// <summary>
    /// A negative person would give a negative index and throw.
    /// </summary>
    public static string NameOf(int person) => Names[person % Names.Length];

    public static string FaceOf(int person) => $"data://Models/Cast/{Faces[person % Faces.Length]}#head";
}

/// <summary>Somebody in a list. What a row shows besides depends on the list.</summary>
public sealed class PersonSample : UICell
{
    /// <summary>
    /// A row may lack any of these: Show skips what is missing, but the lists insist on the parts
    /// they fill themselves.
    /// </summary>
    public Text? txtName,
        txtRank,
        txtScore,
        txtText;
    public Image? imgFace;
    public GameObject? objOwn;

    private Action? _accept;

    public void Show(int person, Action? accept = null)
    {
        txtName?.Text = Cast.NameOf(person);
        imgFace?.LoadImage(Cast.FaceOf(person));
        // Overwritten even with null, so a cell that is filled again does not keep the action of
        // its former row.
        _accept = accept;
    }

    public void OnAccept() => _accept?.Invoke();
}

/// <summary>A ranking of ten thousand.</summary>
public sealed class LongListSample : Component
{
    private const int Me = 3;

    public UITableView table = null!;

    protected override void OnStart() => table.Initialize(10_000, Fill, row => GameManager.Get().ShowToast(Cast.NameOf(row)));

    public void ToTop() => table.ScrollsToTop();

    /// <summary>
    /// Scrolls to the upper edge of row 5000, which shows rank 5001 because rows count from zero.
    /// </summary>
    public void ToMiddle() => table.ScroolsToY(5000 * table.rowHeight);

    public void ToEnd() => table.ScrollsToBottom();

    private static void Fill(int row, GameObject cell)
    {
        var person = cell.GetComponent<PersonSample>()!;
        person.Show(row);
        // Set both ways, so that a cell once filled for row 3 loses its mark when it is filled for
        // another.
        person.objOwn!.SetActive(row == Me);
        person.txtRank!.Text = $"{row + 1}";
        // Falls by 7 a row, from 99,990 to 29,997 in the last, so it stays positive.
        person.txtScore!.Text = Utility.ToMoneyNum(99_990 - row * 7);
    }
}

/// <summary>A chat that somebody writes to: it follows the newest line unless one reads further up.</summary>
public sealed class ChatSample : Component, UIAdvancedTableViewDelegate
{
    /// <summary>
    /// Indexes of the table's row prefabs; their order there has to match.
    /// </summary>
    private const int Mine = 0,
        Theirs = 1,
        Note = 2;

    public UIAdvancedTableView table = null!;
    public InputField input = null!;

    /// <summary>Measures lines before they have a row.</summary>
    public Text measure = null!;

    /// <summary>
    /// Person -1 marks a note and 1 the one who writes here; others are people of the cast.
    /// </summary>
    private readonly List<(int Person, string Text)> _lines =
    [
        (-1, "Mina opened the room"),
        (0, "Did anybody see my melon?"),
        (1, "No."),
        (1, "Was it still warm?"),
        (3, "<size=200><b>안녕하세요!</b></size>"),
        (0, "It was the best melon that I ever threw, and I have thrown quite a few of them."),
        (1, "ナイススイカ！"),
    ];

    protected override void OnStart() => table.Initialize(this);

    public void Say(string text)
    {
        if (text.Trim() == "")
            return;
        _lines.Add((1, text));
        input.SetWithoutNotify("");
        // Asked before the reload, so that it tells what the reader was doing when the line came.
        var follows = !table.dragging && !table.scrolling;
        table.ReloadData();
        if (follows)
            table.ScrollsToBottom();
    }

    public int NumberOfSections() => 1;

    public int NumberOfRowsInSection(int section) => _lines.Count;

    public int PrefabIndexForRow(int section, int row) =>
        _lines[row].Person switch
        {
            < 0 => Note,
            1 => Mine,
            _ => Theirs,
        };

    /// <summary>
    /// The fraction is cut off before the margin is added: a text 40.6 high gives 114 for others
    /// and 76 for one's own.
    /// </summary>
    public int GetHeightForRow(int section, int row) =>
        PrefabIndexForRow(section, row) == Note
            ? 0
            : (int)measure.SizeOf(_lines[row].Text, 360).Y + (PrefabIndexForRow(section, row) == Theirs ? 74 : 36);

    public void RefreshCellForRow(int section, int row, GameObject cell)
    {
        var (person, text) = _lines[row];
        var line = cell.GetComponent<PersonSample>()!;
        line.txtText!.Text = text;
        // Notes must stay out of Show, since their person is -1.
        if (PrefabIndexForRow(section, row) == Theirs)
            line.Show(person);
    }

    public void RowClicked(int section, int row) { }
}

/// <summary>Requests and friends, each with a heading and rows of its own.</summary>
public sealed class SectionsSample : Component
{
    private const int Requests = 1,
        Friends = 3;

    public UIMultiSectionTableView table = null!;

    private int _requests = 2;

    protected override void OnStart() => table.Initialize(CountRows, Fill);

    /// <summary>
    /// Sections 0 and 2 are headings of one row. With two requests the counts are 1, 2, 1 and 12;
    /// with none left the first heading goes too, giving 0, 0, 1 and 12.
    /// </summary>
    private int CountRows(int section) =>
        section switch
        {
            Requests => _requests,
            Friends => 12,
            _ => section == 0 && _requests == 0 ? 0 : 1,
        };

    private void Fill(int section, int row, GameObject cell)
    {
        // Headings have nothing to fill in, and their cells need no PersonSample.
        if (section is not (Requests or Friends))
            return;
        cell.GetComponent<PersonSample>()!
            .Show(section == Requests ? row + 4 : row, accept: () =>
            {
                // Must drop before the reload, which counts the rows anew.
                _requests--;
                table.ReloadData();
            });
    }
}
