using Hubbub.LocalServer.Saving;

namespace Hubbub.Workshop;

/// <summary>What a server has saved, for the next one. It takes no disk.</summary>
internal sealed class KeptRecords : IRecordStore
{
    private readonly Dictionary<string, byte[]> _records = [];

    public byte[]? Find(string name) => _records.GetValueOrDefault(name);

    public StoredRecords Read() => new(_records.ToDictionary());

    public void Write(IReadOnlyDictionary<string, byte[]?> changes)
    {
        foreach (var (name, content) in changes)
            if (content == null)
                _records.Remove(name);
            else
                _records[name] = content;
    }

    public void Dispose() { }
}
