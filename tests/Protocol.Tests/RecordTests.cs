/*
 * Checks the helpers that records carry beyond their plain fields: lookups by name, map cells,
 * packed tiles, event arguments, sprite cutting, split amounts, team tags and the login result.
 * The tests are independent and mostly build a small record, call its helper and compare the
 * answer. Tiles and login results also pass through the serializer, since their helpers start from
 * encoded data.
 */
using network;

namespace Hubbub.Protocol.Tests;

public class RecordTests
{
    [Fact]
    public void FindsTheWordsOfAProject()
    {
        var words = new TGameStrings { hp = "Hearts" };
        Assert.Equal("Hearts", words.Find("hp"));
        // A name must match in case, and one without a text gives null, not an exception.
        Assert.All(["HP", "mp", "none"], key => Assert.Null(words.Find(key)));
    }

    [Fact]
    public void AMapFindsItsCells()
    {
        var map = new TGameMap
        {
            sizeX = 4,
            sizeY = 3,
            sizeZ = 5,
        };
        // x runs fastest, then z, then y: 1 + 3 * 4 + 2 * 4 * 5 = 53.
        Assert.Equal(53, map.IndexOf(1, 2, 3));
        Assert.Equal((1, 2, 3), map.CellOf(53));
        Assert.False(map.Contains(1, 3, 0));
    }

    [Fact]
    public void PlainTilesOfAMapNeedNoObjects()
    {
        var map = new TGameMap
        {
            name = "Harbour",
            sizeX = 7,
            events = { new() { id = "gate" } },
            tiles =
            {
                new(),
                new() { tileID = 5, direction = 3 },
                new() { tileID = 5, direction = 3 },
                new() { tileID = 6, noticeText = "Ahoy" },
                new() { tileID = 6, noticeText = "Ahoy" },
                new() { tileID = 7, direction = -1 },
                new() { tileID = uint.MaxValue },
            },
        };
        var (read, tiles) = PackedTiles.Read(networkSerializer.Encode(map));
        Assert.Equal(("Harbour", 7, "gate", 0), (read.name, read.sizeX, read.events[0].id, read.tiles.Count));
        // A cell is the tile's id shifted left by two, with a direction from 0 to 3 in the low
        // bits: id 5 and direction 3 give 23. What does not fit is kept as a record under the
        // tile's index: a text, the direction -1, or an id above the largest, whose cell then
        // holds LargestId.
        Assert.Equal([0, 5 << 2 | 3, 5 << 2 | 3, 6 << 2, 6 << 2, 7 << 2, PackedTiles.LargestId << 2], tiles.Cells);
        Assert.Equal([3, 4, 5, 6], tiles.Records.Keys.Order());
        Assert.Equal(("Ahoy", -1), (tiles.Records[4].noticeText, tiles.Records[5].direction));
        // Equal tiles still get objects of their own, so changing one leaves the other alone.
        Assert.NotSame(tiles.Records[3], tiles.Records[4]);
        // The field announces five bytes and the input ends there.
        Assert.Throws<InvalidDataException>(() => PackedTiles.Read([0xCA, 0x01, 0x05]));
    }

    [Fact]
    public void ArgumentsAreReadByTypeAndSetOnce()
    {
        var args = new TGameMapEventCommand().args;
        foreach (var (key, value) in new[] { ("k", "3"), ("m", "fast"), ("k", "5"), ("on", "TRUE"), ("size", "1.5") })
            args.Add(new() { key = key, value = value });
        // Of two arguments with the same key the first counts.
        Assert.Equal(3, args.GetArg("k", 0));
        // A value that does not parse as the type of the fallback gives the fallback.
        Assert.Equal(9, args.GetArg("m", 9));
        Assert.Equal("fast", args.GetArg("m", ""));
        Assert.Equal(1.5f, args.GetArg("size", 0f));
        Assert.True(args.GetArg("on", false));
        Assert.True(args.GetArg("k", true));

        args.SetArg("k", 0.5f);
        // Setting removes both old entries of the key and appends a single new one.
        Assert.Equal("m=fast on=TRUE size=1.5 k=0.5", string.Join(' ', args.Select(arg => $"{arg.key}={arg.value}")));
    }

    [Fact]
    public void ASheetIsCutIntoTheDirections()
    {
        var sheet = new TGameResource();
        var actions = sheet.CutActions(128, 96);
        Assert.Equal(["down", "left", "right", "up"], actions.Keys);
        // 128 by 96 makes four columns of 32 and four rows of 24; "left" is the second row.
        Assert.Equal([(0, 24), (32, 24), (64, 24), (96, 24)], actions["left"].nodes.Select(cell => (cell.x, cell.y)));
        Assert.All(actions.Values.SelectMany(action => action.nodes), cell => Assert.Equal((32, 24), (cell.width, cell.height)));

        // Extreme cell settings must still end in a few nodes.
        sheet.spriteCellX = sheet.spriteCellY = int.MaxValue;
        Assert.Equal(2, sheet.CutActions(2, 6)[""].nodes.Count);
    }

    [Fact]
    public void ActionsStayInsideTheirPicture()
    {
        var node = new TGameSpriteActionCell
        {
            x = 90,
            y = -5,
            width = int.MaxValue,
            height = 10,
        };
        var sheet = new TGameResource
        {
            spriteType = 1,
            actions =
            {
                new() { name = "run", nodes = { node } },
            },
        };
        var cell = sheet.CutActions(100, 50)["run"].nodes[0];
        // The width shrinks to the 10 columns right of x = 90, although 90 + int.MaxValue would
        // overflow. The negative y moves to 0 and the height stays 10.
        Assert.Equal((90, 0, 10, 10), (cell.x, cell.y, cell.width, cell.height));
    }

    [Theory]
    [InlineData("2.5", 2, 50_000_000), InlineData("-2.5", -2, -50_000_000), InlineData("0.00000001", 0, 1)]
    public void AmountsTravelInTwoParts(string text, long high, int low)
    {
        decimal amount = decimal.Parse(text);
        Assert.Equal(new SplitAmount(high, low), SplitAmount.From(amount));
        Assert.Equal(amount, new SplitAmount(high, low).ToDecimal());
        // The low part counts hundred-millionths and carries the sign of the amount. Nine tenths
        // of a unit more, away from zero, changes nothing: digits beyond the eighth are cut, not
        // rounded.
        Assert.Equal(new SplitAmount(high, low), SplitAmount.From(amount + Math.Sign(amount) * 0.000000009m));
    }

    [Fact]
    public void AlliesShareABitOfTheirTags()
    {
        var human = new TUnit { id = 1, teamTag = 1 };
        Assert.True(human.IsAllyOf(new() { id = 2, teamTag = uint.MaxValue }));
        Assert.False(human.IsAllyOf(new() { id = 2, teamTag = 2 }));
        // Units without tags share no bit and are no allies, but a unit is its own ally even then.
        Assert.False(new TUnit { id = 3 }.IsAllyOf(new() { id = 4 }));
        Assert.True(new TUnit { id = 3 }.IsAllyOf(new() { id = 3 }));
    }

    [Fact]
    public void ALongLoginResultComesCompressed()
    {
        var result = new LoginResult { snsID = "guest" };
        // Here the compressed message lies in the packet's data; Packet.For below puts it in its
        // own field, uncompressed. LoginResult.From must read both.
        var packet = new Packet { type = Packet.Type.LoginResult, data = Zlib.Compress(networkSerializer.Encode(result)) };
        Assert.Equal("guest", LoginResult.From(packet)?.snsID);
        Assert.Equal("guest", LoginResult.From(Packet.For(result))?.snsID);
    }
}
