using Hubbub.Engine.Templates;

namespace Hubbub.Game.Core;

/// <summary>The base of what shows one entry of a list. A list uses it for many entries, so nothing of the last one may stay.</summary>
[Rectangle]
public abstract class UICell : UIComponent
{
    public virtual void Refresh() { }

    public virtual void OnClickToButton() => PlayClick();
}
