/*
 * Races three protobuf codecs at writing and reading five sample messages. Compare encodes a
 * sample with networkSerializer and lets Google's parser build its own object from those bytes, so
 * that the contenders hold equal content. protobuf-net works on the same message classes as our
 * codec, once Teach has described them by reflection in the shared Net model.
 */
using System.Reflection;
using Google.Protobuf;
using network;
using ProtoBuf.Meta;

namespace Hubbub.Bench;

/// <summary>Our codec beside the two that the field uses, on the same content: all three read the same bytes.</summary>
internal static class ProtocolTopic
{
    private static readonly RuntimeTypeModel Net = RuntimeTypeModel.Create();

    public static void Run()
    {
        Race.Header("message", "ours", "Google.Protobuf", "protobuf-net");
        Compare("unit move", Samples.Move(), Google.UnitMove.Parser);
        Compare("unit hit", Samples.Hit(), Google.UnitAttacked.Parser);
        Compare("unit update", Samples.Update(), Google.UnitUpdated.Parser);
        Compare("login result", Samples.Login(), Google.LoginResult.Parser);
        Compare("map of 200,000 tiles", Samples.Map(), Google.TGameMap.Parser);
    }

    private static void Compare<T, TGoogle>(string name, T message, MessageParser<TGoogle> parser)
        where T : Message, new()
        where TGoogle : IMessage<TGoogle>
    {
        byte[] bytes = networkSerializer.Encode(message);
        var google = parser.ParseFrom(bytes);
        Teach(typeof(T));

        var writer = new WireWriter(bytes.Length * 2);
        // The buffers are made outside the race, so their allocation is not charged to a
        // contender.
        var target = new byte[bytes.Length * 2];
        var stream = new MemoryStream();
        // Google's WriteTo needs a span of exactly the message's size, so computing that size
        // belongs to its time.
        Race.Run(
            $"write {name} ({bytes.Length:#,0} B)",
            () =>
            {
                writer.Clear();
                networkSerializer.Write(message, writer);
            },
            () => google.WriteTo(target.AsSpan(0, google.CalculateSize())),
            () =>
            {
                // Rewinding makes the stream overwrite its buffer instead of growing with each
                // turn.
                stream.Position = 0;
                Net.Serialize(stream, message);
            }
        );
        Race.Run(
            $"read {name}",
            () => networkSerializer.Decode<T>(bytes),
            () => parser.ParseFrom(bytes.AsSpan()),
            () => Net.Deserialize<T>(new ReadOnlyMemory<byte>(bytes))
        );
    }

    /// <summary>Describes our declarations to protobuf-net, with every record inside.</summary>
    private static void Teach(Type type)
    {
        // The type is added before its properties are visited, so this check also ends the
        // recursion for a message that contains itself.
        if (Net.IsDefined(type))
            return;
        var meta = Net.Add(type, applyDefaultBehaviour: false);
        foreach (var property in type.GetProperties().Where(IsOnTheWire))
        {
            var field = property.GetCustomAttribute<FieldAttribute>();
            // Without the attribute only properties of IReply get here: status becomes field 1,
            // anything else field 2.
            int number = field?.Number ?? (property.Name == "status" ? 1 : 2);
            var member = meta.AddField(number, property.Name);
            member.IsPacked = false;
            // protobuf-net leaves out a value that equals its default, so the model needs the
            // declared defaults to write the same content.
            if (field?.Default != null)
                member.DefaultValue = field.Default;
            else if (property.PropertyType == typeof(string))
                member.DefaultValue = "";
            // For a list of TItem this is TItem, so records inside lists are taught too.
            var element = property.PropertyType.IsGenericType ? property.PropertyType.GetGenericArguments()[0] : property.PropertyType;
            if (element.IsSubclassOf(typeof(Message)))
                Teach(element);
        }
    }

    /// <summary>A reply has its status and its text without declaring them; other plain properties are computed.</summary>
    private static bool IsOnTheWire(PropertyInfo property) =>
        property.IsDefined(typeof(FieldAttribute))
        || property.DeclaringType!.IsAssignableTo(typeof(IReply)) && typeof(IReply).GetProperty(property.Name) != null;
}
