using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>
/// The pictures of the seasons. Three tasks a day bring a piece each, and each piece a reward; those who pay have all pieces at once, and a
/// second row of rewards. The picture in the player's bag counts the pieces, those that were rewarded, and knows its tasks.
/// </summary>
internal static class Seasons
{
    private const int TakeRewards = 0;
    private const int ChangeTasks = 1;
    private const int CompleteNow = 2;
    private const int TasksOfDay = 3;

    private static readonly Refusal Over = new(StatusCode.FAILED, "Server_Seasons_Over");

    /// <summary>Sets the tasks of the day. Needed on each day that the player is here.</summary>
    public static void Renew(Player player, DateTime now)
    {
        foreach (var row in Item.Rows)
        {
            if (row.Season is not { } season)
                continue;
            var picture = player.Counter(row.ID);
            if (picture.exp >= season.Pieces || now >= season.End)
                SetTasks(player, picture, [], now);
            else if (!TasksOf(picture).Any(task => Achievements.IsOfToday(player, task, now)))
                SetTasks(player, picture, Draw(TasksOfDay, except: []), now);
        }
    }

    /// <summary>One of the tasks is done.</summary>
    public static void AddPiece(Player player, Achievement task)
    {
        foreach (var picture in player.Bag)
        {
            if (Item.Find(picture.dataID)?.Season is not { } season || !TasksOf(picture).Contains(task) || picture.exp >= season.Pieces)
                continue;
            picture.exp++;
            player.Changed(picture);
        }
    }

    /// <summary>What the owner of a picture may do with it.</summary>
    public static Refusal? Use(Session session, TItem picture, Season season, int action)
    {
        var (player, now) = (session.Player, session.Server.UtcNow);
        switch (action)
        {
            case TakeRewards:
                Show(
                    session,
                    [
                        .. RewardsOf(picture, season.Free, picture.exp),
                        .. picture.level > 0 ? RewardsOf(picture, season.Paid, picture.exp) : [],
                    ]
                );
                picture.param1 = picture.exp;
                break;
            case ChangeTasks or CompleteNow when now >= season.End || picture.exp >= season.Pieces:
                return Over;
            case ChangeTasks:
                var tasks = TasksOf(picture);
                var done = tasks.Where(task => !Achievements.IsOpen(player, task)).ToArray();
                SetTasks(player, picture, [.. done, .. Draw(TasksOfDay - done.Length, except: tasks)], now);
                break;
            case CompleteNow:
                if (!player.Pay(CurrencyType.RED_SOUL, season.Price))
                    return Refusal.NoSouls;
                Show(session, season.Paid.Take(picture.param1)); // of the pieces that were rewarded before
                (picture.exp, picture.level) = (season.Pieces, 1);
                SetTasks(player, picture, [], now); // they would bring nothing any more
                break;
        }
        player.Changed(picture);
        return null;
    }

    private static IEnumerable<ItemAmount> RewardsOf(TItem picture, IEnumerable<ItemAmount> row, int pieces) =>
        row.Take(pieces).Skip(picture.param1);

    private static void Show(Session session, IEnumerable<ItemAmount> rewards)
    {
        var got = new ShowGotItems();
        got.addItems.AddRange(Delivery.Hand(session, rewards));
        if (got.addItems.Count > 0)
            session.Send(got);
    }

    private static Achievement[] TasksOf(TItem picture) =>
        [
            .. new[] { picture.param2, picture.param3, picture.param4 }
                .Select(static id => Achievement.All.GetValueOrDefault(id))
                .OfType<Achievement>(),
        ];

    private static Achievement[] Draw(int count, Achievement[] except)
    {
        Achievement[] tasks = [.. Achievement.All.Values.Where(task => task.IsPiece && !except.Contains(task))];
        ServerRandom.Current.Shuffle(tasks);
        return tasks[..count];
    }

    private static void SetTasks(Player player, TItem picture, Achievement[] tasks, DateTime now)
    {
        var old = TasksOf(picture);
        if (old.Length == 0 && tasks.Length == 0)
            return;
        foreach (var task in old.Except(tasks))
            Achievements.End(player, task);
        foreach (var task in tasks)
            Achievements.Begin(player, task, now);
        (picture.param2, picture.param3, picture.param4) = (IDOf(0), IDOf(1), IDOf(2));
        player.Changed(picture);

        int IDOf(int index) => index < tasks.Length ? tasks[index].ID : 0;
    }
}
