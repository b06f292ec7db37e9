using System.IO.Compression;
using System.Xml.Linq;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using Hubbub.LocalServer.Maps;
using network;

namespace Hubbub.Workshop.Blocks;

/// <summary>Sends a terrain a map that is written as text, as a server would.</summary>
public sealed class TownMap : Component
{
    public WorldTerrain terrain = null!;
    public string file = "";

    private readonly Dictionary<string, int> _tiles = TileNames.Read(XElement.Parse(Host.Current.Content.ReadText("Tables/Tiles.xml")!));

    /// <summary>The tile that has this name in the texts of maps.</summary>
    public ResourceTile Tile(string name) => ResourceTile.Get(_tiles[name])!;

    protected override void OnCreate()
    {
        var map = MapText.Read(Host.Current.Content.ReadText(file)!, name => _tiles.TryGetValue(name, out var id) ? id : null);
        using var packed = new MemoryStream();
        using (var zlib = new ZLibStream(packed, CompressionLevel.Fastest))
            zlib.Write(networkSerializer.Encode(map));
        terrain.Load(new WelcomeField { field = new TField(), mapData = packed.ToArray() });
    }
}

/// <summary>Reads the game's tables before anything in the scene asks for them.</summary>
public sealed class GameTables : Component
{
    protected override void OnCreate()
    {
        if (!ResourceManager.Get().loaded)
            ResourceManager.Get().Reload();
    }
}
