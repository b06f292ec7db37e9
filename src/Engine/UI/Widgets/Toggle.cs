namespace Hubbub.Engine.UI;

/// <summary>A button that stays on or off: a tab, a choice of several, a tick.</summary>
public class Toggle : Button
{
    private bool _isOn;
    private Color? _onColor,
        _onInk,
        _onAccent;
    private ToggleGroup? _group;

    /// <summary>Its colours while it is on.</summary>
    public Color? OnColor
    {
        get => _onColor;
        set => Set(ref _onColor, value);
    }

    public Color? OnInk
    {
        get => _onInk;
        set => SetForChildren(ref _onInk, value);
    }

    public Color? OnAccent
    {
        get => _onAccent;
        set => SetForChildren(ref _onAccent, value);
    }

    /// <summary>Of the toggles in a group only one is on. Without one, the nearest group above counts.</summary>
    public ToggleGroup? Group
    {
        get => _group;
        set
        {
            if (_group == value)
                return;
            _group?.Remove(this);
            _group = value;
            if (IsActiveAndEnabled)
                value?.Add(this);
        }
    }

    /// <summary>Setting another value tells everybody, as a click does.</summary>
    public bool IsOn
    {
        get => _isOn;
        set => Change(value, isSilent: false);
    }

    /// <summary>Hears the new value. In a group those that go off are heard first.</summary>
    public Signal<bool> Changed { get; } = new();

    public void SetWithoutNotify(bool isOn) => Change(isOn, isSilent: true);

    internal override Color? ShownInk => IsOn && Interactable ? OnInk ?? base.ShownInk : base.ShownInk;
    internal override Color? ShownAccent => IsOn && Interactable ? OnAccent ?? base.ShownAccent : base.ShownAccent;

    protected override Plate ShownPlate
    {
        get
        {
            var plate = base.ShownPlate;
            if (IsOn && Interactable)
                plate.Color = OnColor ?? plate.Color;
            if (!IsOn)
                plate.Tail = 0;
            return plate;
        }
    }

    /// <summary>The plate of a chosen tab, which slides from one to the next.</summary>
    internal Plate ChosenPlate => ShownPlate;

    internal Tabs? Tabs => Transform.Parent is RectTransform { Graphic: Tabs tabs } ? tabs : null;

    protected internal override bool IsBlank => false;

    protected internal override void Paint(Painter painter)
    {
        if (!IsOn || Tabs == null)
            base.Paint(painter);
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        if (_group == null)
            _group = GetComponentInParent<ToggleGroup>();
        _group?.Add(this);
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        _group?.Remove(this);
    }

    protected override void OnPressed()
    {
        if (!IsOn || _group is not { AllowsNone: false })
            IsOn = !IsOn;
    }

    /// <summary>For what moves when the value changes.</summary>
    protected virtual void OnSwitched() => Tabs?.Follow(this);

    private void Change(bool isOn, bool isSilent)
    {
        if (_isOn == isOn)
            return;
        _isOn = isOn;
        GameObject?.Rectangle?.RepaintTree();
        OnSwitched();
        if (isOn && IsActiveAndEnabled)
            _group?.OnChosen(this, isSilent);
        if (!isSilent)
            Changed.Invoke(isOn);
    }
}

/// <summary>Keeps one of its toggles on.</summary>
[Rectangle]
public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> _toggles = [];

    /// <summary>A click on the chosen one switches it off.</summary>
    public bool AllowsNone { get; set; }

    public IReadOnlyList<Toggle> Toggles => _toggles;

    /// <summary>The first one that is on.</summary>
    public Toggle? Chosen => _toggles.Find(static toggle => toggle.IsOn);

    /// <summary>Switches all off, whatever <see cref="AllowsNone"/> says.</summary>
    public void Clear()
    {
        foreach (var toggle in _toggles.ToArray())
            toggle.IsOn = false;
    }

    internal void Add(Toggle toggle)
    {
        if (_toggles.Contains(toggle))
            return;
        _toggles.Add(toggle);
        if (toggle.IsOn)
            OnChosen(toggle, isSilent: false);
    }

    internal void Remove(Toggle toggle) => _toggles.Remove(toggle);

    internal void OnChosen(Toggle chosen, bool isSilent)
    {
        foreach (var toggle in _toggles.ToArray())
            if (toggle == chosen)
                continue;
            else if (isSilent)
                toggle.SetWithoutNotify(false);
            else
                toggle.IsOn = false;
    }
}
