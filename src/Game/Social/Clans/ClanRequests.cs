namespace Hubbub.Game.Social;

/// <summary>What several screens of the clan ask the server, and how they hear that it is time to ask.</summary>
internal static class ClanRequests
{
    /// <summary>What others do in a clan reaches its members as lines of the server in their chat.</summary>
    public static bool IsNews(Packet packet) => packet.type == Packet.Type.WriteChat && packet.Get<WriteChat>()?.message is { senderID: 0 };

    /// <summary>Changes the window's clan at once, without a reload.</summary>
    /// <param name="redraw">Runs when the old type is back because the server did not take the new one.</param>
    public static void SetJoinType(Popup_Clan? window, int joinType, Action redraw)
    {
        if (window?.tclan is not { } clan)
            return;
        var before = clan.joinType;
        clan.joinType = joinType;
        WorldClient
            .Get()
            .Ask<SetClanJoinType.Result>(new SetClanJoinType { joinType = joinType }, withLoading: true, onReply: result =>
            {
                if (result != null && StatusCode.IsSuccess(result.status))
                    return;
                clan.joinType = before;
                redraw();
                if (result == null)
                    window.OrNull()?.RequestUpdate(redraw); // the server may have taken it
            });
    }

    /// <summary>The clan is reloaded whatever the answer. After a refusal the window is open again, as the player has to do something there.</summary>
    public static void Leave(Popup_Clan? window) =>
        WorldClient
            .Get()
            .Ask<LeaveClan.Result>(
                new LeaveClan(),
                withLoading: true,
                judge: Judge.Quiet,
                onRefusal: result =>
                {
                    if (window == null || !GameManager.Get().IsOpen(window))
                    {
                        GameManager.Get().SpawnPopup_Normal<Popup_Clan>();
                        window = null; // the new one loads the clan itself
                    }
                    Tell(result);
                },
                onEnd: () => Reload(window)
            );

    public static void Destroy(Popup_Clan? window) => Change<DestroyClan.Result>(window, new DestroyClan());

    /// <summary>Sends a change and reloads the clan, also after a refusal: somebody may have withdrawn what the window still shows.</summary>
    public static void Change<T>(Popup_Clan? window, Message request, Action? onRefusal = null)
        where T : Message, new() =>
        WorldClient
            .Get()
            .Ask<T>(
                request,
                _ => Reload(window),
                withLoading: true,
                onRefusal: _ =>
                {
                    Reload(window);
                    onRefusal?.Invoke();
                }
            );

    public static void Reload(Popup_Clan? window) => window.OrNull()?.RequestUpdate();

    /// <summary>Shows why a request failed whose reply is used whatever its status.</summary>
    public static void Tell(IReply? result)
    {
        if (result != null && !StatusCode.IsSuccess(result.status))
            GameManager.Get().HandleCommonStatus(result.status, result.message);
    }
}
