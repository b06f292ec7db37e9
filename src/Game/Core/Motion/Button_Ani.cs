using Hubbub.Engine.Animation;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>Plays the states "Pressed" and "Disable" of its animator while its button goes down and up.</summary>
public sealed class Button_Ani : Component
{
    private Animator _Ani = null!;
    private Button _button = null!;
    private bool _wasPressed;

    protected override void OnCreate()
    {
        _Ani = GetComponent<Animator>() ?? throw new InvalidOperationException($"{this} needs an animator.");
        _button = GetComponent<Button>() ?? throw new InvalidOperationException($"{this} needs a button.");
    }

    protected override void OnUpdate()
    {
        if (_wasPressed == _button.IsPressed)
            return;
        _wasPressed = _button.IsPressed;
        _Ani.Play(_wasPressed ? "Pressed" : "Disable");
    }
}
