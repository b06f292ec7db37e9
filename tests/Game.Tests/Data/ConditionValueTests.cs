/*
 * Tests how a skill's values are looked up by level and grade, from the rows in the table to the
 * number that comes out. Most tests go through Read, which puts rows into a one-skill table, loads
 * all the tables and hands back the skill's time. They cover growth and fallback, rounding,
 * editing and saving, and text that can't be parsed.
 */
using System.Xml.Linq;

namespace Hubbub.Game.Tests.Data;

public sealed class ConditionValueTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each case, so no case sees the tables of
    /// another.
    /// </summary>
    private readonly DataWorld _world = new();

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// An increment counts from the row's own level: 2.5 + 0.5 * (5 - 1) = 4.5. A list gives one
    /// value per level and its last one beyond that, so level 9 of 1,2,3 is 3. Of two rows for the
    /// same level the later wins, and without rows the answer is 0.
    /// </summary>
    [Theory]
    [InlineData("", 3, 1, 0)]
    [InlineData("<Time Level='1'>2.5</Time>", 0, 0, 2.5)]
    [InlineData("<Time Level='1'>2.5</Time>", 5, 2, 2.5)]
    [InlineData("<Time Level='1' Increment='0.5'>2.5</Time>", 5, 2, 4.5)]
    [InlineData("<TimeList Level='1'>1,2,3</TimeList>", 2, 0, 2)]
    [InlineData("<TimeList Level='1'>1,2,3</TimeList>", 9, 0, 3)]
    [InlineData("<TimeList Level='1'>1,2,3</TimeList>", 2, 1, 3)] // a grade without entries has the last of the one below
    [InlineData("<TimeList Level='1'>1,2</TimeList><TimeList Level='5'>8</TimeList>", 4, 0, 2)]
    [InlineData("<TimeRepeat MaxGrade='2'/><Time Level='1'>5</Time>", 1, 2, 5)]
    [InlineData("<TimeRepeat MaxGrade='2147483647'/><Time Level='1'>5</Time>", 1, 9, 5)]
    [InlineData("<Time Level='1'>5</Time><TimeList Level='1'>6</TimeList>", 1, 0, 6)]
    public void ANumberGrowsWithLevelAndGrade(string rows, int level, int grade, float expected)
    {
        Assert.Equal(expected, Read(rows).Get(level, grade));
    }

    [Fact]
    public void AWholeNumberGrowsInWholeSteps()
    {
        var skill = _world
            .Table("Skills", "<Skill ID='1'><StackCount Level='1' Increment='0.5'>1</StackCount></Skill><Skill ID='2'/>")
            .Load()
            .skills;
        // The raw values are 1, 1.5, 2, 2.5, 3 and 3.5. Halves go to the even neighbour, so 1.5
        // and 2.5 both become 2 and 3.5 becomes 4.
        Assert.Equal([1, 2, 2, 2, 3, 4], Enumerable.Range(1, 6).Select(level => skill[1].stackCount.Get(level, 0)));
        // Without a row a stack count is 1, where a time is 0.
        Assert.Equal(1, skill[2].stackCount.Get(4, 0));
    }

    [Fact]
    public void ToolsReadAndWriteTheTable()
    {
        var value = Read("<TimeList Level='1' Grade='1'>2,3</TimeList>");
        Assert.Equal([0, 2, 2], new[] { 0, 1, 2 }.Select(grade => value.GetByGrade(grade == 2 ? 0 : 1, grade)));
        value.Set(2.5f, 5, 0);
        // Level 2 of grade 1 held 3 and is replaced, so the total is 2 + 4 + 2.5 = 8.5 over three
        // entries. ContainsKey asks for the exact entry and doesn't fall back as Get does.
        value.Set(4, 2, 1);
        Assert.Equal((8.5f, 3, true, false), (value.total, value.Count(), value.ContainsKey(5, 0), value.ContainsKey(5, 1)));

        var row = new XElement("Skill", new XAttribute("ID", 1));
        value.SaveXml(row, "Time");
        // This loads the tables again, yet the entries of the first value must still be there to
        // be compared.
        var again = Read(string.Concat(row.Elements()));
        Assert.Equal(value.entries, again.entries);
    }

    [Theory]
    [InlineData("<TimeList Level='1'>1,2,soon,4</TimeList>")]
    [InlineData("<TimeList Level='1'>1,2,NaN,4</TimeList>")]
    [InlineData("<Time Level='1'>1</Time><Time Level='2'>2</Time><Time Level='3'>2,5</Time>")] // which is no 25
    public void ABadTextFailsTheFirstLookUpAndWhatCameBeforeItStays(string rows)
    {
        var value = Read(rows);
        // The load itself succeeds; the text is parsed at the first Get. The order of these two
        // look-ups matters, since the second one no longer throws and returns the last value read
        // before the bad one.
        Assert.Throws<FormatException>(() => value.Get(1, 0));
        Assert.Equal(2, value.Get(4, 0));
    }

    private ConditionValue<float> Read(string rows) => _world.Table("Skills", $"<Skill ID='1'>{rows}</Skill>").Load().skills[1].time;
}
