/*
 * Checks the FlatBuffers forms of a move, a full one and a short one with narrower fields.
 * MoveTables writes the sample to exact bytes and reads them back into an existing object. A
 * second test feeds damaged copies to the reader, which may fail only with InvalidDataException.
 */
using network;

namespace Hubbub.Protocol.Tests;

public class MoveTableTests
{
    /// <summary>
    /// Builds a new object at each use, so a test may change its copy.
    /// </summary>
    private static UnitMove Sample =>
        new()
        {
            unitID = 0x1_0000_0007,
            timestamp = 1.5,
            state = 3,
            posX = 0,
            posY = 2,
            posZ = -1,
            dirX = 0.3f,
            dirZ = 1,
            velX = 0.5f,
            command = 9,
            fixPosition = true,
        };

    /// <summary>The bytes that any other FlatBuffers writer makes of the sample.</summary>
    [Theory]
    [InlineData(
        MoveForm.Table,
        "24000000 00001E00 34002400 2C000800 00000C00 10001400 18001C00 00000000 20000700 1E000000 00000001 "
            + "03000000 00000040 000080BF 9A99993E 0000803F 0000003F 09000000 00000000 0000F83F 07000000 01000000"
    )]
    [InlineData(
        MoveForm.ShortTable,
        "24000000 00001E00 24001C00 10000600 00001400 18000800 0A000C00 00000000 0E000500 1E000000 00010300 "
            + "CC34003C 00380900 07000000 00000040 000080BF 00000000 0000F83F"
    )]
    public void AMoveHasItsExactBytesAndComesBack(MoveForm form, string bytes)
    {
        var written = new MoveTables().Write(Sample, form).ToArray();
        Assert.Equal(bytes.Replace(" ", ""), Convert.ToHexString(written));

        var read = new UnitMove
        {
            posX = 7,
            velY = 7,
            args = { 7 },
        }; // what an earlier move left
        // posX is 0 and has no place in the table, so reading must reset the old 7, as it must
        // velY and args.
        MoveTables.Read(written, form, read);
        var expected = Sample;
        // The short form keeps the low 32 bits of the id, so 0x1_0000_0007 becomes 7, and cuts 0.3
        // to the half 0x34CC.
        if (form == MoveForm.ShortTable)
            (expected.unitID, expected.dirX) = (7, 0.2998046875f);
        Assert.Equivalent(expected, read, strict: true);
    }

    [Fact]
    public void DamagedTablesAreRefusedAndNothingElse()
    {
        var table = new MoveTables().Write(Sample, MoveForm.Table).ToArray();
        var random = new Random(5);
        for (var i = 0; i < 20_000; i++)
        {
            // The cut may keep the full length and the hits may be none, so some copies are still
            // valid and no exception is demanded.
            var damaged = table[..random.Next(table.Length + 1)];
            for (var hits = random.Next(4); hits > 0 && damaged.Length > 0; hits--)
                damaged[random.Next(damaged.Length)] = (byte)random.Next(256);
            try
            {
                MoveTables.Read(damaged, MoveForm.Table, new UnitMove());
            }
            catch (InvalidDataException) { }
        }
    }
}
