namespace network;

/// <summary>A file of a project, and how a sheet of pictures is cut.</summary>
[Message]
public sealed partial class TGameResource
{
    [Field(1)]
    public partial string id { get; set; } // other records name the file by it

    [Field(2)]
    public partial string folder { get; set; } // inside the project's

    [Field(3)]
    public partial string name { get; set; }

    [Field(4)]
    public partial int type { get; set; }

    [Field(5)]
    public partial List<TGameSpriteAction> actions { get; } // frames of a sheet that is no grid

    [Field(6)]
    public partial int spriteType { get; set; } // 0 for a grid of cells

    [Field(7)]
    public partial int spriteCellX { get; set; } // columns and rows

    [Field(8)]
    public partial int spriteCellY { get; set; }

    [Field(9)]
    public partial bool enableNineSliced { get; set; } // the borders keep their size when the picture grows

    [Field(10)]
    public partial int spriteBorderTop { get; set; }

    [Field(11)]
    public partial int spriteBorderLeft { get; set; }

    [Field(12)]
    public partial int spriteBorderRight { get; set; }

    [Field(13)]
    public partial int spriteBorderBottom { get; set; }

    [Field(14, Default = 200)]
    public partial int ambientIntansity { get; set; }

    [Field(15)]
    public partial int ambientOffsetX { get; set; }

    [Field(16)]
    public partial int ambientOffsetY { get; set; }

    [Field(17)]
    public partial int nameOffsetX { get; set; }

    [Field(18)]
    public partial int nameOffsetY { get; set; }

    [Field(19)]
    public partial int collisionOffsetX { get; set; }

    [Field(20)]
    public partial int collisionOffsetY { get; set; }

    [Field(21, Default = 30)]
    public partial int collisionWidth { get; set; }

    [Field(22, Default = 30)]
    public partial int collisionHeight { get; set; }
}

/// <summary>Frames that play one after another.</summary>
[Message]
public sealed partial class TGameSpriteAction
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial int delay { get; set; } // for each frame

    [Field(3)]
    public partial List<TGameSpriteActionCell> nodes { get; }

    [Field(4, Default = true)]
    public partial bool loop { get; set; }
}

/// <summary>A frame, in pixels from the top left.</summary>
[Message]
public sealed partial class TGameSpriteActionCell
{
    [Field(1)]
    public partial int x { get; set; }

    [Field(2)]
    public partial int y { get; set; }

    [Field(3)]
    public partial int width { get; set; }

    [Field(4)]
    public partial int height { get; set; }
}
