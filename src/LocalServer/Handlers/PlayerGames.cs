using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>What players do in the games that other players made.</summary>
internal static class PlayerGames
{
    private const int LongestSay = 200,
        LongestEvent = 16 << 10;

    public static void AddTo(Router router)
    {
        On<UnitMove>(router, static (game, player, move) => game.Move(player, move));
        On<Say>(router, static (game, player, say) =>
        {
            if (say.text.Length <= LongestSay)
                game.Say(player, say.text);
        });
        On<GetDropItem>(router, static (game, player, wish) => game.PickUp(player, wish.dropItemID));
        On<FireGameEvent>(router, static (game, _, fired) =>
        {
            if ((fired.args?.Length ?? 0) <= LongestEvent)
                game.Relay(fired);
        });
        router.On<SwapPrivateItem>(ServerKind.World, static (_, _) => { }); // all that can be picked up there is of one kind
        On<MapTileTouched>(router, static (_, _, _) => { }); // these fields do not mind who walks over them
        router.On<UnitTouched>(ServerKind.Game, static (session, _) => session.Reply(new UnitTouchedResult())); // the next touch waits for it
        router.On<LeaveRoom>(ServerKind.Game, (session, _) =>
        {
            session.Player.World?.Game?.Leave(session.Player);
            session.Reply(new LeaveRoomResult());
        });
    }

    private static void On<T>(Router router, Action<Game, Player, T> handle)
        where T : Message, new() => router.On<T>(ServerKind.Game, (session, message) =>
        {
            if (session.Player.World?.Game is { } game)
                handle(game, session.Player, message);
        });
}
