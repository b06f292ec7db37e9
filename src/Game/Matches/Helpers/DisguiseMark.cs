using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>In hide and seek: an arrow over the player's own figure whenever it has become another thing. Many others look just like it.</summary>
[Rectangle]
public sealed class DisguiseMark : Component
{
    private const double SecondsShown = 6;

    /// <summary>From the top of the thing, in blocks.</summary>
    private const float Gap = 0.35f,
        Swing = 0.12f;

    /// <summary>In a second.</summary>
    private const double Swings = 1.2;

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
            _arrow.Transform.Position = me.top + Vector3.UnitY * (Gap + Swing * (float)Math.Sin(Time.Now * Swings * Math.Tau));
        }
        _arrow.OrNull()?.SetActive(isShown);
    }

    protected override void OnDisable() => _arrow.OrNull()?.SetActive(false);
}
