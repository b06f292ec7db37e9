namespace network;

/// <summary>A block is placed, both ways. Without a tile the cell is emptied.</summary>
[Message]
public sealed partial class PutMapTile
{
    [Field(1)]
    public partial int posX { get; set; }

    [Field(2)]
    public partial int posY { get; set; }

    [Field(3)]
    public partial int posZ { get; set; }

    [Field(4)]
    public partial TGameMapTile? tile { get; set; }

    [Field(5)]
    public partial long itemID { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial TGameMapTile? tile { get; set; } // what the server stored
    }
}

/// <summary>Client to edge server: a new text for a notice board.</summary>
[Message]
public sealed partial class PutMapTileNoticeText
{
    [Field(1)]
    public partial int posX { get; set; }

    [Field(2)]
    public partial int posY { get; set; }

    [Field(3)]
    public partial int posZ { get; set; }

    [Field(4)]
    public partial string text { get; set; }
}

/// <summary>Client to edge server: the player entered this cell.</summary>
[Message]
public sealed partial class MapTileTouched
{
    [Field(1)]
    public partial int posX { get; set; }

    [Field(2)]
    public partial int posY { get; set; }

    [Field(3)]
    public partial int posZ { get; set; }
}

/// <summary>Edge server to client. Without a tile the cell is emptied.</summary>
[Message]
public sealed partial class UpdateMapTile
{
    [Field(1)]
    public partial int posX { get; set; }

    [Field(2)]
    public partial int posY { get; set; }

    [Field(3)]
    public partial int posZ { get; set; }

    [Field(4)]
    public partial TGameMapTile? tile { get; set; }
}
