namespace Hubbub.Game.Social;

/// <summary>A page of the clan window.</summary>
public abstract class ClanPanel : UIPanel_New
{
    protected Popup_Clan popupClan => objParent!.GetComponent<Popup_Clan>()!;

    protected static int Role => MyPlayer.Get()?.clanRole ?? ClanRole.NORMAL;
    protected static bool IsMaster => Role == ClanRole.MASTER;

    /// <summary>He may change what the clan says, and who is in it.</summary>
    protected static bool IsLeading => Role >= ClanRole.SUB_MASTER;

    /// <summary>Asks for a change. Afterwards the window shows the clan anew.</summary>
    protected void Change<T>(Message request)
        where T : Message, IReply, new() => WorldClient.Get().Ask<T>(request, _ => popupClan.RequestUpdate(), withLoading: true);
}
