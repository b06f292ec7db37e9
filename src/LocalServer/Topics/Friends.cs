using network;

namespace Hubbub.LocalServer.Topics;

/// <summary>Whom players know. On a server at home these are the people of the town, who are always in.</summary>
internal static class Friends
{
    private static readonly TPlayer[] Townspeople = [Person(-1, "Bao", 101, 12), Person(-2, "Mina", 102, 19), Person(-3, "Grub", 2001, 7)];

    public static void AddTo(Router router) => router.On<GetFriends>(Place.World, (session, _) =>
    {
        var answer = new GetFriends.Result { allowFollowing = true };
        answer.friends.AddRange(Townspeople);
        session.Reply(answer);
    });

    private static TPlayer Person(long id, string name, int costume, int level) =>
        new() { id = id, @public = new TPlayerPublic { name = name, level = level, online = true, avatar = new TItem { dataID = costume } } };
}
