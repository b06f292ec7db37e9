using System.Text.Json;
using System.Text.Json.Serialization;

namespace Hubbub.LocalServer;

/// <summary>When something happened, in seconds since 1970.</summary>
[JsonConverter(typeof(Converter))]
internal readonly record struct Moment(long Seconds)
{
    public static implicit operator Moment(double seconds) => new((long)seconds);

    public static implicit operator long(Moment moment) => moment.Seconds;

    /// <summary>A kept moment is never later than now: what has happened on a day that has yet to come had a wrong date.</summary>
    public sealed class Converter(double now) : JsonConverter<Moment>
    {
        public Converter()
            : this(double.PositiveInfinity) { }

        public override Moment Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            Math.Min(reader.GetInt64(), now);

        public override void Write(Utf8JsonWriter writer, Moment value, JsonSerializerOptions options) =>
            writer.WriteNumberValue(value.Seconds);
    }
}
