using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>
/// Fires once a player with keys has taken a few steps, or anybody is hurt: enough was read, and now the player has to see the match.
/// </summary>
public sealed class StepsTrigger : Component
{
    /// <summary>In blocks.</summary>
    public float way = 5;

    private Vector3? _last;
    private int _health;

    public Signal Taken { get; } = new();

    protected override void OnEnable() => (_last, _health) = (null, 0);

    protected override void OnUpdate()
    {
        if (way <= 0 || MyPlayerUnit.Get() is not { } me)
            return;
        if (me.tunit.hp < _health)
            way = 0;
        else if (!Host.Current.Input.UsesTouch)
            way -= Vector3.Distance(me.position, _last ?? me.position);
        (_last, _health) = (me.position, me.tunit.hp);
        if (way <= 0)
            Taken.Invoke();
    }
}
