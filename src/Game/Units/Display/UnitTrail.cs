using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>What a unit leaves behind when it runs: dust, and what it wears for that. Foes do not see the latter: it would give the unit away.</summary>
public sealed class UnitTrail : UnitComponent
{
    private const float SlowestRun = 1;

    private readonly List<ParticleSystem> _particles = [];
    private bool _hidesInAir;

    public override void HandleTUnit(TUnit tunit, bool fixPosition)
    {
        _particles.Clear();
        unit.unitSkin?.GameObject.Find("trail")?.CollectComponents(_particles, includeInactive: true);
        _hidesInAir = tunit.clothes?.trail?.GetData()?.ContainsTag(Tag.HIDE_IN_AIR) == true;
    }

    protected override void OnUpdate()
    {
        var (runs, stands) = (
            !unit.tunit.dead && unit.starter.motor.OjectVelocity.Length() > SlowestRun,
            unit.starter.charSystem.IsGrounded
        );
        Show(unit.starter.dust, runs && stands && unit.unitSkin is { GameObject.ActiveSelf: true });
        if (_particles.Count == 0)
            return;
        var shows = runs && (stands || !_hidesInAir) && MyPlayerUnit.Get()?.IsAllyWith(unit) != false;
        foreach (var particles in _particles)
            Show(particles, shows);
    }

    private static void Show(ParticleSystem particles, bool visible)
    {
        if (visible)
            particles.Play();
        else
            particles.Stop();
    }
}
