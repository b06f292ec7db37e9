using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Stands for a control of a match in the layout editor. While it is dragged, all the others are frozen.</summary>
[Rectangle]
public sealed class KeySetting : Component, IPressable, IDraggable
{
    private const float HeldHalo = 8;

    /// <summary>Its place among the popup's controls.</summary>
    public int index;

    public Popup_KeySettings popup_KeySettings = null!;
    public KeyPosType KeyType;

    /// <summary>Frozen: it ignores the pointer and stays where it is.</summary>
    [RuntimeState]
    public bool isScrollRect;

    private bool bTouch;
    private Vector2? originpos;
    private Vector2 _finger;

    private RectTransform btRect => GameObject.Rectangle!;

    public void Initalize()
    {
        originpos ??= btRect.AnchoredPosition;
        isScrollRect = bTouch = false;
        LoadData();
    }

    public void LoadData()
    {
        ReSetData();
        ControlLayout.Arrange(btRect, KeyType);
    }

    public void SaveData() => ControlLayout.Keep(btRect, KeyType);

    /// <summary>Back to its designed place and size.</summary>
    public void ReSetData()
    {
        btRect.AnchoredPosition = originpos ?? btRect.AnchoredPosition;
        btRect.LocalScale = Vector3.One;
    }

    public void Refresh()
    {
        ControlLayout.Scale(btRect, KeyType);

        // A pad may be its knob alone, so the knob is what lights up.
        var marked = GameObject.Get<Panel>("knob") ?? GetComponent<Panel>()!;
        marked.Halo = bTouch ? HeldHalo : 0;
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (isScrollRect)
            return;
        popup_KeySettings.OnDisableKeyMove(index);
        bTouch = true;
        Refresh();
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (!bTouch)
            return;
        popup_KeySettings.OnEnableKeyMove();
        bTouch = false;
        Refresh();
    }

    public bool OnDragBegin(PointerEvent pointer) =>
        btRect.Parent is RectTransform parent && parent.TryFromScreen(pointer.Position, out _finger);

    public void OnDrag(PointerEvent pointer)
    {
        if (!((RectTransform)btRect.Parent!).TryFromScreen(pointer.Position, out var finger))
            return;
        if (bTouch && !isScrollRect && Inputs.Touches.Count(static touch => touch.IsDown) <= 1)
            btRect.AnchoredPosition += finger - _finger;
        _finger = finger;
    }

    public void OnDragEnd(PointerEvent pointer) { }
}
