using Hubbub.Engine.Rendering;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>A picture of the project that stands in the world. One without a picture is empty: its members do nothing.</summary>
public sealed class ScriptSprite
{
    private const int UsualOrder = 1000;

    private readonly GameObject? _go;
    private readonly SpriteRenderer? _renderer;
    private readonly Vector2 _originSize;

    public ScriptSprite(string? path, ScriptRect? rect)
    {
        if (string.IsNullOrEmpty(path) || ScriptImage.Find(path) is not { } picture)
            return;
        _go = new GameObject(nameof(ScriptSprite));
        _renderer = _go.AddComponent<SpriteRenderer>();
        (_renderer.Sprite, _renderer.Order, _originSize) = (picture, UsualOrder, picture.Size);
        if (rect != null)
            (x, y, width, height) = (rect.x, rect.y, rect.width, rect.height);
    }

    public ScriptColor? color
    {
        get => Exists ? ScriptColor.From(_renderer.Color) : null;
        set
        {
            if (Exists && value != null)
                _renderer.Color = value.ToColor();
        }
    }

    public bool flipX
    {
        get => Exists && _renderer.FlipX;
        set
        {
            if (Exists)
                _renderer.FlipX = value;
        }
    }

    public bool flipY
    {
        get => Exists && _renderer.FlipY;
        set
        {
            if (Exists)
                _renderer.FlipY = value;
        }
    }

    public float x
    {
        get => Exists ? _go.Transform.LocalPosition.X : 0;
        set
        {
            if (Exists)
                _go.Transform.LocalPosition = _go.Transform.LocalPosition with { X = value };
        }
    }

    public float y
    {
        get => Exists ? -_go.Transform.LocalPosition.Y : 0;
        set
        {
            if (Exists)
                _go.Transform.LocalPosition = _go.Transform.LocalPosition with { Y = -value };
        }
    }

    public float pivotX
    {
        get => Exists ? _renderer.Sprite!.Pivot.X : 0;
        set
        {
            if (Exists)
                _renderer.Sprite = _renderer.Sprite! with { Pivot = _renderer.Sprite.Pivot with { X = value } };
        }
    }

    public float pivotY
    {
        get => Exists ? 1 - _renderer.Sprite!.Pivot.Y : 0;
        set
        {
            if (Exists)
                _renderer.Sprite = _renderer.Sprite! with { Pivot = _renderer.Sprite.Pivot with { Y = 1 - value } };
        }
    }

    public float width
    {
        get => Exists ? _go.Transform.LocalScale.X * _originSize.X : 0;
        set
        {
            if (Exists)
                _go.Transform.LocalScale = _go.Transform.LocalScale with { X = value / _originSize.X };
        }
    }

    public float height
    {
        get => Exists ? _go.Transform.LocalScale.Y * _originSize.Y : 0;
        set
        {
            if (Exists)
                _go.Transform.LocalScale = _go.Transform.LocalScale with { Y = value / _originSize.Y };
        }
    }

    public int sortOrder
    {
        get => Exists ? _renderer.Order : -1;
        set
        {
            if (Exists)
                _renderer.Order = value;
        }
    }

    [MemberNotNullWhen(true, nameof(_go), nameof(_renderer))]
    private bool Exists => _go.IsAlive();

    [MoonSharpHidden]
    public static ScriptSprite New(string? path, ScriptRect? rect = null) => new(path, rect);

    /// <summary>It goes where the unit goes, in front of it. Without a unit it goes away.</summary>
    public void AttachToUnit(ScriptPoint position, ScriptUnit? unit)
    {
        if (!Exists)
            return;
        if (unit is not { valid: true })
        {
            Destroy();
            return;
        }
        _go.Transform.SetParent(unit.Unit.Transform);
        (x, y, sortOrder) = (position.x, position.y, unit.sortOrder + 1);
    }

    public void AttachToUnitID(ScriptPoint position, long id) => AttachToUnit(position, ScriptUnit.Find(id));

    public void Destroy() => _go.OrNull()?.Destroy();
}
