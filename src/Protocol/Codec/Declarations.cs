namespace network;

/// <summary>
/// Marks a class that travels on the wire, as a message of its own or as a record inside one. The class lists its fields as
/// partial properties; the build adds their storage, writer and reader.
/// </summary>
/// <param name="id">
/// Only for a message whose id is not spelt like the class: ids are otherwise found by name, <c>JoinRoom</c> for <c>JoinRoom</c>
/// and <c>JoinRoomResult</c> for <c>JoinRoom.Result</c>. A class without an id is a record.
/// </param>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class MessageAttribute(Packet.Type id = 0) : Attribute
{
    public Packet.Type Id => id;
}

/// <summary>
/// Declares a field by its number on the wire. The property's type says the rest: a <c>string</c> starts empty and is left out
/// while it is empty, a <c>string?</c> starts absent and is left out only while it is absent, a list is made once and never replaced.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class FieldAttribute(int number) : Attribute
{
    public int Number => number;

    /// <summary>The value that a new object holds and that stays off the wire, where that is not 0 or false.</summary>
    public object? Default { get; init; }

    /// <summary>Written even while the field holds its default.</summary>
    public bool Always { get; init; }
}

/// <summary>Gives a reply its first two fields, 1 <c>status</c> and 2 <c>message</c>, and with them <see cref="IReply"/>.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ReplyAttribute : Attribute;

/// <summary>A reply that can be judged: a negative status is a refusal.</summary>
public interface IOutcome
{
    int status { get; set; }
}

/// <summary>An outcome with a message, which says why in the player's language.</summary>
public interface IReply : IOutcome
{
    string message { get; set; }
}

/// <summary>
/// A request that can cost the player something. The same one is not sent again while the first is open, and when no answer comes the
/// player is told to look before paying a second time.
/// </summary>
public interface IPaidRequest;

/// <summary>
/// A request that makes another one of something each time. After silence, a second try gets the answer to the first, also if that has
/// come meanwhile.
/// </summary>
public interface IMakingRequest;
