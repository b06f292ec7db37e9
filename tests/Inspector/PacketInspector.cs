/*
 * Turns a frame in hexadecimal digits, or a message already in memory, into indented lines of
 * text. The envelope is decoded first and gives the heading, then the message it opens to is
 * walked by reflection, so a message type needs no code of its own here. AppendFields and Append
 * call each other for nested messages, two blanks deeper each time, and write to the one
 * StringBuilder handed down.
 */
using System.Collections;
using System.Globalization;
using System.Text;
using network;

namespace Hubbub.Inspector;

/// <summary>Says what a frame carries: its bytes in, the named fields out.</summary>
public static class PacketInspector
{
    /// <param name="frame">An envelope in hexadecimal digits, without its length and unscrambled. Blanks do not matter.</param>
    public static string Describe(string frame)
    {
        // Convert.FromHexString throws a FormatException for an odd number of digits or a foreign
        // character, and Program answers that one with its hint.
        var digits = string.Concat(frame.Where(digit => !char.IsWhiteSpace(digit)));
        var packet = networkSerializer.Decode<Packet>(Convert.FromHexString(digits));
        var text = new StringBuilder($"{packet.type} ({(int)packet.type})");
        if (packet.id != 0)
            text.Append($", request {packet.id}");
        text.AppendLine();
        if (packet.data is { } data)
            text.AppendLine($"  data: {Text(data)}");
        if (packet.Open() is { } message)
            AppendFields(text, message, "  ");
        return text.ToString();
    }

    /// <summary>The fields of a message that differ from their defaults, one a line.</summary>
    public static string Describe(Message message)
    {
        var text = new StringBuilder(message.GetType().Name).AppendLine();
        AppendFields(text, message, "  ");
        return text.ToString();
    }

    private static void AppendFields(StringBuilder text, Message message, string indent)
    {
        // A new instance supplies the defaults to compare with, so a message type needs a
        // constructor without parameters.
        var fresh = Activator.CreateInstance(message.GetType())!;
        foreach (var property in message.GetType().GetProperties())
        {
            var value = property.GetValue(message);
            // A byte array is an IList too and would otherwise take a line for each byte. List
            // items are printed even at their defaults, as their index matters; an empty list
            // prints nothing.
            if (value is IList and not byte[])
            {
                var index = 0;
                foreach (var item in (IList)value)
                    Append(text, $"{indent}{property.Name}[{index++}]", item, indent);
            }
            else if (value != null && !value.Equals(property.GetValue(fresh)))
            {
                Append(text, indent + property.Name, value, indent);
            }
        }
        if (message.GetExtensionObject(false) is { } unknown)
            text.AppendLine($"{indent}unknown: {Text(unknown.Bytes)}");
    }

    private static void Append(StringBuilder text, string name, object value, string indent)
    {
        text.Append(name).Append(':');
        if (value is Message record)
        {
            text.AppendLine();
            AppendFields(text, record, indent + "  ");
        }
        else
        {
            text.Append(' ').AppendLine(value is byte[] bytes ? Text(bytes) : Convert.ToString(value, CultureInfo.InvariantCulture));
        }
    }

    /// <summary>
    /// The count is of all bytes, the digits of the first 32 at most: 40 bytes give "40 bytes" and
    /// 64 digits.
    /// </summary>
    private static string Text(ReadOnlySpan<byte> bytes) =>
        $"{bytes.Length} bytes {Convert.ToHexString(bytes[..Math.Min(32, bytes.Length)])}";
}
