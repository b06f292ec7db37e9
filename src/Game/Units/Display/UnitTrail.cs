using Hubbub.Engine.Rendering;
using network;

namespace Hubbub.Game.Units;

/// <summary>What a unit leaves behind when it runs. Foes do not see it: it would give the unit away.</summary>
public sealed class UnitTrail : UnitComponent
{
    private const float SlowestRun = 1;

    private readonly List<ParticleSystem> _particles = [];
    private bool _hidesInAir;

    public override void HandleTUnit(TUnit tunit, bool fixPosition)
    {
        _particles.Clear();
        unit.skin?.GameObject.Find("trail")?.CollectComponents(_particles, includeInactive: true);
        _hidesInAir = tunit.clothes?.trail?.GetData()?.ContainsTag(Tag.HIDE_IN_AIR) == true;
    }

    protected override void OnUpdate()
    {
        if (_particles.Count == 0) return;
        var shows = !unit.tunit.dead && unit.starter.motor.OjectVelocity.Length() > SlowestRun
            && !(_hidesInAir && !unit.starter.charSystem.IsGrounded) && MyPlayerUnit.Get()?.IsAllyWith(unit) != false;
        foreach (var particles in _particles)
            if (shows) particles.Play();
            else particles.Stop();
    }
}
