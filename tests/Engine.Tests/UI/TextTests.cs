/*
 * Checks how a text breaks into lines, shrinks, is cut, reads its marks and is drawn. Lines are
 * not read back: SizeOf measures a text in a given width, and the result must equal the size of
 * the same text with its breaks written out, or of its lines measured singly. A bar in the test
 * data shows the expected break and is taken out before measuring. Where only pixels can tell, Ink
 * paints a page and returns the bounds of what is visible.
 */
using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Engine.Tests.UI;

public class TextTests
{
    /// <summary>Every text is set in the width of its first line and must then break where the bar stands.</summary>
    [Theory]
    [InlineData("one two| three")]
    [InlineData("one\u00A0two three| four")] // a no-break space holds
    [InlineData("a very well-|made hat")]
    [InlineData("spend 5 |(0 / 5)")] // a count stays whole
    [InlineData("멜론 조심해!| 굴러온다")] // Korean words stay whole
    [InlineData("スイカに|注意")] // Japanese breaks between letters,
    [InlineData("転がって「|注意」")] // but no line ends with an opening mark
    [InlineData("Bo:\u00A0never\u00A0|trust")] // unless there is no better place
    [InlineData("ハル:\u00A0hide\u00A0and\u00A0|seek,\u00A0anyone")] // such as the middle of a name
    [InlineData("Donaudampf|schifffahrt")] // a word without a place to break does so anywhere
    public void LinesBreakWhereReadersExpectIt(string marked)
    {
        // For "one two| three" the first line is "one two", whose width becomes the room. The
        // second is "three", since Trim below drops the space at which the line broke.
        var first = marked[..marked.IndexOf('|')];
        var opensAtEnd = first.EndsWith('「');
        using var page = new TestPage("<Text name='text' anchor='top-left'/>");
        var text = page.Find<Text>("text");
        var oneLine = text.SizeOf("x").Y;
        var width = text.SizeOf(first).X;

        var whole = text.SizeOf(marked.Replace("|", ""), width);
        // Twice the height of one line means exactly one break. The width then tells where it was,
        // as the whole is as wide as the wider of the two expected lines.
        Assert.Equal(2 * oneLine, whole.Y);
        var second = marked[(first.Length + 1)..].Trim();
        // The room was measured with the opening mark, so the mark would fit, and yet it has to
        // move down. "転がって「|注意」" is therefore compared as "転がって" and "「注意」".
        if (opensAtEnd)
            (first, second) = (first.TrimEnd('「'), "「" + second);
        Assert.Equal(Math.Max(text.SizeOf(first).X, text.SizeOf(second).X), whole.X);
    }

    [Theory]
    [InlineData("98,765,432", true, false)]
    [InlineData("1,234 / 5,000", false, false)]
    [InlineData("a very well-made hat", true, true)]
    public void ANumberBecomesSmallRatherThanLoseItsLastDigits(string words, bool wraps, bool isCut)
    {
        using var page = new TestPage($"<Text name='text' anchor='top-left' height='40' wraps='{wraps}' text='{words}'/>");
        var text = page.Find<Text>("text");
        // With six tenths of its width the text cannot stay on one line at full size. The lower
        // bound of 1 below refuses a text that has vanished, and the extra 1 above allows for
        // rounding.
        text.GameObject.Rectangle!.Width = text.SizeOf(words).X * 0.6f;
        Assert.Equal(isCut, text.IsCut);
        Assert.InRange(text.Extent.Width, 1, text.GameObject.Rectangle.Width + 1);
    }

    /// <summary>It was given the room of the two lines that it would have had.</summary>
    [Fact]
    public void ANumberThatBecomesSmallIsOneLineHigh()
    {
        using var page = new TestPage("<Column anchor='top-left' width='200' textSize='60'><Text name='text' text='98,765,432'/></Column>");
        var text = page.Find<Text>("text");
        // Makes sure of the case itself: at full size the number is wider than the column's 200,
        // but not wider than two such lines together.
        Assert.InRange(text.SizeOf(text.Text).X, 201, 400);
        Assert.Equal(text.SizeOf("1").Y, page.Box("text").Height);
    }

    [Fact]
    public void EvenLinesLeaveNoWordAlone()
    {
        const string words = "Go! Hiders hum. Hit what is under the note!";
        using var page = new TestPage(
            $"<Row anchor='top-left' maxWidth='640' textSize='32'><Text name='text' even='true' text='{words}'/></Row>"
        );
        var text = page.Find<Text>("text");
        var oneLine = text.SizeOf("x").Y;
        Assert.Equal(2 * oneLine, text.Extent.Height);
        // The wider of two even lines has about half the length of the whole text. The bound of
        // 0.6 refuses a first line filled to the brim with a lone word below it.
        Assert.InRange(text.Extent.Width, text.SizeOf(words).X / 2, text.SizeOf(words).X * 0.6f);
    }

    [Theory]
    [InlineData("かくれた人を全員たたこう。|1人は自分で！本物をたたくと痛い。", 640)]
    [InlineData("용감한수달님이 가장 오래 버텼어요.| 나는 아무도 못 잡았어요", 640)]
    [InlineData("トースター|帽 +0", 200)] // or at least with a word
    [InlineData("借りものの|王冠 +0", 200)]
    public void AnEvenLineRatherEndsWithItsSentence(string lines, int room)
    {
        using var page = new TestPage(
            $"<Row anchor='top-left' maxWidth='{room}' textSize='32'><Text name='text' even='true' text='{lines.Replace("|", "")}'/></Row>"
        );
        var text = page.Find<Text>("text");
        // The bar with a space is replaced first, so that the space goes with the break. In the
        // other order the expected second line would begin with that space and measure wider.
        Assert.Equal(text.SizeOf(lines.Replace("| ", "\n").Replace('|', '\n')), text.Extent.Size);
    }

    [Fact]
    public void NoLineBeginsWithAnExclamationMark()
    {
        using var page = new TestPage("<Text name='text' anchor='top-left'/>");
        var text = page.Find<Text>("text");
        // The room is exactly that of the word without its mark. The mark does not fit, and as it
        // may not begin a line, the syllable before it goes down with it.
        var broken = text.SizeOf("안녕하세요!", text.SizeOf("안녕하세요").X);
        Assert.Equal(text.SizeOf("안녕하세\n요!"), broken);
    }

    [Theory]
    [InlineData("みんなの|帽子", 5)]
    [InlineData("毎月最初のキャラ|抽選", 9)] // or at least with a word
    [InlineData("何人かが|ゾンビになる", 9)]
    [InlineData("ゾンビに|なります", 7)]
    [InlineData("ほかの|集め方", 5)]
    [InlineData("近くの敵が|攻撃できない", 9)] // で is no particle here,
    [InlineData("ゴールして|勝とう。", 8)] // nor と
    [InlineData("テストを|やり直す", 6)]
    [InlineData("今日から|「あそび場」", 8)]
    [InlineData("グラブの店の|「通貨」で", 10)]
    [InlineData("アイテムは|まだありません", 9)]
    [InlineData("売れるものは|ありません", 9)]
    [InlineData("だれかを|つかまえよう", 6)]
    [InlineData("ゾンビになり、だれも|つかまえられませんでした", 19)]
    [InlineData("抽選で|500ゴールド", 9)]
    [InlineData("13個焼くよ」|これでよし。", 11)] // no particle of the quotation
    [InlineData("ほとんど破れて|「走って」だけ", 12)]
    [InlineData("キャラ\u200B|チケット", 6)] // a space without a width shows where a long word may end
    [InlineData("물렸다면 도망쳐서 |한 명만 잡아요", 12)] // a Korean number stays with what it counts
    [InlineData("여러 가지를 |살 수 있어요", 9)] // and such a short word with the one before
    [InlineData("Rex, |Heronimus\u00A0100%", 18)] // a no-break space holds, though the line could be fuller
    public void ALineEndsWithItsPhrase(string lines, int room)
    {
        using var page = new TestPage("<Text name='text' anchor='top-left'/>");
        var text = page.Find<Text>("text");
        var whole = lines.Replace("|", "");
        // The room is given as a number of letters. For "みんなの|帽子" and 5, the letters "みんなの帽" would
        // fit, but the line has to end after the fourth, where the phrase does.
        Assert.Equal(text.SizeOf(lines.Replace('|', '\n')), text.SizeOf(whole, text.SizeOf(whole[..room]).X));
    }

    [Fact]
    public void MarksAreReadOnlyWhereTheyAreSwitchedOnAndNeverInPlayersTexts()
    {
        using var page = new TestPage("<Text name='text' anchor='top-left'/>");
        var text = page.Find<Text>("text");
        var plain = text.SizeOf("Pip says hi");
        const string marked = "<color=#F80>Pip</color> <color=#FF880080>says</color> <link=hi>hi</link>";
        // While Rich is off, the marks are measured as letters like any others, which makes the
        // text more than three times as wide.
        Assert.True(text.SizeOf(marked).X > plain.X * 3);

        text.Rich = true;
        Assert.Equal(plain, text.SizeOf(marked));
        Assert.Equal(plain, text.SizeOf("Pip<color=#00000000> says hi</color>")); // hidden letters keep their place
        Assert.Equal(text.SizeOf("1 < 2"), text.SizeOf("1 " + RichText.Escape("<") + " 2"));
        Assert.Equal(text.SizeOf("<size=88 x").X, text.SizeOf(RichText.Escape("<size=88 x")).X);
        Assert.True(text.SizeOf(RichText.Escape("<b></b>")).X > text.SizeOf("<b></b>").X);

        text.Text = marked;
        page.Test.Step();
        var box = text.GameObject.Rectangle!;
        Assert.Equal(plain, box.Size);
        // Five units inside the right edge lies on the linked "hi", five inside the left edge on
        // "Pip", which has a colour but no link.
        Assert.Equal("hi", text.LinkAt(box.ToScreen(new Vector2(box.Rect.Max.X - 5, 0))));
        Assert.Null(text.LinkAt(box.ToScreen(new Vector2(box.Rect.X + 5, 0))));
    }

    [Theory]
    [InlineData("a name that is far too long for its place", false)]
    [InlineData("a name that is far too long for its place, and for the line below, too", true)]
    [InlineData("Donaudampfschifffahrtsgesellschaftskapitän", true)]
    public void ATextThatIsTooLongStaysInItsPlace(string text, bool wraps)
    {
        var inked = Ink($"<Text size='200 90' wraps='{wraps}' color='#FFF' text='{text}'/>");
        // The box of 200 by 90 stands in the middle of 1920 and so reaches from 860 to 1060. One
        // pixel is allowed beyond either side, and a right edge of at least 1030 means that the
        // place is still well filled.
        Assert.InRange(inked.Left, 859, 870);
        Assert.InRange(inked.Right, 1030, 1061);
        Assert.InRange(inked.Height, 10, 90);
    }

    [Theory]
    [InlineData("얔")]
    [InlineData("펲")]
    [InlineData("힣")]
    public void RareSyllablesCanBeSeen(string syllable) =>
        Assert.InRange(Ink($"<Text anchor='center' color='#FFF' text='{syllable}'/>").Width, 10, 90);

    /// <summary>Where no font has it, it would be a square.</summary>
    [Theory]
    [InlineData("\u2060")]
    [InlineData("\U0001F3FB")]
    public void ASkinToneAndOtherInvisibleLettersAreNotDrawn(string letter) =>
        Assert.Equal(Ink("<Text anchor='center' color='#FFF' text='II'/>"), Ink($"<Text anchor='center' color='#FFF' text='I{letter}I'/>"));

    private static SKRectI Ink(string layout)
    {
        using var page = new TestPage(layout);
        using var picture = new SKBitmap(new SKImageInfo(1920, 1080));
        using var canvas = new SKCanvas(picture);
        page.Test.Host.Interface.Paint(canvas, new Size(1920, 1080));

        // Begins inside out, so that the first visible pixel sets all four edges. Without any ink
        // the left edge stays at 1920 and the width is -1920, which fails the ranges asked for
        // above.
        var inked = new SKRectI(1920, 1080, 0, 0);
        // Looks only at a window around the middle of the screen, so a layout has to put its text
        // there. The edges are the outermost pixels themselves: a single one gives a width of 0.
        for (var y = 400; y < 700; y++)
        for (var x = 500; x < 1500; x++)
            if (picture.GetPixel(x, y).Alpha > 0)
                inked = new SKRectI(Math.Min(inked.Left, x), Math.Min(inked.Top, y), Math.Max(inked.Right, x), Math.Max(inked.Bottom, y));
        return inked;
    }
}
