using Hubbub.Engine.Templates;

namespace Hubbub.Game.Session;

/// <summary>A panel inside a popup, often one of its tabs.</summary>
[Rectangle]
public class UIPanel_New : UIComponent
{
    /// <summary>The popup that owns this panel; none before <see cref="Initialize"/>.</summary>
    [RuntimeState]
    public GameObject? objParent;

    public virtual void Refresh() { }

    public virtual void Initialize(GameObject parent) => objParent = parent;

    public virtual void Show() => GameObject.SetActive(true);

    public virtual void Hide() => GameObject.SetActive(false);

    public void Play_SFX_UI_Promote() => PlayFX("SFX_UI_Promote");

    public void Play_SFX_UI_Upgrade() => PlayFX("SFX_UI_Upgrade");

    public void Play_SFX_UI_Option_Change() => PlayFX("SFX_UI_Option_Change");

    public void Play_SFX_UI_Color_Roulette() => PlayFX("SFX_UI_Color_Roulette");
}
