namespace network;

partial class UnitMove
{
    /// <summary>False for what no honest peer sends: such numbers would spread through every position they touch.</summary>
    public bool IsFinite =>
        double.IsFinite(timestamp)
        && float.IsFinite(posX)
        && float.IsFinite(posY)
        && float.IsFinite(posZ)
        && float.IsFinite(velX)
        && float.IsFinite(velY)
        && float.IsFinite(velZ)
        && float.IsFinite(dirX)
        && float.IsFinite(dirZ);

    /// <summary>Makes it like new, so that a stream of moves can go through a few of these.</summary>
    public void Clear()
    {
        (unitID, state, command, timestamp, fixPosition) = (0, 0, 0, 0, false);
        posX = posY = posZ = velX = velY = velZ = dirX = dirZ = 0;
        args.Clear();
        GetExtensionObject(false)?.Clear();
    }
}
