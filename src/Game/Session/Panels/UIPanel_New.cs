using Hubbub.Engine.Templates;

namespace Hubbub.Game.Session;

/// <summary>A panel inside a popup, often one of its tabs.</summary>
[Rectangle]
public class UIPanel_New : Component
{
    /// <summary>The popup that owns this panel; none before <see cref="Initialize"/>.</summary>
    [RuntimeState]
    public GameObject? objParent;

    public virtual void Refresh() { }

    public virtual void Initialize(GameObject parent) => objParent = parent;

    public virtual void Show() => GameObject.SetActive(true);

    public virtual void Hide() => GameObject.SetActive(false);
}
