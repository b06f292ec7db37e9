using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>Fires once a player with keys has taken a few steps: enough was read, and now the player wants to see the match.</summary>
public sealed class StepsTrigger : Component
{
    /// <summary>In blocks.</summary>
    public float way = 5;

    private Vector3? _last;

    public Signal Taken { get; } = new();

    protected override void OnEnable() => _last = null;

    protected override void OnUpdate()
    {
        if (way <= 0 || Host.Current.Input.UsesTouch || MyPlayerUnit.Get() is not { } me)
            return;
        way -= Vector3.Distance(me.position, _last ?? me.position);
        _last = me.position;
        if (way <= 0)
            Taken.Invoke();
    }
}
