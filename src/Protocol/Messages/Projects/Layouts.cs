namespace network;

[Message]
public sealed partial class TGameLayoutPage
{
    [Field(1)] public partial int id { get; set; }
    [Field(2)] public partial string name { get; set; }
    [Field(3)] public partial List<TGameLayoutControl> controls { get; }
    [Field(4)] public partial int width { get; set; }
    [Field(5)] public partial int height { get; set; }
    [Field(6)] public partial bool autoRun { get; set; }
}

[Message]
public sealed partial class TGameLayoutControl
{
    [Field(1)] public partial string id { get; set; }
    [Field(2)] public partial float x { get; set; }
    [Field(3)] public partial float y { get; set; }
    [Field(4)] public partial float width { get; set; }
    [Field(5)] public partial float height { get; set; }
    [Field(6)] public partial uint anchor { get; set; }
    [Field(7)] public partial string tag { get; set; }
    [Field(8)] public partial int type { get; set; }
    [Field(9)] public partial List<TGameLayoutControl> children { get; }
    [Field(11)] public partial List<TGameMapEventCommandArgs> args { get; }
    [Field(12, Default = 0.5f)] public partial float pivotX { get; set; }
    [Field(13, Default = 0.5f)] public partial float pivotY { get; set; }
    [Field(14)] public partial bool showOnTop { get; set; }
    [Field(15)] public partial bool isXPercent { get; set; }
    [Field(16)] public partial bool isYPercent { get; set; }
    [Field(17)] public partial bool isWidthPercent { get; set; }
    [Field(18)] public partial bool isHeightPercent { get; set; }
}
