using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// A part of the interface that a script has made. Scripts count from the upper left corner with y down. When the part is gone its members
/// do nothing and read as nothing, since scripts keep what they like.
/// </summary>
public partial class ScriptControl : IStaged
{
    /// <summary>The engine walks its trees by recursion.</summary>
    private const int Deepest = 100;

    private readonly GameObject _go;
    private readonly RectTransform _rt;
    private readonly CanvasGroup? _canvasGroup;
    private bool _enabled = true;
    private bool _showOnTop;

    /// <summary>Makes the part that the template of this class describes.</summary>
    protected ScriptControl(ScriptRect? rect)
    {
        ScriptStage.Current.Add(this);
        _go = Template.Create($"Prefabs/Scripts/{GetType().Name}", Root);
        _rt = _go.Rectangle!;
        _rt.AnchorMin = _rt.AnchorMax = _rt.Pivot = new Vector2(0, 1);
        _rt.Size = default;
        _rt.AnchoredPosition = default;
        _canvasGroup = _go.GetOrAddComponent<CanvasGroup>();
        this.rect = rect;
    }

    /// <summary>Takes over a part that something else has made.</summary>
    internal ScriptControl(RectTransform rt)
    {
        _go = rt.GameObject;
        _rt = rt;
    }

    /// <summary>The id in the record of the page; empty for those that scripts made.</summary>
    [MoonSharpHidden]
    public string name { get; set; } = "";

    // The links say who belongs to whom. Only AddChild and RemoveChild move anything
    public List<ScriptControl> children
    {
        get;
        set => field = value ?? [];
    } = [];
    public ScriptControl? parent { get; set; }

    /// <summary>A <see cref="ZimoAnchorType"/>.</summary>
    public int anchor
    {
        get =>
            Exists && _rt.AnchorMin == _rt.AnchorMax && _rt.AnchorMin * 2 is var point && point.X % 1 == 0 && point.Y % 1 == 0
                ? (int)(point.X + (2 - point.Y) * 3)
                : 0;
        set
        {
            if (value is < ZimoAnchorType.TopLeft or > ZimoAnchorType.BottomRight)
                value = ZimoAnchorType.TopLeft;
            if (Exists)
                _rt.AnchorMin = _rt.AnchorMax = new Vector2(value % 3 / 2f, 1 - value / 3 / 2f);
        }
    }

    public float x
    {
        get => Exists ? Mover.AnchoredPosition.X : 0;
        set
        {
            if (Exists)
                Mover.AnchoredPosition = Mover.AnchoredPosition with { X = ScriptStage.Finite(value) };
        }
    }

    public float y
    {
        get => Exists ? 0 - Mover.AnchoredPosition.Y : 0;
        set
        {
            if (Exists)
                Mover.AnchoredPosition = Mover.AnchoredPosition with { Y = -ScriptStage.Finite(value) };
        }
    }

    public float pivotX
    {
        get => Exists ? _rt.Pivot.X : 0;
        set
        {
            if (Exists)
                _rt.Pivot = _rt.Pivot with { X = ScriptStage.Finite(value) };
        }
    }

    public float pivotY
    {
        get => Exists ? 1 - _rt.Pivot.Y : 0;
        set
        {
            if (Exists)
                _rt.Pivot = _rt.Pivot with { Y = 1 - ScriptStage.Finite(value) };
        }
    }

    public float width
    {
        get => Exists ? _rt.Width : 0;
        set
        {
            if (Exists)
                _rt.Width = ScriptStage.Finite(value);
        }
    }

    public float height
    {
        get => Exists ? _rt.Height : 0;
        set
        {
            if (Exists)
                _rt.Height = ScriptStage.Finite(value);
        }
    }

    public ScriptRect? rect
    {
        set
        {
            if (value == null)
                return;
            x = value.x;
            y = value.y;
            width = value.width;
            height = value.height;
        }
    }

    /// <summary>Off: nothing in it can be pressed.</summary>
    public virtual bool enabled
    {
        get => _enabled;
        set
        {
            _enabled = value;
            if (Exists)
                _canvasGroup?.Interactable = value;
        }
    }

    public bool visible
    {
        get => Exists && _go.ActiveSelf;
        set
        {
            if (Exists)
                _go.SetActive(value);
        }
    }

    /// <summary>A change takes it out of its parent, above everything that is there so far.</summary>
    public bool showOnTop
    {
        get => _showOnTop;
        set
        {
            if (_showOnTop == value)
                return;
            _showOnTop = value;
            if (Exists)
                MoveInto(Root);
        }
    }

    int IStaged.Weight => Exists ? 1 + TextWeight + (_spot.IsAlive() ? LabelWeight : 0) : 0;

    float IStaged.Coverage
    {
        get
        {
            if (!Exists || !_go.ActiveInHierarchy || Root?.GameObject.Rectangle is not { } root)
                return 0;
            var (from, to) = (_rt.ToScreen(_rt.Rect.Min), _rt.ToScreen(_rt.Rect.Max));
            var (start, end) = (root.ToScreen(root.Rect.Min), root.ToScreen(root.Rect.Max));
            var seen = Vector2.Max(Vector2.Zero, Vector2.Min(Vector2.Max(from, to), end) - Vector2.Max(Vector2.Min(from, to), start));
            return seen.X * seen.Y / Math.Max(1, (end.X - start.X) * (end.Y - start.Y));
        }
    }

    bool IStaged.TakesPointer =>
        this is ScriptButton or ScriptInputField or ScriptSlider or ScriptScrollPanel && Exists && _enabled && _go.ActiveInHierarchy;

    internal RectTransform Place => _rt;
    protected GameObject Go => _go;
    protected RectTransform Rectangle => _rt;

    /// <summary>What its texts cost; see <see cref="ScriptStage"/>.</summary>
    protected virtual int TextWeight => 0;

    protected bool Exists => _go.IsAlive;

    /// <summary>Where the parts of scripts lie: below the popups of the running scene.</summary>
    private static Transform? Root => Scene_World.Get()?.scriptRoot.Transform ?? GameManager.Get().scene.OrNull()?.UIRoot;

    /// <summary>Its old parent still lists it. A control does not become a child of its own child.</summary>
    public virtual void AddChild(ScriptControl other) => Adopt(other, _rt);

    public void RemoveChild(ScriptControl other)
    {
        if (!Exists || other == this)
            return;
        if (other.Exists)
            other.MoveInto(Root);
        children.Remove(other);
        other.parent = null;
    }

    public void OrderToFirst() => SetOrderIndex(0);

    public void OrderToLast() => SetOrderIndex(int.MaxValue);

    public void SetOrderIndex(int index)
    {
        if (Exists)
            _rt.SiblingIndex = Math.Max(0, index);
    }

    public int GetOrderIndex() => Exists ? _rt.SiblingIndex : -1;

    public virtual void Destroy()
    {
        if (Exists)
            _go.Destroy();
        _spot.OrNull()?.GameObject.Destroy();
    }

    /// <param name="opacity">From 0 to 255.</param>
    public virtual void SetOpacity(float opacity)
    {
        if (Exists && _go.GetComponent<Graphic>() is { Color: { } color } graphic)
            graphic.Color = color.WithAlpha(Math.Clamp(ScriptStage.Finite(opacity), 0, 255) / 255);
    }

    /// <summary>Makes a child of another control, whose object goes into that rectangle.</summary>
    internal void Adopt(ScriptControl other, RectTransform inside)
    {
        if (!Exists || !other.TryMoveInto(inside))
            return;
        children.Add(other);
        other.parent = this;
    }

    /// <summary>False when it is gone, or when that would make a ring.</summary>
    internal bool TryMoveInto(RectTransform inside)
    {
        if (!Exists)
            return false;
        var depth = HeightOf(_rt);
        for (Transform? above = inside; above != null; above = above.Parent, depth++)
            if (above == _rt)
                return false;
        ScriptClient.Current.script.Watch.CheckCount(depth, Deepest, "controls inside each other");
        MoveInto(inside);
        return true;
    }

    private void MoveInto(Transform? place)
    {
        _rt.SetParent(place, keepWorldPlacement: false);
        _spot.OrNull()?.GameObject.Destroy();
        _spot = null;
    }

    private static int HeightOf(Transform tree)
    {
        var height = 0;
        for (var i = 0; i < tree.Children.Count; i++)
            height = Math.Max(height, HeightOf(tree.Children[i]));
        return height + 1;
    }
}
