using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>A picture of the project, stretched over its rectangle.</summary>
public sealed class ScriptImage : ScriptControl
{
    private const int AroundTheMiddle = 4;

    private float _fillAmount = 1;
    private int _fillMethod = AroundTheMiddle;
    private bool _fillClockwise = true;

    /// <param name="res">The full name of a file; anything else gives no picture.</param>
    public ScriptImage(object? res, ScriptRect? rect)
        : base(rect) => Picture.Sprite = Find(res as string);

    // Scripts read these back, but the picture always shows whole
    public float fillAmount
    {
        get => Exists ? _fillAmount : 0;
        set => _fillAmount = Math.Clamp(value, 0, 1);
    }

    public int fillMethod
    {
        get => Exists ? _fillMethod : 0;
        set => _fillMethod = value;
    }

    public bool fillClockwise
    {
        get => Exists && _fillClockwise;
        set => _fillClockwise = value;
    }

    [MoonSharpHidden]
    public Sprite? sprite => Exists ? Picture.Sprite : null;

    private Image Picture => Go.GetComponent<Image>()!;

    [MoonSharpHidden]
    public static ScriptImage New(object? res = null, ScriptRect? rect = null) => new(res, rect);

    /// <summary>Puts a file of the running game in the place of a plain plate; without such a file that stays as it is.</summary>
    internal static void Show(Panel plate, string? fullName)
    {
        if (Find(fullName) is not { } picture)
            return;
        plate.GetComponentInChildren<Image>()!.Sprite = picture;
        plate.Alpha = 0;
    }

    internal static Sprite? Find(string? fullName) =>
        fullName == null ? null : MyPlayingGame.Get()?.resources?.GetFileByFullName(fullName)?.sprite;
}
