namespace Hubbub.LocalServer.Saving;

/// <summary>Keeps records beyond the end of the program. Each has a name and is replaced as a whole.</summary>
public interface IRecordStore : IDisposable
{
    /// <summary>Called once, before anything is written.</summary>
    /// <exception cref="ClosedSavesException">There are records that cannot be had. Nothing may be written over them.</exception>
    StoredRecords Read();

    /// <summary>Writes all of it or nothing. What has returned is safe, however the program ends.</summary>
    /// <param name="changes">By name; a record without content goes.</param>
    /// <exception cref="IOException">The disk is full, or does not take it for another reason.</exception>
    void Write(IReadOnlyDictionary<string, byte[]?> changes);
}

/// <param name="Damage">What had happened to them.</param>
/// <param name="AreElsewhere">They come from a copy or from an older version, and have yet to be written here.</param>
/// <param name="Version">The <see cref="Database.Version"/> that has written them.</param>
public sealed record StoredRecords(
    IReadOnlyDictionary<string, byte[]> Records,
    Damage Damage = Damage.None,
    bool AreElsewhere = false,
    long Version = Database.Version
);

public enum Damage
{
    None,

    /// <summary>They were damaged, and these are an earlier copy.</summary>
    Restored,

    /// <summary>They were damaged, and there was no copy.</summary>
    Lost,
}

/// <param name="isNewer">A later version of the program has written them.</param>
public sealed class ClosedSavesException(bool isNewer, Exception? cause = null)
    : IOException(isNewer ? "The saves are of a newer version." : $"The saves cannot be opened: {cause?.Message}", cause)
{
    public bool IsNewer => isNewer;
}
