using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>A step of how a mode goes.</summary>
public sealed class Cell_ModeStep : UICell
{
    public Image icon = null!;
    public Text dec = null!;

    /// <param name="number">From 1.</param>
    public void Show(int mode, int number)
    {
        icon.Sprite = Utility.LoadResource<Sprite>($"ModeIcon/modeicon_{mode}_help_{number}.png");
        dec.Text = LocalizerUtility.L($"Mode_{mode}_help_{number}");
    }
}
