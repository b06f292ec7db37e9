using Hubbub.Engine.Input;

namespace Hubbub.Engine.UI;

/// <summary>
/// A button that shows one of several words and opens a list of them. The layout brings the list, switched off, with one entry in it that
/// is copied for each word.
/// </summary>
public sealed class Dropdown : Button
{
    /// <summary>The list lies above everything else while it is open.</summary>
    private const int ListOrder = 32000;

    private const float ListGap = 8;

    private readonly List<Toggle> _entries = [];
    private string[] _options = [];
    private int _value,
        _marked;
    private GameObject? _blocker;

    /// <summary>The player writes on there when the list is closed.</summary>
    private InputField? _written;

    public Panel? List { get; set; }
    public Toggle? Entry { get; set; }

    public string[] Options
    {
        get => _options;
        set
        {
            _options = value;
            _value = Math.Clamp(_value, 0, Math.Max(0, value.Length - 1));
            ShowValue();
            if (IsOpen)
                FillList();
        }
    }

    /// <summary>Setting another value tells everybody, as a choice does.</summary>
    public int Value
    {
        get => _value;
        set => Change(value, isSilent: false);
    }

    public Signal<int> Changed { get; } = new();
    public Signal Opened { get; } = new();

    /// <summary>Hears every choice, also of the word that is shown already.</summary>
    public Signal<int> Chosen { get; } = new();

    public bool IsOpen => _blocker.IsAlive();

    public void SetWithoutNotify(int value) => Change(value, isSilent: true);

    public void Open()
    {
        if (IsOpen || List == null || Entry == null || GetRoot() is not { } root)
            return;
        _blocker = GameObject.CreateRectangle("blocker", root);
        _blocker.Rectangle!.Floating = true;
        _blocker.Rectangle.Stretch();
        _blocker.AddComponent<Canvas>().Order = ListOrder;
        _blocker.AddComponent<Button>().Clicked.Add(Close);

        List.GameObject.GetOrAddComponent<Canvas>().Order = ListOrder + 1;
        List.GameObject.SetActive(true);
        FillList();
        PlaceList(root);
        _written = Host.Current.Interface.Focus.Current as InputField;
        Host.Current.Interface.Focus.Set(this); // the arrow keys go through the list
        Opened.Invoke();
    }

    public void Close()
    {
        if (_blocker.IsAlive())
            _blocker.Destroy();
        if (List.IsAlive())
            List.GameObject.SetActive(false);
        if (_written is { IsActiveAndEnabled: true } && Host.Current.Interface.Focus.Current == this)
            _written.Focus();
        _written = null;
    }

    protected override void OnPressed() => Open();

    protected override bool OnKey(in InputEvent input)
    {
        if (!IsOpen || input.Kind != InputKind.KeyDown)
            return base.OnKey(input);
        switch (input.Key)
        {
            case Key.Return or Key.Space:
                Choose(_marked);
                return true;
            case Key.Up or Key.Down or Key.Tab:
                Mark(_marked + (input.Key == Key.Up || input.Key == Key.Tab && input.Modifiers.HasFlag(KeyModifiers.Shift) ? -1 : 1));
                return true;
            case Key.Home or Key.End:
                Mark(input.Key == Key.Home ? 0 : _options.Length);
                return true;
            default:
                return input.Key is Key.Left or Key.Right; // else they would lead out of the list
        }
    }

    protected internal override void OnCreate()
    {
        if (List.IsAlive())
            List.GameObject.SetActive(false);
        if (Entry.IsAlive())
            Entry.GameObject.SetActive(false);
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        Close();
    }

    private void FillList()
    {
        while (_entries.Count < _options.Length)
        {
            var place = _entries.Count;
            var entry = Entry!.Clone(Entry!.Transform.Parent, active: true);
            entry.Clicked.Add(() => Choose(place));
            _entries.Add(entry);
        }
        for (var i = 0; i < _entries.Count; i++)
        {
            _entries[i].GameObject.SetActive(i < _options.Length);
            if (i < _options.Length)
                _entries[i].Label = _options[i];
        }
        Mark(_value);
    }

    /// <summary>Shows which entry the return key would choose.</summary>
    private void Mark(int entry)
    {
        _marked = Math.Clamp(entry, 0, Math.Max(0, _options.Length - 1));
        for (var i = 0; i < _options.Length; i++)
            _entries[i].SetWithoutNotify(i == _marked);
        if (_entries.Count > 0)
            _entries[_marked].GetComponentInParent<ScrollView>()?.ScrollTo(_entries[_marked].GameObject.Rectangle!);
    }

    /// <summary>Below the button, or above it when the screen ends there.</summary>
    private void PlaceList(RectTransform root)
    {
        var list = List!.GameObject.Rectangle!;
        list.Floating = true;
        Hang(below: true); // first, as a list that is stretched between its anchors has no height of its own
        list.LayoutNow();
        var edge = root.InverseTransformPoint(Rectangle.TransformPoint(new Vector3(Rectangle.Rect.Min, 0))).Y; // without the list's last place
        if (edge - ListGap - list.Height < root.Rect.Y)
            Hang(below: false);

        void Hang(bool below)
        {
            list.AnchorMin = new Vector2(0, below ? 0 : 1);
            list.AnchorMax = new Vector2(1, below ? 0 : 1);
            list.Pivot = new Vector2(0.5f, below ? 1 : 0);
            list.AnchoredPosition = new Vector2(0, below ? -ListGap : ListGap);
        }
    }

    private void Choose(int value)
    {
        Close();
        Value = value;
        Chosen.Invoke(value);
    }

    private void Change(int value, bool isSilent)
    {
        value = Math.Clamp(value, 0, Math.Max(0, _options.Length - 1));
        if (value == _value)
            return;
        _value = value;
        ShowValue();
        if (!isSilent)
            Changed.Invoke(value);
    }

    private void ShowValue()
    {
        if (GameObject != null)
            Label = _value < _options.Length ? _options[_value] : "";
    }

    private RectTransform? GetRoot()
    {
        RectTransform? root = null;
        for (var above = Rectangle; above != null; above = above.Parent as RectTransform)
            if (above.Canvas != null)
                root = above;
        return root;
    }
}
