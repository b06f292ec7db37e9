namespace Hubbub.Game.Session;

/// <summary>Lets Escape close a panel that is no popup, while it is shown and nothing lies above it.</summary>
public sealed class EscapeTrigger : Component, IKeyLayer
{
    public Signal Pressed { get; } = new();

    bool IKeyLayer.TakesKeys => Enabled;

    bool IKeyLayer.IsModal => false;

    bool IKeyLayer.HandleEscape()
    {
        Pressed.Invoke();
        return true;
    }

    protected override void OnEnable() => DialogKeys.Get().HandlePopupsChanged();

    protected override void OnDisable() => DialogKeys.Get().RenewCaret(this);
}
