using Hubbub.Engine.Input;

namespace Hubbub.Engine.UI;

/// <summary>Something that the keyboard can speak to.</summary>
public interface IFocusable
{
    bool CanFocus { get; }

    /// <param name="byKey">The keyboard brought the focus here, so it has to be seen.</param>
    void OnFocus(bool byKey);

    void OnBlur();

    /// <summary>Takes a key press, a typed text or a composition; false when it means nothing here.</summary>
    bool OnInput(in InputEvent input);
}

/// <summary>
/// Knows which widget the keyboard speaks to, and moves on with Tab. Keys that a widget takes are not seen by the game: who types a
/// message does not walk.
/// </summary>
public sealed class Focus
{
    private readonly Host _host;

    internal Focus(Host host) => _host = host;

    /// <summary>False keeps Tab from moving the focus: in a match it is a key like any other.</summary>
    public bool FollowsTab { get; set; } = true;

    /// <summary>The widget that has the focus, if any.</summary>
    public IFocusable? Current { get; private set; }

    public void Set(IFocusable? target) => Set(target, byKey: false);

    public void Clear() => Set(null);

    private void Set(IFocusable? target, bool byKey)
    {
        if (target == Current)
            return;
        var last = Current;
        Current = target;
        if (last.IsAlive())
            last.OnBlur();
        if (Current == target)
            target?.OnFocus(byKey);
    }

    /// <summary>A press anywhere else takes the focus away.</summary>
    internal void OnPressed(RectTransform? hit)
    {
        var target = HitTest.FindHandler<IFocusable>(hit);
        if (target != Current)
            Clear();
    }

    internal void Run()
    {
        if (Current != null && !IsUsable(Current))
            Clear();
        var typing = _host.Input.Typing;
        for (var i = 0; i < typing.Count; i++)
        {
            var input = typing[i];
            var isTaken = Current?.OnInput(input) ?? false;
            if (!isTaken && FollowsTab && input is { Kind: InputKind.KeyDown, Key: Key.Tab })
                isTaken = Move(input.Modifiers.HasFlag(KeyModifiers.Shift) ? -1 : 1);
            if (isTaken && input.Kind == InputKind.KeyDown)
                _host.Input.Take(input.Key);
        }
    }

    /// <summary>Goes to the next widget that can be reached: what lies under a dialog is left out.</summary>
    private bool Move(int step)
    {
        var reachable = _host.Objects.FindAll<IFocusable>().FindAll(IsReachable);
        if (reachable.Count == 0)
            return false;
        var place = Current == null ? -1 : reachable.IndexOf(Current);
        if (place < 0 && step < 0)
            place = 0;
        Set(reachable[(place + step + reachable.Count) % reachable.Count], byKey: true);
        return true;
    }

    /// <summary>It is switched on, and nothing covers its middle.</summary>
    public bool IsReachable(IFocusable target)
    {
        if (!IsUsable(target) || ((Component)target).GameObject.Rectangle is not { } rectangle)
            return false;
        var middle = rectangle.ToScreen(rectangle.Rect.Center);
        return HitTest.FindHandler<IFocusable>(HitTest.Find(_host.Interface.Canvases, middle)) == target;
    }

    private static bool IsUsable(IFocusable target) => target is Component { IsActiveAndEnabled: true } && target.CanFocus;
}
