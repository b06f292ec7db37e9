using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A key in the corner of a button, which presses that button. On a pad it only names what works the pad.</summary>
public sealed class KeyCap : Component
{
    /// <summary>All that show now, in the order in which they came.</summary>
    private static readonly HostLocal<List<KeyCap>> _shown = new(static () => []);

    public Key key;

    /// <summary>Instead of a key; the move pad stands for none.</summary>
    public PadKey pad = PadKey.Move;

    public Text txtKey = null!;
    public Icon imgMouse = null!;

    private readonly PlayerControls _controls = new(static key => Scene_Game.Get()?.GetPad(key));
    private MouseButton? _shownButton;
    private IKeyLayer? _opened;

    private bool CanPress => GetComponentInParent<Button>() is { } button && Host.Current.Interface.Focus.IsReachable(button);

    protected override void OnCreate() => ShowName();

    protected override void OnEnable() => _shown.Value.Add(this);

    protected override void OnDisable() => _shown.Value.Remove(this);

    protected override void OnUpdate()
    {
        ShowName();
        if (pad != PadKey.Move)
            ShowButton(_controls.ButtonOf(pad));
        else if (Inputs.IsPressed(key) && key is not (Key.Return or Key.Escape or Key.Tab)) // those are the scene's to hand out
            Press();
    }

    private void ShowName() => txtKey.Text = KeyNames.For(pad == PadKey.Move ? key : PlayerControls.KeyOf(pad));

    /// <summary>Of several buttons with the key the latest one is meant. The same key closes the dialog that it opened.</summary>
    private void Press()
    {
        var dialogs = DialogKeys.Get();
        if (_shown.Value.FindLast(cap => cap.key == key && cap.CanPress) is { } meant)
        {
            if (meant != this)
                return;
            var before = dialogs.Top;
            GetComponentInParent<Button>()!.Press();
            _opened = dialogs.Top == before ? null : dialogs.Top;
        }
        else if (_opened != null && dialogs.Top == _opened)
            GameManager.Get().scene!.GoBack();
    }

    private void ShowButton(MouseButton? button)
    {
        if (button == _shownButton)
            return;
        _shownButton = button;
        imgMouse.SetActive(button != null);
        imgMouse.Shape = button == MouseButton.Left ? "mouseLeft" : "mouseRight";
    }
}
