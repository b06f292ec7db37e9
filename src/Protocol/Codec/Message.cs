using System.Runtime.CompilerServices;

namespace network;

/// <summary>What every message and record shares: the fields of newer peers that it carries without knowing them.</summary>
public abstract class Message
{
    private ExtensionData? _extension;

    /// <summary>The message's id, or 0 for a record, which travels only inside messages.</summary>
    internal virtual Packet.Type Id => 0;

    /// <summary>The fields that this class does not declare. The envelope keeps the message it carries here, too.</summary>
    public ExtensionData? GetExtensionObject(bool createIfMissing) => createIfMissing ? _extension ??= new ExtensionData() : _extension;

    internal abstract void Write(WireWriter writer);

    /// <summary>Reads up to the end of the message: later values replace, lists grow, nested records merge.</summary>
    internal abstract void Merge(ref WireReader reader);

    private protected void WriteExtension(WireWriter writer)
    {
        if (_extension != null)
            writer.Raw(_extension.Bytes);
    }

    /// <summary>Lists are made when first asked for: most stay empty. Two threads that read the same message get the same one.</summary>
    private protected static List<T> MakeList<T>(ref List<T>? list) => Interlocked.CompareExchange(ref list, [], null) ?? list;

    [MethodImpl(MethodImplOptions.NoInlining)]
    private protected void KeepField(ref WireReader reader) => GetExtensionObject(true)!.Append(reader.SkipField());
}
