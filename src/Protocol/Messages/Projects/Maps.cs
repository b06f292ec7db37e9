namespace network;

/// <summary>A box of blocks, with the objects placed in it.</summary>
[Message]
public sealed partial class TGameMap
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial int sizeX { get; set; }

    [Field(3)]
    public partial int sizeY { get; set; } // the height

    [Field(20)]
    public partial int sizeZ { get; set; }

    [Field(4)]
    public partial List<TGameMapLayer> layers { get; }

    [Field(5)]
    public partial int tilesetID { get; set; } // by its place in the project

    [Field(6)]
    public partial List<TGameMapEvent> events { get; }

    [Field(8)]
    public partial string bgmID { get; set; }

    [Field(9)]
    public partial string bgsID { get; set; }

    [Field(10)]
    public partial int weatherType { get; set; }

    [Field(11)]
    public partial float gravityX { get; set; }

    [Field(12)]
    public partial float gravityY { get; set; }

    [Field(13)]
    public partial bool singlePlay { get; set; }

    [Field(14)]
    public partial bool useGravity { get; set; }

    [Field(16)]
    public partial bool changeBGM { get; set; }

    [Field(17)]
    public partial bool changeBGS { get; set; }

    [Field(19)]
    public partial bool instant { get; set; }

    [Field(21, Default = 1f)]
    public partial float bgmVolume { get; set; } // from 0 to 1

    [Field(22, Default = 1f)]
    public partial float bgsVolume { get; set; }

    [Field(24)]
    public partial LString? l_name { get; set; }

    [Field(25)]
    public partial List<TGameMapTile> tiles { get; } // one for every cell: x runs fastest, then z, then y
}

/// <summary>A cell of a map.</summary>
[Message]
public sealed partial class TGameMapTile
{
    [Field(1)]
    public partial uint sourceID { get; set; }

    [Field(2)]
    public partial uint tileID { get; set; } // the block, a row of the tile table; 0 for an empty cell

    [Field(3)]
    public partial uint aioTileID { get; set; } // of an older kind of map

    [Field(4, Default = 1u)]
    public partial uint aioAniCount { get; set; }

    [Field(5)]
    public partial bool trigger { get; set; }

    [Field(6)]
    public partial string noticeText { get; set; } // what a notice board says

    [Field(7)]
    public partial int state { get; set; } // 1 for an open door

    [Field(8)]
    public partial uint completedAt { get; set; } // when a plant is ripe, in seconds since 1970

    [Field(9)]
    public partial int direction { get; set; } // which way the block faces: 0 +z, 1 +x, 2 -z, 3 -x
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class TGameMapLayer
{
    [Field(1)]
    public partial int type { get; set; }

    [Field(2)]
    public partial List<TGameMapTile> tiles { get; }
}
