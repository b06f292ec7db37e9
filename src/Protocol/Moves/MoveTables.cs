using static network.MoveSlots;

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
    private readonly TableWriter _writer = new(Count);

    /// <returns>The table's bytes, valid until the next call.</returns>
    public ReadOnlySpan<byte> Write(UnitMove move, MoveForm form) =>
        form == MoveForm.ShortTable ? FBUnitMove2.CreateFBUnitMove2(_writer, move) : FBUnitMove.CreateFBUnitMove(_writer, move);

    public static void Read(ReadOnlySpan<byte> data, MoveForm form, UnitMove into)
    {
        var table = new TableReader(data);
        into.timestamp = table.Get<double>(Timestamp);
        into.posX = table.Get<float>(PosX);
        into.posY = table.Get<float>(PosY);
        into.posZ = table.Get<float>(PosZ);
        into.fixPosition = table.Get<byte>(FixPosition) != 0;
        into.args.Clear();
        if (form == MoveForm.ShortTable)
            FBUnitMove2.Read(table, into);
        else
            FBUnitMove.Read(table, into);
    }
}

/// <summary>The place of each field, the same in both tables.</summary>
internal static class MoveSlots
{
    public const int Timestamp = 0,
        UnitID = 1,
        State = 2,
        PosX = 3,
        PosY = 4,
        PosZ = 5,
        DirX = 6,
        DirZ = 7,
        VelX = 8,
        VelY = 9,
        VelZ = 10,
        Command = 11,
        FixPosition = 12,
        Count = 13;
}
