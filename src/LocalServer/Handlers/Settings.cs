using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>What players decide about themselves, and what they report of others.</summary>
internal static class Settings
{
    private static readonly Refusal NotHere = new(StatusCode.NOT_FOUND_USER, "Server_Settings_NotHere");
    private static readonly Refusal Taken = new(StatusCode.ALREADY_EXIST_NAME, "Server_Settings_Taken");

    public static void AddTo(Router router)
    {
        router.On<SetPlayerSettings>(Place.World, Set);
        router.On<ReportPlayer>(Place.World, Report);
        router.On<ConnectSocial>(Place.World, Connect);
    }

    private static void Set(Session session, SetPlayerSettings request)
    {
        if (request.allowFollows >= 0)
            session.Player.Public.allowFollows = request.allowFollows == 1;
        session.Player.Changed();
    }

    /// <summary>One reports whom one has just met.</summary>
    private static void Report(Session session, ReportPlayer request)
    {
        var (player, server) = (session.Player, session.Server);
        var isHere = request.id != player.ID && server.Hall.FindOf(player)?.Record.players.Exists(other => other.id == request.id) == true;
        if (isHere)
            server.Reports.Write(player.ID, request.id, request.reason, request.text, server.UtcNow);
        session.Reply(
            isHere
                ? new ReportPlayer.Result()
                : new ReportPlayer.Result { status = NotHere.Status, message = NotHere.Reason.In(player.Language) }
        );
    }

    /// <summary>From now on another account opens the player's; the old one does not any more.</summary>
    private static void Connect(Session session, ConnectSocial request)
    {
        var isFree = request.snsID != "" && session.Server.Players.Move(session.Player, request.snsID);
        session.Reply(
            isFree
                ? new ConnectSocial.Result()
                : new ConnectSocial.Result { status = Taken.Status, message = Taken.Reason.In(session.Player.Language) }
        );
    }
}
