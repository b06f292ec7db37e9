using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>
/// In hide and seek: a ring round the thing that the player has become, and until it settles down an arrow over it. Many others look just like
/// it. Nobody else sees them.
/// </summary>
[Rectangle]
public sealed class DisguiseMark : Component
{
    // In blocks. A higher arrow would point at what stands behind.
    private const float HeightAbove = 0.15f,
        SwingHeight = 0.08f;
    private const double SwingsPerSecond = 1.2;

    public Template? arrow,
        ring;

    private GameObject? _arrow,
        _ring;
    private UnitSkin? _thing;
    private float _height;

    protected override void OnLateUpdate()
    {
        var me = Room.Get()?.isPlaying == true ? MyPlayerUnit.Get() : null;
        var isThing = me?.isThing == true;
        if (isThing && _thing != me!.unitSkin)
            (_thing, _height) = (me.unitSkin, HeightOf(me));
        var swing = SwingHeight * (float)Math.Sin(Time.Now * SwingsPerSecond * Math.Tau);
        Show(ref _ring, ring!, isThing, Ground.HeightOfMarks);
        Show(ref _arrow, arrow!, isThing && !me!.HasBuff(BuffIDs.HIDEANDSEEK_FREEZE), _height + HeightAbove + swing);

        void Show(ref GameObject? mark, Template template, bool isShown, float height)
        {
            if (isShown)
            {
                mark = mark.OrNull() ?? template.Create();
                mark.Transform.Position = me!.position + Vector3.UnitY * height;
            }
            mark.OrNull()?.SetActive(isShown);
        }
    }

    /// <summary>Most things are lower than their row says.</summary>
    private static float HeightOf(MovableUnit unit) =>
        unit.unitSkin.OrNull()?.GetComponentInChildren<BlockModel>() is { } model
            ? model.Transform.Position.Y + model.Bounds.Max.Y * model.Transform.LossyScale.Y - unit.position.Y
            : unit.resUnit.height;

    protected override void OnDisable()
    {
        _arrow.OrNull()?.SetActive(false);
        _ring.OrNull()?.SetActive(false);
    }
}
