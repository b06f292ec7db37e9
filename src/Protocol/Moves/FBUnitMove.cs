/*
 * Converts a UnitMove to and from the table form that keeps numbers at full width. MoveTables
 * picks this class for any form but ShortTable. Its Read first takes the timestamp, position and
 * fixPosition, then calls the one here for the rest, so neither fills a move alone.
 */
using static network.MoveSlots;

namespace network;

/// <summary>The move table with every number in full.</summary>
internal static class FBUnitMove
{
    /// <summary>
    /// Goes from the widest values to the narrowest, 8 bytes, then 4, then 1, so the writer needs
    /// no padding between fields. Zeros are left out by the writer.
    /// </summary>
    public static ReadOnlySpan<byte> CreateFBUnitMove(TableWriter writer, UnitMove move) =>
        writer
            .Start()
            .Add(UnitID, (ulong)move.unitID)
            .Add(Timestamp, move.timestamp)
            .Add(Command, move.command)
            .Add(VelZ, move.velZ)
            .Add(VelY, move.velY)
            .Add(VelX, move.velX)
            .Add(DirZ, move.dirZ)
            .Add(DirX, move.dirX)
            .Add(PosZ, move.posZ)
            .Add(PosY, move.posY)
            .Add(PosX, move.posX)
            .Add(State, (uint)move.state)
            .Add(FixPosition, move.fixPosition ? (byte)1 : (byte)0)
            .Finish();

    /// <summary>Reads the fields whose types differ between the two tables.</summary>
    public static void Read(in TableReader table, UnitMove into)
    {
        // Written as ulong but read as long: the same 64 bits, so -1 travels as
        // 18446744073709551615 and comes back as -1.
        into.unitID = table.Get<long>(UnitID);
        into.state = table.Get<int>(State);
        into.dirX = table.Get<float>(DirX);
        into.dirZ = table.Get<float>(DirZ);
        into.velX = table.Get<float>(VelX);
        into.velY = table.Get<float>(VelY);
        into.velZ = table.Get<float>(VelZ);
        into.command = table.Get<int>(Command);
    }
}
