using Hubbub.Engine.Input;

namespace Hubbub.Game.Matches;

/// <summary>The key of a button that acts for as long as it is held.</summary>
public sealed class KeyHold : Component
{
    public Key key;

    private bool _isHeld;

    public Signal Pressed { get; } = new();
    public Signal Released { get; } = new();

    protected override void OnUpdate() => Follow(Inputs.IsHeld(key) && PlayerControls.HasKeys);

    protected override void OnDisable() => Follow(false);

    private void Follow(bool isHeld)
    {
        if (isHeld == _isHeld)
            return;
        _isHeld = isHeld;
        (isHeld ? Pressed : Released).Invoke();
    }
}
