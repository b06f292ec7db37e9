using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>
/// In hide and seek: an arrow over the thing that the player has become, until it settles down. Many others look just like it.
/// </summary>
[Rectangle]
public sealed class DisguiseMark : Component
{
    // In blocks. A higher arrow would point at what stands behind.
    private const float HeightAbove = 0.15f,
        SwingHeight = 0.08f;
    private const double SwingsPerSecond = 1.2;

    public Template? arrow;

    private GameObject? _arrow;
    private UnitSkin? _thing;
    private float _height;

    protected override void OnLateUpdate()
    {
        var me = Room.Get() is { mode: RoomMode.HIDEANDSEEK, isPlaying: true } ? MyPlayerUnit.Get() : null;
        var isShown = me is { tunit: { teamTag: Constants.TeamTag.HUMAN, dead: false } } && !me.HasBuff(BuffIDs.HIDEANDSEEK_FREEZE);
        if (isShown)
        {
            if (_thing != me!.unitSkin)
                (_thing, _height) = (me.unitSkin, HeightOf(me));
            _arrow = _arrow.OrNull() ?? arrow!.Create();
            _arrow.Transform.Position =
                me.position
                + Vector3.UnitY * (_height + HeightAbove + SwingHeight * (float)Math.Sin(Time.Now * SwingsPerSecond * Math.Tau));
        }
        _arrow.OrNull()?.SetActive(isShown);
    }

    /// <summary>Most things are lower than their row says.</summary>
    private static float HeightOf(MovableUnit unit) =>
        unit.unitSkin.OrNull()?.GetComponentInChildren<BlockModel>() is { } model
            ? model.Transform.Position.Y + model.Bounds.Max.Y * model.Transform.LossyScale.Y - unit.position.Y
            : unit.resUnit.height;

    protected override void OnDisable() => _arrow.OrNull()?.SetActive(false);
}
