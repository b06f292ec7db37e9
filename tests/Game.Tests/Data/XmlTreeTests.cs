/*
 * Pins down how XML rows are read: finding children and attributes, converting their text,
 * gathering translations and filling the fields of a record. Read turns a snippet into a node, and
 * the tests then query it through the getters. A loaded data world is needed just where
 * translations come from the string table as well as from the row.
 */
using System.Numerics;
using System.Xml;
using Hubbub.Engine.Maths;

namespace Hubbub.Game.Tests.Data;

public sealed class XmlTreeTests
{
    [Fact]
    public void ARowKeepsItsChildrenByNameAndNestedOnesWithTheirParents()
    {
        var row = Read("""<R Id="4"><A>one\ntwo</A><B><Side>x<!-- -->y</Side></B><a/></R>""");
        // Children come grouped by name regardless of case, not in document order: the late "a"
        // stands beside "A". A lookup by "a" then gives the first of them, which has the text.
        Assert.Equal(["A", "a", "B"], row.GetChildren().Select(child => child.name));
        Assert.Equal(("one\ntwo", "4", null), (row.GetChildText("a"), row.GetAttributeText("ID"), row.id));
        Assert.Null(row.GetChild("Side"));
        // A comment splits the text in two pieces, and the later one replaces the earlier.
        Assert.Equal("y", row.GetChild("b")!.GetChildText("side"));
    }

    [Fact]
    public void AnEmptyChildGivesTheFallbackButAnEmptyAttributeIsAMistake()
    {
        var row = Read("""<R N="" Big="99999999999"><N/><Ink>255,128,0,256</Ink><Place>1,2.5,3,more</Place><Short>1</Short></R>""");
        // The fallback "x" is not used for text, because an empty child has a text of its own: "".
        // Numbers and colours cannot be made of that, so they do take the fallback, white for a
        // colour if none is given.
        Assert.Equal(("", 3, Color.White), (row.GetChildText("N", "x"), row.GetChildInt("N", 3), row.GetChildColor("N")));
        Assert.Throws<FormatException>(() => row.GetAttributeInt("N"));
        Assert.Equal((3, Limite.Day), (row.GetAttributeInt("N", 3, ignoreFormatException: true), row.GetAttributeEnum("N", Limite.Day)));
        // Ignoring format mistakes does not cover a number too large for an int; 99999999999 still
        // throws here but fits a long.
        Assert.Throws<OverflowException>(() => row.GetAttributeInt("Big", 3, ignoreFormatException: true));
        Assert.Equal(99_999_999_999, row.GetAttributeLong("Big"));
        // Colour parts are divided by 255, and 256 ends up as 0 rather than full alpha. Parts
        // after the third are ignored for a Vector3, while a missing one throws.
        Assert.Equal((new Color(1, 128 / 255f, 0, 0), new Vector3(1, 2.5f, 3)), (row.GetChildColor("Ink"), row.GetChildVector3("Place")));
        Assert.Throws<FormatException>(() => row.GetChildVector2("Short"));
    }

    [Fact]
    public void TextsAreGatheredInAllLanguages()
    {
        using var world = new DataWorld("ko");
        world.Strings("<String Key='Hat_Name_7_Korean'>모자</String>").Load();
        var row = Read("<R Tip='Wear it' Tip_Korean='써요'><Name>Hat</Name></R>");
        // The table key is built from prefix, child name and number, Hat_Name_7, plus the
        // language. The row's own text goes under the empty language name.
        Assert.Equal(new Dictionary<string, string> { [""] = "Hat", ["Korean"] = "모자" }, row.GetAllChildLocalizedTexts("Name", "Hat", 7));
        Assert.Equal(("써요", "Wear it"), (row.GetAttributeLocalizedText("Tip"), row.GetAttributeLocalizedText("Tip", "Japanese")));
    }

    [Fact]
    public void AnyRecordIsFilledByTheNamesOfItsFields()
    {
        var record = new Note();
        // Names match without regard to case, so ID fills id. WordList fills word, its values
        // counting up from Level: 1 gives "a" and 2 gives "b". A field marked NonSerialized is
        // left alone.
        SmartXmlNodeExtensions.ParseSmart(record, Read("<R><ID>5</ID><Secret>1</Secret><WordList Level='1'>a,b</WordList></R>"));
        Assert.Equal((5L, 0, "b"), (record.id, record.secret, record.word!.Get(2, 0)));
    }

    [Fact]
    public void ADeclaredDefaultIsConvertedWhereItCanBe()
    {
        var declared = new SmartXmlAttribute { defaultValue = "2.5" };
        // "2.5" is no int, so the default of the type comes back instead of an exception: 0, or
        // null for a Vector2.
        Assert.Equal((2.5f, 0, null), (declared.GetValue<float>(), declared.GetValue<int>(), declared.GetValue(typeof(Vector2))));
    }

    private static SmartXmlNode Read(string xml)
    {
        using var reader = XmlReader.Create(new StringReader(xml));
        // Moves past anything before the root element, where the node starts reading. The reader
        // is disposed on return, so the node must have read its whole tree by then.
        reader.MoveToContent();
        return new SmartXmlNode(reader);
    }

    private sealed class Note
    {
        public long id = 0;
        public ConditionValue<string>? word = null;

        [NonSerialized]
        public int secret = 0;
    }
}
