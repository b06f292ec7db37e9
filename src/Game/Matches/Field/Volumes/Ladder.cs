using Hubbub.Engine.Physics;

namespace Hubbub.Game.Matches;

/// <summary>Players inside it climb: a push ahead leads up, and one back leads down.</summary>
public sealed class Ladder : Component, ITriggerListener
{
    void ITriggerListener.OnTriggerStay(Collider other)
    {
        if (other.GetComponent<FPSController>() is { } climber)
            climber.Climb(climber.inputDirection.Z);
    }
}
