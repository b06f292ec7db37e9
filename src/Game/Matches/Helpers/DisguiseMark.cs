using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>
/// In hide and seek: an arrow over the player's own figure whenever it has become another thing. Many others look just like it.
/// </summary>
[Rectangle]
public sealed class DisguiseMark : Component
{
    private const double SecondsShown = 6;

    // In blocks. Most things are lower than their row says, and a higher arrow would point at what stands behind.
    private const float HeightAbove = -0.05f,
        SwingHeight = 0.08f;
    private const double SwingsPerSecond = 1.2;

    public Template? arrow;

    private GameObject? _arrow;
    private int _shape;
    private double _until;

    protected override void OnLateUpdate()
    {
        var me = Room.Get() is { mode: RoomMode.HIDEANDSEEK, isPlaying: true } ? MyPlayerUnit.Get() : null;
        if (me is not { tunit: { teamTag: Constants.TeamTag.HUMAN, dead: false } record })
        {
            _shape = 0;
            _arrow.OrNull()?.SetActive(false);
            return;
        }
        if (record.dataID != _shape)
            (_shape, _until) = (record.dataID, Time.Now + SecondsShown);
        var isShown = Time.Now < _until;
        if (isShown)
        {
            _arrow = _arrow.OrNull() ?? arrow!.Create();
            _arrow.Transform.Position =
                me.top + Vector3.UnitY * (HeightAbove + SwingHeight * (float)Math.Sin(Time.Now * SwingsPerSecond * Math.Tau));
        }
        _arrow.OrNull()?.SetActive(isShown);
    }

    protected override void OnDisable() => _arrow.OrNull()?.SetActive(false);
}
