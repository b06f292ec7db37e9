using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>Shows the picture of a mode on a panel in the mode's own colour.</summary>
[Rectangle]
public sealed class ModePlate : Component
{
    /// <summary>How much lighter the upper edge is.</summary>
    private const float Light = 0.18f;

    public Image picture = null!;

    public void Show(int mode) => Show(mode, ModeInfo.PictureOf(mode));

    public void Show(int mode, Sprite? sprite)
    {
        var panel = GetComponent<Panel>()!;
        panel.ColorBelow = ModeInfo.ColorOf(mode);
        panel.Color = Color.Lerp(panel.ColorBelow.Value, Color.White, Light);
        picture.Sprite = sprite;
    }
}
