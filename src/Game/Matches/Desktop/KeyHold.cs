using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Lets a button act for as long as it is held, or its key.</summary>
public sealed class KeyHold : Component
{
    public Key key;

    private bool _isHeld;

    public Signal Pressed { get; } = new();
    public Signal Released { get; } = new();

    protected override void OnUpdate() =>
        Follow(Inputs.IsHeld(key) && PlayerControls.HasKeys || GetComponent<Button>() is { IsPressed: true });

    protected override void OnDisable() => Follow(false);

    private void Follow(bool isHeld)
    {
        if (isHeld == _isHeld)
            return;
        _isHeld = isHeld;
        (isHeld ? Pressed : Released).Invoke();
    }
}
