/*
 * Converts a UnitMove to and from the smaller table form, used when MoveTables is given
 * ShortTable. With no field zero, the values take 39 bytes instead of 57. Both ends must agree on
 * the form beforehand, since the slots are the same and nothing in the table tells the widths
 * apart.
 */
using static network.MoveSlots;

namespace network;

/// <summary>The short move table: the id in 32 bits; state, command, directions and speeds in 16.</summary>
internal static class FBUnitMove2
{
    /// <summary>
    /// The id moves behind the position here because it shrinks to 4 bytes, which keeps the
    /// widest-first order.
    /// </summary>
    public static ReadOnlySpan<byte> CreateFBUnitMove2(TableWriter writer, UnitMove move) =>
        writer
            .Start()
            .Add(Timestamp, move.timestamp)
            .Add(PosZ, move.posZ)
            .Add(PosY, move.posY)
            .Add(PosX, move.posX)
            .Add(UnitID, (uint)move.unitID)
            .Add(Command, (ushort)move.command)
            .Add(VelZ, HalfHelper.SingleToHalfUShort(move.velZ))
            .Add(VelY, HalfHelper.SingleToHalfUShort(move.velY))
            .Add(VelX, HalfHelper.SingleToHalfUShort(move.velX))
            .Add(DirZ, HalfHelper.SingleToHalfUShort(move.dirZ))
            .Add(DirX, HalfHelper.SingleToHalfUShort(move.dirX))
            .Add(State, (ushort)move.state)
            .Add(FixPosition, move.fixPosition ? (byte)1 : (byte)0)
            .Finish();

    /// <summary>Reads the fields whose types differ between the two tables.</summary>
    public static void Read(in TableReader table, UnitMove into)
    {
        // Unsigned, so ids come back intact only from 0 to 4294967295.
        into.unitID = table.Get<uint>(UnitID);
        // State and command hold 0 to 65535: 65535 returns as itself, never as -1.
        into.state = table.Get<ushort>(State);
        into.dirX = HalfHelper.HalfToSingle(table.Get<ushort>(DirX));
        into.dirZ = HalfHelper.HalfToSingle(table.Get<ushort>(DirZ));
        into.velX = HalfHelper.HalfToSingle(table.Get<ushort>(VelX));
        into.velY = HalfHelper.HalfToSingle(table.Get<ushort>(VelY));
        into.velZ = HalfHelper.HalfToSingle(table.Get<ushort>(VelZ));
        into.command = table.Get<ushort>(Command);
    }
}
