namespace network;

partial class TGameResource
{
    private const int UsualCells = 4;
    private const int GridDelay = 100;

    private static readonly string[] RowNames = ["down", "left", "right", "up"];

    /// <summary>The frames that a picture of this size is cut into, by the name of their action. None reaches beyond the picture.</summary>
    public Dictionary<string, TGameSpriteAction> CutActions(int width, int height)
    {
        var result = new Dictionary<string, TGameSpriteAction>();
        foreach (var action in spriteType == 0 ? CutGrid(width, height) : actions.Select(action => Clip(action, width, height)))
            result[action.name] = action;
        return result;
    }

    /// <summary>One action for each row of the sheet. Rows beyond the four directions share the empty name: the last one stays.</summary>
    private IEnumerable<TGameSpriteAction> CutGrid(int width, int height)
    {
        if (spriteCellX < 1)
            spriteCellX = UsualCells;
        if (spriteCellY < 1)
            spriteCellY = UsualCells;
        // A cell is at least one pixel, whatever the project says.
        int columns = Math.Min(spriteCellX, width),
            rows = Math.Min(spriteCellY, height);
        for (var row = 0; row < rows; row++)
        {
            var action = new TGameSpriteAction { name = RowNames.ElementAtOrDefault(row) ?? "", delay = GridDelay };
            int cellWidth = width / columns,
                cellHeight = height / rows;
            for (var column = 0; column < columns; column++)
                action.nodes.Add(
                    new()
                    {
                        x = cellWidth * column,
                        y = cellHeight * row,
                        width = cellWidth,
                        height = cellHeight,
                    }
                );
            yield return action;
        }
    }

    private static TGameSpriteAction Clip(TGameSpriteAction action, int width, int height)
    {
        var clipped = new TGameSpriteAction
        {
            name = action.name,
            delay = action.delay,
            loop = action.loop,
        };
        foreach (var cell in action.nodes)
        {
            int x = Math.Clamp(cell.x, 0, width),
                y = Math.Clamp(cell.y, 0, height);
            int cellWidth = Math.Clamp(cell.width, 0, width - x),
                cellHeight = Math.Clamp(cell.height, 0, height - y);
            clipped.nodes.Add(
                new()
                {
                    x = x,
                    y = y,
                    width = cellWidth,
                    height = cellHeight,
                }
            );
        }
        return clipped;
    }
}
