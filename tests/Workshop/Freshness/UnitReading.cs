using Hubbub.Engine.Rendering;

namespace Hubbub.Workshop;

/// <summary>What a player can tell of a unit besides its model: what floats above it, its outline, light, trail and effects.</summary>
public sealed record UnitReading(
    string Name,
    string Origin,
    bool HasBar,
    bool IsVisible,
    bool IsOutlined,
    bool IsLit,
    bool HasTrail,
    string Effects
)
{
    public static UnitReading Of(MovableUnit unit)
    {
        var (starter, skin) = (unit.starter, unit.unitSkin);
        return new UnitReading(
            starter.nametag.GameObject.ActiveSelf ? starter.txtName.Text : "",
            $"{Read(starter.plateClan)} {Read(starter.plateTitle)}",
            starter.HPBar.ActiveSelf,
            skin?.GameObject.ActiveSelf == true,
            skin?.IsOutlined == true,
            starter.redLight.ActiveSelf,
            skin?.trailTarget?.GameObject.GetComponentsInChildren<ParticleSystem>().Exists(static trail => trail.IsEmitting) == true,
            string.Join(
                ", ",
                unit.Transform.Children.Select(static child => child.GameObject).Where(Lasts).Select(static each => each.Name).Order()
            )
        );
    }

    public IEnumerable<string> ChangesTo(UnitReading now) =>
        from property in typeof(UnitReading).GetProperties()
        let values = (Was: property.GetValue(this), Now: property.GetValue(now))
        where !Equals(values.Was, values.Now)
        select $"{property.Name} is '{values.Was}' and would be '{values.Now}'";

    private static string? Read(Engine.Objects.GameObject plate) =>
        plate.ActiveSelf ? plate.GetComponentInChildren<Engine.UI.Text>()!.Text : null;

    /// <summary>The part stays with the unit. Numbers fly up and are gone, and so are sparks.</summary>
    private static bool Lasts(Engine.Objects.GameObject part) =>
        part.ActiveSelf && part.GetComponent<DamageLabel>() == null && part.GetComponent<EffectController>() == null;
}
