using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;
using network;

namespace Hubbub.Workshop;

/// <summary>What a player can tell of a unit besides its model: its name and bar, its outline, light, trail and effects, and its mark on the map.</summary>
public sealed record UnitReading(string Name, string Plates, bool HasBar, bool IsVisible, bool IsOutlined, bool IsLit, bool HasTrail, string Effects)
{
    /// <summary>Frames until a new unit has its plates, and knows in which zones it stands.</summary>
    private const int FramesToSettle = 4;

    public static UnitReading Of(MovableUnit unit)
    {
        var starter = unit.starter;
        var skin = unit.unitSkin;
        return new UnitReading(
            starter.nametag.GameObject.ActiveSelf ? starter.txtName.Text : "",
            $"{starter.txtClanName.Text} {starter.txtTitle.Text}",
            starter.HPBar.ActiveSelf,
            skin?.GameObject.ActiveSelf == true,
            skin?.GameObject.GetComponentsInChildren<BlockFigure>().Exists(static figure => figure.Outline.A > 0) == true,
            starter.redLight.ActiveSelf,
            skin?.trailTarget?.GameObject.GetComponentsInChildren<ParticleSystem>(includeInactive: true).Exists(static each => each.IsEmitting) == true,
            string.Join(", ", unit.Transform.Children.Where(static child => child.GameObject.ActiveSelf).Select(static child => child.Name).Order())
        );
    }

    /// <summary>
    /// The units of the running match that look otherwise than one made anew from the same record. What depends on the player's own side, on
    /// a buff or on the room has to be asked again when that changes.
    /// </summary>
    public static List<string> FindStale(Preview preview)
    {
        var scene = Scene_Game.Get()!;
        var pairs = scene
            .units.Where(static unit => !unit.isLocalPlayer && unit.IsAlive)
            .Select(unit => (Old: unit, Record: unit.tunit, New: MakeAnew(scene, unit)))
            .ToArray();
        for (var frame = 0; frame < FramesToSettle; frame++)
            preview.Test.Step();
        var stale = new List<string>();
        foreach (var (old, record, anew) in pairs)
        {
            if (old.IsAlive && old.tunit == record && Of(old) is var was && Of(anew) is var now && was != now)
                stale.Add($"{record.name} ({record.dataID}, side {record.teamTag}) is {was} and would be {now}");
            anew.Destroy();
        }
        return stale;
    }

    /// <summary>It is in no list, so the match takes no notice of it.</summary>
    private static MovableUnit MakeAnew(Scene_Game scene, MovableUnit unit)
    {
        var record = networkSerializer.Decode<TUnit>(networkSerializer.Encode(unit.tunit));
        record.id = -record.id;
        var anew = MovableUnit.Create(record, isMyPlayer: false, scene.unitRoot);
        anew.Transform.Position = unit.Transform.Position;
        return anew;
    }
}
