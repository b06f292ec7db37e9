/*
 * Shows one picture of the album with its list of tasks, and lays a puzzle pattern of random
 * outlines on the board. Initialize chooses the picture and Refresh fills the list, again whenever
 * the achievements change. The puzzle is independent of both: OnStart cuts it once from colCount
 * and rowCount, and a change of orientation only scales the board anew.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A picture of the album as a puzzle, which is cut anew each time, and the tasks that belong to it.</summary>
public sealed class Popup_Collection : UIPopup
{
    /// <summary>
    /// Pieces stand 84 apart but are drawn 256 wide, so neighbours overlap and knobs have room. The
    /// shader of JigsawPiece reckons with the same two numbers.
    /// </summary>
    private const int PieceSide = 84,
        PictureSide = 256;

    public JigsawPiece piecePrefab = null!;
    public Image imgPreview = null!;
    public Text txtHeader = null!;
    public Text txtNoTasks = null!;
    public UIMultiSectionTableView tableList = null!;
    public int colCount = 6,
        rowCount = 5;

    /// <summary>Whether the piece at a column and row has a hole above or on its right, for the knob of its neighbour.</summary>
    [RuntimeState]
    public bool[,] topConnector = new bool[0, 0],
        rightConnector = new bool[0, 0];

    /// <summary>
    /// Null before Initialize and for an unknown id; Refresh then finds no tasks and shows
    /// txtNoTasks.
    /// </summary>
    private ResourceItem? data;

    public void Initialize(int id)
    {
        data = ResourceItem.Get(id);
        imgPreview.Sprite = data?.sprite;
        txtHeader.Text = data?.name ?? "";
        Refresh();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_ACHIEVEMENT_UPDATED)
            Refresh();
        else if (e.type == GameEventType.SCREEN_ORIENTATION_CHANGED)
            FitBoard();
    }

    public override void Refresh()
    {
        var tasks = ResourceManager.Get().achievements.Values.Where(task => data != null && task.frameID == data.id).ToArray();
        txtNoTasks.SetActive(tasks.Length == 0);
        tableList.Initialize(
            section => section == 0 ? tasks.Length : 0,
            (_, row, cell) => cell.GetComponent<Cell_Achievement>()!.Show(tasks[row], AchievementList.RecordOf(tasks[row]))
        );
    }

    protected override void OnStart()
    {
        base.OnStart();
        topConnector = new bool[colCount, rowCount];
        rightConnector = new bool[colCount, rowCount];
        // The prefab is only a pattern to clone, and its parent serves as the board.
        piecePrefab.SetActive(false);
        FitBoard();
        // The order matters: a piece reads the connectors of its left neighbour and of the one in
        // the row below, which must have been cut before.
        for (var row = 0; row < rowCount; row++)
        for (var column = 0; column < colCount; column++)
            Lay(column, row);
    }

    private RectTransform Board => (RectTransform)piecePrefab.Transform.Parent!;

    /// <summary>The pieces together are as large as it.</summary>
    private void FitBoard()
    {
        Board.LayoutNow();
        // With 6 columns the pieces take 504 units, so a board 1008 wide gets a scale of 2. Width
        // and height scale separately.
        Board.LocalScale = new Vector3(Board.Width / (colCount * PieceSide), Board.Height / (rowCount * PieceSide), 1);
    }

    private void Lay(int column, int row)
    {
        var piece = piecePrefab.Clone(Board, active: true);
        var place = piece.GameObject.Rectangle!;
        place.Size = new Vector2(PictureSide);
        // Centres the grid on the board: of 6 columns the first lies at -2.5 * 84 = -210 and the
        // last at 210. Row 0 is the bottom one.
        place.LocalPosition = new Vector3(column - (colCount - 1) / 2f, row - (rowCount - 1) / 2f, 0) * PieceSide;
        var left = column == 0 ? JigsawPiece.Straight : Fit(rightConnector[column - 1, row]);
        var right = column == colCount - 1 ? JigsawPiece.Straight : Cut(out rightConnector[column, row]);
        var top = row == rowCount - 1 ? JigsawPiece.Straight : Cut(out topConnector[column, row]);
        var bottom = row == 0 ? JigsawPiece.Straight : Fit(topConnector[column, row - 1]);
        // About half the pieces get no outline. Their connectors are cut all the same, so a
        // neighbour that is drawn still has a side to fit. The colour merely carries the four side
        // values to the shader.
        piece.Show(Host.Current.Random.Next(2) == 0 ? Color.White : new Color(left, right, top, bottom));
    }

    private static float Fit(bool neighbourHasHole) => neighbourHasHole ? JigsawPiece.Knob : JigsawPiece.Hole;

    /// <summary>
    /// Throws a coin for a shared side and records it, so that Fit can later give the neighbour the
    /// opposite shape.
    /// </summary>
    private static float Cut(out bool isHole)
    {
        isHole = Host.Current.Random.Next(2) == 0;
        return isHole ? JigsawPiece.Hole : JigsawPiece.Knob;
    }
}
