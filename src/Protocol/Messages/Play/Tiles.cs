namespace network;

[Message]
public sealed partial class PutMapTile
{
    [Field(1)] public partial int posX { get; set; }
    [Field(2)] public partial int posY { get; set; }
    [Field(3)] public partial int posZ { get; set; }
    [Field(4)] public partial TGameMapTile? tile { get; set; }
    [Field(5)] public partial long itemID { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)] public partial TGameMapTile? tile { get; set; }
    }
}

[Message]
public sealed partial class PutMapTileNoticeText
{
    [Field(1)] public partial int posX { get; set; }
    [Field(2)] public partial int posY { get; set; }
    [Field(3)] public partial int posZ { get; set; }
    [Field(4)] public partial string text { get; set; }
}

[Message]
public sealed partial class MapTileTouched
{
    [Field(1)] public partial int posX { get; set; }
    [Field(2)] public partial int posY { get; set; }
    [Field(3)] public partial int posZ { get; set; }
}

[Message]
public sealed partial class UpdateMapTile
{
    [Field(1)] public partial int posX { get; set; }
    [Field(2)] public partial int posY { get; set; }
    [Field(3)] public partial int posZ { get; set; }
    [Field(4)] public partial TGameMapTile? tile { get; set; }
}
