using System.Text.Json;
using network;

namespace Hubbub.LocalServer.Players;

/// <summary>
/// When each thing was set that ends at some moment: whatever has an <c>untilAt</c> in a player's bag, and what clans have rented. The date
/// may have been wrong then, or may be wrong now. What was lent stays for its own time all the same, and what was begun on a day that has
/// yet to come, such as the wait for stamina or a limit of the shop, is over.
/// </summary>
internal sealed class Deadlines(Saves saves, SeenTime time)
{
    public const string Name = "deadlines.json";

    /// <summary>Nothing is lent or limited for longer at once.</summary>
    private const double LongestPeriod = 31.0 * Calendar.SecondsOfDay;

    /// <summary>By the player, or by the clan as a negative number, and there by the number of the thing.</summary>
    private readonly Dictionary<long, Dictionary<long, Deadline>> _all = saves.Read(Name, static content =>
        JsonSerializer.Deserialize<Dictionary<long, Dictionary<long, Deadline>>>(content)
    ) ?? [];

    /// <summary>Needed whenever the date may be another one.</summary>
    public void Mend(Player player, double now)
    {
        foreach (var item in player.Bag)
        {
            // In saves from before all this was noted only the kind of a thing tells whether it was lent.
            var until = Mend(player.ID, item.id, item.untilAt, Wardrobe.CanWear(item) || Item.Find(item.dataID)?.Bonus > 0, now);
            if (until == item.untilAt)
                continue;
            item.untilAt = (uint)until;
            player.Changed(item);
            Wardrobe.Follow(player, item);
        }
    }

    public void Mend(Clan clan, double now)
    {
        foreach (var (id, until) in clan.Shop.ToArray())
            clan.Shop[id] = Mend(-clan.ID, id, until, isLent: true, now);
    }

    /// <summary>The player's record is about to be saved. On this date it must have been mended before.</summary>
    public void Note(Player player, double now)
    {
        foreach (var item in player.Bag)
            Note(player.ID, item.id, item.untilAt, player.Lent.Contains(item.id), now);
    }

    public void Note(Clan clan, double now)
    {
        foreach (var (id, until) in clan.Shop)
            Note(-clan.ID, id, until, isLent: true, now);
    }

    /// <summary>The account was deleted.</summary>
    public void Close(Player player) => _all.Remove(player.ID);

    /// <summary>The clan is no more.</summary>
    public void Close(Clan clan) => _all.Remove(-clan.ID);

    public void Save() => saves.Write(Name, JsonSerializer.SerializeToUtf8Bytes(_all));

    private long Mend(long owner, long id, long until, bool isLent, double now)
    {
        if (until == 0)
            return until;
        if (_all.GetValueOrDefault(owner)?.GetValueOrDefault(id) is not { } deadline)
        {
            if (until > now + LongestPeriod)
                until = (long)now + (isLent ? (long)LongestPeriod : -1);
            if (until > now)
                Keep(owner, id, Begin(until, isLent, now));
            return until;
        }
        if (deadline.Until != until)
            return until; // it was set anew, and is noted with the next save

        var isFromTheFuture = now < deadline.SetAt;
        if (isFromTheFuture && !deadline.IsLent)
            until = (long)now - 1;
        else if (deadline.IsLent)
        {
            var passed = isFromTheFuture || deadline.IsDateDoubtful ? time.Seconds - deadline.SeenAt : now - deadline.SetAt;
            var end = (long)Math.Round(now - passed + deadline.Seconds);
            if (Math.Abs(end - until) > 1) // else it is the same, but for the rounding
                until = end;
        }
        if (isFromTheFuture && until <= now)
            Forget(owner, id); // when that day comes, it does not begin again
        else if (until != deadline.Until)
            Keep(owner, id, deadline with { Until = until });
        return until;
    }

    private void Note(long owner, long id, long until, bool isLent, double now)
    {
        var known = _all.GetValueOrDefault(owner)?.GetValueOrDefault(id);
        if (until == (known?.Until ?? 0))
            return;
        if (until <= now)
            Forget(owner, id);
        else if (known?.Until > now && known.Until < until) // it only lasts longer
            Keep(owner, id, known with { Until = until, Seconds = known.Seconds + until - known.Until });
        else
            Keep(owner, id, Begin(until, isLent, now));
    }

    private Deadline Begin(long until, bool isLent, double now) => new(until, until - now, now, time.Seconds, isLent, time.HasDateGoneBack);

    private void Forget(long owner, long id) => _all.GetValueOrDefault(owner)?.Remove(id);

    private void Keep(long owner, long id, Deadline deadline)
    {
        if (!_all.TryGetValue(owner, out var own))
            _all.Add(owner, own = []);
        own[id] = deadline;
    }

    /// <param name="Until">As the owner's record has it.</param>
    /// <param name="Seconds">How long it lasts in all.</param>
    /// <param name="SeenAt">How much time the server had seen by then.</param>
    /// <param name="IsDateDoubtful">The date had gone back before, so the next jump ahead need not be an absence.</param>
    private sealed record Deadline(long Until, double Seconds, double SetAt, double SeenAt, bool IsLent, bool IsDateDoubtful);
}
