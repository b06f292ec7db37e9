namespace Hubbub.LocalServer.Matches;

/// <summary>Somebody has paid for getting up again.</summary>
internal sealed class Receipt(Item item)
{
    private const int Soup = 33006,
        HotSoup = 33007,
        LunchForAll = 33009;

    public string Hash { get; } = Guid.NewGuid().ToString("N");
    public bool IsForAll => item.ID == LunchForAll;

    /// <summary>Each death costs one more of the revival item.</summary>
    public static bool IsFor(Item? item, int count, Fighter fallen) =>
        item?.ID == LunchForAll ? count == 1 : item?.ID is Soup or HotSoup && count == fallen.Score.Falls;
}
