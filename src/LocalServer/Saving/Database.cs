using System.Security.Cryptography;
using Microsoft.Data.Sqlite;

namespace Hubbub.LocalServer.Saving;

/// <summary>
/// A server's records in one SQLite file, which is there for its transactions: all records are read at the start, and from then on only
/// written. A damaged file is set aside, never overwritten, and the newest copy takes its place.
/// </summary>
public sealed class Database : IRecordStore
{
    private const string FileName = "world.db",
        Journal = "-wal";

    /// <summary>Goes up with each change that makes older programs misread the file. A file without a version holds nothing yet.</summary>
    private const long Version = 1;

    private const int SecondsToWait = 2;

    private readonly string _folder;
    private readonly string _file;
    private readonly Action<string> _log;
    private readonly FolderLock _lock;
    private readonly DailyCopies _copies;
    private SqliteConnection? _connection;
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
            using var transaction = _connection.BeginTransaction();
            if (!_hasTable)
                CreateTable();
            foreach (var (name, content) in changes)
                Put(name, content);
            transaction.Commit();
            _hasTable = true;
        }
        catch (SqliteException exception)
        {
            Close(); // the next attempt may find another disk there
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
                    return new StoredRecords(records);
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
                using var connection = OpenUnchanging(copy);
                if (ReadAll(connection) is not { } records)
                    continue;
                _log($"{copy} takes the place of {_file}.");
                return new StoredRecords(records, Damage.Restored, AreElsewhere: true);
            }
            catch (Exception exception) when (IsDamage(exception))
            {
                _log($"{copy} is damaged: {exception.Message}");
            }
        return new StoredRecords(FormerSaves.Read(_folder, _log), isDamaged ? Damage.Lost : Damage.None, AreElsewhere: true);
    }

    /// <returns>None when nothing was ever written.</returns>
    private static Dictionary<string, byte[]>? ReadAll(SqliteConnection connection)
    {
        using (var ask = Prepare(connection, "PRAGMA user_version"))
            switch ((long)ask.ExecuteScalar()!)
            {
                case 0:
                    return null;
                case > Version:
                    throw new ClosedSavesException(isNewer: true);
            }
        var records = new Dictionary<string, byte[]>();
        using var command = Prepare(connection, "SELECT name, hash, content FROM records");
        using var reader = command.ExecuteReader();
        while (reader.Read())
        {
            var (name, hash, content) = (reader.GetString(0), reader.GetFieldValue<byte[]>(1), reader.GetFieldValue<byte[]>(2));
            if (!hash.AsSpan().SequenceEqual(SHA256.HashData(content)))
                throw new InvalidDataException($"The checksum of {name} is wrong.");
            records.Add(name, content);
        }
        return records;
    }

    /// <summary>A disk that cannot be written is read all the same, unless a crash has left the last changes beside the file.</summary>
    private Dictionary<string, byte[]>? ReadOwn()
    {
        try
        {
            _connection = Open();
        }
        catch (Exception exception)
            when (IsDiskTrouble(exception) && !IsDamage(exception) && !IsInUse(exception) && !File.Exists(_file + Journal))
        {
            _log($"{_file} can only be read: {exception.Message}");
            using var unchanging = OpenUnchanging(_file);
            return ReadAll(unchanging);
        }
        return ReadAll(_connection);
    }

    /// <summary>For one server alone, and so that what is committed has reached the disk.</summary>
    private SqliteConnection Open()
    {
        PrivateFile.Create(_file);
        var connection = Open(new SqliteConnectionStringBuilder { DataSource = _file });
        try
        {
            Run(connection, "PRAGMA locking_mode = EXCLUSIVE");
            Run(connection, "PRAGMA journal_mode = WAL");
            Run(connection, "PRAGMA synchronous = FULL");
            return connection;
        }
        catch
        {
            connection.Dispose();
            throw;
        }
    }

    private static SqliteConnection OpenUnchanging(string file) =>
        Open(new SqliteConnectionStringBuilder { DataSource = $"{new Uri(file)}?immutable=1", Mode = SqliteOpenMode.ReadOnly });

    private static SqliteConnection Open(SqliteConnectionStringBuilder options)
    {
        (options.Pooling, options.DefaultTimeout) = (false, SecondsToWait);
        var connection = new SqliteConnection(options.ToString());
        connection.Open();
        return connection;
    }

    private void CreateTable()
    {
        Run(_connection!, "CREATE TABLE records (name TEXT PRIMARY KEY, hash BLOB NOT NULL, content BLOB NOT NULL) WITHOUT ROWID");
        Run(_connection!, $"PRAGMA user_version = {Version}");
    }

    private void Put(string name, byte[]? content)
    {
        using var command = Prepare(
            _connection!,
            content == null ? "DELETE FROM records WHERE name = $name" : "REPLACE INTO records VALUES ($name, $hash, $content)"
        );
        command.Parameters.AddWithValue("$name", name);
        if (content != null)
        {
            command.Parameters.AddWithValue("$hash", SHA256.HashData(content));
            command.Parameters.AddWithValue("$content", content);
        }
        command.ExecuteNonQuery();
    }

    private void Copy()
    {
        try
        {
            _copies.Make(file =>
            {
                using var command = Prepare(_connection!, "VACUUM INTO $file");
                command.Parameters.AddWithValue("$file", file);
                command.ExecuteNonQuery();
            });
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

    private static void Run(SqliteConnection connection, string text)
    {
        using var command = Prepare(connection, text);
        command.ExecuteNonQuery();
    }

    private static SqliteCommand Prepare(SqliteConnection connection, string text)
    {
        var command = connection.CreateCommand();
        command.CommandText = text;
        return command;
    }

    private static bool IsDamage(Exception exception) =>
        exception
            is InvalidDataException
                or SqliteException
                {
                    SqliteErrorCode: SQLitePCL.raw.SQLITE_CORRUPT or SQLitePCL.raw.SQLITE_NOTADB or SQLitePCL.raw.SQLITE_ERROR
                };

    private static bool IsInUse(Exception exception) => exception is SqliteException { SqliteErrorCode: SQLitePCL.raw.SQLITE_BUSY };

    private static bool IsDiskTrouble(Exception exception) => exception is IOException or UnauthorizedAccessException or SqliteException;
}
