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

    /// <param name="air">That of a new map.</param>
    public void Begin(Atmosphere? air)
    {
        _air = air;
        _fullAmbient = air?.LightStrength ?? 0;
    }

    /// <param name="forced">Also sets the distances that did not change: a new map comes with its own.</param>
    public void Refresh(Room room, ResourceMap? map, bool forced)
    {
        if (map == null || MyPlayerUnit.Get() is not { } me || room.tfield is not { } field || _air.OrNull() is not { } air)
            return;
        var end = EndOf(field, map, me.isZombie);
        if (me.GetBuffByTag(Tag.FOG) is { } buff)
        {
            end = buff.fog;
            air.FogColor = new Color(buff.red, buff.green, buff.blue);
        }
        else if (field.fogColorRed >= 0)
            air.FogColor = new Color(field.fogColorRed, field.fogColorGreen, field.fogColorBlue);

        var start = Math.Min(me.isZombie ? map.zombieFogStart : map.humanFogStart, end);
        if (start > 0 && (forced || start != _oldFogStart))
            air.FogStart = _oldFogStart = start;
        if (end > 0 && (forced || end != _oldFogEnd))
            air.FogEnd = _oldFogEnd = end;
        if (room.mode == RoomMode.CUSTOM)
            LightCustomMap(room, air);
    }

    private static float EndOf(TField field, ResourceMap map, bool isZombie)
    {
        if (field.forcedFog > 0)
            return field.forcedFog;
        if (isZombie)
            return field.zombieFog < 0 ? map.zombieFogEnd : field.zombieFog;
        return field.humanFog < 0 ? map.humanFogEnd : field.humanFog;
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
