namespace Hubbub.Game.Units;

/// <summary>A part of a unit's behaviour, on the same object. Parts of one class can call each other across the clients.</summary>
public abstract class UnitComponent : Component
{
    public MovableUnit unit { get; private set; } = null!;

    public bool isLocalPlayer => unit.isLocalPlayer;

    protected override void OnCreate() => unit = GetComponent<MovableUnit>()!;

    /// <summary>Hears what its unit passes on.</summary>
    public virtual void HandleEvent(GameEvent e) { }

    /// <summary>Hears of each record after the unit has taken it.</summary>
    public virtual void HandleTUnit(TUnit tunit, bool fixPosition) { }

    /// <summary>
    /// Does what the same part on another client asked for. Only operations that are named here can be asked for; whatever else a message
    /// says, wrong arguments included, is ignored.
    /// </summary>
    protected internal virtual void HandleCall(string funcName, object?[] args) { }

    /// <summary>Asks for the same on the other clients. Only the player's own unit speaks for itself.</summary>
    /// <param name="args">Whole numbers, floats, texts, vectors and rotations; anything else is left out.</param>
    public void RPC(string funcName, int rpcMode, params ReadOnlySpan<object?> args)
    {
        if (!unit.IsAlive() || !isLocalPlayer)
            return;
        var message = new UnitComponentMessage
        {
            componentName = GetType().Name,
            funcName = funcName,
            rpcMode = rpcMode,
        };
        foreach (var value in args)
            if (Serialize(value) is { } argument)
                message.args.Add(argument);
        EdgeClient.Get().SendPacket(message);
    }

    private static TArgument? Serialize(object? value) =>
        value switch
        {
            int number => new TArgument { type = ArgumentType.Integer, intval = number },
            float number => new TArgument { type = ArgumentType.Float, floatval = number },
            string text => new TArgument { type = ArgumentType.String, stringval = text },
            Vector3 vector => new TArgument
            {
                type = ArgumentType.Vector3,
                vector3_x = vector.X,
                vector3_y = vector.Y,
                vector3_z = vector.Z,
            },
            Quaternion turn => new TArgument
            {
                type = ArgumentType.Quaternion,
                quaternion_x = turn.X,
                quaternion_y = turn.Y,
                quaternion_z = turn.Z,
                quaternion_w = turn.W,
            },
            _ => null,
        };
}
