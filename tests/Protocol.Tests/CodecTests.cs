using network;

namespace Hubbub.Protocol.Tests;

public class CodecTests
{
    /// <summary>What goes over the wire, byte for byte: peers of any version read the same.</summary>
    public static TheoryData<object, string> Encodings => new()
    {
        { new TUnit { id = 5, hp = 100, dead = true }, "08 05 50 64 F0 02 01" },
        { new TUnit { buffs = new() { buffs = { new TBuff { dataID = 7 } } } }, "9A 03 04 0A 02 08 07" },
        { new TBuff { untilAt = 300 }, "10 AC 02" },
        { new TBuff { level = -1 }, "18 FF FF FF FF FF FF FF FF FF 01" },
        { new Packet { type = Packet.Type.Login }, "10 64" },
        { new TRoom { playMode = false }, "F0 01 00" },
    };

    [Theory, MemberData(nameof(Encodings))]
    public void Encodes(object message, string bytes)
    {
        Assert.Equal(Convert.FromHexString(bytes.Replace(" ", "")), networkSerializer.Encode(message));
        Assert.Equivalent(message, networkSerializer.Decode(message.GetType(), networkSerializer.Encode(message)), strict: true);
    }
}
