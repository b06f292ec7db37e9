using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>What players decide about themselves, and what they report of others.</summary>
internal static class Settings
{
    private static readonly Refusal Taken = new(StatusCode.ALREADY_EXIST_NAME, "Server_Settings_Taken");

    public static void AddTo(Router router)
    {
        router.On<SetPlayerSettings>(ServerKind.World, Set);
        router.On<ReportPlayer, ReportPlayer.Result>(ServerKind.World, Report);
        router.On<ConnectSocial, ConnectSocial.Result>(ServerKind.World, Connect);
    }

    private static void Set(Session session, SetPlayerSettings request)
    {
        if (request.allowFollows >= 0)
            session.Player.Public.allowFollows = request.allowFollows == 1;
        session.Player.Changed();
    }

    /// <summary>Whoever it is about may have left meanwhile, perhaps just because of it.</summary>
    private static Refusal? Report(Session session, ReportPlayer request)
    {
        var (reporter, server) = (session.Player, session.Server);
        if (request.id == reporter.ID || server.Players.Find(request.id) == null && BotRoster.Find(request.id) == null)
            return Refusal.Nobody;
        server.Reports.Write(reporter.ID, request.id, request.reason, request.text, server.UtcNow);
        return null;
    }

    /// <summary>From now on another account opens the player's; the old one does not any more.</summary>
    private static Refusal? Connect(Session session, ConnectSocial request) =>
        request.snsID != "" && session.Server.Players.Move(session.Player, request.snsID) ? null : Taken;
}
