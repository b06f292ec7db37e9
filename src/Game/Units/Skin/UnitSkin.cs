using Hubbub.Engine.Animation;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Models;
using Hubbub.Engine.Tweens;

namespace Hubbub.Game.Units;

/// <summary>
/// The look of a unit: its face, its emotions and what it has on. It sits on the model that the unit's row names, beside the figure and the
/// animator. Its parts are found when first asked for, since a model may be dressed before it is ever active.
/// </summary>
public partial class UnitSkin : Component
{
    private const string HighlightProperty = "_Highlight",
        OutlineProperty = "_OutlineColor";
    private const float LineWidth = 0.025f,
        AimedWidth = 0.045f,
        AimedThingWidth = 0.08f;

    private static readonly Color OutlineColor = new(1, 0, 0, 1);
    private static readonly Color AimedColor = Utility.ColorFrom(0xFFFFC53A);
    private static readonly Color OwnColor = Color.White;

    /// <summary>Who has a line is not swallowed by fog, or the line would hang there alone.</summary>
    private const float FogOverOutlined = 0.6f;

    /// <summary>Its colliders go to the players' layer in a match.</summary>
    public bool isPlayer = true;

    public bool enableOutline = true;

    private readonly Dictionary<int, int> _animatorParams = [];
    private bool _isAimed,
        _isInCrowd,
        _hidesLines;

    public bool IsOutlined { get; private set; }

    public Animator animator => field ??= GameObject.GetOrAddComponent<Animator>();

    /// <summary>The bone that leans when the unit looks up or down.</summary>
    public Transform? upperSpine => field ??= GameObject.Find("spine")?.Transform;

    /// <summary>The body, as weapons and buffs find it.</summary>
    public Collider? collider => field ??= GetComponentInChildren<Collider>(includeInactive: true);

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
            foreach (var figure in Figures)
                figure.Alpha = value;
        }
    } = 1;

    /// <summary>Not a mere thing.</summary>
    public bool IsFigure => Figure != null;

    /// <summary>See <see cref="Material.Rank"/>.</summary>
    [RuntimeState]
    public int Rank
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            foreach (var material in Materials)
                material.Rank = value;
        }
    }

    /// <summary>Null for what has no arms.</summary>
    public (Color Hand, Color Sleeve)? ArmColors =>
        GameObject.Find("armRight")?.GetComponent<BlockModel>()?.Boxes is [var sleeve, var hand, ..]
            ? (ColorOf(hand), ColorOf(sleeve))
            : null;

    private BlockFigure? Figure => field ??= GetComponent<BlockFigure>();

    /// <summary>Its own, and those of what it has on.</summary>
    private List<BlockFigure> Figures => GameObject.GetComponentsInChildren<BlockFigure>(includeInactive: true);

    /// <summary>Those of its figures. A mere thing, which has none, gets its own.</summary>
    private List<Material> Materials =>
        Figures is { Count: > 0 } figures
            ? figures.ConvertAll(static figure => figure.Material)
            : GameObject.GetComponentsInChildren<BlockModel>(includeInactive: true).ConvertAll(static model => model.OwnMaterial);

    /// <summary>Makes it the model of a unit in a match.</summary>
    public void Init(bool isLocalPlayer)
    {
        ShowOutline(false);
        ShowInCrowd(false);
        HideLines(false);
        isFacePiovt = false;
        if (!isPlayer)
            return;
        foreach (var part in GameObject.GetComponentsInChildren<Collider>(includeInactive: true))
            part.GameObject.Layer = GameLayers.Players;
    }

    /// <param name="id">The parameter's hash.</param>
    /// <param name="forced">Also when that is the value it was last given.</param>
    public void SetAnimatorInteger(int id, int value, bool forced)
    {
        if (!forced && _animatorParams.TryGetValue(id, out var last) && last == value)
            return;
        _animatorParams[id] = value;
        animator.Set(id, value);
    }

    /// <summary>A red line around the figure, and around what it has on.</summary>
    public void ShowOutline(bool visible)
    {
        if (visible == IsOutlined || !enableOutline)
            return;
        IsOutlined = visible;
        DrawOutline();
    }

    /// <summary>A white line: the player's own figure is among others that it could be taken for.</summary>
    public void ShowInCrowd(bool visible)
    {
        if (visible == _isInCrowd)
            return;
        _isInCrowd = visible;
        DrawOutline();
    }

    /// <summary>A golden line, unless there is a red one: the player is about to hit this one.</summary>
    public void ShowAimed(bool visible)
    {
        _isAimed = visible;
        DrawOutline();
    }

    /// <summary>No line at all, for a picture in which the fight is over.</summary>
    public void HideLines(bool hidden)
    {
        if (hidden == _hidesLines)
            return;
        _hidesLines = hidden;
        DrawOutline();
    }

    /// <summary>
    /// The moment of a hit: white, and back within so many seconds. What is big only pales, or it would blind the player.
    /// </summary>
    public void Highlight(float time)
    {
        var strength = Math.Min(1, 1 / Transform.LossyScale.Y);
        foreach (var material in Materials)
        {
            material.KillTweens();
            material.Set(HighlightProperty, strength);
            material.TweenFloat(HighlightProperty, 0, time);
        }
    }

    /// <summary>Colours the whole figure; white takes the colour away.</summary>
    public void Tint(Color color) => Figure?.Material.Set("_Color", color);

    private Color ColorOf(ModelBox box) => box.Dye == 0 ? box.Color : box.Color * Figure!.Material.GetColor($"_Color{box.Dye}");

    /// <summary>What is put on later is as faint as the rest, and has the same line around it.</summary>
    private void BlendIn(GameObject worn)
    {
        foreach (var figure in worn.GetComponentsInChildren<BlockFigure>(includeInactive: true))
        {
            figure.Material.Rank = Rank;
            if (Alpha < 1)
                figure.Alpha = Alpha;
        }
        if (IsOutlined || _isAimed || _isInCrowd)
            DrawOutline();
    }

    private void DrawOutline()
    {
        var color =
            _hidesLines ? Color.Clear
            : IsOutlined ? OutlineColor
            : _isAimed ? AimedColor
            : _isInCrowd ? OwnColor
            : Color.Clear;
        var width =
            IsOutlined || !_isAimed ? LineWidth
            : Figures.Count > 0 ? AimedWidth
            : AimedThingWidth;
        foreach (var material in Materials)
        {
            material.Set(OutlineProperty, color);
            material.Set("_OutlineWidth", width);
            material.Set("_MaxFog", IsOutlined ? FogOverOutlined : 1);
        }
    }

    protected override void OnEnable()
    {
        _animatorParams.Clear();
        isFacePiovt = false;
    }

    protected override void OnUpdate()
    {
        UpdateFace();
        Rest();
    }

    protected override void OnDestroy() => ClearEmotionEffect();
}
