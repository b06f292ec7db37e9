using System.IO.Hashing;
using System.Security.Cryptography;
using SQLitePCL;

namespace Hubbub.LocalServer.Saving;

/// <summary>
/// A server's records in one SQLite file, which is there for its transactions: all records are read at the start, and from then on only
/// written. A damaged file is set aside, never overwritten, and the newest copy takes its place.
/// </summary>
public sealed class Database : IRecordStore
{
    private const string FileName = "world.db",
        Journal = "-wal";

    /// <summary>
    /// Goes up with each change that makes older programs misread the file, or that needs a <see cref="SaveUpgrade"/>. A file without a version
    /// holds nothing yet.
    /// </summary>
    public const long Version = 3;

    private const long WithSha256 = 1; // to check it, .NET loads OpenSSL, which takes 9 MB

    private readonly string _folder;
    private readonly string _file;
    private readonly Action<string> _log;
    private readonly FolderLock _lock;
    private readonly DailyCopies _copies;
    private SqliteFile? _connection;
    private bool _hasTable;

    /// <exception cref="FolderInUseException">Another server has the folder.</exception>
    public Database(string folder, Action<string> log, TimeProvider? time = null)
    {
        (_folder, _file, _log) = (folder, Path.Combine(folder, FileName), log);
        _lock = new FolderLock(folder);
        _copies = new DailyCopies(folder, time ?? TimeProvider.System);
        try
        {
            _lock.Take();
        }
        catch (Exception exception) when (IsDiskTrouble(exception) && exception is not FolderInUseException)
        {
            log($"{folder} cannot be written: {exception.Message}"); // players hear of it with the first save
        }
    }

    public StoredRecords Read()
    {
        try
        {
            return ReadSound();
        }
        catch (Exception exception) when (IsDiskTrouble(exception) && exception is not ClosedSavesException)
        {
            throw new ClosedSavesException(isNewer: false, exception);
        }
    }

    public void Write(IReadOnlyDictionary<string, byte[]?> changes)
    {
        try
        {
            _lock.Take();
            _connection ??= Open();
            if (_hasTable && _copies.AreDue)
                Copy();
            _connection.Run("BEGIN IMMEDIATE");
            if (!_hasTable)
                CreateTable();
            else if (VersionOf(_connection) < Version)
                RenewChecksums();
            foreach (var (name, content) in changes)
                Put(name, content);
            _connection.Run("COMMIT");
            _hasTable = true;
        }
        catch (Exception exception) when (exception is SqliteException or InvalidDataException)
        {
            Close(); // which undoes the half of it; the next attempt may find another disk there
            throw new IOException(exception.Message, exception);
        }
    }

    /// <summary>Leaves a copy of how it ended.</summary>
    public void Dispose()
    {
        if (_connection != null && _hasTable)
            Copy();
        Close();
        _lock.Dispose();
    }

    private StoredRecords ReadSound()
    {
        var isDamaged = false;
        if (File.Exists(_file))
            try
            {
                if (ReadOwn() is { } records)
                {
                    _hasTable = true;
                    return records;
                }
            }
            catch (Exception exception) when (IsDamage(exception))
            {
                _log($"{_file} is damaged and set aside: {exception.Message}");
                SetAside();
                isDamaged = true;
            }
        foreach (var copy in _copies.NewestFirst())
            try
            {
                using var connection = new SqliteFile(copy, isUnchanging: true);
                if (ReadAll(connection) is not { } records)
                    continue;
                _log($"{copy} takes the place of {_file}.");
                return records with { Damage = Damage.Restored, AreElsewhere = true };
            }
            catch (Exception exception) when (IsDamage(exception))
            {
                _log($"{copy} is damaged: {exception.Message}");
            }
        return new StoredRecords(FormerSaves.Read(_folder, _log), isDamaged ? Damage.Lost : Damage.None, AreElsewhere: true, Version: 0);
    }

    /// <returns>None when nothing was ever written.</returns>
    private static StoredRecords? ReadAll(SqliteFile connection)
    {
        var version = VersionOf(connection);
        if (version == 0)
            return null;
        if (version > Version)
            throw new ClosedSavesException(isNewer: true);
        var records = new Dictionary<string, byte[]>();
        foreach (var row in connection.Read("SELECT name, hash, content FROM records"))
        {
            var (name, hash, content) = (row.Text(0), row.Bytes(1), row.Bytes(2));
            if (!hash.AsSpan().SequenceEqual(version == WithSha256 ? SHA256.HashData(content) : XxHash64.Hash(content)))
                throw new InvalidDataException($"The checksum of {name} is wrong.");
            records.Add(name, content);
        }
        return new StoredRecords(records, Version: version);
    }

    private static long VersionOf(SqliteFile connection) =>
        connection.Read("PRAGMA user_version").Select(static row => row.Number(0)).Single();

    /// <summary>A disk that cannot be written is read all the same, unless a crash has left the last changes beside the file.</summary>
    private StoredRecords? ReadOwn()
    {
        try
        {
            _connection = Open();
        }
        catch (Exception exception)
            when (IsDiskTrouble(exception) && !IsDamage(exception) && !IsInUse(exception) && !File.Exists(_file + Journal))
        {
            _log($"{_file} can only be read: {exception.Message}");
            using var unchanging = new SqliteFile(_file, isUnchanging: true);
            return ReadAll(unchanging);
        }
        return ReadAll(_connection);
    }

    /// <summary>For one server alone, and so that what is committed has reached the disk.</summary>
    private SqliteFile Open()
    {
        PrivateFile.Create(_file);
        var connection = new SqliteFile(_file);
        try
        {
            connection.Run("PRAGMA locking_mode = EXCLUSIVE");
            connection.Run("PRAGMA journal_mode = WAL");
            connection.Run("PRAGMA synchronous = FULL");
            return connection;
        }
        catch
        {
            connection.Dispose();
            throw;
        }
    }

    private void CreateTable()
    {
        _connection!.Run("CREATE TABLE records (name TEXT PRIMARY KEY, hash BLOB NOT NULL, content BLOB NOT NULL) WITHOUT ROWID");
        SetVersion();
    }

    private void RenewChecksums()
    {
        foreach (var (name, content) in ReadAll(_connection!)!.Records)
            Put(name, content);
        SetVersion();
    }

    private void SetVersion() => _connection!.Run($"PRAGMA user_version = {Version}");

    private void Put(string name, byte[]? content)
    {
        if (content == null)
            _connection!.Run("DELETE FROM records WHERE name = ?", name);
        else
            _connection!.Run("REPLACE INTO records VALUES (?, ?, ?)", name, XxHash64.Hash(content), content);
    }

    private void Copy()
    {
        try
        {
            _copies.Make(file => _connection!.Run("VACUUM INTO ?", file));
        }
        catch (Exception exception) when (IsDiskTrouble(exception))
        {
            _log($"There is no copy of {_file} today: {exception.Message}");
        }
    }

    private void SetAside()
    {
        Close();
        var aside = Enumerable
            .Range(1, int.MaxValue)
            .Select(number => $"{_file}.damaged-{number}")
            .First(static name => !File.Exists(name));
        File.Move(_file, aside);
        if (File.Exists(_file + Journal))
            File.Move(_file + Journal, aside + Journal);
    }

    private void Close()
    {
        _connection?.Dispose();
        _connection = null;
    }

    private static bool IsDamage(Exception exception) =>
        exception is InvalidDataException or SqliteException { Code: raw.SQLITE_CORRUPT or raw.SQLITE_NOTADB or raw.SQLITE_ERROR };

    private static bool IsInUse(Exception exception) => exception is SqliteException { Code: raw.SQLITE_BUSY };

    private static bool IsDiskTrouble(Exception exception) => exception is IOException or UnauthorizedAccessException or SqliteException;
}
