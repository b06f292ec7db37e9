/*
 * Fills one album entry from a picture's row, with preview, count and bar all drawn from one
 * FrameState.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A collectable picture in the album, with its pieces so far.</summary>
public sealed class Cell_AlbumPicture : UICell
{
    public FramePicture preview = null!;
    public Text txtName = null!,
        txtDesc = null!,
        txtPieces = null!;
    public Bar barProgress = null!;

    public void Show(ResourceItem frame)
    {
        var state = FrameState.Of(frame);
        preview.Show(frame, state, selected: -1);
        txtName.Text = frame.name;
        txtDesc.Text = frame.desc;
        txtPieces.Text = $"{state.Done} / {state.Total}";
        // A picture without tasks has a total of 0; dividing by 1 instead gives an empty bar
        // rather than NaN.
        barProgress.Value = state.Done / (float)Math.Max(state.Total, 1);
    }
}
