/*
 * Lets a player name, one time, the friend who brought them, and sends that friend a letter with a
 * present that depends on how many they have brought so far. The mailbox in server.Post holds both
 * the mark of having thanked and the count.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Players say, once, who brought them here. That friend gets presents for the first players brought.</summary>
internal static class Referrals
{
    private static readonly Refusal Myself = new(StatusCode.FAILED, "Server_Referrals_Myself");
    private static readonly Refusal Thanked = new(StatusCode.FAILED, "Server_Referrals_Thanked");

    private static readonly Text Letter = new("Server_Referrals_Letter");

    public static void AddTo(Router router) => router.On<EventRecommendPlayer, EventRecommendPlayer.Result>(ServerKind.World, Thank);

    private static Refusal? Thank(Session session, EventRecommendPlayer request)
    {
        var (player, server) = (session.Player, session.Server);
        // Checked before the name, so a second try gets this answer whatever name it gives.
        if (server.Post.Open(player, server.Now).HasThanked)
            return Thanked;
        var name = request.name.Trim();
        var friend = server.Players.FindByName(name);
        // Names of permanent bots are accepted as well, in upper or lower case.
        if (friend == null && !BotRoster.Permanent.Any(bot => name.Equals(bot.@public!.name, StringComparison.OrdinalIgnoreCase)))
            return Refusal.Nobody;
        if (friend == player)
            return Myself;
        // Noted only after all refusals, so a mistyped name doesn't use up the one chance; naming
        // a bot does.
        server.Post.NoteThanks(player, server.Now);
        if (friend == null)
            return null; // the bots of the rooms stand on the ranking boards, but have no mailbox
        // Raised before it is read: the first player brought gives 1, which selects the step whose
        // Param1 is 1.
        var brought = ++server.Post.Open(friend, server.Now).Brought;
        var present = Item.Find(ItemIDs.EVENT_RECOMMEND)!.Content.FirstOrDefault(step => step.Param1 == brought);
        // Without a step for this count, the letter is still sent, but with item 0 and count 0.
        server.Post.Send(friend, "", Letter.With(player.Name), present?.ID ?? 0, present?.Count ?? 0, server.Now);
        return null;
    }
}
