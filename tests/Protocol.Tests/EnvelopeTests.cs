/*
 * Checks how a message travels inside an envelope with a request id and a type. Packet keeps the
 * whole envelope as an object, while Envelope works on the bytes of a frame; both must write the
 * same bytes and find the same message. The rest covers a move object that is cleared for reuse,
 * and the inspector's text for a frame given as hex.
 */
using Hubbub.Inspector;
using network;

namespace Hubbub.Protocol.Tests;

public class EnvelopeTests
{
    [Fact]
    public void CarriesAMessageUnderItsId()
    {
        var packet = Packet.For(new Ping { latency = 5 }, id: 3);
        // The message sits in the field whose number is its type: 0x66 is 102, and the header B2
        // 06 is 818, or 102 * 8 + 2, where 2 marks a field with a length.
        const string frame = "08 03 10 66 B2 06 02 10 05";
        Assert.Equal(frame, Hex.Text(networkSerializer.Encode(packet)));

        var writer = new WireWriter();
        Envelope.Write(writer, new Ping { latency = 5 }, id: 3);
        Assert.Equal(frame, Hex.Text(writer.Written));

        var first = packet.Get<Ping>()!;
        first.latency = 9;
        // Get hands out a separate object at each call, so a change to one does not reach the
        // packet.
        Assert.Equal(5u, packet.Get<Ping>()!.latency);
    }

    /// <summary>The envelope that is kept and the one that is only looked at agree, whatever stands in the frame.</summary>
    [Theory]
    [InlineData("10 66", false, 0, 0)] // nothing inside
    [InlineData("10 66 BA 06 02 10 05", false, 0, 0)] // another type's field
    [InlineData("22 00 B2 06 02 10 05 10 66 08 07", true, 5, 7)] // any order
    [InlineData("10 66 B2 06 02 10 05 22 00 B2 06 00 B2 06 02 10 06", true, 6, 0)] // in pieces
    public void FindsTheMessageInside(string frame, bool found, int latency, int id)
    {
        var packet = networkSerializer.Decode<Packet>(Hex.Bytes(frame));
        var envelope = new Envelope(Hex.Bytes(frame));
        Assert.Equal(((ulong)id, Packet.Type.Ping), (packet.id, packet.type));
        Assert.Equal(((ulong)id, Packet.Type.Ping), (envelope.Id, envelope.Type));
        foreach (var ping in new[] { packet.Get<Ping>(), envelope.Get<Ping>() })
        {
            Assert.Equal(found, ping != null);
            // An absent message counts as latency 0, which is what the rows without one expect.
            Assert.Equal(latency, (int)(ping?.latency ?? 0));
        }
    }

    /// <summary>Moves are read into the same few objects for hours.</summary>
    [Fact]
    public void AClearedMoveKeepsNothingOfTheLastOne()
    {
        var writer = new WireWriter();
        Envelope.Write(writer, networkSerializer.Decode<UnitMove>(Hex.Bytes("08 07 10 01 48 03 50 01 98 06 01")));
        var move = new Envelope(writer.Written).Get(new UnitMove())!;
        // Shows first that the list element and the unknown field 99 (98 06 01) did arrive;
        // otherwise the empty result after Clear would prove nothing.
        Assert.Equal("08 07 10 01 48 03 50 01 98 06 01", Hex.Text(networkSerializer.Encode(move)));
        move.Clear();
        Assert.Empty(networkSerializer.Encode(move));
    }

    [Fact]
    public void TheInspectorNamesWhatAFrameCarries()
    {
        var writer = new WireWriter();
        Envelope.Write(writer, new UnitMove { posX = 1.5f, args = { 3, -4 } }, id: 9);
        Assert.Equal("UnitMove (117), request 9 | posX: 1.5 | args[0]: 3 | args[1]: -4", Lines(Hex.Text(writer.Written)));
        // The three unknown bytes lie inside the player record, whose length 0D covers them.
        // Without an id no request is named.
        Assert.Equal(
            "PlayerJoined (134) | player: | id: 7 | public: | name: Mina | unknown: 3 bytes 980601",
            Lines("10 86 01 B2 08 0F 0A 0D 08 07 12 06 0A 04 4D 69 6E 61 98 06 01")
        );

        static string Lines(string frame) =>
            string.Join(" | ", PacketInspector.Describe(frame).Trim().Split(Environment.NewLine).Select(line => line.Trim()));
    }

    [Fact]
    public void ARecordCannotBeSentAlone() => Assert.Throws<InvalidOperationException>(() => Envelope.Write(new WireWriter(), new TItem()));
}
