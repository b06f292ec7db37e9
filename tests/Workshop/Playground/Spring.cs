using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;

namespace Hubbub.Workshop.Playground;

/// <summary>Throws up whoever steps on it.</summary>
public sealed class Spring : Component, ITriggerListener
{
    public float power = 12;

    public void OnTriggerEnter(Collider other) => other.GetComponent<Runner>()?.Throw(power);
}
