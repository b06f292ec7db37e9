using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

/// <summary>How far one sees depends on the map, on what one is, and on what the server or a buff makes of it.</summary>
public sealed class MapFog : Component
{
    /// <summary>Of the light that a player's map has while it is built.</summary>
    private const float AmbientInPlay = 200 / 255f;

    private Atmosphere? _air;
    private float _oldFogStart = float.MinValue;
    private float _oldFogEnd = float.MinValue;

    /// <summary>As the map came.</summary>
    private float _fullAmbient;

    // What comes back when the server or a buff lifts its own fog: the distances of the map's row, or else of the map itself
    private float _mapStart,
        _mapEnd;
    private Color? _colorWithoutBuff;

    /// <param name="air">That of a new map.</param>
    public void Begin(Atmosphere? air)
    {
        _air = air;
        _fullAmbient = air?.LightStrength ?? 0;
        (_mapStart, _mapEnd) = (air?.FogStart ?? 0, air?.FogEnd ?? 0);
        _colorWithoutBuff = null;
    }

    /// <param name="forced">Also sets the distances that did not change: a new map comes with its own.</param>
    public void Refresh(Room room, ResourceMap? map, bool forced)
    {
        if (map == null || MyPlayerUnit.Get() is not { } me || room.tfield is not { } field || _air.OrNull() is not { } air)
            return;
        var buff = me.GetBuffByTag(Tag.FOG);
        ReadRow(map, me.isZombie);
        var usual = me.isZombie ? field.zombieFog : field.humanFog;
        var end = buff?.fog ?? (field.forcedFog > 0 ? field.forcedFog : usual);
        if (end <= 0)
            end = _mapEnd;
        var start = Math.Min(_mapStart, end);
        if (forced || start != _oldFogStart)
            air.FogStart = _oldFogStart = start;
        if (forced || end != _oldFogEnd)
            air.FogEnd = _oldFogEnd = end;
        Paint(air, field, buff);
        if (room.mode == RoomMode.CUSTOM)
            LightCustomMap(room, air);
    }

    private void ReadRow(ResourceMap map, bool isZombie)
    {
        var (start, end) = isZombie ? (map.zombieFogStart, map.zombieFogEnd) : (map.humanFogStart, map.humanFogEnd);
        _mapStart = start > 0 ? start : _mapStart;
        _mapEnd = end > 0 ? end : _mapEnd;
    }

    private void Paint(Atmosphere air, TField field, ResourceBuff? buff)
    {
        if (buff != null)
        {
            _colorWithoutBuff ??= air.FogColor;
            air.FogColor = new Color(buff.red, buff.green, buff.blue);
            return;
        }
        air.FogColor =
            field.fogColorRed >= 0
                ? new Color(field.fogColorRed, field.fogColorGreen, field.fogColorBlue)
                : _colorWithoutBuff ?? air.FogColor;
        _colorWithoutBuff = null;
    }

    private void LightCustomMap(Room room, Atmosphere air)
    {
        air.HasFog = room.isPlaying;
        if (room.isPlaying)
            air.LightStrength = _fullAmbient * AmbientInPlay;
        else if (!room.troom.playMode)
            air.LightStrength = _fullAmbient;
    }
}
