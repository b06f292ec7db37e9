using System.Text.Json;
using network;

namespace Hubbub.LocalServer.Players;

/// <summary>
/// What players had reached on the days before the date jumped, in all that belongs to a day, a week or a season. A jump may be an absence
/// or a wrong clock. If it was the clock, the date jumps back, and they go on from the last day before that.
/// </summary>
internal sealed class DailyProgressHistory(Saves saves, MailStore post)
{
    public const string Name = "former-days.json";

    private readonly Dictionary<long, Diary> _diaries = saves.Read(Name, static content =>
        JsonSerializer.Deserialize<Dictionary<long, Diary>>(content)
    ) ?? [];

    /// <summary>Needed on each day that the player is here, before anything is begun anew.</summary>
    public void Turn(Player player, DateTime now)
    {
        if (!_diaries.TryGetValue(player.ID, out var diary))
            _diaries.Add(player.ID, diary = new Diary());
        var (today, last) = (Calendar.DayOf(now), diary.LastDay);
        if (last == today)
            return;
        diary.LastDay = today;
        if (last == 0 || last == today - 1)
            return;

        var before = diary.Pages.Where(page => page.Day <= today && (page.Day > last || last > today)).MaxBy(static page => page.Day);
        diary.Pages.RemoveAll(page => page == before || page.Day == last);
        diary.Pages.Insert(0, Write(player, last));
        if (diary.Pages.Count > Diary.MaxPages)
            diary.Pages.RemoveAt(Diary.MaxPages);
        if (before != null)
            GoOnFrom(player, before);
    }

    /// <summary>The account was deleted.</summary>
    public void Close(Player player) => _diaries.Remove(player.ID);

    public void Save() => saves.Write(Name, JsonSerializer.SerializeToUtf8Bytes(_diaries));

    private Page Write(Player player, int day)
    {
        var card = player.Counter(ItemIDs.ATTENDANCE_REPEATABLE_7);
        return new Page(
            day,
            [.. player.Record.achievements.Select(static task => new TaskState(task.id, task.state, task.param1, task.param2))],
            card.param1,
            card.untilAt,
            post.AttendanceOf(player)
        );
    }

    private void GoOnFrom(Player player, Page page)
    {
        foreach (var (id, state, param1, param2) in page.Tasks)
            Achievements.TakeUp(
                player,
                new TAchievement
                {
                    id = id,
                    state = state,
                    param1 = param1,
                    param2 = param2,
                }
            );
        var card = player.Counter(ItemIDs.ATTENDANCE_REPEATABLE_7);
        (card.param1, card.untilAt) = (page.Stamps, page.StampedUntil);
        player.Changed(card);
        post.Attend(player, page.Attendance);
    }

    /// <summary>The last jumps of one player, the newest first.</summary>
    private sealed class Diary
    {
        public const int MaxPages = 3;

        public int LastDay { get; set; }
        public List<Page> Pages { get; init; } = [];
    }

    private sealed record Page(int Day, TaskState[] Tasks, int Stamps, uint StampedUntil, Attendance Attendance);

    private sealed record TaskState(int ID, int State, int Param1, int Param2);
}
