/*
 * Turns each report into one line of JSON, which goes to the log first and then to the end of a
 * file, if there is a data folder.
 */
using System.Text.Json;

namespace Hubbub.LocalServer.Post;

/// <summary>What players report of each other, a line each, for the operator of the server.</summary>
internal sealed class ReportBook(string? dataFolder, Action<string> log)
{
    private const string FileName = "reports.jsonl";
    private const int LongestText = 500;

    public void Write(long reporter, long reported, int reason, string text, DateTime now)
    {
        // Bounds what one report can add: 500 characters stay whole, of 501 the last is dropped.
        if (text.Length > LongestText)
            text = text[..LongestText];
        var line = JsonSerializer.Serialize(
            new
            {
                At = now,
                Reporter = reporter,
                Reported = reported,
                Reason = reason,
                Text = text,
            }
        );
        log($"A report: {line}");
        if (dataFolder == null)
            return;
        try
        {
            // The serializer escapes line breaks within the text, so one report stays one line.
            File.AppendAllText(Path.Combine(dataFolder, FileName), line + "\n");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            log($"That report is only in this log: {exception.Message}");
        }
    }
}
