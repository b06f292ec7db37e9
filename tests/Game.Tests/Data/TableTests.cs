/*
 * Tests how the XML tables become game data: items, units, tiles, sounds, maps, player data and
 * tuning values. Each test writes rows into its DataWorld and loads them, then reads the result
 * from the returned ResourceManager or through static methods such as GameData.Get. Between them
 * they fix the defaults, which mistakes are forgiven and which end the load, where a text is taken
 * from, and the arithmetic on levels, prices and times.
 */
using System.Numerics;
using Hubbub.Engine.Audio;
using Hubbub.Engine.Maths;
using network;

namespace Hubbub.Game.Tests.Data;

public sealed class TableTests : IDisposable
{
    /// <summary>
    /// One world per case, because xUnit creates the class anew for each; a test may therefore
    /// change the language or the clock without putting it back.
    /// </summary>
    private readonly DataWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void ARowSaysWhatDiffersAndTheRestIsGivenByItsKind()
    {
        var tables = _world
            .Table(
                "Items",
                """
                <Item ID="7">
                  <TYPE>hat</TYPE> <Price>50</Price> <Tag>HUMAN_ONLY</Tag><Tag>big</Tag><Tag>NoSuchTag</Tag> <ID>99</ID> <Color>FF102030</Color>
                  <UntilAt>2026-02-01</UntilAt> <DropScaleY>2.5</DropScaleY> <DyeColor1>255,0,0</DyeColor1><DyeColor1>0,0,255,0</DyeColor1>
                  <AddItem ID="3001" Count="5"/> <AddItem ID="-1"/>
                  <AddItemGroup ID="2" Percent="12.5"><Name>Lucky ones</Name><AddItem ID="9"/></AddItemGroup>
                  <ClanMoneyPriceList>5</ClanMoneyPriceList> <CashPriceList Days="7">20</CashPriceList> <PriceList Days="1">90</PriceList>
                </Item>
                <Item ID="8" Price="5"/>
                """
            )
            .Table("Units", """<U ID="1"><Height>2</Height><IdleSound>hum,,yawn</IdleSound><CameraOffset>0,1.5,-2</CameraOffset></U>""")
            .Table("Buffs", """<B ID="4"><MoveAddBuff ID="5" Distance="2.5"/></B>""")
            .Table(
                "Tiles",
                """<T ID="12"><Faces Type="Cross" Atlas="1"><Face>9,9,9,9</Face><Face>1,0,1,1,7</Face><face>bad</face></Faces><Limit Mode="3" Max="2"/></T>"""
            )
            .Load();

        var hat = tables.items[7];
        // The names TYPE and hat match in spite of their case. The id is the attribute's 7; the
        // child element ID with 99 doesn't override it.
        Assert.Equal((7, ResourceItem.Type.HAT, 50, 0xFF102030u), (hat.id, hat.type, hat.price, hat.color));
        // A tag that isn't known keeps its place in the list as UNKNOWN rather than being dropped.
        Assert.Equal([Tag.HUMAN_ONLY, Tag.BIG, Tag.UNKNOWN], hat.tags);
        Assert.Equal(new DateTime(2026, 2, 1), hat.untilAt);
        // DropScaleY replaces just the middle number, and the other two stay at their default of
        // 0.25.
        Assert.Equal(new Vector3(0.25f, 2.5f, 0.25f), hat.dropScale);
        // Parts run from 0 to 255 in the file and from 0 to 1 in the game. A missing fourth part
        // means opaque, a given 0 means fully transparent.
        Assert.Equal([new Color(1, 0, 0), new Color(0, 0, 1, 0)], hat.dyeColors1);
        Assert.Equal([new ResourceItem.AddItem { id = 3001, count = 5 }, new ResourceItem.AddItem { id = -1 }], hat.addItems);
        Assert.Equal(
            ("Lucky ones", 12.5f, 9),
            (hat.addItemGroups[0].name, hat.addItemGroups[0].percent, hat.addItemGroups[0].addItems[0].id)
        );
        // The offers come out as price, cash and clan money, although the row has them in the
        // opposite order. The one without Days has 0 days, and a currency that is not asked for is
        // -1, except that the clan offer has a cash price of 0.
        Assert.Equal([(90, -1, 1), (-1, 20, 7), (-1, 0, 0)], hat.priceList.Select(offer => (offer.price, offer.cashPrice, offer.days)));

        var plain = tables.items[8];
        // Price="5" is an attribute and these values are read from child elements, so the price
        // stays at its default of -1.
        Assert.Equal((ResourceItem.Type.UNKNOWN, -1, -1, 1), (plain.type, plain.price, plain.unitID, plain.animationID));
        // Without a picture of its own, the card's name is made from the item's id.
        Assert.Equal((tagtype.Limited, "Units/Items/item_8.png"), (plain.tagtype, plain.spriteCard.Name));

        var unit = tables.units[1];
        Assert.Equal((2f, 800f, new Vector3(0, 1.5f, -2)), (unit.canvasHeight, unit.speed, unit.cameraOffset));
        // The empty name between two commas is kept, so the positions of the others don't shift.
        Assert.Equal(["hum", "", "yawn"], unit.idleSounds);
        Assert.Equal((5, 2.5f), (tables.buffs[4].moveAddBuffID, tables.buffs[4].moveAddBuffDistance));
        // The last Face wins over 9,9,9,9, its fifth number is ignored, and the lower-case face
        // neither changes the result nor ends the load.
        Assert.Equal(
            ("Cross", 1, new Rect(1, 0, 1, 1), 2),
            (tables.tiles[12].cubeType, tables.tiles[12].atlas, tables.tiles[12].face, tables.tiles[12].limits[0].max)
        );
    }

    [Fact]
    public void ABadPlainValueKeepsItsDefaultAndALaterRowTakesTheEarlierOnesPlace()
    {
        var tables = _world
            .Table(
                "Skills",
                "<S ID='1'><Range>4</Range></S> <S ID='2'><MaxTheta>wide</MaxTheta><Range>5</Range></S> <S ID='1'><Range>7</Range></S>"
            )
            .Table("Achievements", "<A ID='1'/> <A ID='2'><AddItem Count='few'/></A>")
            .Load();

        // The second row with ID 1 replaces the first but keeps its position, so skill 1 still
        // comes before skill 2. Skill 2 also shows that the row is read on after its bad value.
        Assert.Equal([(1, 7f), (2, 5f)], tables.skills.Values.Select(skill => (skill.id, skill.range)));
        Assert.Equal(MathF.PI / 2, tables.skills[2].maxTheta);
        // A value that falls back to its default leaves a line in the log, so the mistake can
        // still be found.
        Assert.Contains(_world.Host.Lines, line => line.Contains("Failed to parse value maxTheta = wide"));
        // The bad count in the second row costs the whole table, with the sound first row, but not
        // the load.
        Assert.Empty(tables.achievements); // the one table that the game can do without
    }

    [Theory]
    [InlineData("Items", "<I/>")]
    [InlineData("Items", "<I Id='1'/>")]
    [InlineData("Items", "<I ID='one'/>")]
    [InlineData("Items", "<I ID='1'><Color>red</Color></I>")]
    [InlineData("Skills", "<S ID='1'><Cooltime>soon</Cooltime></S>")]
    [InlineData("Skills", "<S ID='1'><AddBuff ID=''/></S>")]
    [InlineData("Tiles", "<T ID='1'><Faces><Side>1,2,3</Side></Faces></T>")]
    [InlineData("Sounds", "<S><Rolloff>Linear</Rolloff></S>")]
    [InlineData("PVEPlayerData", "<P ID='0'/>")]
    public void AnyOtherMistakeEndsTheLoadAndIsNamedWithItsLine(string table, string row) =>
        Assert.StartsWith($"{table}.xml(2): ", Assert.Throws<InvalidDataException>(() => _world.Table(table, row).Load()).Message);

    [Fact]
    public void ASoundRowIsRegisteredAtItsFirstPlayIfItHasItsCategoryAndClips()
    {
        // Puts a playable sound called beep into the content, for the first row to use as its clip
        // and the third to fall back on.
        var tables = _world
            .Write("Sounds/beep.xml", File.ReadAllText(Path.Combine(TestContent.Shipped, "Sounds/World/jump.xml")))
            .Table(
                "Sounds",
                """
                <S><Name>hum</Name><Category>FX</Category><Loop>1</Loop><SubItem><AudioClip>Any/Folder/beep.wav</AudioClip></SubItem></S>
                <S><Name>homeless</Name><SubItem><AudioClip>beep</AudioClip></SubItem></S>
                <S><Name>beep</Name><Category>FX</Category><SubItem><AudioClip>lost.wav</AudioClip></SubItem></S>
                <S><Name>silent</Name><Category>FX</Category></S>
                """
            )
            .Write("Scenes/Next.xml", "<Scene/>")
            .Load();
        // The rows have no ID, so the four share one place in the table by id, while the table by
        // name holds them all.
        Assert.Equal((1, 4), (tables.sounds.Count, tables.soundsByName.Count));

        // The clip's folder and extension are not looked at: Any/Folder/beep.wav finds
        // Sounds/beep.xml.
        var hum = Sounds.Play("hum");
        Assert.True(hum.IsPlaying);
        // Without a category the row is not registered, and there is no file of that name to play
        // instead.
        Assert.False(Sounds.Play("homeless").IsPlaying);
        Assert.True(Sounds.Play("beep").IsPlaying); // the one that came with the game
        Assert.True(Sounds.Play("silent").IsPlaying); // no file of that name is looked for

        _world.Host.StepSeconds(2);
        Assert.True(hum.IsPlaying);
        // Two seconds on, the loop still runs; loading another scene is what stops it, which is
        // why an empty scene was written above.
        _world.Host.Host.Scenes.Load("Next");
        _world.Host.StepSeconds(1);
        Assert.False(hum.IsPlaying);
    }

    /// <summary>
    /// The order of precedence is the string table, then the row's text in the player's language,
    /// then its plain text. An empty entry counts as none at either step. The third case shows that
    /// a string table entry beats the row's Korean name even when it has no Korean text itself.
    /// </summary>
    [Theory]
    [InlineData("<Name_Korean>모자</Name_Korean>", "", "모자")]
    [InlineData("<Name>Hat</Name><Name_Korean/>", "", "Hat")]
    [InlineData("<Name_Korean>모자</Name_Korean>", "<String Key='Item_1_Name'>Cap</String>", "Cap")]
    [InlineData("<Name>Hat</Name>", "<String Key='Item_1_Name'/>", "Hat")]
    public void ARowSpeaksThePlayersLanguage(string children, string strings, string name)
    {
        // Set before the load; reading the strings again must not reset it, or a.png would be
        // chosen below.
        Localizer.Get().SetLanguage("Korean");
        var item = _world
            .Strings(strings)
            .Table("Items", $"<I ID='1'>{children}<Sprite>a.png</Sprite><Sprite_Korean>b.png</Sprite_Korean></I>")
            .Load()
            .items[1];
        Assert.Equal((name, "b.png"), (item.name, item.sprite.Name));
    }

    /// <summary>
    /// The first file has an element that isn't closed, the second declares a document type. Both
    /// must end the load.
    /// </summary>
    [Theory]
    [InlineData("<Items><Item ID='2'></Items>")]
    [InlineData("<!DOCTYPE Items [<!ENTITY e SYSTEM 'file:///etc/passwd'>]><Items><Item ID='2'><Name>&e;</Name></Item></Items>")]
    public void ABrokenTableLeavesTheOldOnes(string file)
    {
        var tables = _world.Table("Items", "<Item ID='1'/>").Table("Units", "<Unit ID='1'/>").Load();
        // Units is changed to a valid, empty table together with the broken one. If tables were
        // taken over one at a time, unit 1 could be gone afterwards, leaving new units beside old
        // items.
        _world.Write("Tables/Items.xml", file).Table("Units", "");
        Assert.Throws<InvalidDataException>(() => _world.Load());
        Assert.Equal([1], tables.items.Keys);
        Assert.Equal([1], tables.units.Keys);
    }

    [Fact]
    public void ATextComesFromTheStringTableAndElseFromTheRow()
    {
        var tables = _world
            .Strings("""<String Key="Map_1_Name">Old Town</String><String Key="Map_1_Reward_3_Name">Three stars</String>""")
            .Table(
                "Maps",
                """
                <Map ID="1"><Name>Town</Name><Desc>Full of talk.</Desc><Reward ID="3"><EXP>20</EXP><Item ID="1" Prob="0.25"/><Item ID="2"/></Reward></Map>
                """
            )
            .Load();
        var map = tables.maps[1];
        // The string table wins for the name, the row fills in for the description, and a text
        // found in neither place is empty, not null.
        Assert.Equal(("Old Town", "Full of talk.", ""), (map.name, map.desc, map.desc2));
        // The reward's key is made of both ids, Map_1_Reward_3_Name. An item without Prob weighs
        // 1, so the sum is 0.25 + 1 = 1.25.
        Assert.Equal(("Three stars", 20, 1.25), (map.rewards[0].name, map.rewards[0].exp, map.rewards[0].probSum));
        // An id without a row still gives a printable name, and -1 stands for a random map.
        Assert.Equal(("Old Town", "id=5", "RandomMap"), (ResourceMap.GetName(1), ResourceMap.GetName(5), ResourceMap.GetName(-1)));
    }

    /// <summary>
    /// The type decides which number is shown. A weapon shows its count and ignores the days, so 4
    /// pieces with 9 days are Stone x4; a costume ignores the count and shows its days on a second
    /// line, with -1 for no end and nothing for 0. An item that isn't in the table has an empty
    /// name.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 0, "Stone")] // a weapon
    [InlineData(1, 4, 9, "Stone x4")]
    [InlineData(2, 3, 0, "Pip")] // a costume is worn, not counted
    [InlineData(2, 1, -1, "Pip\nfor ever")]
    [InlineData(2, 1, 7, "Pip\n7 days")]
    [InlineData(3, 1, 0, "")]
    public void AnOwnedItemIsCalledByItsNumberOrItsDays(int id, int count, int days, string name)
    {
        _world
            .Strings("""<String Key="Day_F">{0} days</String><String Key="Price_Infinite">for ever</String>""")
            .Table("Items", """<I ID="1"><Type>WEAPON</Type><Name>Stone</Name></I><I ID="2"><Type>AVATAR</Type><Name>Pip</Name></I>""")
            .Load();
        Assert.Equal(
            name,
            new TItem
            {
                dataID = id,
                count = count,
                days = days,
            }.GetName()
        );
    }

    /// <summary>
    /// The negative ids are gold, rubies and experience, where the count is the amount. For an item
    /// the days take precedence over the count, so 3 hats for 1 day are Hat (1 day). One day and
    /// several days use different strings, Day_F and Days_F, and an unknown id is shown with its
    /// raw numbers.
    /// </summary>
    [Theory]
    [InlineData(-1, 500, 0, "500 gold")]
    [InlineData(-2, 5, 0, "5 rubies")]
    [InlineData(-3, 70, 0, "70 EXP")]
    [InlineData(1, 1, 0, "Hat")]
    [InlineData(1, 3, 0, "Hat x3")]
    [InlineData(1, 3, 1, "Hat (1 day)")]
    [InlineData(1, 1, 7, "Hat (7 days)")]
    [InlineData(42, 3, 0, "[id=42, count=3]")]
    public void ARewardIsCalledByItsAmountOrItsDays(int id, int count, int days, string name)
    {
        _world
            .Strings(
                """
                <String Key="GameMoney_F">{0} gold</String><String Key="CashMoney_F">{0} rubies</String><String Key="EXP_F">{0} EXP</String>
                <String Key="Day_F">{0} day</String><String Key="Days_F">{0} days</String>
                """
            )
            .Table("Items", "<I ID='1'><Name>Hat</Name></I>")
            .Load();
        Assert.Equal(name, Constants.ItemIDs.GetName(id, grade: 0, count, days));
    }

    [Fact]
    public void ThePveRowKeepsItsListsInOrderAndRefusesAChanceGivenTwice()
    {
        Load("<BuffInfo ID='7' Prob='0.25'/><BuffInfo/>");
        var row = ResourcePVEPlayerData.Get()!;
        // The values stay in the order of the file and are not sorted, since their position is
        // what gives them meaning.
        Assert.Equal([1, 1.25f, 0.5f], row.playerZombieDatas.attacks.values);
        Assert.Empty(row.playerZombieDatas.hpUps.values);
        Assert.Equal([30, 10], row.playerTraitGolds.gold);
        // A Buff without an ID is kept as 0, so it still takes up its place.
        Assert.Equal([5, 0], row.playerBuffLists.datas);
        // Each PlayerTraitList element makes a list of its own; they are not merged.
        Assert.Equal([9, 8], row.playerTraitLists.Select(list => list.datas.Single()));
        Assert.Equal((0.25, 0), (row.playerActiveBuffs.datas[7].prob, row.playerActiveBuffs.datas[0].prob));

        // Unlike rows of a table, where the later one replaces the earlier, a repeated buff id
        // here ends the load.
        Assert.Throws<InvalidDataException>(() => Load("<BuffInfo ID='7'/><BuffInfo ID='7'/>"));

        // Rewrites the whole table with other chances, so both loads differ in nothing but that
        // element. The result is read through ResourcePVEPlayerData.Get, not returned.
        void Load(string chances) =>
            _world
                .Table(
                    "PVEPlayerData",
                    $"""
                    <P ID="0">
                      <PlayerZombieData>
                        <Attack><Value>1</Value><Value>1.25</Value><Value>0.5</Value></Attack> <AttackSpeed/> <HpUp/> <MoveSpeed/>
                      </PlayerZombieData>
                      <PlayerTraitGold><Gold>30</Gold><Gold>10</Gold></PlayerTraitGold>
                      <PlayerBuffList><Buff ID="5"/><Buff/></PlayerBuffList>
                      <PlayerTraitList><Trait ID="9"/></PlayerTraitList> <PlayerTraitList><Trait ID="8"/></PlayerTraitList>
                      <PlayerActiveBuff>{chances}</PlayerActiveBuff>
                    </P>
                    """
                )
                .Load();
    }

    /// <summary>
    /// Parts of a unit are cut off: 71.5 hours are 2.98 days and show as 2 days. Below a day it
    /// counts in hours, and a time that has run out stays in hours even beyond a day, cut towards
    /// zero to -30.
    /// </summary>
    [Theory]
    [InlineData(71.5, "2 days")]
    [InlineData(23.5, "23 hours")]
    [InlineData(0.5, "0 hours")]
    [InlineData(-30.5, "-30 hours")]
    public void ARentedItemCountsDownInWholeDaysAndThenInHours(double hours, string left)
    {
        _world.Strings("""<String Key="DayLeft_F">{0} days</String><String Key="HourLeft_F">{0} hours</String>""").Load();
        // Hours become seconds on the server's clock. The half hours keep each case away from a
        // full hour, so a moment passing before the text is made doesn't change it.
        Assert.Equal(left, new TItem { untilAt = (uint)(WorldClient.Get().serverTime + hours * 3600) }.GetTimeLeftText());
    }

    [Fact]
    public void TheTuningValuesAreReadWithTheTables()
    {
        _world
            .Table(
                "GameData",
                """
                <Common><AimDelayTime>0.5</AimDelayTime></Common>
                <IntArray Key="EXPs"><Int>100</Int><Int>2000000000</Int><Int>2000000000</Int></IntArray>
                <IntArray Key="Avatar_Selling_Price"><Int>10</Int><Int>30</Int></IntArray>
                <FloatArray Key="Item_Selling_Price_Multiply"><Float>1</Float><Float>1.55</Float></FloatArray>
                <IntArray Key="StoryMode_WeaponLevel"><Int>501</Int><Int>3</Int><Int>502</Int><Int>0</Int></IntArray>
                <IntArray Key="RedSoul_VIP_Criteria"><Int>0</Int><Int>5</Int></IntArray>
                <Dict Key="Names"><Item Key="b" Value="2"/><Item Key="a" Value="1"/></Dict>
                <intarray key="Soul_Exchange_RedSoul_MinAmount"/>
                <Int Key="Large">5000000000</Int>
                """
            )
            .Load();
        var data = GameData.Get();

        // An Int entry may be larger than an int can hold, so 5000000000 must arrive whole. The
        // second argument is returned when the key is missing.
        Assert.Equal((0.5f, 5_000_000_000, -1), (data.GetAimDelayTime(), data.GetInt("Large", 0), data.GetInt("None", -1)));
        // The base of a level is the sum of the entries before it: 0 for level 1, 100 for level 2
        // and 100 + 2000000000 + 2000000000 for level 4. That sum is too large for an int, and
        // levels past the end of the array stay at it.
        Assert.Equal(
            (0L, 100L, 4_000_000_100L, 4_000_000_100L),
            (data.GetBaseEXP(1), data.GetBaseEXP(2), data.GetBaseEXP(4), data.GetBaseEXP(int.MaxValue))
        );
        Assert.Equal((100, 0, 2_000_000_000), (data.GetEXP(1), data.GetEXP(101), data.GetEXPToRise(101)));
        // Grade 1 picks 30 and level 1 picks 1.55; the product 46.5 is cut to 46, which the
        // whole-number division here gives as well. A grade past the prices gives 0, a type
        // without a price array -1.
        Assert.Equal(
            (30 * 155 / 100, 0, -1),
            (Price(ResourceItem.Type.AVATAR, 1, 1), Price(ResourceItem.Type.AVATAR, 5, 1), Price(ResourceItem.Type.WEAPON, 1, 1))
        );
        // A level past the multipliers gives -1, unlike a grade past the prices, which gives 0.
        Assert.Equal(-1, Price(ResourceItem.Type.AVATAR, 1, 9));
        // The array holds pairs of weapon and level. 502 is listed with 0 and 503 is not listed,
        // and both come out as 1, the lowest level.
        Assert.Equal((3, 1, 1), (data.GetStoyMode_WeaponLevel(501), data.GetStoyMode_WeaponLevel(502), data.GetStoyMode_WeaponLevel(503)));
        // There are two criteria, so index 2 lies past the end and gives 0.
        Assert.Equal(
            (0.45f, 0.5f, 0f),
            (
                data.GetRedSoulVIPNextRemainPercent(0, 0.5f),
                data.GetRedSoulVIPNextRemainPercent(1, 0.5f),
                data.GetRedSoulVIPNextRemainPercent(2, 0.5f)
            )
        );
        // The keys come out sorted, although b is written before a.
        Assert.Equal(["a", "b"], data.GetDict("Names")!.Keys);
        // None of these has an entry in the table above, so the values are the built-in defaults.
        Assert.Equal((5, 50, 1f), (data.GetPVE_Use_StaminaQuantity(), data.GetSellItemMaxCount(), data.GetLKeyScale(3)));
        Assert.Equal((0, 1m), (data.GetSoulExchangeRedSoulMinAmount(), data.GetSoulExchangeSuperSoulMinAmount())); // empty, and missing

        int Price(ResourceItem.Type type, int grade, int level) => data.GetItemSellingPrice(type, grade, level);
    }

    /// <summary>
    /// The numbers are hours and minutes written together, 1200 for 12:00. The begin belongs to the
    /// range and the end doesn't. A range whose end is smaller than its begin matches neither
    /// before nor after midnight.
    /// </summary>
    [Theory]
    [InlineData(1200, 1400, "12:00", true)]
    [InlineData(1200, 1400, "14:00", false)]
    [InlineData(2200, 200, "23:30", false)] // over midnight
    [InlineData(2200, 200, "02:00", false)]
    public void HotTime(int begin, int end, string time, bool isHot)
    {
        _world.Table("GameData", $"<IntArray Key='HottimeReward_TimeRange'><Int>{begin}</Int><Int>{end}</Int></IntArray>").Load();
        // Moves the host's calendar by the difference between the wanted time and its present time
        // of day, so the case doesn't depend on when the calendar starts.
        _world.Host.Calendar.Advance((TimeSpan.Parse(time) - _world.Host.Calendar.GetUtcNow().TimeOfDay).TotalSeconds);
        Assert.Equal(isHot, GameData.Get().IsHotTimeNow());
    }

    /// <summary>
    /// A date is written as year, month and day in one number. 0 means no end, and a number that is
    /// no real date, such as month 13, counts as over. The middle cases need the host's calendar to
    /// stand within the day 20260601.
    /// </summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(20260602, true)]
    [InlineData(20260601, false)] // its first moment has passed
    [InlineData(20261399, false)]
    public void AnEventLastsUntilItsEndDateBegins(int date, bool isOn)
    {
        _world.Table("GameData", $"<IntArray Key='Christmas_End'><Int>{date}</Int></IntArray>").Load();
        Assert.Equal(isOn, GameData.Get().IsEventDayEndTime(GameData.EndTimeTag.ChristmasEventEnd));
    }
}
