using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Something that lies over the scene and gets Escape and Return while it is the topmost one.</summary>
public interface IKeyLayer
{
    GameObject GameObject { get; }

    /// <summary>False for what the player only reads, such as a toast.</summary>
    bool TakesKeys { get; }

    /// <summary>The keyboard belongs to it: nothing beneath it keeps the caret.</summary>
    bool IsModal { get; }

    /// <summary>It uncovers what the player has got. Whatever others want waits until it closes.</summary>
    bool IsReveal => false;

    /// <returns>False leaves the key to the scene's back handling.</returns>
    bool HandleEscape();
}

/// <summary>
/// The keyboard rules that all dialogs share. Escape closes the topmost one, Return presses its primary button, and a form has the caret in
/// its first field.
/// </summary>
public sealed class DialogKeys
{
    private static readonly HostLocal<DialogKeys> Running = new(() => new DialogKeys());

    /// <summary>The controls from which the keyboard opened the dialogs that are open now, or where it was when they came. It returns there.</summary>
    private readonly List<(IKeyLayer Dialog, IFocusable Opener, bool WasPressed)> _openers = [];

    private List<IKeyLayer> _layers = [];
    private IKeyLayer? _caretOwner;

    /// <summary>
    /// What the keyboard had reached, or where the caret was, when the first dialog of this frame opened, which may have taken it at once;
    /// and at the end of the frame before, for one that took it even before it was open.
    /// </summary>
    private IFocusable? _reached,
        _reachedBefore;

    private bool _hasChanged;

    public static DialogKeys Get() => Running.Value;

    /// <summary>The layer that is drawn last; null when the scene itself has the keys.</summary>
    public IKeyLayer? Top => Host.Current.Objects.FindAll<IKeyLayer>().FindLast(static layer => layer.TakesKeys);

    /// <summary>Something lies over the scene that wants an answer. Cheap enough to ask in every frame.</summary>
    public bool IsAnyOpen => _layers.Exists(IsOpen);

    /// <summary>
    /// One of those has the keyboard to itself. Beside the others, such as the guide over the first match, the player goes on steering.
    /// </summary>
    public bool IsModalOpen => _layers.Exists(static layer => layer.IsModal && IsOpen(layer));

    /// <summary>The player looks what a present holds.</summary>
    public static bool IsRevealOpen => Host.Current.Objects.FindAll<IKeyLayer>().Exists(static layer => layer.IsReveal && layer.TakesKeys);

    /// <summary>Presses the primary button below that object, if there is exactly one that the mouse could press, too.</summary>
    public static bool PressPrimary(GameObject root)
    {
        var focus = Host.Current.Interface.Focus;
        if (root.GetComponentsInChildren<Button>().FindAll(button => button.IsDefault && focus.IsReachable(button)) is not [var only])
            return false;
        only.Press();
        return true;
    }

    /// <returns>Whether the key was used up.</returns>
    internal bool HandleEscape() => GameManager.Get().IsLoadingShown || CloseList() || Top?.HandleEscape() == true;

    /// <inheritdoc cref="HandleEscape"/>
    /// <remarks>The topmost layer may be a mere page of a dialog, which has the keyboard.</remarks>
    internal bool HandleReturn() => GameManager.Get().IsLoadingShown || (Top is { } top && PressPrimary(top.GameObject)) || IsModalOpen;

    private static IFocusable? FindReached()
    {
        var focus = Host.Current.Interface.Focus;
        return focus.Home ?? focus.Current as InputField;
    }

    /// <summary>A popup has opened or closed. The caret follows at the end of the frame, when the opener has filled it.</summary>
    internal void HandlePopupsChanged()
    {
        _reached ??= FindReached();
        _hasChanged = true;
    }

    internal void Update()
    {
        Host.Current.Interface.Focus.FollowsArrows = GameManager.Get().scene is { hasMenuKeys: true } || IsModalOpen;
        if (_hasChanged)
            FollowPopups();
        _reachedBefore = FindReached();
    }

    private void FollowPopups()
    {
        _hasChanged = false;
        var before = _layers;
        _layers = Host.Current.Objects.FindAll<IKeyLayer>();
        var dialog = _layers.FindLast(static layer => layer.TakesKeys && layer.IsModal);
        var focus = Host.Current.Interface.Focus;
        focus.Area = dialog?.GameObject;
        var (opener, wasPressed) = TakeOpenerOfClosed();
        if (opener != null && dialog != null && !IsOn(dialog, opener))
        {
            if (!_openers.Exists(each => each.Dialog == dialog))
                _openers.Add((dialog, opener, wasPressed)); // it lies beneath that one, too
            opener = null;
        }
        else if (opener == null && _layers.FindLast(IsOpen) is { } top && _reached is { } reached && IsOpenedFrom(top, reached, before))
        {
            reached = IsOn(top, reached) ? _reachedBefore : reached;
            if (reached != null && (top.IsModal || reached is not InputField)) // beside the others the player writes on
            {
                _openers.RemoveAll(each => each.Dialog == top);
                _openers.Add((top, reached, reached == focus.Pressed));
            }
        }
        _reached = null;
        if (dialog != null && dialog != _caretOwner)
            MoveCaretInto(dialog.GameObject, opener);
        _caretOwner = dialog;
        if (opener != null && wasPressed && !focus.FollowsArrows)
            focus.GoFrom(opener); // the player steers on, and the next Return is not for it
        else if (opener != null)
            focus.Return(opener);
        focus.Openers = [.. _openers.Select(static each => each.Opener)];
    }

    /// <summary>
    /// The dialog gets the caret anew at the end of the frame, if it is open then: a pooled one may close and open again within one frame,
    /// and Escape ends the typing also where it closes nothing.
    /// </summary>
    internal void RenewCaret(IKeyLayer popup)
    {
        if (_caretOwner == popup)
            _caretOwner = null;
        _hasChanged = true;
    }

    /// <summary>Puts the caret into the first field below that object. One of several must not change what Return does.</summary>
    internal static bool EnterField(GameObject page)
    {
        switch (page.GetComponentsInChildren<InputField>().FindAll(static field => field.Interactable))
        {
            case [var only]:
                only.Focus();
                return true;
            case [{ LeavesReturn: true } first, ..]:
                first.FocusAnew(); // a form begins with a suggestion
                return true;
            default:
                return false;
        }
    }

    /// <summary>
    /// One dialog may have led to the next; the first control of that chain counts. One that only hides behind the next is not closed.
    /// </summary>
    private (IFocusable? Opener, bool WasPressed) TakeOpenerOfClosed()
    {
        var first = (Opener: default(IFocusable), WasPressed: false);
        while (
            _openers is [.., var last]
            && !_layers.Exists(layer => layer == last.Dialog && layer.TakesKeys)
            && !(last.Dialog is UIPopup_Base popup && GameManager.Get().IsOpen(popup))
        )
        {
            first = last.Opener is Component { IsAlive: true } ? (last.Opener, last.WasPressed) : first;
            _openers.RemoveAt(_openers.Count - 1);
        }
        return first;
    }

    private static bool IsOpen(IKeyLayer layer) => layer is Component { IsActiveAndEnabled: true } and not Popup_Loading && layer.TakesKeys;

    /// <summary>An open list of choices lies above everything else.</summary>
    private static bool CloseList()
    {
        var open = Host.Current.Objects.FindAll<Dropdown>().Find(static dropdown => dropdown.IsOpen);
        open?.Close();
        return open != null;
    }

    /// <summary>One that leaves the player the controls beside it may have been open, and now tells of another of them.</summary>
    private static bool IsOpenedFrom(IKeyLayer top, IFocusable reached, List<IKeyLayer> before) =>
        !before.Contains(top) || !top.IsModal && !IsOn(top, reached);

    private static bool IsOn(IKeyLayer dialog, IFocusable target) =>
        dialog.GameObject.GetComponentsInChildren<IFocusable>(includeInactive: true).Contains(target);

    /// <param name="opener">
    /// The keyboard returns there. After a dialog's primary button that would be no use: a message has come of what was typed.
    /// </param>
    private static void MoveCaretInto(GameObject dialog, IFocusable? opener)
    {
        var focus = Host.Current.Interface.Focus;
        if (opener is null or Button { IsDefault: true } && EnterField(dialog))
            return;
        if (!dialog.GetComponentsInChildren<InputField>().Exists(field => field == focus.Current))
            focus.Clear();
    }
}
