using Hubbub.LocalServer.Saving;

namespace Hubbub.Game.Tests.LocalServer;

/// <summary>A database that fails when the test wants it to.</summary>
internal sealed class FragileStore(IRecordStore store) : IRecordStore
{
    /// <summary>The disk takes nothing.</summary>
    public bool IsFull { get; set; }

    /// <summary>Runs before the next write, which the program does not live to see.</summary>
    public Action? EndsBefore { get; set; }

    /// <summary>Runs after the next write, which is the program's last one.</summary>
    public Action? EndsAfter { get; set; }

    public bool HasEnded { get; private set; }
    public int Writes { get; private set; }

    public StoredRecords Read() => store.Read();

    public void Write(IReadOnlyDictionary<string, byte[]?> changes)
    {
        End(EndsBefore);
        if (HasEnded)
            return;
        if (IsFull)
            throw new IOException("The disk is full.");
        store.Write(changes);
        Writes++;
        End(EndsAfter);
    }

    public void Dispose() => store.Dispose();

    private void End(Action? end)
    {
        if (end == null || HasEnded)
            return;
        HasEnded = true;
        end();
    }
}
