namespace network;

/// <summary>How unit moves travel; the sign-in's answer chooses it.</summary>
public enum MoveForm
{
    Message,
    Table,

    /// <summary>With shorter numbers: directions and speeds in 16 bits.</summary>
    ShortTable,
}

/// <summary>
/// Writes and reads a unit's move as a FlatBuffers table, in the envelope's <c>data</c> instead of a message. A table has no place for
/// <see cref="UnitMove.args"/>. The order of the fields is part of the format.
/// </summary>
public sealed class MoveTables
{
    private readonly TableWriter _writer = new(13);

    /// <returns>The table's bytes, valid until the next call.</returns>
    public ReadOnlySpan<byte> Write(UnitMove move, MoveForm form) => form == MoveForm.ShortTable ? WriteShort(move) : WriteLong(move);

    public static void Read(ReadOnlySpan<byte> data, MoveForm form, UnitMove into)
    {
        var table = new TableReader(data);
        into.timestamp = table.Get<double>(0);
        into.posX = table.Get<float>(3);
        into.posY = table.Get<float>(4);
        into.posZ = table.Get<float>(5);
        into.fixPosition = table.Get<byte>(12) != 0;
        into.args.Clear();
        if (form == MoveForm.ShortTable)
            ReadShort(table, into);
        else
            ReadLong(table, into);
    }

    private ReadOnlySpan<byte> WriteLong(UnitMove move) =>
        _writer
            .Start()
            .Add(1, (ulong)move.unitID)
            .Add(0, move.timestamp)
            .Add(11, move.command)
            .Add(10, move.velZ)
            .Add(9, move.velY)
            .Add(8, move.velX)
            .Add(7, move.dirZ)
            .Add(6, move.dirX)
            .Add(5, move.posZ)
            .Add(4, move.posY)
            .Add(3, move.posX)
            .Add(2, (uint)move.state)
            .Add(12, move.fixPosition ? (byte)1 : (byte)0)
            .Finish();

    private static void ReadLong(in TableReader table, UnitMove into)
    {
        into.unitID = table.Get<long>(1);
        into.state = table.Get<int>(2);
        into.dirX = table.Get<float>(6);
        into.dirZ = table.Get<float>(7);
        into.velX = table.Get<float>(8);
        into.velY = table.Get<float>(9);
        into.velZ = table.Get<float>(10);
        into.command = table.Get<int>(11);
    }

    private ReadOnlySpan<byte> WriteShort(UnitMove move) =>
        _writer
            .Start()
            .Add(0, move.timestamp)
            .Add(5, move.posZ)
            .Add(4, move.posY)
            .Add(3, move.posX)
            .Add(1, (uint)move.unitID)
            .Add(11, (ushort)move.command)
            .Add(10, HalfHelper.SingleToHalfUShort(move.velZ))
            .Add(9, HalfHelper.SingleToHalfUShort(move.velY))
            .Add(8, HalfHelper.SingleToHalfUShort(move.velX))
            .Add(7, HalfHelper.SingleToHalfUShort(move.dirZ))
            .Add(6, HalfHelper.SingleToHalfUShort(move.dirX))
            .Add(2, (ushort)move.state)
            .Add(12, move.fixPosition ? (byte)1 : (byte)0)
            .Finish();

    private static void ReadShort(in TableReader table, UnitMove into)
    {
        into.unitID = table.Get<uint>(1);
        into.state = table.Get<ushort>(2);
        into.dirX = HalfHelper.HalfToSingle(table.Get<ushort>(6));
        into.dirZ = HalfHelper.HalfToSingle(table.Get<ushort>(7));
        into.velX = HalfHelper.HalfToSingle(table.Get<ushort>(8));
        into.velY = HalfHelper.HalfToSingle(table.Get<ushort>(9));
        into.velZ = HalfHelper.HalfToSingle(table.Get<ushort>(10));
        into.command = table.Get<ushort>(11);
    }
}
