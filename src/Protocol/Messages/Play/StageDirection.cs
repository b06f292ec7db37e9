namespace network;

[Message]
public sealed partial class SendCenterLabel
{
    [Field(1)] public partial string text { get; set; }
    [Field(2)] public partial int type { get; set; }
    [Field(3, Default = 0xFFFFFFFF)] public partial uint color { get; set; }
}

[Message]
public sealed partial class SendSystemCenterLabel
{
    [Field(1)] public partial string text { get; set; }
    [Field(2)] public partial int type { get; set; }
    [Field(3, Default = 0xFFFFFFFF)] public partial uint color { get; set; }
}

[Message]
public sealed partial class SendDirectingLabel
{
    [Field(1)] public partial string text { get; set; }
    [Field(2)] public partial int fontsize { get; set; }
    [Field(3, Default = 0xFFFFFFFF)] public partial uint color { get; set; }
    [Field(4)] public partial List<TDirectingLabelValue> directings { get; }
}

[Message]
public sealed partial class TDirectingLabelValue
{
    [Field(1)] public partial string directing_type { get; set; }
    [Field(2)] public partial string play_type { get; set; }
    [Field(3)] public partial bool startValue_same_prevEnd { get; set; }
    [Field(4)] public partial float duration { get; set; }
    [Field(5)] public partial float delay { get; set; }
    [Field(6)] public partial float start_value { get; set; }
    [Field(7)] public partial float end_value { get; set; }
    [Field(8)] public partial float start_vector_x { get; set; }
    [Field(9)] public partial float start_vector_y { get; set; }
    [Field(10)] public partial float end_vector_x { get; set; }
    [Field(11)] public partial float end_vector_y { get; set; }
}

[Message]
public sealed partial class ShowBriefing
{
    [Field(1)] public partial string? sprite { get; set; }
    [Field(2)] public partial string? text { get; set; }
    [Field(3, Always = true)] public partial float duration { get; set; }
}

[Message]
public sealed partial class ShowFullBriefing
{
    [Field(1)] public partial string? sprite { get; set; }
    [Field(2)] public partial string? text { get; set; }
    [Field(3, Always = true)] public partial float duration { get; set; }
    [Field(4)] public partial string? fullsprite { get; set; }
}

[Message]
public sealed partial class ShowCountBriefing
{
    [Field(1)] public partial string? sprite { get; set; }
    [Field(2)] public partial string? text { get; set; }
    [Field(3, Always = true)] public partial float duration { get; set; }
    [Field(4)] public partial string? value { get; set; }
}

[Message]
public sealed partial class DrawingPopup
{
    [Field(1)] public partial int type { get; set; }
}

[Message]
public sealed partial class FadeInOut
{
    [Field(1)] public partial float red { get; set; }
    [Field(2)] public partial float green { get; set; }
    [Field(3)] public partial float blue { get; set; }
    [Field(4)] public partial float alpha { get; set; }
    [Field(5)] public partial float duration { get; set; }
}

[Message]
public sealed partial class SetCamera
{
    [Field(1)] public partial bool freeze { get; set; }
    [Field(2)] public partial string camera { get; set; }
}

[Message]
public sealed partial class PlaySound
{
    [Field(1)] public partial string? soundID { get; set; }
}

[Message]
public sealed partial class PlayBGMSound
{
    [Field(1)] public partial string? soundID { get; set; }
}

[Message]
public sealed partial class PlayCommonEvent
{
    [Field(1)] public partial int commonEventID { get; set; }
}

[Message]
public sealed partial class ActiveTimerUI
{
    [Field(1)] public partial bool isOn { get; set; }
}

[Message]
public sealed partial class SetPause
{
    [Field(1)] public partial bool isPause { get; set; }

    [Message]
    public sealed partial class Result
    {
        [Field(1)] public partial int status { get; set; }
        [Field(2)] public partial double time { get; set; }
        [Field(3)] public partial string message { get; set; }
    }
}

[Message]
public sealed partial class StartStage
{
    [Field(1)] public partial int stage { get; set; }
}

[Message]
public sealed partial class ClearStage
{
    [Field(1)] public partial bool isLevelUp { get; set; }
    [Field(2)] public partial int level { get; set; }
    [Field(3)] public partial int exp { get; set; }
    [Field(4)] public partial int zombieGauge { get; set; }
    [Field(5)] public partial int buff_1 { get; set; }
    [Field(6)] public partial int buff_2 { get; set; }
    [Field(7)] public partial int buff_3 { get; set; }
    [Field(8)] public partial int reward_1 { get; set; }
    [Field(9)] public partial int reward_2 { get; set; }
    [Field(10)] public partial int reward_3 { get; set; }
}
