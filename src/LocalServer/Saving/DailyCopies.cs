using System.Globalization;

namespace Hubbub.LocalServer.Saving;

/// <summary>
/// Copies of the database, one for each day on which the server ran. Their numbers say which is the newest, as a date may have been wrong.
/// </summary>
internal sealed class DailyCopies(string folder, TimeProvider time)
{
    private const int MaxCopies = 5;

    private readonly string _folder = Path.Combine(folder, "Copies");
    private string? _lastDay;

    /// <summary>There is none of today.</summary>
    public bool AreDue => Today != (_lastDay ??= NewestFirst().Select(DayOf).FirstOrDefault(""));

    private string Today => time.GetLocalNow().ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    public IEnumerable<string> NewestFirst() =>
        Directory.Exists(_folder)
            ? Directory.GetFiles(_folder, "*.db").Where(static file => NumberOf(file) > 0).OrderByDescending(NumberOf)
            : [];

    /// <summary>Takes the place of an earlier one of the same day.</summary>
    /// <param name="write">Writes the copy into an empty file.</param>
    public void Make(Action<string> write)
    {
        _lastDay = Today; // also when it fails: the next attempt is for tomorrow, or for the end
        var unfinished = Path.Combine(Directory.CreateDirectory(_folder).FullName, "unfinished");
        PrivateFile.Create(unfinished);
        write(unfinished);
        var copies = NewestFirst().ToArray();
        var number = copies.Select(NumberOf).FirstOrDefault() + 1;
        File.Move(unfinished, Path.Combine(_folder, $"{number}-{Today}.db"));
        var (sameDay, others) = (copies.Where(copy => DayOf(copy) == Today), copies.Where(copy => DayOf(copy) != Today));
        foreach (var copy in sameDay.Concat(others.Skip(MaxCopies - 1)))
            File.Delete(copy);
    }

    /// <summary>The name is the number and the day: 12-2026-01-31.db.</summary>
    private static int NumberOf(string file) =>
        int.TryParse(Path.GetFileName(file).Split('-')[0], CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static string DayOf(string file) => Path.GetFileNameWithoutExtension(file).Split('-', 2)[^1];
}
