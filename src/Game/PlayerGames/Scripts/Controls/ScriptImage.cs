using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>A picture of the project.</summary>
public sealed class ScriptImage : ScriptControl
{
    private static readonly FillShape[] Shapes =
    [
        FillShape.Straight,
        FillShape.Straight,
        FillShape.Quarter,
        FillShape.Half,
        FillShape.Circle,
    ];
    private static readonly Align[] Starts = [Align.Left, Align.Bottom, Align.BottomLeft, Align.Bottom, Align.Bottom];

    private int _fillMethod;

    public ScriptImage(string? res, ScriptRect? rect)
        : base(rect) => Show(Go, res);

    /// <summary>The share that shows, once there is a <see cref="fillMethod"/>.</summary>
    public float fillAmount
    {
        get => Exists ? Picture.Amount : 0;
        set
        {
            if (Exists)
                Picture.Amount = value;
        }
    }

    /// <summary>0 from the left, 1 from below, 2 around a corner, 3 around a side, 4 around the middle.</summary>
    public int fillMethod
    {
        get => Exists ? _fillMethod : 0;
        set
        {
            if (!Exists || value < 0 || value >= Shapes.Length)
                return;
            _fillMethod = value;
            (Picture.Fill, Picture.FillFrom) = (Shapes[value], Starts[value]);
        }
    }

    public bool fillClockwise
    {
        get => Exists && Picture.Clockwise;
        set
        {
            if (Exists)
                Picture.Clockwise = value;
        }
    }

    [MoonSharpHidden]
    public Sprite? sprite => Exists ? Picture.Sprite : null;

    [MoonSharpHidden]
    public static ScriptImage New(string? res, ScriptRect? rect = null) => new(res, rect);

    /// <summary>Puts a file of the running game, by its full name, into an image; without such a file it stays as it is.</summary>
    internal static void Show(GameObject shown, string? fullName)
    {
        if (fullName == null || Find(fullName) is not { } picture)
            return;
        shown.GetComponentInChildren<Image>()!.Sprite = picture;
        shown.GetComponent<Panel>()?.Color = null; // the picture takes the place of the plate
    }

    /// <summary>A file of the running game, or one of the house's own pictures, such as "Models/Hats/Duck".</summary>
    internal static Sprite? Find(string fullName) =>
        fullName == "" ? null : MyPlayingGame.Get()?.resources?.GetFileByFullName(fullName)?.sprite ?? Host.Current.Sprites.Find(fullName);

    private Image Picture => Go.GetComponent<Image>()!;
}
