using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Session;

/// <summary>The base of scene roots and full-screen panels: it hears the game and both connections.</summary>
[Rectangle]
public abstract class UIPanel : Component, EventListener
{
    /// <summary>Shown when the panel is created, whatever the layout was saved with.</summary>
    public GameObject?[] initActives = [];

    public GameObject?[] initDeactives = [];

    protected override void OnCreate()
    {
        GameManager.Get().AddListener(this);
        WorldClient.Get().AddListener(this);
        EdgeClient.Get().AddListener(this);
        foreach (var shown in initActives)
            shown?.SetActive(true);
        foreach (var hidden in initDeactives)
            hidden?.SetActive(false);
    }

    protected override void OnStart() => Refresh();

    protected override void OnDestroy()
    {
        GameManager.Get().RemoveListener(this);
        WorldClient.Get().RemoveListener(this);
        EdgeClient.Get().RemoveListener(this);
    }

    public virtual void Refresh() { }

    public virtual void HandleEvent(GameEvent e) { }

    /// <summary>Whether that finger rests on the interface; any finger for a negative number.</summary>
    public bool IsPointerOnUI(int button)
    {
        foreach (var touch in Inputs.Touches)
            if ((button < 0 || touch.Finger == button) && Host.Current.Interface.IsPointerOver(touch.Finger))
                return true;
        return false;
    }
}
