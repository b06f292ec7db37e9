using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Stands for a control of a match in the layout editor. While it is dragged, all the others are frozen.</summary>
[Rectangle]
public sealed class KeySetting : Component, IPressable
{
    /// <summary>Graphics with this tag turn red while it is held.</summary>
    private const string Target = "Target";

    private static readonly Color Held = new(1, 0, 0);

    /// <summary>Its place among the popup's controls.</summary>
    public int index;

    public Popup_KeySettings popup_KeySettings = null!;
    public KeyPosType KeyType;

    /// <summary>Frozen: it ignores the pointer and stays where it is.</summary>
    [RuntimeState]
    public bool isScrollRect;

    private bool bTouch;
    private Vector2? originpos;
    private Vector2 lastPos,
        _loadedPlace;
    private int siblingIndex;
    private int _finger;
    private (Graphic Graphic, Color? Color)[] _targets = [];

    /// <summary>It lies elsewhere than when the editor opened.</summary>
    public bool HasMoved => btRect.AnchoredPosition != _loadedPlace;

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
        ControlLayout.KeepInReach(btRect);
        lastPos = _loadedPlace = btRect.AnchoredPosition;
    }

    public void SaveData() => ControlLayout.Keep(btRect, KeyType);

    /// <summary>Back to its designed place and size.</summary>
    public void ReSetData()
    {
        btRect.AnchoredPosition = lastPos = originpos ?? btRect.AnchoredPosition;
        btRect.LocalScale = Vector3.One;
    }

    /// <summary>Back to where it last came to rest.</summary>
    public void LastPos()
    {
        btRect.AnchoredPosition = lastPos;
        bTouch = false;
        Refresh();
    }

    public void Refresh()
    {
        ControlLayout.Scale(btRect, KeyType);
        foreach (var (graphic, color) in _targets)
            graphic.Color = bTouch ? Held : color;
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (isScrollRect || bTouch)
            return;
        popup_KeySettings.OnDisableKeyMove(index);
        siblingIndex = btRect.SiblingIndex;
        btRect.SetAsLastSibling();
        _finger = pointer.Finger;
        bTouch = true;
        Refresh();
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (!bTouch || pointer.Finger != _finger)
            return;
        popup_KeySettings.OnEnableKeyMove();
        btRect.SiblingIndex = siblingIndex;
        lastPos = btRect.AnchoredPosition;
        bTouch = false;
        Refresh();
    }

    protected override void OnCreate() =>
        _targets = [
            .. GameObject
                .GetComponentsInChildren<Graphic>()
                .Where(static graphic => graphic.GameObject.Tag == Target)
                .Select(static graphic => (graphic, graphic.Color)),
        ];

    /// <summary>Its middle goes to the finger, as long as that is the only one.</summary>
    protected override void OnUpdate()
    {
        if (isScrollRect)
            LastPos();
        else if (bTouch && Inputs.Touches is [{ Phase: not TouchPhase.Began } only] && btRect.Parent is RectTransform parent)
            if (parent.TryFromScreen(only.Position, out var point))
                btRect.LocalPosition = new Vector3(point, 0);
    }
}
