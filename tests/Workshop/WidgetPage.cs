using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

/// <summary>
/// Every widget in every state. On a picture nobody touches them, so the page holds one button down and types into one field itself.
/// </summary>
public sealed class WidgetPage : ScrollView
{
    private const int Finger = 99;

    public Button pressed = null!;
    public InputField typing = null!;

    private bool _isHolding;

    protected override void OnStart()
    {
        base.OnStart();
        Run(Touch());
    }

    protected override void OnUpdate()
    {
        if (!_isHolding || !Host.Current.Input.IsPressed(MouseButton.Left))
            return;
        _isHolding = false;
        Host.Current.Input.Post(InputEvent.TouchUp(Finger, default)); // somebody is here
    }

    private IEnumerator<Wait?> Touch()
    {
        var button = pressed.GameObject.Rectangle!;
        button.LayoutNow();
        Host.Current.Input.Post(InputEvent.TouchDown(Finger, button.ToScreen(button.Rect.Center)));
        _isHolding = true;
        yield return Wait.Until(() => pressed.IsPressed);
        typing.Focus();
    }
}
