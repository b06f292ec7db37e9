using network;

namespace Hubbub.Protocol.Tests;

public class CodecTests
{
    /// <summary>Each new class of a message adds one, and moves the keys of all whose names come after it.</summary>
    private const int KnownTypes = 469;

    /// <summary>What goes over the wire, byte for byte: peers of any version read the same.</summary>
    public static TheoryData<object, string> Messages =>
        new()
        {
            // What holds its default stays off the wire, also where that is not zero; what was changed to zero does not.
            { new TGameProject(), "" },
            {
                new TGameProject { gameType = 0, landscape = false },
                "98 03 00 E0 03 00"
            },
            {
                new TRoom { playMode = false, bonusRatio = 0 },
                "AD 01 00 00 00 00 F0 01 00"
            },
            {
                new TGamePlayerSlot { color = 0 },
                "10 00"
            },
            {
                new TUnit { posX = -0f, posY = float.NaN },
                "3D 00 00 C0 FF"
            },
            // Fields go by number, however they were declared or set.
            {
                new TUnit
                {
                    dead = true,
                    hp = 100,
                    id = 5,
                },
                "08 05 50 64 F0 02 01"
            },
            {
                new UnitMove { state = 1, posX = 1.5f },
                "10 01 1D 00 00 C0 3F"
            },
            // A negative number is as long as a 64-bit one.
            {
                new TBuff { level = -1 },
                "18 FF FF FF FF FF FF FF FF FF 01"
            },
            {
                new TGameMonster { teamTag = 0x8000_0000 },
                "D8 01 80 80 80 80 08"
            },
            // A record that is there is written even when it is empty.
            {
                new TGameProject { strings = new() },
                "B2 01 00"
            },
            {
                new TUnit { buffs = new() { buffs = { new TBuff { dataID = 7 } } } },
                "9A 03 04 0A 02 08 07"
            },
            {
                new TOnlineRoomData
                {
                    worldVariables =
                    {
                        new(),
                        new() { value = 5 },
                        new(),
                    },
                },
                "0A 00 0A 02 08 05 0A 00"
            },
            // Lists write every element under its own header.
            {
                new UnitMove { args = { 0, 5 } },
                "48 00 48 05"
            },
            {
                new TGameTrait { values = { 1.5f, 0 } },
                "1D 00 00 C0 3F 1D 00 00 00 00"
            },
            {
                new TradeCommand { args = { "", "a" } },
                "12 00 12 01 61"
            },
            // The chat writes its required fields always, and its texts unless they are absent.
            { new TChatMessage(), "08 00 10 00 28 00" },
            {
                new TChatMessage { text = "" },
                "08 00 10 00 22 00 28 00"
            },
            {
                new TChat { type = TChat.Type.Room },
                "08 00 10 04 18 00 28 00"
            },
            {
                new Packet { type = Packet.Type.Login },
                "10 64"
            },
            {
                new Packet
                {
                    id = ulong.MaxValue,
                    type = Packet.Type.Ping,
                    data = [],
                },
                "08 FF FF FF FF FF FF FF FF FF 01 10 66 1A 00"
            },
            { ArgumentType.Vector3, "08 03" },
        };

    [Theory, MemberData(nameof(Messages))]
    public void WritesAndReadsBack(object message, string bytes)
    {
        Assert.Equal(bytes, Hex.Text(networkSerializer.Encode(message)));
        Assert.Equivalent(message, networkSerializer.Decode(message.GetType(), Hex.Bytes(bytes)), strict: true);
    }

    /// <summary>Other ways to say the same, each with the one that we write.</summary>
    public static TheoryData<Type, string, string> Variants =>
        new()
        {
            { typeof(TBuff), "08 01 08 02", "08 02" }, // the last value counts
            { typeof(TBuff), "0D 07 00 00 00 11 2C 01 00 00 00 00 00 00", "08 07 10 AC 02" }, // numbers of fixed size
            { typeof(TBuff), "08 87 80 80 80 80 80 80 80 80 00", "08 07" }, // a longer number than needed
            { typeof(UnitMove), "4A 02 00 05 48 06 4A 00", "48 00 48 05 48 06" }, // packed runs among single elements
            { typeof(TGameTrait), "1A 08 00 00 C0 3F 00 00 00 00", "1D 00 00 C0 3F 1D 00 00 00 00" },
            { typeof(TOnlinePlayerEventData), "12 02 00 01", "10 00 10 01" },
            { typeof(TPlayer), "12 03 0A 01 61 12 02 18 05", "12 05 0A 01 61 18 05" }, // pieces of a record merge
            { typeof(FireGameEvent), "12 01 01 12 02 02 03", "12 03 01 02 03" }, // pieces of bytes join
            { typeof(TUnitBuffs), "0A 02 08 01 0A 00", "0A 02 08 01 0A 00" }, // records of a list do not
            { typeof(TBuff), "9A 06 01 07 08 01 9D 06 01 02 03 04", "08 01 9A 06 01 07 9D 06 01 02 03 04" }, // unknown fields move behind
            { typeof(Packet), "10 66 22 00 B2 06 02 10 05", "10 66 22 00 B2 06 02 10 05" },
        };

    [Theory, MemberData(nameof(Variants))]
    public void ReadsEveryFormAndWritesOne(Type type, string received, string written) =>
        Assert.Equal(written, Hex.Text(networkSerializer.Encode(networkSerializer.Decode(type, Hex.Bytes(received)))));

    public static TheoryData<Type, string> BadInput =>
        new()
        {
            { typeof(TBuff), "08" }, // ends behind a header
            { typeof(TBuff), "08 80" }, // inside a number
            { typeof(TBuff), "08 80 80 80 80 80 80 80 80 80 80 01" }, // a number without end
            { typeof(TBuff), "00 01" }, // field 0
            { typeof(TBuff), "00 01 05" },
            { typeof(TUnit), "05 01 00 00 80 3F" },
            { typeof(TBuff), "0A 01 01" }, // a text where a number belongs
            { typeof(TBuff), "09 00 00 00 00 01 00 00 00" }, // too large for its field
            { typeof(TUnit), "2A 05 61" }, // a text longer than the message
            { typeof(TUnit), "2A FF FF FF FF 0F" },
            { typeof(TUnit), "2A FF FF FF FF FF FF FF FF FF 01" },
            { typeof(TUnit), "35 00 00" }, // ends inside a fraction
            { typeof(TUnit), "F0 02 02" }, // neither true nor false
            { typeof(TUnitBuffs), "0A 04 08 01 10" }, // a record longer than the message
            { typeof(TUnitBuffs), "0A 01 08 01" }, // a field longer than its record
            { typeof(UnitMove), "4A 01 80 01" }, // a packed number longer than its run
            { typeof(TBuff), "9B 06 9C 06" }, // a group
            { typeof(TChat), "10 05" }, // unknown members
            { typeof(TArgument), "08 05" },
            { typeof(Packet), "10 7A" },
            { typeof(Packet), "10 8F 4E" },
            { typeof(ArgumentType), "08 05" },
            { typeof(ArgumentType), "" },
        };

    [Theory, MemberData(nameof(BadInput))]
    public void RefusesBadInput(Type type, string bytes) =>
        Assert.Throws<InvalidDataException>(() => networkSerializer.Decode(type, Hex.Bytes(bytes)));

    public static TheoryData<Message> BadMessages =>
        new()
        {
            new Packet(),
            new Packet { type = (Packet.Type)476 },
            new TChat { type = (TChat.Type)(-1) },
            new TUnitBuffs
            {
                buffs =
                {
                    new TBuff { dataID = 1 },
                    null!,
                },
            },
            new Alert { args = { null! } },
        };

    [Theory, MemberData(nameof(BadMessages))]
    public void AMessageThatCannotBeWrittenLeavesNothingInTheFrame(Message message)
    {
        var frame = new WireWriter();
        networkSerializer.Write(new TBuff { dataID = 1 }, frame);
        Assert.Throws<InvalidOperationException>(() => networkSerializer.Write(message, frame));
        networkSerializer.Write(new TBuff { dataID = 2 }, frame);
        Assert.Equal("08 01 08 02", Hex.Text(frame.Written));
    }

    [Fact]
    public void NestingEndsAtAHundredRecords()
    {
        var entry = new TGuestbook();
        for (int depth = 0; depth < 100; depth++)
            entry = new TGuestbook { reply = entry };
        byte[] deepest = networkSerializer.Encode(entry);
        networkSerializer.Decode<TGuestbook>(deepest);

        Assert.Throws<InvalidOperationException>(() => networkSerializer.Encode(new TGuestbook { reply = entry }));
        Assert.Throws<InvalidDataException>(() => networkSerializer.Decode<TGuestbook>([0x32, .. Varint(deepest.Length), .. deepest]));

        static byte[] Varint(int value) => value < 0x80 ? [(byte)value] : [(byte)(value | 0x80), (byte)(value >> 7)];
    }

    /// <summary>Every class keeps the common rules, also with fields that come later.</summary>
    [Fact]
    public void EveryClassStartsFromItsDefaultsAndCarriesWhatItDoesNotKnow()
    {
        byte[] unknown = Hex.Bytes("9A 7D 02 01 02");
        foreach (var type in networkSerializer.knownTypes.Keys.Where(type => !type.IsEnum && type != typeof(Packet)))
        {
            byte[] fresh = networkSerializer.Encode(Activator.CreateInstance(type)!);
            var required = type.GetProperties()
                .Where(property => property.GetCustomAttributes(false).OfType<FieldAttribute>().Any(field => field.Always));
            Assert.Equal(fresh.Length > 0, required.Any());

            Assert.Equivalent(Activator.CreateInstance(type), networkSerializer.Decode(type, []), strict: true);
            Assert.Equal([.. fresh, .. unknown], networkSerializer.Encode(networkSerializer.Decode(type, unknown)));
        }
    }

    [Theory]
    [InlineData(typeof(AchievementUpdated), 0)]
    [InlineData(typeof(ArgumentType), 9)]
    [InlineData(typeof(Packet), 218)]
    [InlineData(typeof(Packet.Type), 219)]
    [InlineData(typeof(TChat.Type), 332)]
    [InlineData(typeof(ZombieTransforms.Result), KnownTypes - 1)]
    [InlineData(typeof(string), -1)]
    public void KeysFollowTheNames(Type type, int key)
    {
        Assert.Equal(key, new networkSerializer().GetKeyImpl(type));
        Assert.Equal(KnownTypes, networkSerializer.knownTypes.Count);
    }

    [Fact]
    public void ReadsByKeyIntoAnObjectOfThatClassOnly()
    {
        var model = new networkSerializer();
        var reader = new WireReader([0x10, 0x07]);
        Assert.Null(model.Deserialize(-1, null, ref reader));
        Assert.Null(model.Deserialize(KnownTypes, null, ref reader));

        int key = model.GetKeyImpl(typeof(AddFriend));
        try
        {
            model.Deserialize(key, new AddFriend.Result(), ref reader);
            Assert.Fail("A reply is no request.");
        }
        catch (InvalidCastException) { }

        var known = new AddFriend { name = "Mina" };
        Assert.Same(known, model.Deserialize(key, known, ref reader));
        Assert.Equal(("Mina", 7), (known.name, known.playerID));
    }
}
