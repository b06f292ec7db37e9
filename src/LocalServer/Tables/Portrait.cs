using network;

namespace Hubbub.LocalServer.Tables;

/// <summary>The picture of a player who has uploaded none: the head of what the player wears, which every client has.</summary>
internal static class Portrait
{
    private const string InContent = "data://";

    private static readonly Lazy<Dictionary<int, string>> Heads = new(static () =>
    {
        var units = Table.Read("Units").Elements().ToDictionary(static row => row.Number("ID"), static row => row.Text("MiniMapSprite"));
        return Table
            .Read("Items")
            .Elements()
            .Where(static row => row.Text("UnitID") != "")
            .ToDictionary(static row => row.Number("ID"), row => units.GetValueOrDefault(row.Number("UnitID"), ""));
    });

    public static string AddressOf(TItem? costume) =>
        Heads.Value.GetValueOrDefault(costume?.dataID ?? ItemIDs.AVATAR_1) is { Length: > 0 } head ? InContent + head : "";
}
