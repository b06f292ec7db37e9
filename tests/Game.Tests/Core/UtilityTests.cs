/*
 * Pins the results of the static helpers for times, numbers, colours, tiles, curves, bytes and
 * packets, and of the arguments that map event commands carry. Each test hands fixed inputs to the
 * helpers and compares the answers, often several at once as a tuple. The test runner builds a new
 * instance for each case, so the host field is made first, then the constructor loads the texts,
 * and Dispose takes the host down. The time texts depend on the localizer's current language,
 * which is state shared beyond one instance.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using network;

namespace Hubbub.Game.Tests.Core;

public sealed class UtilityTests : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor body, so the host with the shipped content
    /// exists when the localizer initializes.
    /// </summary>
    private readonly TestHost _host = new(new HostOptions { ContentRoots = [TestContent.Shipped] });

    public UtilityTests() => Localizer.Get().Initialize();

    public void Dispose() => _host.Dispose();

    [Theory]
    [InlineData(0, "0s", "00:00")]
    [InlineData(61, "1m 1s", "01:01")]
    [InlineData(3600, "1h", "01:00:00")]
    [InlineData(7261, "2h 1m 1s", "02:01:01")]
    [InlineData(360000, "100h", "100:00:00")]
    public void Durations(int seconds, string letters, string colons) =>
        Assert.Equal((letters, colons), (Utility.BeautyTimeHMS(seconds), Utility.BeautyTime(seconds)));

    /// <summary>
    /// The four texts round differently. 2 days 23 hours reads as 3 days and as 3 days left, but as
    /// 2d ago; 1 day 11:58:30 is 1 day in length, yet 2 days left. A span of zero has an empty text
    /// for the time left, hence the two bars in a row. The trailing spaces after the hours are part
    /// of the result.
    /// </summary>
    [Theory]
    [InlineData("English", "0.00:00:59", "< 1 minute|just now|00:02 left|00 : 00")]
    [InlineData("English", "0.01:30:00", "1 hour |1h ago |01:31 left|01 : 30")]
    [InlineData("English", "1.11:58:30", "1 day|1d ago|Days left: 2|1D 11 : 58")]
    [InlineData("English", "2.23:00:00", "3 days|2d ago|Days left: 3|2D 23 : 00")]
    [InlineData("English", "0.00:00:00", "< 1 minute|just now||00 : 00")]
    [InlineData("Korean", "2.23:00:00", "3일|2일 전|3일 남음|2일 23 : 00")]
    [InlineData("Japanese", "0.01:30:00", "1時間 |1時間前 |あと01:31|01 : 30")]
    public void TimesInThePlayersWords(string language, string span, string texts)
    {
        // The language has to be set before the formatting, because the words are looked up during
        // the calls below.
        Localizer.Get().SetLanguage(language);
        var time = TimeSpan.Parse(span);
        Assert.Equal(
            texts,
            string.Join(
                '|',
                Utility.ToPrettyFormat(time),
                Utility.ToPrettyFormatAgo(time),
                Utility.ToLeftTimeFormat(time),
                Utility.TimeSpainToTimeText(time)
            )
        );
    }

    [Fact]
    public void DatesAsTheServerWritesThem()
    {
        // The two dates have different scales: 2020 * 1000 + 1231 = 2021231 for the last day of
        // 2020, but 2021 * 10000 + 101 = 20210101 for the day after.
        Assert.Equal(
            (2020_12_31 / 10000 * 1000 + 1231, 2021_01_01),
            (Utility.GetDate(new DateTime(2020, 12, 31)), Utility.GetDate(new DateTime(2021, 1, 1)))
        );
        // 8 March 2026 is a Sunday, the last day of a week that starts on Monday, so the result
        // goes back six days and drops the time of day.
        Assert.Equal(new DateTime(2026, 3, 2), Utility.StartOfWeek(new DateTime(2026, 3, 8, 5, 0, 0), DayOfWeek.Monday));
        Assert.Equal(new DateTime(2001, 9, 9, 1, 46, 40, 500), Utility.FromSeconds(1_000_000_000.5));
        // Not a number, infinite, too large for a date or negative: each of these gives the epoch
        // itself instead of an exception.
        Assert.All([double.NaN, double.PositiveInfinity, 1e300, -1], none => Assert.Equal(DateTime.UnixEpoch, Utility.FromSeconds(none)));
    }

    [Fact]
    public void NumbersAsPlayersReadThem()
    {
        Assert.Equal(
            ("1,234,568", "-3", "0.00000001"),
            (Utility.ToMoneyNum(1234567.5f), Utility.ToMoneyNum(-3), Utility.ToMoneyNum(0.00000001m))
        );
        // Fractions are cut off, so 1536 bytes, or 1.5 KB, read as 1 KB. The units end at TB,
        // which leaves 2^50 bytes as 1024 TB.
        Assert.Equal(
            ("1023 B", "1 KB", "1024 TB"),
            (Utility.GetSizeString(1023), Utility.GetSizeString(1536), Utility.GetSizeString(1L << 50))
        );
        // Hundredths are cut, not rounded, or 59,999 ms would read as a full minute. The hours
        // appear once there is one.
        Assert.Equal("00:59.99 01:00:00.00", $"{Utility.BeautyTimeMilliseconds(59_999)} {Utility.BeautyTimeMilliseconds(3_600_000)}");
        // Each further part shifts the earlier ones by a thousand: 2 * 1,000,000 + 8 * 1,000 +
        // 855. A lone part is therefore not scaled at all.
        Assert.Equal((2_008_855, 1), (Utility.GetVersionInt("2.8.855"), Utility.GetVersionInt("1")));

        // The low half counts hundred-millionths and carries the sign as well: -1 and -50,000,000
        // / 100,000,000 add up to -1.5.
        Utility.DecimalToHighLow(-1.5m, out var high, out var low);
        Assert.Equal((-1L, -50_000_000, -1.5m), (high, low, Utility.HighLowToDecimal(high, low)));
    }

    [Fact]
    public void ColoursOfNames()
    {
        // The packed number holds alpha in its top byte, while the hex text puts alpha last.
        Assert.Equal((0xFF010203u, "010203FF"), (GlobalUtility.ColorFromRGB(1, 2, 3), GlobalUtility.ColorToHex(0xFF010203)));
        Assert.Equal(new Color(1, 128 / 255f, 0), Utility.ColorFrom("255, 128,0"));
        Assert.Equal("<color=#066DB4FF>a</color><color=#F25962FF>b</color>", GlobalUtility.ColorfyName("ab", 1));
        // Angle brackets become look-alikes, so that a name cannot open a tag of its own, and the
        // line break is dropped.
        Assert.Equal("<color=#FFFFFFFF>〈b〉x</color>", GlobalUtility.ColorfyName("<b>\nx", 0));
    }

    [Fact]
    public void DirectionsAndTilesets()
    {
        // With both X and Z set, Z decides, so (1, 0, 1) is direction 0. A purely vertical vector
        // has no direction and gives -1.
        Assert.Equal(
            [0, 1, 2, 3, -1],
            new[] { new Vector3(1, 0, 1), Vector3.UnitX, -Vector3.UnitZ, -Vector3.UnitX, Vector3.UnitY }.Select(
                GlobalConstants.GetDirectionInt
            )
        );
        // Two bits per axis, X in the lowest pair: 11 is -1, 01 is 1 and 00 is 0.
        Assert.Equal(new Vector3(-1, 1, 0), GlobalConstants.GetDirectionFromInt(0b000111));
        // Ids count from 1 in blocks of 48, and 0 stays 0. So 48 ends block 1, 49 begins block 2,
        // 336 = 7 * 48 ends block 7, and the place within a block is (48 - 1) % 48 = 47 for id 48.
        Assert.Equal([0, 1, 2, 7, 8], new[] { 0, 48, 49, 336, 337 }.Select(GlobalConstants.GetTilesetTileID));
        Assert.Equal([47, 0, 0], new[] { 48, 49, 337 }.Select(GlobalConstants.GetTileOfAutotileID));
    }

    [Fact]
    public void CurvesMeetTheValuesBetweenWhichTheyRun()
    {
        var (a, b, c, d) = (new Vector3(5), new Vector3(1, 2, 3), new Vector3(4, 6, 8), new Vector3(-7));
        // The outer points a and d may bend a curve, but at 0 and 1 it must hit b and c exactly.
        // Only X is compared, since the first curve is a scalar one.
        Assert.All(
            new Func<float, Vector3>[]
            {
                mu => new Vector3(Utility.CubicInterpolation(a.X, b.X, c.X, d.X, mu), 0, 0),
                mu => Utility.Vector3CubicInterpolate(a, b, c, d, mu),
                mu => Utility.CubicInterpolationWithTwoPoints(b, c, mu),
                mu => Utility.HermiteInterpolate(a, b, c, d, mu, tension: 0, bias: 0),
            },
            curve => Assert.Equal((b.X, c.X), (curve(0).X, curve(1).X))
        );
        Assert.Equal(2.5f, Utility.ScalarCubicInterpolate(1, 2, 3, 4, 0.5f)); // evenly spaced: a line
        // The angle is in degrees and Z passes through. The distance is compared to five places
        // because the cosine of 90 degrees does not come out as an exact zero.
        Assert.Equal(0, Vector3.Distance(new Vector3(0, 1, 7), Utility.RotateVector2D(new Vector3(1, 0, 7), default, 90)), 5);
    }

    [Fact]
    public void ArgumentsOfPlayersGamesAreTexts()
    {
        var command = new TGameMapEventCommand();
        command.args.Add(new TGameMapEventCommandArgs { key = "count", value = "many" });
        command.args.Add(new TGameMapEventCommandArgs { key = "count", value = "3" });
        Assert.Equal(7, command.GetArg("count", 7)); // the first one counts, whatever it says
        // Setting replaces both entries named count by a single one; with open, that makes the 2
        // arguments expected below. The tuple is evaluated from left to right, so ClearArg comes
        // after the other reads.
        command.SetArg("count", 1.5f).SetArg("open", true);
        Assert.Equal(
            (2, 1.5f, true, "1.5", ""),
            (
                command.args.Count,
                command.GetArg("count", 0f),
                command.GetArg("open", false),
                command.GetArg("count", ""),
                command.ClearArg("count").GetArg("count", "")
            )
        );
    }

    [Fact]
    public void BytesAreWrittenAsText()
    {
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", Utility.MD5("abc"u8.ToArray()));
        Assert.Equal("안녕", Utility.DecodeBase64(Utility.EncodeBase64("안녕")));
        Assert.Equal([10, 255], Utility.ConvertHexStringToByteArray("0aFF"));
        Assert.Throws<ArgumentException>(() => Utility.ConvertHexStringToByteArray("0aF"));
        Assert.Equal((0x04030201, 0x04030201u), (Utility.convertEndian(0x01020304), Utility.ReverseBytes(0x01020304)));
    }

    [Fact]
    public void AnEnvelopeGivesBackItsMessage()
    {
        var packet = Utility.AppendValue(new Packet { id = 7, type = Packet.Type.Say }, new Say { text = "hi" });
        using var stream = new MemoryStream();
        Utility.SerializePacket(packet, stream);
        // A stray byte behind the message shows that reading stops after the given length instead
        // of at the end of the stream.
        stream.WriteByte(0xFF);
        var length = (int)stream.Length - 1;
        stream.Position = 0;
        foreach (
            var received in new[]
            {
                Utility.DeserializePacket(Utility.SerializePacket(packet)),
                Utility.DeserializeProtobuf<Packet>(stream, length),
            }
        )
            Assert.Equal((7ul, "hi"), (received.id, Utility.Get<Say>(received)!.text));

        // An envelope without a body gives null, whereas a missing envelope is the caller's
        // mistake and throws.
        Assert.Null(Utility.Get<Say>(new Packet { type = Packet.Type.Say }));
        Assert.Throws<ArgumentNullException>(() => Utility.Get<Say>(null!));
        Assert.Equal(
            "hi",
            (
                (Say)
                    Utility.LoadProtobuf(
                        Utility.Compress(networkSerializer.Encode(new Say { text = "hi" })),
                        typeof(Say),
                        decompress: true
                    )!
            ).text
        );
    }

    /// <summary>
    /// Sampled across the enum, so that a member inserted or removed ahead of one of these shows up
    /// as a shifted number.
    /// </summary>
    [Fact]
    public void EventCommandsKeepTheirNumbers() =>
        Assert.Equal(
            [9, 11, 42, 59, 69, 94, 98],
            new[]
            {
                ZimoMapEventCommand.RepeatBreak,
                ZimoMapEventCommand.DeleteEvent,
                ZimoMapEventCommand.SaveBGM_BGS,
                ZimoMapEventCommand.Heal,
                ZimoMapEventCommand.SetWorldVariable,
                ZimoMapEventCommand.SetClanRaking,
                ZimoMapEventCommand.ShowScoreboard,
            }.Select(command => (int)command)
        );
}
