/*
 * Wraps an engine object with a sprite renderer for scripts, turning their coordinates, with y
 * down, into the engine's, with y up. The constructor registers with the current ScriptStage,
 * which counts the sprite through Weight and can destroy it while a script still holds it. Members
 * therefore test Exists before they touch the engine object. Values from scripts pass through
 * ScriptStage.Finite before they reach the transform.
 */
using Hubbub.Engine.Rendering;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>A picture of the project that stands in the world. One without a picture is empty: its members do nothing.</summary>
public sealed class ScriptSprite : IStaged
{
    private const int UsualOrder = 1000;

    private readonly GameObject? _go;
    private readonly SpriteRenderer? _renderer;
    private readonly Vector2 _originSize;

    public ScriptSprite(string? path, ScriptRect? rect)
    {
        if (ScriptImage.Find(path) is not { } picture)
            return;
        // Throws when the stage is full, so it comes before the object is made and leaves none
        // behind.
        ScriptStage.Current.Add(this);
        _go = new GameObject(nameof(ScriptSprite));
        _renderer = _go.AddComponent<SpriteRenderer>();
        _renderer.Sprite = picture;
        _renderer.FacesCamera = true; // units turn, and from the side it would be a line
        _renderer.Order = UsualOrder;
        // Needed before the rectangle is applied, because the setters of width and height divide
        // by it.
        _originSize = picture.Size;
        if (rect == null)
            return;
        x = rect.x;
        y = rect.y;
        width = rect.width;
        height = rect.height;
    }

    public ScriptColor? color
    {
        get => Exists ? ScriptColor.From(_renderer.Color) : null;
        // Null is ignored. Only the low eight bits of a channel count, so a red of 300 is shown,
        // and read back, as 44.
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
                _go.Transform.LocalPosition = _go.Transform.LocalPosition with { X = ScriptStage.Finite(value) };
        }
    }

    public float y
    {
        // Subtracting from 0 rather than negating gives a plain 0 for a place of 0, not -0.
        get => Exists ? 0 - _go.Transform.LocalPosition.Y : 0;
        set
        {
            if (Exists)
                _go.Transform.LocalPosition = _go.Transform.LocalPosition with { Y = -ScriptStage.Finite(value) };
        }
    }

    // Scripts read these back, but the picture always hangs by its middle
    public float pivotX
    {
        get => Exists ? field : 0;
        set;
    } = 0.5f;

    public float pivotY
    {
        get => Exists ? field : 0;
        set;
    } = 0.5f;

    public float width
    {
        get => Exists ? _go.Transform.LocalScale.X * _originSize.X : 0;
        // Size is kept as a scale: for a picture 64 wide, a width of 128 sets the scale to 2, and
        // the getter multiplies back to 128.
        set
        {
            if (Exists)
                _go.Transform.LocalScale = _go.Transform.LocalScale with { X = ScriptStage.Finite(value) / _originSize.X };
        }
    }

    public float height
    {
        get => Exists ? _go.Transform.LocalScale.Y * _originSize.Y : 0;
        set
        {
            if (Exists)
                _go.Transform.LocalScale = _go.Transform.LocalScale with { Y = ScriptStage.Finite(value) / _originSize.Y };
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

    /// <summary>
    /// At 0 the stage drops the sprite from its list the next time it weighs.
    /// </summary>
    int IStaged.Weight => Exists ? 1 : 0;

    /// <summary>
    /// The constructor sets both fields or neither, which is what the attribute's promise to the
    /// compiler rests on.
    /// </summary>
    [MemberNotNullWhen(true, nameof(_go), nameof(_renderer))]
    private bool Exists => _go.IsAlive();

    [MoonSharpHidden]
    public static ScriptSprite New(string? path = null, ScriptRect? rect = null) => new(path, rect);

    /// <summary>It goes where the unit goes, in front of it. Without a unit it goes away.</summary>
    public void AttachToUnit(ScriptPoint position, ScriptUnit? unit)
    {
        if (!Exists)
            return;
        // An id that finds no unit ends here too, by way of AttachToUnitID.
        if (unit is not { valid: true })
        {
            Destroy();
            return;
        }
        _go.Transform.SetParent(unit.Unit.Transform);
        // Set after the parent, so it is an offset from the unit: (10, 20) becomes (10, -20, 0).
        _go.Transform.LocalPosition = new Vector3(ScriptStage.Finite(position) * new Vector2(1, -1), 0); // as deep in the world as the unit
        // Read once; a later change of the unit's order does not carry over.
        sortOrder = unit.sortOrder + 1;
    }

    public void AttachToUnitID(ScriptPoint position, long id) => AttachToUnit(position, ScriptUnit.Find(id));

    public void Destroy() => _go.OrNull()?.Destroy();
}
