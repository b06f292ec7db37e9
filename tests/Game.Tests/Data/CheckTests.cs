/*
 * Runs the game's content checks over tables, strings and pictures that are wrong on purpose, and
 * compares the whole list of errors with the expected one. The first test fills a DataWorld,
 * rescans it, prepares the game and then runs the checks, without loading the tables through
 * DataWorld.Load. The second test works on the shipped content instead: it searches the game's
 * source for the text keys that are asked for by literal and looks each of them up in the
 * Localizer.
 */
using System.Text.RegularExpressions;
using Hubbub.Engine.Hosting;

namespace Hubbub.Game.Tests.Data;

public sealed partial class CheckTests
{
    [Fact]
    public void EveryMistakeOfADesignerIsListedWithItsPlace()
    {
        using var world = new DataWorld();
        world
            .Table(
                "Items",
                """
                <Item ID="7" Price="4"><Type>HUT</Type> <Prise>4</Prise> <Grade>high</Grade> <Visible>false</Visible></Item>
                <Item ID="7"><Prefab>Models/Nowhere</Prefab> <UnitID>9</UnitID> <Sound>ouch</Sound> <JumpSound>heart</JumpSound> <Visible>false</Visible><AddItem ID="7"/><AddItem ID="8"/></Item>
                <Item ID="10"/>
                <Item ID="11"><AddItem Count="few"/></Item>
                """
            )
            .Table("Sounds", "<Sound ID='1'><Name>jump</Name></Sound>")
            .Table("GameData", """<IntArray Key="MainModes"><Int>3</Int></IntArray>""")
            .Strings(
                """
                <String Key="Item_10_Name">Hat</String> <String Key="Item_10_Name_Korean">모자</String>
                <String Key="Cost">{0} won</String> <String Key="Cost_Korean">{0}원</String> <String Key="Cost_Japanese">円</String>
                <String Key="Cost">costs {0}</String>
                <String Key="Red">FFFF0000</String>
                <String Key="Seeker">Seeker!</String> <String Key="Seeker_Korean">술래!</String> <String Key="Seeker_Japanese">鬼!</String>
                """
            )
            .Write("Sounds/heart.xml", """<Sound loop="true"><tone pitch="60"/></Sound>""")
            .Write("Pictures.txt", "Units/Modes/* Models/Nobody");
        // The host was built before these files were written, so it has to look through its folder
        // again before the game is prepared.
        world.Host.Host.Content.Rescan();
        GameSetup.Prepare(world.Host.Host);

        // Strict equivalence ignores the order of the messages but fails on a missing or an
        // additional one. So what is not listed matters too: item 10 is told off for its picture
        // while both rows with ID 7 are invisible and are not, item 11 yields just its unreadable
        // count, and the string Red needs no translation.
        Assert.Equivalent(
            (string[])
                [
                    "Pictures.txt(1): Units/Modes/*: there is no model 'Models/Nobody'",
                    "Strings/Test.xml(2): Item_10_Name is not in Japanese",
                    "Strings/Test.xml(3): Cost has other places to fill in Japanese",
                    "Strings/Test.xml(4): Cost has another text already",
                    "Strings/Test.xml(6): Seeker_Japanese says 鬼; players know it as オニ",
                    "Strings/Test.xml(6): Seeker_Japanese has a half-width ! in it",
                    "Tables/GameData.xml(2): MainModes: mode 3 has no map",
                    "Tables/GameData.xml(2): MainModes: mode 3 has no name",
                    "Tables/GameData.xml(2): MainModes: mode 3 has no picture",
                    "Tables/Items.xml(2): Price=\"4\" means nothing here",
                    "Tables/Items.xml(2): <Type>HUT means nothing here",
                    "Tables/Items.xml(2): <Prise>4 means nothing here",
                    "Tables/Items.xml(2): <Grade>high means nothing here",
                    "Tables/Items.xml(3): unitID: Units has no '9'",
                    "Tables/Items.xml(3): addItems: id: Items has no '8'",
                    "Tables/Items.xml(3): prefab: there is no 'Models/Nowhere'",
                    "Tables/Items.xml(3): sound: Sounds has no 'ouch'",
                    "Tables/Items.xml(3): jumpSound: 'heart' never ends, and nobody stops it",
                    "Tables/Items.xml(3): 7 is there twice",
                    "Tables/Items.xml(4): 10 has no picture",
                    "Tables/Items.xml(5): The input string 'few' was not in a correct format.",
                ],
            world.Host.Host.Content.Checks.Run().Errors.Select(error => error.ToString()),
            strict: true
        );
    }

    [Fact]
    public void EveryTextThatTheCodeAsksForIsThere()
    {
        using var host = new TestHost(new HostOptions { ContentRoots = [TestContent.Shipped] });
        Localizer.Get().Initialize();
        // The source folder is found from the shipped content folder, so the two have to keep
        // their places relative to each other.
        var code = Path.Combine(TestContent.Shipped, "../src/Game");
        // Index counts from 0, hence the + 1 for the line that an editor shows. The source is
        // matched line by line, so a call that has its key on the next line is not seen.
        string[] missing =
        [
            .. from file in Directory.EnumerateFiles(code, "*.cs", SearchOption.AllDirectories)
            from line in File.ReadLines(file).Index()
            from System.Text.RegularExpressions.Match asked in AskedText().Matches(line.Item)
            where !Localizer.Get().Contains(asked.Groups[1].Value)
            select $"{Path.GetRelativePath(code, file)}({line.Index + 1}): {asked.Groups[1].Value}",
        ];
        Assert.True(missing.Length == 0, string.Join("\n", missing));
    }

    /// <summary>
    /// Takes a key just when the literal is the whole first argument: L("Cost", 5) and L("Cost")
    /// give Cost, while a key put together as in L("Item_" + id) is passed over, because neither a
    /// comma nor a bracket follows the quote.
    /// </summary>
    [GeneratedRegex("""\bL\("([^"]+)"[,)]""")]
    private static partial Regex AskedText();
}
