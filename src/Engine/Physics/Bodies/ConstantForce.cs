namespace Hubbub.Engine.Physics;

/// <summary>Pushes its body in every physics step.</summary>
public sealed class ConstantForce : Component
{
    /// <summary>Along the axes of the world.</summary>
    public Vector3 Force { get; set; }

    /// <summary>Along the object's own axes.</summary>
    public Vector3 RelativeForce { get; set; }

    public Vector3 Torque { get; set; }

    protected internal override void OnFixedUpdate()
    {
        if (GetComponent<Rigidbody>() is not { } body)
            return;
        var force = Force + Transform.TransformDirection(RelativeForce);
        if (force != default)
            body.AddForce(force);
        if (Torque != default)
            body.AddTorque(Torque);
    }
}
