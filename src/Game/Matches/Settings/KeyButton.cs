using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A key in the list of controls. In the settings a press switches it on, and it waits for the key to take its place.</summary>
public sealed class KeyButton : Toggle
{
    public Key key;
    public Text txtKey = null!;

    private Popup_KeySettings? _editor;

    protected override void OnCreate()
    {
        base.OnCreate();
        _editor = GetComponentInParent<Popup_KeySettings>();
        Interactable = _editor != null;
        ShowName();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        ShowName();
        if (IsOn && Host.Current.Interface.Focus.Current != this)
            Wait(false);
    }

    protected override void OnPressed() => Wait(!IsOn);

    protected override bool OnKey(in InputEvent input)
    {
        if (!IsOn)
            return base.OnKey(input);
        if (input.Kind != InputKind.KeyDown)
            return true;
        if (input.Key == Key.Escape)
            Wait(false);
        else if (!KeyChoice.IsFree(input.Key))
            _editor!.ShowHint("Popup_KeySettings_NotFree");
        else
        {
            Wait(false);
            _editor!.Choose(key, input.Key);
        }
        return true;
    }

    private void ShowName() => txtKey.Text = KeyNames.For(key);

    private void Wait(bool waits)
    {
        IsOn = waits;
        _editor!.ShowHint(waits ? "Popup_KeySettings_Wait" : "Popup_KeySettings_Keys");
        var focus = Host.Current.Interface.Focus;
        if (waits)
            focus.Set(this);
        else if (focus.Current == this && focus.Reached != this)
            focus.Clear(); // after a click Return means the dialog again
    }
}
