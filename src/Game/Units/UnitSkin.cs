using Hubbub.Engine.Animation;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;

namespace Hubbub.Game.Units;

/// <summary>
/// The look of a person or a zombie: its face, its emotions and what it has on. It sits on the model that the unit's row names, beside the
/// figure and the animator.
/// </summary>
public partial class UnitSkin : Component
{
    private const string HighlightProperty = "_Highlight";
    private const float BrightestHighlight = 0.75f;

    private static readonly Color OutlineColor = new(1, 0, 0, 1);

    private BlockFigure? _figure;

    /// <summary>There before the model shows for the first time: people change while nobody looks.</summary>
    public Animator animator => field ??= GameObject.GetOrAddComponent<Animator>();

    protected override void OnCreate()
    {
        _figure = GetComponent<BlockFigure>();
        animator.StateEntered.Add(OnStateEntered);
        BeginToBlink();
    }

    protected override void OnUpdate()
    {
        Blink();
        RunEmotion();
    }

    /// <summary>A red line around the figure, and around what it has on.</summary>
    public void ShowOutline(bool visible)
    {
        foreach (var figure in GameObject.GetComponentsInChildren<BlockFigure>())
            figure.Outline = visible ? OutlineColor : Color.Clear;
    }

    /// <summary>Below 1 one sees through it, and through what it has on.</summary>
    [RuntimeState]
    public float Alpha
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            foreach (var figure in GameObject.GetComponentsInChildren<BlockFigure>())
                figure.Alpha = value;
        }
    } = 1;

    /// <summary>The moment of a hit: almost white, and back within so many seconds.</summary>
    public void Highlight(float seconds)
    {
        foreach (var figure in GameObject.GetComponentsInChildren<BlockFigure>())
        {
            figure.Material.KillTweens();
            figure.Highlight = BrightestHighlight;
            figure.Material.TweenFloat(HighlightProperty, 0, seconds);
        }
    }
}
