using System.Security.Cryptography;
using network;

namespace Hubbub.LocalServer.Saving;

/// <summary>
/// Older versions kept each record as a file of its own, with a backup beside it. They are taken over once and stay as they are, for
/// players who go back to such a version.
/// </summary>
internal sealed class FormerSaves
{
    private const string Backup = ".backup",
        Unfinished = ".new",
        Damaged = ".damaged-",
        Retired = ".retired-";

    private readonly string _folder;
    private readonly Action<string> _log;
    private readonly Dictionary<string, byte[]> _records = [];
    private readonly List<Account> _accounts = [];

    private FormerSaves(string folder, Action<string> log) => (_folder, _log) = (folder, log);

    /// <summary>A file holds this, the SHA-256 of the content, and the content. The oldest ones hold nothing but the content.</summary>
    private static ReadOnlySpan<byte> Signature => "HUBBUB1\n"u8;

    /// <summary>
    /// All of them as records. What is damaged, or was set aside before, is there as it is, under <see cref="Saves.Aside"/>.
    /// </summary>
    public static Dictionary<string, byte[]> Read(string folder, Action<string> log)
    {
        var saves = new FormerSaves(folder, log);
        var names = saves.List().ToHashSet();
        foreach (var name in names)
            saves.Take(name, isPutBack: names.Any(other => other.StartsWith(name + Damaged, StringComparison.Ordinal)));
        saves.ChooseAccounts();
        if (names.Count > 0)
            log($"{names.Count} saves of an older version are taken over. The files stay in {folder} as they are.");
        return saves._records;
    }

    /// <summary>Their paths within the folder; a backup goes by the name of its save.</summary>
    private IEnumerable<string> List() =>
        FilesIn("", SocialStore.Name + "*")
            .Concat(FilesIn("", MailStore.Name + "*"))
            .Concat(FilesIn(PlayerStore.Folder, "*"))
            .Concat(FilesIn(PlotStore.Folder, "*"))
            .Where(static name => !name.EndsWith(Unfinished, StringComparison.Ordinal))
            .Select(static name => name.EndsWith(Backup, StringComparison.Ordinal) ? name[..^Backup.Length] : name);

    private IEnumerable<string> FilesIn(string subfolder, string pattern) =>
        Directory.Exists(Path.Combine(_folder, subfolder))
            ? Directory.GetFiles(Path.Combine(_folder, subfolder), pattern).Select(file => subfolder + Path.GetFileName(file))
            : [];

    private void Take(string name, bool isPutBack)
    {
        var file = Path.Combine(_folder, name);
        var isAside = name.Contains(Damaged) || name.Contains(Retired);
        var hasBackup = File.Exists(file + Backup);
        var content = isAside ? null : Unwrap(file, mayBeBare: !hasBackup);
        if (content == null && File.Exists(file))
            _records[Saves.Aside + name] = File.ReadAllBytes(file);
        if (isAside)
            return;
        content ??= Unwrap(file + Backup, mayBeBare: false);
        if (!name.StartsWith(PlayerStore.Folder, StringComparison.Ordinal))
        {
            if (content != null)
                _records[name] = content;
        }
        else if (content != null && Decode(content) is { } player)
            _accounts.Add(
                new Account(player.snsID, PlayerStore.NameOf(player.player!.id), name, content, isPutBack, File.GetLastWriteTimeUtc(file))
            );
        else
        {
            _log($"{file} is damaged, and so is its backup.");
            _records[PlayerStore.LostAccounts] = [];
        }
    }

    /// <summary>
    /// An account may have several saves. One that was damaged and put back wins over the account that was opened in its place, and
    /// the account's own file over copies that somebody made of it.
    /// </summary>
    private void ChooseAccounts()
    {
        foreach (var saves in _accounts.GroupBy(static save => save.ID))
        {
            var ranked = saves
                .OrderByDescending(static save => save.IsPutBack)
                .ThenByDescending(static save => save.Name == save.File)
                .ThenByDescending(static save => save.At)
                .ToArray();
            _records[ranked[0].Name] = ranked[0].Content;
            foreach (var other in ranked[1..])
            {
                _log($"{other.File} is of the same player as {ranked[0].File}, which counts.");
                _records[Saves.Aside + other.File] = other.Content;
            }
        }
    }

    private static LoginResult? Decode(byte[] content)
    {
        try
        {
            return PlayerStore.Decode(content);
        }
        catch (InvalidDataException)
        {
            return null;
        }
    }

    /// <returns>None when there is no such file, or when it is not as it was written.</returns>
    private static byte[]? Unwrap(string path, bool mayBeBare)
    {
        if (!File.Exists(path))
            return null;
        var file = File.ReadAllBytes(path);
        if (!file.AsSpan().StartsWith(Signature))
            return mayBeBare ? file : null;
        var start = Signature.Length + SHA256.HashSizeInBytes;
        var isSound =
            file.Length >= start && SHA256.HashData(file.AsSpan(start)).AsSpan().SequenceEqual(file.AsSpan(Signature.Length..start));
        return isSound ? file[start..] : null;
    }

    private sealed record Account(string ID, string Name, string File, byte[] Content, bool IsPutBack, DateTime At);
}
