namespace network;

/// <summary>A screen of a user-made game, found by its name.</summary>
[Message]
public sealed partial class TGameLayoutPage
{
    [Field(1)]
    public partial int id { get; set; }

    [Field(2)]
    public partial string name { get; set; }

    [Field(3)]
    public partial List<TGameLayoutControl> controls { get; }

    [Field(4)]
    public partial int width { get; set; }

    [Field(5)]
    public partial int height { get; set; }

    [Field(6)]
    public partial bool autoRun { get; set; } // shown from the start
}

[Message]
public sealed partial class TGameLayoutControl
{
    [Field(1)]
    public partial string id { get; set; }

    [Field(2)]
    public partial float x { get; set; } // from the anchor to the control's pivot

    [Field(3)]
    public partial float y { get; set; } // downwards

    [Field(4)]
    public partial float width { get; set; }

    [Field(5)]
    public partial float height { get; set; }

    [Field(6)]
    public partial uint anchor { get; set; } // nine points of the parent, row by row from the top left

    [Field(7)]
    public partial string tag { get; set; }

    [Field(8)]
    public partial int type { get; set; } // 0 panel, 1 text, 2 button, 3 image, 4 input field, 5 scroll panel, 6 slider

    [Field(9)]
    public partial List<TGameLayoutControl> children { get; }

    [Field(11)]
    public partial List<TGameMapEventCommandArgs> args { get; }

    [Field(12, Default = 0.5f)]
    public partial float pivotX { get; set; } // the point of the control that stands at x and y

    [Field(13, Default = 0.5f)]
    public partial float pivotY { get; set; }

    [Field(14)]
    public partial bool showOnTop { get; set; }

    [Field(15)]
    public partial bool isXPercent { get; set; } // of the parent's size

    [Field(16)]
    public partial bool isYPercent { get; set; }

    [Field(17)]
    public partial bool isWidthPercent { get; set; }

    [Field(18)]
    public partial bool isHeightPercent { get; set; }
}
