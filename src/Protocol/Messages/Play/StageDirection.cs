namespace network;

/// <summary>Edge server to client: a line in the middle of the screen; an empty one takes it away.</summary>
[Message]
public sealed partial class SendCenterLabel
{
    [Field(1)]
    public partial string text { get; set; }

    [Field(2)]
    public partial int type { get; set; }

    [Field(3, Default = 0xFFFFFFFF)]
    public partial uint color { get; set; }
}

/// <summary>Server to client: a line that floats up and fades, in any scene.</summary>
[Message]
public sealed partial class SendSystemCenterLabel
{
    [Field(1)]
    public partial string text { get; set; }

    [Field(2)]
    public partial int type { get; set; }

    [Field(3, Default = 0xFFFFFFFF)]
    public partial uint color { get; set; }
}

/// <summary>Edge server to client: a line with its own animation.</summary>
[Message]
public sealed partial class SendDirectingLabel
{
    [Field(1)]
    public partial string text { get; set; }

    [Field(2)]
    public partial int fontsize { get; set; } // 0 keeps the label's own

    [Field(3, Default = 0xFFFFFFFF)]
    public partial uint color { get; set; }

    [Field(4)]
    public partial List<TDirectingLabelValue> directings { get; }
}

/// <summary>One step of a directing label.</summary>
[Message]
public sealed partial class TDirectingLabelValue
{
    [Field(1)]
    public partial string directing_type { get; set; } // "Fade", "Scale", "Move" or "Stay"

    [Field(2)]
    public partial string play_type { get; set; } // "PrevComplete" waits for the step before; "None" does not

    [Field(3)]
    public partial bool startValue_same_prevEnd { get; set; } // starts from the values of the step before

    [Field(4)]
    public partial float duration { get; set; } // both in seconds

    [Field(5)]
    public partial float delay { get; set; }

    [Field(6)]
    public partial float start_value { get; set; } // opacity, for "Fade"

    [Field(7)]
    public partial float end_value { get; set; }

    [Field(8)]
    public partial float start_vector_x { get; set; } // scale or position, for the other two

    [Field(9)]
    public partial float start_vector_y { get; set; }

    [Field(10)]
    public partial float end_vector_x { get; set; }

    [Field(11)]
    public partial float end_vector_y { get; set; }
}

/// <summary>Server to client: somebody speaks.</summary>
[Message]
public sealed partial class ShowBriefing
{
    [Field(1)]
    public partial string? sprite { get; set; }

    [Field(2)]
    public partial string? text { get; set; } // a string key, here and in the two below

    [Field(3, Always = true)]
    public partial float duration { get; set; } // seconds after the text has been typed out
}

/// <summary>Server to client: the same in front of a picture that fills the screen.</summary>
[Message]
public sealed partial class ShowFullBriefing
{
    [Field(1)]
    public partial string? sprite { get; set; }

    [Field(2)]
    public partial string? text { get; set; }

    [Field(3, Always = true)]
    public partial float duration { get; set; }

    [Field(4)]
    public partial string? fullsprite { get; set; }
}

/// <summary>Server to client: the same with a value in the text.</summary>
[Message]
public sealed partial class ShowCountBriefing
{
    [Field(1)]
    public partial string? sprite { get; set; }

    [Field(2)]
    public partial string? text { get; set; }

    [Field(3, Always = true)]
    public partial float duration { get; set; }

    [Field(4)]
    public partial string? value { get; set; }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class DrawingPopup
{
    [Field(1)]
    public partial int type { get; set; }
}

/// <summary>Server to client: fades the whole screen to a colour, all parts from 0 to 1.</summary>
[Message]
public sealed partial class FadeInOut
{
    [Field(1)]
    public partial float red { get; set; }

    [Field(2)]
    public partial float green { get; set; }

    [Field(3)]
    public partial float blue { get; set; }

    [Field(4)]
    public partial float alpha { get; set; }

    [Field(5)]
    public partial float duration { get; set; }
}

/// <summary>Edge server to client: a cut-scene camera of the map, or back to the player's.</summary>
[Message]
public sealed partial class SetCamera
{
    [Field(1)]
    public partial bool freeze { get; set; }

    [Field(2)]
    public partial string camera { get; set; }
}

/// <summary>Server to client.</summary>
[Message]
public sealed partial class PlaySound
{
    [Field(1)]
    public partial string? soundID { get; set; }
}

/// <summary>Server to client.</summary>
[Message]
public sealed partial class PlayBGMSound
{
    [Field(1)]
    public partial string? soundID { get; set; }
}

/// <summary>Not used by the client.</summary>
[Message]
public sealed partial class PlayCommonEvent
{
    [Field(1)]
    public partial int commonEventID { get; set; }
}

/// <summary>Edge server to client.</summary>
[Message]
public sealed partial class ActiveTimerUI
{
    [Field(1)]
    public partial bool isOn { get; set; }
}

/// <summary>Client to edge server, in PvE rooms.</summary>
[Message]
public sealed partial class SetPause
{
    [Field(1)]
    public partial bool isPause { get; set; }

    [Message]
    public sealed partial class Result : IReply
    {
        [Field(1)]
        public partial int status { get; set; }

        [Field(2)]
        public partial double time { get; set; } // how long the room has paused in all, in seconds

        [Field(3)]
        public partial string message { get; set; }
    }
}

/// <summary>Edge server to client.</summary>
[Message]
public sealed partial class StartStage
{
    [Field(1)]
    public partial int stage { get; set; }
}

/// <summary>Edge server to client: what a cleared stage brought.</summary>
[Message]
public sealed partial class ClearStage
{
    [Field(1)]
    public partial bool isLevelUp { get; set; }

    [Field(2)]
    public partial int level { get; set; } // -1 at the highest

    [Field(3)]
    public partial int exp { get; set; } // percent of the level

    [Field(4)]
    public partial int zombieGauge { get; set; }

    [Field(5)]
    public partial int buff_1 { get; set; } // to choose from; -1 in any of them offers nothing

    [Field(6)]
    public partial int buff_2 { get; set; }

    [Field(7)]
    public partial int buff_3 { get; set; }

    [Field(8)]
    public partial int reward_1 { get; set; } // running totals

    [Field(9)]
    public partial int reward_2 { get; set; }

    [Field(10)]
    public partial int reward_3 { get; set; }
}
