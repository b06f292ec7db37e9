/*
 * Describes the pictures and tile rules of a flat map, with up to five pictures lying behind it.
 * TGameMap.tilesetID picks a tileset by its place in TGameProject.tilesets. Pictures are named by
 * resource id, and each panorama id has a TGamePanorama beside it that says how that picture is
 * laid out.
 */
namespace network;

/// <summary>The pictures that flat maps are drawn from. The client carries them for scripts.</summary>
[Message]
public sealed partial class TGameTileset
{
    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial string imageID { get; set; }

    /// <summary>
    /// Seven single ids and not a list. The field number is the picture's number plus 3, from 4 for
    /// the first to 10 for the seventh.
    /// </summary>
    [Field(4)]
    public partial string autoTile1ID { get; set; }

    [Field(5)]
    public partial string autoTile2ID { get; set; }

    [Field(6)]
    public partial string autoTile3ID { get; set; }

    [Field(7)]
    public partial string autoTile4ID { get; set; }

    [Field(8)]
    public partial string autoTile5ID { get; set; }

    [Field(9)]
    public partial string autoTile6ID { get; set; }

    [Field(10)]
    public partial string autoTile7ID { get; set; }

    /// <summary>
    /// The five lists run in parallel: tile 7 is described by entry 7 of each. Adding or removing a
    /// tile means changing all five, or the later entries describe the wrong tiles.
    /// </summary>
    [Field(11)]
    public partial List<bool> movables { get; } // one entry for each tile, in these five

    [Field(12)]
    public partial List<uint> movables4Ways { get; }

    [Field(13)]
    public partial List<uint> priorities { get; }

    [Field(14)]
    public partial List<uint> bushes { get; }

    [Field(15)]
    public partial List<uint> tag { get; }

    [Field(16)]
    public partial string fogID { get; set; }

    [Field(17)]
    public partial string panorama1ID { get; set; }

    /// <summary>
    /// Null when no layout is given, which differs from a record with default values, so test it
    /// before use.
    /// </summary>
    [Field(18)]
    public partial TGamePanorama? panorama1 { get; set; }

    [Field(19)]
    public partial string panorama2ID { get; set; }

    [Field(20)]
    public partial TGamePanorama? panorama2 { get; set; }

    [Field(21)]
    public partial string panorama3ID { get; set; }

    [Field(22)]
    public partial TGamePanorama? panorama3 { get; set; }

    [Field(23)]
    public partial string panorama4ID { get; set; }

    [Field(24)]
    public partial TGamePanorama? panorama4 { get; set; }

    [Field(25)]
    public partial string panorama5ID { get; set; }

    [Field(26)]
    public partial TGamePanorama? panorama5 { get; set; }

    [Field(27)]
    public partial LString? l_name { get; set; }
}

/// <summary>How a picture lies behind a map.</summary>
[Message]
public sealed partial class TGamePanorama
{
    /// <summary>
    /// Without the default a scale left out would read 0 and shrink the picture to nothing.
    /// </summary>
    [Field(1, Default = 1f)]
    public partial float scaleX { get; set; }

    [Field(2, Default = 1f)]
    public partial float scaleY { get; set; }

    [Field(3)]
    public partial float offsetX { get; set; }

    [Field(4)]
    public partial float offsetY { get; set; }

    [Field(5)]
    public partial float gapX { get; set; }

    [Field(6)]
    public partial float gapY { get; set; }

    /// <summary>
    /// Each axis repeats unless told otherwise, so a picture shown once needs false in both loopX
    /// and loopY.
    /// </summary>
    [Field(7, Default = true)]
    public partial bool loopX { get; set; }

    [Field(8, Default = true)]
    public partial bool loopY { get; set; }

    [Field(9, Default = 8f)]
    public partial float distanceX { get; set; }

    [Field(10, Default = 8f)]
    public partial float distanceY { get; set; }
}
