using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// A part of the interface that a script has made. Scripts count from the upper left corner with y down. When the part is gone its members
/// do nothing and read as nothing, since scripts keep what they like.
/// </summary>
public class ScriptControl
{
    private const float FarthestPlace = 1_000_000;

    private readonly GameObject _go;
    private readonly RectTransform _rt;
    private readonly CanvasGroup? _canvasGroup;
    private bool _enabled = true,
        _showOnTop;

    /// <summary>Makes the part that the template of this class describes.</summary>
    protected ScriptControl(ScriptRect? rect)
    {
        _go = Template.Create($"Prefabs/Scripts/{GetType().Name}", Root);
        _rt = _go.Rectangle!;
        _rt.AnchorMin = _rt.AnchorMax = _rt.Pivot = new Vector2(0, 1);
        (_rt.Size, _rt.AnchoredPosition) = (default, default);
        _canvasGroup = _go.GetOrAddComponent<CanvasGroup>();
        this.rect = rect;
    }

    /// <summary>Takes over a part that something else has made.</summary>
    internal ScriptControl(RectTransform rt) => (_go, _rt) = (rt.GameObject, rt);

    /// <summary>The id in the record of the page; empty for those that scripts made.</summary>
    [MoonSharpHidden]
    public string name { get; set; } = "";

    // The links say who belongs to whom. Only AddChild and RemoveChild move anything
    public List<ScriptControl> children { get; set; } = [];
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
        get => Exists ? _rt.AnchoredPosition.X : 0;
        set
        {
            if (Exists)
                _rt.AnchoredPosition = _rt.AnchoredPosition with { X = value };
        }
    }

    public float y
    {
        get => Exists ? -_rt.AnchoredPosition.Y : 0;
        set
        {
            if (Exists)
                _rt.AnchoredPosition = _rt.AnchoredPosition with { Y = -value };
        }
    }

    public float pivotX
    {
        get => Exists ? _rt.Pivot.X : 0;
        set
        {
            if (Exists)
                _rt.Pivot = _rt.Pivot with { X = value };
        }
    }

    public float pivotY
    {
        get => Exists ? 1 - _rt.Pivot.Y : 0;
        set
        {
            if (Exists)
                _rt.Pivot = _rt.Pivot with { Y = 1 - value };
        }
    }

    public float width
    {
        get => Exists ? _rt.Width : 0;
        set
        {
            if (Exists)
                _rt.Width = value;
        }
    }

    public float height
    {
        get => Exists ? _rt.Height : 0;
        set
        {
            if (Exists)
                _rt.Height = value;
        }
    }

    public ScriptRect? rect
    {
        set
        {
            if (value == null)
                return;
            (x, y) = (Clamp(value.x), Clamp(value.y));
            (width, height) = (Clamp(value.width), Clamp(value.height));
        }
    }

    /// <summary>Off: nothing in it can be pressed.</summary>
    public virtual bool enabled
    {
        get => _enabled;
        set
        {
            _enabled = value;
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
                _rt.SetParent(Root, keepWorldPlacement: false);
        }
    }

    internal RectTransform Place => _rt;
    protected GameObject Go => _go;
    protected RectTransform Rectangle => _rt;

    /// <summary>Where its children lie.</summary>
    protected virtual RectTransform Inside => _rt;

    protected bool Exists => _go.IsAlive;

    /// <summary>Where the parts of scripts lie: below the popups of the running scene.</summary>
    private static Transform? Root => Scene_World.Get()?.scriptRoot.Transform ?? GameManager.Get().scene.OrNull()?.UIRoot;

    /// <summary>Takes it from its old parent. Nobody becomes a child of his own child.</summary>
    public virtual void AddChild(ScriptControl other)
    {
        if (!Exists || !other.Exists || IsBelow(other))
            return;
        other.parent?.children.Remove(other);
        children.Add(other);
        other.parent = this;
        other._rt.SetParent(Inside, keepWorldPlacement: false);
    }

    public void RemoveChild(ScriptControl other)
    {
        if (!Exists || other == this || !children.Remove(other))
            return;
        other.parent = null;
        if (other.Exists)
            other._rt.SetParent(Root, keepWorldPlacement: false);
    }

    public void OrderToFirst() => SetOrderIndex(0);

    public void OrderToLast() => SetOrderIndex(int.MaxValue);

    public void SetOrderIndex(int index)
    {
        if (Exists)
            _rt.SiblingIndex = Math.Max(0, index);
    }

    public int GetOrderIndex() => Exists ? _rt.SiblingIndex : -1;

    /// <summary>Hangs it over a unit, so far from its feet. Without a unit it goes away.</summary>
    public virtual void AttachToUnit(ScriptPoint position, ScriptUnit? unit)
    {
        if (!Exists)
            return;
        if (unit is not { valid: true })
        {
            Destroy();
            return;
        }
        var label = GameObject.CreateRectangle("Label", unit.Unit.Transform).AddComponent<WorldLabel>();
        label.Offset = new Vector3(position.x, position.y, 0);
        _rt.SetParent(label.Transform, keepWorldPlacement: false);
        _rt.AnchoredPosition = default;
    }

    public virtual void AttachToUnitID(ScriptPoint position, long id) => AttachToUnit(position, ScriptUnit.Find(id));

    public virtual void Destroy()
    {
        if (Exists)
            _go.Destroy();
    }

    /// <param name="opacity">From 0 to 255.</param>
    public virtual void SetOpacity(int opacity)
    {
        if (Exists && _go.GetComponent<Graphic>() is { } graphic)
            graphic.Color = graphic.ShownColor.WithAlpha(Math.Clamp(opacity, 0, 255) / 255f);
    }

    public void DOMove(ScriptPoint target, float duration)
    {
        if (Exists)
            _rt.TweenAnchoredPosition(new Vector2(target.x, -target.y), duration);
    }

    public void DOScale(ScriptPoint target, float duration)
    {
        if (Exists)
            _rt.TweenScale(new Vector3(target.x, target.y, 1), duration);
    }

    public void DORotate(float angle, float duration)
    {
        if (Exists)
            _rt.TweenLocalRotation(new Vector3(0, 0, angle), duration);
    }

    public void DOKill()
    {
        if (Exists)
            _rt.KillTweens();
    }

    private static float Clamp(float value) => Math.Clamp(value, -FarthestPlace, FarthestPlace);

    private bool IsBelow(ScriptControl other)
    {
        for (Transform? above = _rt; above != null; above = above.Parent)
            if (above == other._rt)
                return true;
        return false;
    }
}
