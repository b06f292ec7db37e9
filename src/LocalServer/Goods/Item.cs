using System.Globalization;
using System.Xml.Linq;

namespace Hubbub.LocalServer.Goods;

/// <summary>What the server has to know of a row of the item table: what it is, what it costs and how it grows.</summary>
internal sealed record Item
{
    private static readonly Lazy<Dictionary<int, Item>> All =
        new(static () => Table.Read("Items").Elements().Select(static row => new Item(row)).ToDictionary(static item => item.ID));

    private Item(XElement row)
    {
        ID = Number(row, "ID", 0);
        Kind = Enum.TryParse<ItemKind>(Text(row, "Type"), out var kind) ? kind : ItemKind.OTHER;
        Grade = Number(row, "Grade", 0);
        Price = Number(row, "Price", -1);
        CashPrice = Number(row, "CashPrice", -1);
        IsForSale = Text(row, "Buyable") == "true";
        IsUsable = Text(row, "Usable") == "true";
        MaxLevel = Number(row, "MaxLevel", 0);
        Parent = Number(row, "ParentID", 0);
        MergeResult = Number(row, "MergeResultID", 0);
        Options = Number(row, "OptionListID", 0);
        BaseStats = Number(row, "BaseStatListID", 0);
        CharacterLevel = Number(row, "CharacterLevelOptionListID", 0);
        Color = uint.TryParse(Text(row, "Color"), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var color) ? color : 0;
        Content = [.. row.Elements("AddItem").Select(static entry => (Number(entry, "ID", 0), Number(entry, "Count", 1)))];
        Stats = [.. row.Elements("AddStat").Select(static entry => new Stat(
            Text(entry, "Type"), float.Parse(Text(entry, "Value"), CultureInfo.InvariantCulture), Number(entry, "Percent", 100)))];
        Dyes = [.. row.Elements("DyeColor1").Select(static entry => ReadColor(entry.Value))];
    }

    public int ID { get; }
    public ItemKind Kind { get; }
    public int Grade { get; }

    /// <summary>In gold; -1 when gold does not buy it.</summary>
    public int Price { get; }

    /// <summary>In red souls; -1 when they do not buy it.</summary>
    public int CashPrice { get; }

    public bool IsForSale { get; }
    /// <summary>A set that lies in the bag until its owner opens it.</summary>
    public bool IsUsable { get; }

    public int MaxLevel { get; }

    /// <summary>The character whose other look this is.</summary>
    public int Parent { get; }

    /// <summary>What three of them make.</summary>
    public int MergeResult { get; }

    // Rows that say what it may turn out to be good for
    public int Options { get; }
    public int BaseStats { get; }
    public int CharacterLevel { get; }

    public uint Color { get; }

    /// <summary>What a set holds.</summary>
    public IReadOnlyList<(int ID, int Count)> Content { get; }

    public IReadOnlyList<Stat> Stats { get; }
    public IReadOnlyList<uint> Dyes { get; }

    /// <summary>Each of them has its own level: two of a kind are two entries of the bag.</summary>
    public bool IsSingle => Kind is ItemKind.AVATAR or ItemKind.ZOMBIE_AVATAR || IsGear || IsPin;

    /// <summary>What is worn for its stats.</summary>
    public bool IsGear => Kind is >= ItemKind.STONE_AVATAR and <= ItemKind.BACK;

    public bool IsPin => Kind is ItemKind.BADGE_WEAPON or ItemKind.BADGE_HAT or ItemKind.BADGE_BACK;

    public static IEnumerable<Item> Rows => All.Value.Values;

    public static Item? Find(int id) => All.Value.GetValueOrDefault(id);

    private static string Text(XElement row, string name) => row.Attribute(name)?.Value ?? row.Element(name)?.Value ?? "";

    private static int Number(XElement row, string name, int fallback) =>
        int.TryParse(Text(row, name), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : fallback;

    /// <summary>Written "255,128,0", sent as 0xAARRGGBB.</summary>
    private static uint ReadColor(string text) =>
        text.Split(',').Take(3).Aggregate(0xFFu, static (color, part) => color << 8 | byte.Parse(part, CultureInfo.InvariantCulture));

    /// <param name="Name">As the client's table of stats calls it.</param>
    /// <param name="Percent">How likely it is to be drawn.</param>
    internal sealed record Stat(string Name, float Value, int Percent);
}

/// <summary>The kinds of items with which the server does something, as the table calls them; first all that can be worn.</summary>
internal enum ItemKind
{
    AVATAR, ZOMBIE_AVATAR, STONE_AVATAR, ARMOR, HAT, FACE, BACK, TRAIL, NAMETAG, NAME_COLOR, BADGE_WEAPON, BADGE_HAT, BADGE_BACK, SET, OTHER,
}
