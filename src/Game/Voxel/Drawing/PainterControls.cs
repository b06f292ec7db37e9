using Hubbub.Engine.UI;

namespace Hubbub.Game.Voxel;

/// <summary>
/// Gives a drawing board a button for each colour of its palette, and greys out undo and redo while they have nothing to do.
/// </summary>
public sealed class PainterControls : Component
{
    public Painter painter = null!;

    /// <summary>What every colour is a copy of.</summary>
    public Button cellColor = null!;

    public Button btUndo = null!,
        btRedo = null!;

    protected override void OnCreate()
    {
        cellColor.SetActive(false);
        foreach (var (i, color) in Painter.Palette.Index())
        {
            var cell = cellColor.Clone(cellColor.Transform.Parent, active: true);
            cell.Color = color;
            cell.Clicked.Add(() => painter.SetColor(i));
        }
    }

    protected override void OnUpdate()
    {
        btUndo.Interactable = painter.canUndo;
        btRedo.Interactable = painter.canRedo;
    }
}
