namespace Hubbub.Game.Units;

/// <summary>The sound of a unit's steps, by the way it has gone.</summary>
public sealed class CharacterFootStep : UnitComponent
{
    /// <summary>Played in turn.</summary>
    public List<string> Footsteps = [];

    /// <summary>Blocks from one step to the next.</summary>
    public float Delay = 3;

    private CharacterMotor motor = null!;
    private float delay;
    private uint _id;

    protected override void OnCreate()
    {
        base.OnCreate();
        motor = GetComponent<CharacterMotor>()!;
    }

    protected override void OnUpdate()
    {
        if (Footsteps.Count == 0 || !motor.grounded || isLocalPlayer && !motor.IsActive)
            return;
        delay += motor.movement.velocity.Length() * Time.Delta;
        if (delay < Delay || unit.tunit.dead)
            return;
        GameManager.Get().PlayFX(OnThisGround(Footsteps[(int)(_id++ % Footsteps.Count)]), Transform);
        delay = 0;
    }

    /// <summary>A step may have been recorded on other grounds, too: "step_wood" beside "step".</summary>
    private string OnThisGround(string step)
    {
        var recording = $"{step}_{Footing.Below(Transform.Position)}";
        return Host.Current.Audio.Library.Knows(recording) ? recording : step;
    }
}
