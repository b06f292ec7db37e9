using System.Globalization;
using System.Xml.Linq;

namespace Hubbub.LocalServer.Tables;

/// <summary>What the server has to know of a row of the item table: what it is, what it costs and how it grows.</summary>
internal sealed record Item
{
    private static readonly Lazy<Dictionary<int, Item>> All = new(static () =>
        Table.Read("Items").Elements().Select(static row => new Item(row)).ToDictionary(static item => item.ID)
    );

    private readonly XElement _row;
    private readonly string[] _tags;
    private readonly int[] _stepPrices;

    private Item(XElement row)
    {
        _row = row;
        ID = row.Number("ID");
        Kind = Enum.TryParse<ItemKind>(row.Text("Type"), out var kind) ? kind : ItemKind.OTHER;
        Grade = row.Number("Grade");
        Price = row.Number("Price", -1);
        CashPrice = row.Number("CashPrice", -1);
        EventPrice = row.Number("EventPrice");
        DaysToKeep = row.Number("EventInfiniteAvatarDays");
        ClanPointPrice = row.Number("ClanPointPrice");
        ClanRent = row.Element("ClanMoneyPriceList") is { } rent
            ? (int.Parse(rent.Value, CultureInfo.InvariantCulture), rent.Number("Days"))
            : default;
        IsForSale = row.Text("Buyable") == "true";
        IsUsable = row.Text("Usable") == "true";
        Prices =
        [
            .. row.Elements("CashPriceList")
                .Select(static entry => (int.Parse(entry.Value, CultureInfo.InvariantCulture), entry.Number("Days"))),
        ];
        _stepPrices =
        [
            .. row.Elements("StepCashPriceList")
                .SelectMany(static list => list.Value.Split(','))
                .Select(static price => int.Parse(price, CultureInfo.InvariantCulture)),
        ];
        GoldPrices = [.. row.Elements("PriceList").Select(static entry => int.Parse(entry.Value, CultureInfo.InvariantCulture))];
        Limit = Enum.TryParse<Limit>(row.Text("Limite"), out var limit) ? limit : Limit.None;
        Bonus = float.Parse(row.Text("ParamFloat") is { Length: > 0 } share ? share : "0", CultureInfo.InvariantCulture);
        MaxOften = Math.Max(1, row.Number("Param1"));
        _tags = row.Tags();
        InitLevel = row.Number("InitLevel");
        MaxLevel = row.Number("MaxLevel");
        Parent = row.Number("ParentID");
        MergeResult = row.Number("MergeResultID");
        Options = row.Number("OptionListID");
        BaseStats = row.Number("BaseStatListID");
        CharacterLevel = row.Number("CharacterLevelOptionListID");
        Color = uint.TryParse(row.Text("Color"), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var color) ? color : 0;
        Content = ReadContent(row);
        Groups = [.. row.Elements("AddItemGroup").Select(static group => (ItemAmount.ReadPercent(group), ReadContent(group)))];
        Round = IsTagged("SEASON_GACHA") ? row.Number("Param1") : 0;
        if (IsTagged("SEASON_FRAME"))
            Season = new Season(row.Number("Param1"), row.Number("Param2"), row.Time("UntilAt"), Groups[0].Content, Groups[1].Content);
        Stats =
        [
            .. row.Elements("AddStat")
                .Select(static entry => new Stat(
                    entry.Text("Type"),
                    float.Parse(entry.Text("Value"), CultureInfo.InvariantCulture),
                    entry.Number("Percent", 100),
                    entry.Number("Level"),
                    entry.Number("Grade"),
                    entry.Text("Check") == "true"
                )),
        ];
        Dyes = [.. row.Elements("DyeColor1").Select(static entry => ReadColor(entry.Value))];
    }

    public int ID { get; }
    public ItemKind Kind { get; }
    public int Grade { get; }

    /// <summary>In gold; -1 when gold does not buy it.</summary>
    public int Price { get; }

    /// <summary>In red souls; -1 when they do not buy it.</summary>
    public int CashPrice { get; }

    /// <summary>In coins of the event that its tag names.</summary>
    public int EventPrice { get; }

    /// <summary>On how many days one has to play as a borrowed avatar to keep it; 0 when it never stays.</summary>
    public int DaysToKeep { get; }

    /// <summary>What a member pays in the clan's shop.</summary>
    public int ClanPointPrice { get; }

    /// <summary>What a clan pays to have it there for some days.</summary>
    public (int Money, int Days) ClanRent { get; }

    public bool IsForSale { get; }

    /// <summary>In red souls: of a capsule for one turn and for ten, of other things for so many days.</summary>
    public IReadOnlyList<(int Amount, int Days)> Prices { get; }

    /// <summary>Of a capsule that costs gold: for one turn and for ten.</summary>
    public IReadOnlyList<int> GoldPrices { get; }

    public Limit Limit { get; }

    /// <summary>How much more a match brings its owner, as a share.</summary>
    public float Bonus { get; }

    /// <summary>How many there are for a player in that time.</summary>
    public int MaxOften { get; }

    /// <summary>Nobody pays for it: it is the reward for watching something.</summary>
    public bool IsForVideo => IsTagged("AD_REWARD");

    /// <summary>The first one costs nothing. Its entry of the bag has the day of the last purchase in <c>param1</c>.</summary>
    public bool IsFreeOnce => IsTagged("FREE_IF_PARAM1_ZERO");

    /// <summary>A set that lies in the bag until its owner opens it.</summary>
    public bool IsUsable { get; }

    public int InitLevel { get; }
    public int MaxLevel { get; }

    /// <summary>The character whose other look this is.</summary>
    public int Parent { get; }

    /// <summary>The item that three of these combine into.</summary>
    public int MergeResult { get; }

    // The options that it can roll
    public int Options { get; }
    public int BaseStats { get; }
    public int CharacterLevel { get; }

    public uint Color { get; }

    /// <summary>The clients' template of it.</summary>
    public string Prefab => _row.Text("Prefab");

    /// <summary>What a set holds, or the presents of a capsule machine.</summary>
    public IReadOnlyList<ItemAmount> Content { get; }

    /// <summary>What may fall out of a capsule: first one of the groups is drawn, then something of it.</summary>
    public IReadOnlyList<(float Percent, IReadOnlyList<ItemAmount> Content)> Groups { get; }

    /// <summary>The turns of a capsule machine after which its presents begin anew; 0 when it has none.</summary>
    public int Round { get; }

    /// <summary>The season whose picture this is, if it is one.</summary>
    public Season? Season { get; }

    public IReadOnlyList<Stat> Stats { get; }
    public IReadOnlyList<uint> Dyes { get; }

    /// <summary>Each of them has its own level: two of a kind are two entries of the bag.</summary>
    public bool IsSingle => Kind is ItemKind.AVATAR or ItemKind.ZOMBIE_AVATAR or ItemKind.TRAIL || IsGear || IsPin;

    /// <summary>What is worn for its stats.</summary>
    public bool IsGear => Kind is >= ItemKind.STONE_AVATAR and <= ItemKind.BACK;

    public bool IsPin => Kind is ItemKind.BADGE_WEAPON or ItemKind.BADGE_HAT or ItemKind.BADGE_BACK;

    public static IEnumerable<Item> Rows => All.Value.Values;

    public static Item? Find(int id) => All.Value.GetValueOrDefault(id);

    /// <summary>In red souls, for the so many-th time: some things grow dearer for a while.</summary>
    public int CashPriceAt(int time) => _stepPrices.Length == 0 ? CashPrice : _stepPrices[Math.Clamp(time, 1, _stepPrices.Length) - 1];

    public bool IsTagged(string tag) => _tags.Contains(tag);

    /// <summary>One turn of a capsule machine, with the chances that players can read.</summary>
    public ItemAmount Draw()
    {
        var content = Groups.Count == 0 ? Content : Pick(Groups, static group => group.Percent).Content;
        return Pick(content, static entry => entry.Percent);
    }

    private static T Pick<T>(IReadOnlyList<T> choices, Func<T, float> chance)
    {
        var left = ServerRandom.Current.NextSingle() * choices.Sum(chance);
        return choices.FirstOrDefault(choice => (left -= chance(choice)) < 0) ?? choices[^1];
    }

    private static IReadOnlyList<ItemAmount> ReadContent(XElement row) =>
        [.. row.Elements("AddItem").Select(static entry => new ItemAmount(entry))];

    /// <summary>Written "255,128,0", sent as 0xAARRGGBB.</summary>
    private static uint ReadColor(string text) =>
        text.Split(',').Take(3).Aggregate(0xFFu, static (color, part) => color << 8 | byte.Parse(part, CultureInfo.InvariantCulture));

    /// <param name="Name">As the client's table of stats calls it.</param>
    /// <param name="Percent">How likely it is to be drawn.</param>
    /// <param name="IsOwn">It counts only while its character is worn.</param>
    internal sealed record Stat(string Name, float Value, int Percent, int Level, int Grade, bool IsOwn);
}

/// <summary>The kinds of items with which the server does something, as the table calls them; first all that can be worn.</summary>
internal enum ItemKind
{
    AVATAR,
    ZOMBIE_AVATAR,
    STONE_AVATAR,
    ARMOR,
    HAT,
    FACE,
    BACK,
    TRAIL,
    TITLE,
    NAMETAG,
    NAME_COLOR,
    WEAPON,
    BADGE_WEAPON,
    BADGE_HAT,
    BADGE_BACK,
    SET,
    GACHA,
    CLAN_SHOP_ITEM,
    AVATAR_EMOTION,
    FURNITURE,
    OTHER,
}

/// <summary>In which time a player may have something only once.</summary>
internal enum Limit
{
    None = -1,
    Account,
    Day,
    Week,
    Month,
}
