/*
 * Lets the player pick a palette colour through toggles cloned from one template, and keeps the
 * undo and redo buttons in step with the painter on every update. On OK the picture is encoded as
 * PNG and passed to the callback that Open stored.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Game.Voxel;

/// <summary>Lets the player draw a picture.</summary>
public sealed class Popup_Painter : UIPopup
{
    public Painter painter = null!;

    /// <summary>What every colour of the palette is a copy of.</summary>
    public Toggle cellColor = null!;

    public Button btUndo = null!,
        btRedo = null!;

    private const int Black = 14;

    /// <summary>
    /// Open sets this only after ShowPopup has returned; while it is null, OnOK still encodes the
    /// picture but hands it to nobody.
    /// </summary>
    private Action<byte[]>? _done;

    /// <param name="done">Gets the picture as a file.</param>
    public static void Open(Action<byte[]> done)
    {
        GameManager.Get().ShowPopup<Popup_Painter>()._done = done;
    }

    public override void OnOK()
    {
        using var drawing = painter.texture!.Image;
        using var file = drawing.Encode(SKEncodedImageFormat.Png, 100);
        // ToArray copies the bytes, so the receiver may keep them after the image and the encoded
        // data are disposed on return.
        _done?.Invoke(file.ToArray());
        base.OnOK();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        cellColor.SetActive(false);
        foreach (var (i, color) in Painter.Palette.Index())
        {
            var cell = cellColor.Clone(cellColor.Transform.Parent, active: true);
            cell.Get<Panel>("Color")!.Color = color;
            cell.Clicked.Add(() => painter.SetColor(i));
            cell.IsOn = i == Black;
        }
        // Matches the toggle switched on in the loop, so the first stroke has the colour shown as
        // chosen.
        painter.color = Painter.Palette[Black];
    }

    protected override void OnUpdate() => (btUndo.Interactable, btRedo.Interactable) = (painter.canUndo, painter.canRedo);
}
