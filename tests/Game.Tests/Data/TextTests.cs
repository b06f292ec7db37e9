/*
 * Checks the text lookup, the English ordinals and the bad word filter through their public calls.
 * Most tests write small files into a temporary data world, load them, and then ask the static
 * helpers, which read whatever was loaded last. The world must therefore be loaded before the
 * first lookup, and the filter needs its own Init after its word file is there. The ordinals need
 * no data at all.
 */
using Hubbub.Engine.Maths;

namespace Hubbub.Game.Tests.Data;

public sealed class TextTests
{
    /// <summary>
    /// In a raw literal the \n of Tip_1 is a backslash and a letter, so the loader has to turn it
    /// into a line break. Tip_3 is left out on purpose of the numbering, and Only_Japanese has no
    /// entry without a suffix.
    /// </summary>
    private const string Table = """
        <String Key="Play">Play</String><String Key="Play_Korean">놀러 가기</String>
        <String Key="Play">Later entries do not count</String>
        <Group><String Key="Only_Japanese">もう一回</String></Group>
        <String Key="Tip_1">One\nline</String><String Key="Tip_2">Two</String><String Key="Tip_2_Korean">둘</String><String Key="Tip_4">Four</String>
        <String Key="Coins">{0:n0} coins</String><String Key="Broken">{0 coins</String>
        <String Key="Ink_1">#FF0000</String><String Key="Ink_2">80FF0000</String><String Key="Blank">  </String>
        """;

    /// <summary>
    /// A language without its own entry gets the one without a suffix, and if that is missing too,
    /// the key itself: "Only" is shown as "Only" in French.
    /// </summary>
    [Theory]
    [InlineData("ko-KR", "놀러 가기", "Only", "둘")]
    [InlineData("ja", "Play", "もう一回", "Two")]
    [InlineData("fr", "Play", "Only", "Two")]
    public void PlayersReadTheirLanguageOrTheOneForAll(string locale, string play, string only, string secondTip)
    {
        using var world = new DataWorld(locale);
        world.Strings(Table).Load();
        Assert.Equal((play, only), (LocalizerUtility.L("Play"), LocalizerUtility.L("Only")));
        // The list counts up from Tip_1 and ends at the first gap, so Tip_4 is not in it. Each
        // place picks its language on its own, hence a Korean second line after an English first.
        Assert.Equal(["One\nline", secondTip], Localizer.Get().GetList("Tip"));
        Assert.Equal(play, world.Host.Host.Texts["Play"]); // what layouts show
    }

    [Fact]
    public void ATextThatIsMissingOrDoesNotFitIsShownAsItIs()
    {
        using var world = new DataWorld();
        world.Strings(Table).Load();
        Assert.Equal("1,234 coins", LocalizerUtility.L("Coins", 1234));
        Assert.Equal(
            ("Nowhere", "{0 coins", "?"),
            (LocalizerUtility.L("Nowhere", 1), LocalizerUtility.L("Broken", 1), LocalizerUtility.LRaw("Nowhere", "?"))
        );
        // Eight hex digits start with alpha: 80 is 128 of 255, then FF0000 is red. The entry with
        // the # adds no colour, yet the list still goes on to Ink_2.
        Assert.Equal([new Color(1, 0, 0, 128 / 255f)], Localizer.Get().GetColorList("Ink"));

        Assert.Equal("", LocalizerUtility.L("Blank"));

        // An empty text counts as no entry, even over a key that was loaded with one.
        Localizer.Get().AddString("Play", "");
        Assert.False(Localizer.Get().Contains("Play"));
    }

    [Fact]
    public void ABrokenFileLeavesTheOldTexts()
    {
        using var world = new DataWorld();
        world.Strings(Table).Load();
        world.Write("Strings/Broken.xml", "<Strings>\n<String>No key</String>\n</Strings>");
        // The rescan comes first so that Initialize finds the new file. Its entry has no Key,
        // which must be reported as an error without costing the texts already there.
        world.Host.Host.Content.Rescan();
        Localizer.Get().Initialize();
        Assert.Equal("Play", LocalizerUtility.L("Play"));
        world.Host.ExpectError("Strings/Broken.xml");
    }

    /// <summary>
    /// The last two digits decide before the last one does: 103 ends in 3 and gets "rd", but 13 and
    /// 112 are in the teens and get "th". Zero has no ending.
    /// </summary>
    [Theory]
    [InlineData(0, "0")]
    [InlineData(1, "1st")]
    [InlineData(13, "13th")]
    [InlineData(22, "22nd")]
    [InlineData(103, "103rd")]
    [InlineData(112, "112th")]
    public void Ordinals(int number, string text) => Assert.Equal(text, LocalizerUtility.LOrdinal(number));

    [Theory]
    [InlineData("So BAD!", "So ***!", false)]
    [InlineData("so bad", "so ***", true)]
    [InlineData("abc (x)", "**c ***", true)] // literally, one after the other
    [InlineData("fine", "fine", false)]
    public void BannedWordsAreMaskedInAnyCaseAndRefusedInSmallLetters(string text, string masked, bool isRefused)
    {
        using var world = new DataWorld();
        // Entries are trimmed and empty ones dropped, and " Bad " must also match "bad". Since
        // "ab" is masked before "abc" is tried, "abc" becomes "**c" and the longer word no longer
        // matches.
        world.Write("Strings/BannedKeywords.txt", " Bad ,ab,,abc,\n(x),").Load();
        BadWordFilter.Init();
        Assert.Equal(masked, BadWordFilter.FilterString(text));
        Assert.Equal(isRefused, BadWordFilter.ContainsBadWord(text));
    }
}
