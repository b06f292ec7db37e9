using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Players say, once, who brought them here. He gets presents for the first friends that he brings.</summary>
internal static class Referrals
{
    private const int Presents = 9002;

    private static readonly Refusal Myself =
            new(
                -1,
                new(
                    "You brought yourself? Then thank your feet.",
                    "혼자 왔어요? 그럼 발에게 고마워하세요.",
                    "ひとりで来たの？それなら足にお礼を。"
                )
            ),
        Thanked = new(-1, new("You have thanked somebody already.", "이미 고맙다고 했어요.", "もうお礼を言いました。"));

    private static readonly Text Letter = new(
        "{0} says that you are the reason for being here. Thank you! We like them.",
        "{0} 님이 당신 덕분에 왔대요. 고마워요! 우리 마음에 쏙 들어요.",
        "{0}さんは、きみのおかげで来たそうです。ありがとう！いい人ですね。"
    );

    public static void AddTo(Router router) => router.On<EventRecommendPlayer, EventRecommendPlayer.Result>(Place.World, Thank);

    private static Refusal? Thank(Session session, EventRecommendPlayer request)
    {
        var (player, server) = (session.Player, session.Server);
        var own = server.Post.Open(player, server.Now);
        if (own.HasThanked)
            return Thanked;
        if (server.Players.FindByName(request.name.Trim()) is not { } friend)
            return Refusal.Nobody;
        if (friend == player)
            return Myself;
        own.HasThanked = true;
        var brought = ++server.Post.Open(friend, server.Now).Brought;
        var present = Item.Find(Presents)!.Content.FirstOrDefault(step => step.Param1 == brought);
        server.Post.Send(
            friend,
            "",
            string.Format(Letter.In(friend.Language), player.Name),
            present?.ID ?? 0,
            present?.Count ?? 0,
            server.Now
        );
        return null;
    }
}
