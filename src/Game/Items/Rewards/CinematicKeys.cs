using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>Stands on a cut-scene's canvas and keeps the keys from the screens below. Escape skips, once that is allowed.</summary>
[Rectangle]
public sealed class CinematicKeys : Component, IKeyLayer
{
    public Button skip = null!;

    bool IKeyLayer.TakesKeys => true;
    bool IKeyLayer.IsModal => true;
    bool IKeyLayer.IsReveal => true;

    bool IKeyLayer.HandleEscape()
    {
        skip.Press();
        return true;
    }
}
