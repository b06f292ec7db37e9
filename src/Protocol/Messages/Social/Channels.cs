/*
 * Lets a caller ask for the channels of a field and move into one of them. GetChannels names the
 * field and its Result brings the list, from which an id goes into JoinChannel with a position.
 * The Result of JoinChannel has no fields of its own.
 */
namespace network;

/// <summary>A channel of a field. The client does not use channels.</summary>
[Message]
public sealed partial class TChannel
{
    [Field(1)]
    public partial int id { get; set; }

    [Field(2)]
    public partial int mapDataID { get; set; }

    [Field(3)]
    public partial string name { get; set; }

    /// <summary>
    /// Unsigned, so maxPlayers - players wraps to a huge number if players is the larger. Compare
    /// the two instead.
    /// </summary>
    [Field(4)]
    public partial uint players { get; set; }

    [Field(5)]
    public partial uint maxPlayers { get; set; }
}

[Message]
public sealed partial class GetChannels
{
    [Field(1)]
    public partial int fieldDataID { get; set; }

    [Message, Reply]
    public sealed partial class Result
    {
        [Field(3)]
        public partial List<TChannel> channels { get; }
    }
}

[Message]
public sealed partial class JoinChannel
{
    [Field(1)]
    public partial int channelID { get; set; }

    /// <summary>
    /// Left out, it reads -1 and not 0, which keeps a missing field apart from one numbered 0.
    /// </summary>
    [Field(2, Default = -1)]
    public partial int fieldDataID { get; set; }

    [Field(3)]
    public partial float posX { get; set; }

    [Field(4)]
    public partial float posY { get; set; }

    [Field(5)]
    public partial float posZ { get; set; }

    [Message, Reply]
    public sealed partial class Result;
}
