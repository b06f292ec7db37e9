using System.Text.Json;
using network;

namespace Hubbub.LocalServer.Post;

/// <summary>Everybody's letters. They are kept as one record.</summary>
internal sealed class MailStore(Saves saves, SeenTime time)
{
    public const string Name = "post.json";

    private const uint SecondsKept = 30 * Calendar.SecondsOfDay;
    private const double MinSecondsToMove = 60; // with less, each look at the letters would write them anew

    private readonly Dictionary<long, Mailbox> _boxes = saves.Read(Name, static content =>
        JsonSerializer.Deserialize<Dictionary<long, Mailbox>>(content)
    ) ?? [];

    /// <summary>Without the letters that nobody opened in time.</summary>
    public Mailbox Open(Player player, double now)
    {
        if (!_boxes.TryGetValue(player.ID, out var box))
            _boxes.Add(player.ID, box = new Mailbox());
        for (var i = 0; i < box.Letters.Count; i++)
            Date(box.Letters, i, now);
        box.Letters.RemoveAll(letter => letter.Until <= now);
        return box;
    }

    /// <summary>Brings a letter, unless there is no room for it, and rings.</summary>
    public void Send(Player player, string sender, Text words, int item, int count, double now)
    {
        var box = Open(player, now);
        if (box.Letters.Count >= Mailbox.MaxLetters)
            return;
        box.Letters.Insert(
            0,
            new Letter(
                ++box.LastID,
                sender,
                words.In(player.Language),
                item,
                count,
                (uint)now,
                (uint)now + SecondsKept,
                words.IsText ? words : null,
                time.Seconds + SecondsKept
            )
        );
        player.World?.Send(new GotNewMails());
    }

    /// <summary>The player has said who was the reason to come.</summary>
    public void NoteThanks(Player player, double now)
    {
        Open(player, now).HasThanked = true;
    }

    /// <summary>Which days the player has come, as the letters of each day count them.</summary>
    public Attendance AttendanceOf(Player player) =>
        _boxes.TryGetValue(player.ID, out var box)
            ? new Attendance(box.LastDay, box.DaysInRow, box.DaysInFourWeeks)
            : new Attendance(0, 0, 0);

    /// <summary>The count goes on from there.</summary>
    public void Attend(Player player, Attendance attendance)
    {
        if (attendance.LastDay == 0 || !_boxes.TryGetValue(player.ID, out var box))
            return;
        (box.LastDay, box.DaysInRow, box.DaysInFourWeeks) = attendance;
    }

    public void Remove(Player player, Letter letter) => _boxes[player.ID].Letters.Remove(letter);

    /// <summary>The account was deleted.</summary>
    public void Close(Player player) => _boxes.Remove(player.ID);

    /// <summary>The bots write to all players who are here.</summary>
    public void Step(IEnumerable<Player> players, double now)
    {
        foreach (var player in players)
            if (
                player is { World: not null, Record.didSignup: true }
                && MailBots.NextFor(Open(player, now), player.Public.level, DateTime.UnixEpoch.AddSeconds(now)) is var (line, present)
            )
                Send(player, line.Sender, line.Words, present.ID, present.Count, now);
    }

    /// <summary>Letters of older saves only say on which date they go. They stay for the whole time from now on.</summary>
    public void DateLetters()
    {
        foreach (var box in _boxes.Values)
            for (var i = 0; i < box.Letters.Count; i++)
                box.Letters[i] = box.Letters[i] with { GoesAt = box.Letters[i].GoesAt ?? time.Seconds + SecondsKept };
    }

    /// <summary>A letter goes when the server has seen its days pass, and not because the date has jumped: its end moves along.</summary>
    private void Date(List<Letter> letters, int index, double now)
    {
        var letter = letters[index];
        var until = now + letter.GoesAt!.Value - time.Seconds;
        if (Math.Abs(until - letter.Until) < MinSecondsToMove)
            return;
        letters[index] = letter with { At = (uint)Math.Min(letter.At, now), Until = (uint)Math.Max(until, 0) };
    }

    public void Save() => saves.Write(Name, JsonSerializer.SerializeToUtf8Bytes(_boxes));
}
