using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Stands for a control of a match. One finger drags it where it belongs; meanwhile all the others stay.</summary>
[Rectangle]
public sealed class KeySetting : Component, IPressable, IDraggable
{
    private const float HeldHalo = 8;

    public KeyPosType keyType;

    private Popup_KeySettings _popup = null!;
    private Vector2 _originpos,
        _finger;

    private RectTransform Area => GameObject.Rectangle!;

    public void Initialize(Popup_KeySettings popup) => (_popup, _originpos) = (popup, Area.AnchoredPosition);

    public void LoadData()
    {
        ResetData();
        ControlLayout.Arrange(Area, keyType);
    }

    public void SaveData() => ControlLayout.Keep(Area, keyType);

    /// <summary>Back to where it was designed to be.</summary>
    public void ResetData() => Area.AnchoredPosition = _originpos;

    public void Refresh() => ControlLayout.Dress(Area, keyType);

    public void OnPointerDown(PointerEvent pointer)
    {
        if (_popup.Hold(this))
            GetComponent<Panel>()!.Halo = HeldHalo;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        _popup.LetGo(this);
        GetComponent<Panel>()!.Halo = 0;
    }

    public bool OnDragBegin(PointerEvent pointer) =>
        Area.Parent is RectTransform parent && parent.TryFromScreen(pointer.Position, out _finger);

    public void OnDrag(PointerEvent pointer)
    {
        if (!((RectTransform)Area.Parent!).TryFromScreen(pointer.Position, out var finger))
            return;
        if (_popup.Holds(this) && Inputs.Touches.Count(static touch => touch.IsDown) <= 1)
            Area.AnchoredPosition += finger - _finger;
        _finger = finger;
    }

    public void OnDragEnd(PointerEvent pointer) { }
}
