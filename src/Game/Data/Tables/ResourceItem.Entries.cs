/*
 * Defines the small objects that an item's lists are made of: contents and materials, capsule
 * groups, stats and prices. ResourceItem's constructor builds them from child elements, and
 * ResourceAchievement reads its rewards as AddItem, too. An AddItemGroup holds AddItem entries in
 * turn, and a PriceList gets its text from the same PriceText as the item itself.
 */
namespace Hubbub.Game.Data;

// What an item's lists are made of.
public sealed partial class ResourceItem
{
    /// <summary>So many of an item, as content, reward or material.</summary>
    public sealed record AddItem()
    {
        /// <summary>
        /// Calling this() first sets the initial values, which the reads below then pass as their
        /// own fallbacks. An entry with nothing but an ID so becomes one piece, for ever, at 100
        /// percent. Without that order the fallbacks would have to be repeated here.
        /// </summary>
        public AddItem(TXMLElement e)
            : this()
        {
            id = e.GetAttributeInt("ID");
            count = e.GetAttributeInt("Count", count);
            days = e.GetAttributeInt("Days", days);
            hours = e.GetAttributeInt("Hours", hours);
            percent = e.GetAttributeFloat("Percent", percent);
            param1 = e.GetAttributeInt("Param1");
            price = e.GetAttributeInt("Price");
            cashPrice = e.GetAttributeInt("CashPrice");
        }

        [RefersTo("Items")]
        public int id { get; init; }
        public int count { get; init; } = 1;

        /// <summary>How long they last; -1 for ever.</summary>
        public int days { get; init; } = -1;

        public int hours { get; init; } = -1;

        /// <summary>How likely it is.</summary>
        public float percent { get; init; } = 100;

        public int param1 { get; init; }
        public int price { get; init; }
        public int cashPrice { get; init; }

        internal static AddItem[] ReadAll(TXMLElement e, string key) => e.ReadChildren(key, entry => new AddItem(entry));
    }

    /// <summary>Items of which a capsule gives one, if the group's turn comes.</summary>
    public sealed record AddItemGroup()
    {
        public AddItemGroup(IReadOnlyList<AddItem> addItems, float percent)
            : this()
        {
            this.addItems = addItems;
            this.percent = percent;
        }

        /// <summary>
        /// The item is still under construction when this runs, so only what its base constructor
        /// has set, such as id, may be used. The name is looked up by item and group together:
        /// group 3 of item 12 uses the category "Item_12_AddItemGroup" with id 3.
        /// </summary>
        public AddItemGroup(ResourceItem item, TXMLElement e)
            : this(AddItem.ReadAll(e, "AddItem"), e.GetAttributeFloat("Percent", 100))
        {
            id = e.GetAttributeInt("ID");
            name = e.GetChildLocalizedText("Name", "", $"Item_{item.id}_AddItemGroup", id);
        }

        /// <summary>
        /// Record equality compares this list by reference, so two groups with equal but separately
        /// read entries are not equal.
        /// </summary>
        public IReadOnlyList<AddItem> addItems { get; init; } = [];
        public int id { get; init; }
        public string name { get; init; } = "";
        public float percent { get; init; } = 100;
    }

    /// <summary>A better stat.</summary>
    public sealed class AddStat(TXMLElement e)
    {
        public ZimoStatType stat { get; } = e.GetAttributeEnum("Type", ZimoStatType.UNKNOWN);
        public float value { get; } = e.GetAttributeFloat("Value");

        /// <summary>How likely it is.</summary>
        public float percent { get; } = e.GetAttributeFloat("Percent", 100);

        /// <summary>
        /// FindAddStats compares both grade and level for equality, so an entry serves one pair of
        /// them only.
        /// </summary>
        public int grade { get; } = e.GetAttributeInt("Grade");
        public int level { get; } = e.GetAttributeInt("Level");
        public bool check { get; } = e.GetAttributeBoolean("Check");
    }

    /// <summary>One of an item's prices, for so many days.</summary>
    public sealed record PriceList
    {
        public int price { get; init; } = -1;
        public int cashPrice { get; init; } = -1;
        public int clanMoneyPrice { get; init; }
        public int days { get; init; }
        /// <summary>
        /// An amount below 1 is passed over, so -1 and 0 read alike; if none reaches 1, the text is
        /// the one for free.
        /// </summary>
        public string priceText => PriceText(price, cashPrice, clanMoneyPrice);

        /// <summary>
        /// Gold prices come first, then rubies, then clan money, whatever their order in the row. A
        /// ClanMoneyPriceList entry of 50 gives price -1, cashPrice 0 and clanMoneyPrice 50, so
        /// PriceText skips the first two and shows the clan price.
        /// </summary>
        internal static PriceList[] ReadAll(TXMLElement e)
        {
            return
            [
                .. Read("PriceList", amount => new PriceList { price = amount }),
                .. Read("CashPriceList", amount => new PriceList { cashPrice = amount }),
                .. Read("ClanMoneyPriceList", amount => new PriceList { cashPrice = 0, clanMoneyPrice = amount }),
            ];

            // The currency is chosen by make, and the days are added by copying the record, so the
            // three calls share one reader.
            PriceList[] Read(string key, Func<int, PriceList> make) =>
                e.ReadChildren(key, entry => make(DataNumbers.Int(entry.text)) with { days = entry.GetAttributeInt("Days") });
        }
    }
}
