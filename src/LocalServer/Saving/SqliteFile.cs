using SQLitePCL;

namespace Hubbub.LocalServer.Saving;

/// <summary>
/// An open SQLite file. .NET's general way to databases would have a waiting game hold more memory for it than for SQLite itself.
/// </summary>
public sealed class SqliteFile : IDisposable
{
    private const int MillisecondsToWait = 2000,
        PrimaryCode = 0xff;

    private readonly sqlite3 _file;

    static SqliteFile() => Batteries_V2.Init();

    /// <param name="isUnchanging">Nobody writes it meanwhile: it is read without a lock, and may lie on a disk that takes none.</param>
    public SqliteFile(string path, bool isUnchanging = false)
    {
        var result = isUnchanging
            ? raw.sqlite3_open_v2($"{new Uri(path)}?immutable=1", out _file, raw.SQLITE_OPEN_READONLY | raw.SQLITE_OPEN_URI, null)
            : raw.sqlite3_open_v2(path, out _file, raw.SQLITE_OPEN_READWRITE | raw.SQLITE_OPEN_CREATE, null);
        try
        {
            Check(result);
            Check(raw.sqlite3_busy_timeout(_file, MillisecondsToWait));
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <param name="values">Texts and bytes for the question marks.</param>
    public void Run(string command, params ReadOnlySpan<object> values)
    {
        using var statement = Prepare(command);
        for (var i = 0; i < values.Length; i++)
            Check(
                values[i] is byte[] bytes
                    ? raw.sqlite3_bind_blob(statement, i + 1, bytes)
                    : raw.sqlite3_bind_text(statement, i + 1, (string)values[i])
            );
        while (Step(statement)) { }
    }

    public IEnumerable<Row> Read(string query)
    {
        using var statement = Prepare(query);
        while (Step(statement))
            yield return new Row(statement);
    }

    public void Dispose() => _file.Dispose();

    private sqlite3_stmt Prepare(string command)
    {
        Check(raw.sqlite3_prepare_v2(_file, command, out var statement));
        return statement;
    }

    private bool Step(sqlite3_stmt statement)
    {
        var result = raw.sqlite3_step(statement);
        if (result is not (raw.SQLITE_ROW or raw.SQLITE_DONE))
            Check(result);
        return result == raw.SQLITE_ROW;
    }

    private void Check(int result)
    {
        if (result != raw.SQLITE_OK)
            throw new SqliteException(result & PrimaryCode, raw.sqlite3_errmsg(_file).utf8_to_string());
    }

    /// <summary>Good until the next one is read.</summary>
    public readonly struct Row
    {
        private readonly sqlite3_stmt _statement;

        internal Row(sqlite3_stmt statement) => _statement = statement;

        public long Number(int column) => raw.sqlite3_column_int64(_statement, column);

        public string Text(int column) => raw.sqlite3_column_text(_statement, column).utf8_to_string();

        public byte[] Bytes(int column) => raw.sqlite3_column_blob(_statement, column).ToArray();
    }
}

/// <param name="code">One of SQLite's own.</param>
public sealed class SqliteException(int code, string message) : Exception(message)
{
    public int Code => code;
}
