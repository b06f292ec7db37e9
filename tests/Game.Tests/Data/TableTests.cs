using System.Numerics;
using Hubbub.Engine.Maths;
using network;

namespace Hubbub.Game.Tests.Data;

public sealed class TableTests : IDisposable
{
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
                  <TYPE>hat</TYPE> <Price>50</Price> <Tag>HUMAN_ONLY</Tag><Tag>big</Tag> <Color>FF102030</Color>
                  <UntilAt>2026-02-01</UntilAt> <DropScaleY>2.5</DropScaleY> <DyeColor1>255,0,0</DyeColor1><DyeColor1>0,0,255,0</DyeColor1>
                  <AddItem ID="3001" Count="5"/> <AddItem ID="-1"/>
                  <AddItemGroup ID="2" Percent="12.5"><Name>Lucky ones</Name><AddItem ID="9"/></AddItemGroup>
                  <CashPriceList Days="7">20</CashPriceList> <PriceList Days="1">90</PriceList>
                </Item>
                <Item ID="8"/>
                """
            )
            .Table("Units", """<U ID="1"><Height>2</Height><IdleSound>hum,,yawn</IdleSound><CameraOffset>0,1.5,-2</CameraOffset></U>""")
            .Table("Buffs", """<B ID="4"><MoveAddBuff ID="5" Distance="2.5"/></B>""")
            .Table("Tiles", """<T ID="12"><Faces Type="Cross" Atlas="1"><Face>1,0,1,1</Face></Faces><Limit Mode="3" Max="2"/></T>""")
            .Load();

        var hat = tables.items[7];
        Assert.Equal((ResourceItem.Type.HAT, 50, 0xFF102030u), (hat.type, hat.price, hat.color));
        Assert.Equal([Tag.HUMAN_ONLY, Tag.BIG], hat.tags);
        Assert.Equal(new DateTime(2026, 2, 1), hat.untilAt);
        Assert.Equal(new Vector3(0.25f, 2.5f, 0.25f), hat.dropScale);
        Assert.Equal([new Color(1, 0, 0), new Color(0, 0, 1, 0)], hat.dyeColors1);
        Assert.Equal([new AddItem { id = 3001, count = 5 }, new AddItem { id = -1 }], hat.addItems);
        Assert.Equal(
            ("Lucky ones", 12.5f, 9),
            (hat.addItemGroups[0].name, hat.addItemGroups[0].percent, hat.addItemGroups[0].addItems[0].id)
        );
        Assert.Equal([(90, -1, 1), (-1, 20, 7)], hat.priceList.Select(offer => (offer.price, offer.cashPrice, offer.days)));

        var plain = tables.items[8];
        Assert.Equal((ResourceItem.Type.UNKNOWN, -1, -1, 1), (plain.type, plain.price, plain.unitID, plain.animationID));

        var unit = tables.units[1];
        Assert.Equal((2f, 800f, new Vector3(0, 1.5f, -2)), (unit.canvasHeight, unit.speed, unit.cameraOffset));
        Assert.Equal(["hum", "", "yawn"], unit.idleSounds);
        Assert.Equal((5, 2.5f), (tables.buffs[4].moveAddBuffID, tables.buffs[4].moveAddBuffDistance));
        Assert.Equal(
            ("Cross", 1, new Rect(1, 0, 1, 1), 2),
            (tables.tiles[12].cubeType, tables.tiles[12].atlas, tables.tiles[12].face, tables.tiles[12].limits[0].max)
        );
    }

    [Fact]
    public void AMistakeIsNamedWithItsLineAndTheRestStillCounts()
    {
        var tables = _world
            .Table(
                "Skills",
                """
                <Skill ID="1"><CoolTime>soon</CoolTime><Range>4</Range></Skill>
                <Skill><Range>5</Range></Skill>
                <Skill ID="2"><AddBuff ID="6"/><AddBuff ID="x"/><RandomReplaceSkill SkillID="3" Prob="often"/></Skill>
                <Skill ID="1"><Range>7</Range></Skill>
                """
            )
            .Load();

        Assert.Equal([1, 2], tables.skills.Keys);
        Assert.Equal((7f, 0f), (tables.skills[1].range, tables.skills[1].coolTime)); // of two rows with one id the later one counts
        Assert.Equal([6], tables.skills[2].addBuffs);
        Assert.Empty(tables.skills[2].randomReplaceSkills);
        _world.Host.ExpectError("Tables/Skills.xml(2): CoolTime: 'soon'");
        _world.Host.ExpectError("Tables/Skills.xml(3): this row has no ID");
        _world.Host.ExpectError("Tables/Skills.xml(4): AddBuff: 'x'");
        _world.Host.ExpectError("Tables/Skills.xml(4): RandomReplaceSkill: 'often'");
    }

    [Theory]
    [InlineData("<Items><Item ID='2'></Items>")]
    [InlineData("<!DOCTYPE Items [<!ENTITY e SYSTEM 'file:///etc/passwd'>]><Items><Item ID='2'><Name>&e;</Name></Item></Items>")]
    public void ABrokenTableLeavesTheOldOnes(string file)
    {
        var tables = _world.Table("Items", "<Item ID='1'/>").Table("Units", "<Unit ID='1'/>").Load();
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
        Assert.Equal(("Old Town", "Full of talk.", ""), (map.name, map.desc, map.desc2));
        Assert.Equal(("Three stars", 20, 1.25), (map.rewards[0].name, map.rewards[0].exp, map.rewards[0].probSum));
        Assert.Equal(("Old Town", "id=5", "RandomMap"), (ResourceMap.GetName(1), ResourceMap.GetName(5), ResourceMap.GetName(-1)));
    }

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
                <Int Key="Large">5000000000</Int>
                """
            )
            .Load();
        var data = GameData.Get();

        Assert.Equal((0.5f, 5_000_000_000, -1), (data.AimDelayTime, data.GetInt("Large", 0), data.GetInt("None", -1)));
        Assert.Equal(
            (0L, 100L, 4_000_000_100L, 4_000_000_100L),
            (data.GetBaseEXP(1), data.GetBaseEXP(2), data.GetBaseEXP(4), data.GetBaseEXP(int.MaxValue))
        );
        Assert.Equal(
            (30 * 155 / 100, 0, -1),
            (Price(ResourceItem.Type.AVATAR, 1, 1), Price(ResourceItem.Type.AVATAR, 5, 1), Price(ResourceItem.Type.WEAPON, 1, 1))
        );
        Assert.Equal(-1, Price(ResourceItem.Type.AVATAR, 1, 9));
        Assert.Equal((3, 1, 1), (data.GetStoyMode_WeaponLevel(501), data.GetStoyMode_WeaponLevel(502), data.GetStoyMode_WeaponLevel(503)));
        Assert.Equal(
            (0.45f, 0.5f, 0f),
            (
                data.GetRedSoulVIPNextRemainPercent(0, 0.5f),
                data.GetRedSoulVIPNextRemainPercent(1, 0.5f),
                data.GetRedSoulVIPNextRemainPercent(2, 0.5f)
            )
        );
        Assert.Equal(["a", "b"], data.GetDict("Names")!.Keys);
        Assert.Equal((5, 50, 1f), (data.GetPVE_Use_StaminaQuantity(), data.GetSellItemMaxCount(), data.GetLKeyScale(3)));

        int Price(ResourceItem.Type type, int grade, int level) => data.GetItemSellingPrice(type, grade, level);
    }

    [Theory]
    [InlineData(1200, 1400, "12:00", true)]
    [InlineData(1200, 1400, "14:00", false)]
    [InlineData(2200, 200, "23:30", true)] // over midnight
    [InlineData(2200, 200, "02:00", false)]
    public void HotTime(int begin, int end, string time, bool isHot)
    {
        _world.Table("GameData", $"<IntArray Key='HottimeReward_TimeRange'><Int>{begin}</Int><Int>{end}</Int></IntArray>").Load();
        _world.Host.Calendar.Advance((TimeSpan.Parse(time) - _world.Host.Calendar.GetUtcNow().TimeOfDay).TotalSeconds);
        Assert.Equal(isHot, GameData.Get().IsHotTimeNow());
    }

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
