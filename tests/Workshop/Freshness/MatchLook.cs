using network;

namespace Hubbub.Workshop;

/// <summary>
/// A running match shows what it would show if it were drawn now. What depends on the player's own side, on a buff or on the room has to be
/// asked again when that changes.
/// </summary>
public static class MatchLook
{
    /// <summary>Frames until a new unit has its plates, and knows in which zones it stands.</summary>
    private const int FramesToSettle = 4;

    /// <summary>Compares each unit with one made anew from the same record, and what lies over the world with itself drawn again.</summary>
    /// <param name="step">Steps so many frames.</param>
    public static List<string> FindStale(Action<int> step)
    {
        var scene = Scene_Game.Get()!;
        List<string> stale = [.. FindStaleHud(scene)];
        var me = scene.myPlayerUnit?.tunit;
        var pairs = scene
            .units.Where(static unit => !unit.isLocalPlayer && !IsSpeaking(unit) && unit.IsActiveAndEnabled) // a podium hides them
            .Select(unit => (Old: unit, Record: unit.tunit, New: MakeAnew(scene, unit)))
            .ToArray();
        step(FramesToSettle);
        foreach (var (old, record, anew) in pairs)
        {
            // Nobody tells the new ones of what happens meanwhile.
            if (scene.myPlayerUnit?.tunit == me && old.IsAlive && old.tunit == record && !IsSpeaking(old))
                stale.AddRange(Compare(old, anew).Select(change => $"{record.name} ({record.dataID}, side {record.teamTag}): {change}"));
            anew.Destroy();
        }
        return stale;
    }

    private static IEnumerable<string> FindStaleHud(Scene_Game scene)
    {
        var before = ScreenReading.Of(scene.panelGameUI);
        GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_UPDATED);
        return before.ChangesTo(ScreenReading.Of(scene.panelGameUI));
    }

    private static IEnumerable<string> Compare(MovableUnit old, MovableUnit anew)
    {
        old.LetBuffsBeSeen(true); // they are hidden while one sees through it
        var (was, now) = (UnitReading.Of(old), UnitReading.Of(anew));
        if (was.HasBar && MyPlayerUnit.Get()?.IsAllyWith(old) != true)
            now = now with { HasBar = true }; // foes show theirs for a while after a hit
        return was.ChangesTo(now);
    }

    /// <summary>The unit says something, in the place of its name.</summary>
    private static bool IsSpeaking(MovableUnit unit) => unit.starter.panelSay.GameObject.ActiveSelf;

    /// <summary>Makes another unit from the same record. It is in no list, so the match takes no notice of it.</summary>
    private static MovableUnit MakeAnew(Scene_Game scene, MovableUnit unit)
    {
        var record = networkSerializer.Clone(unit.tunit);
        record.id = -record.id;
        var anew = MovableUnit.Create(record, isMyPlayer: false, scene.unitRoot);
        anew.Transform.Position = unit.Transform.Position;
        return anew;
    }
}
