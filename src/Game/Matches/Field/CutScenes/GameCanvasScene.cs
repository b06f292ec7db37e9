namespace Hubbub.Game.Matches;

/// <summary>
/// The canvas of a cut scene in the third story. Once the player has asked to skip, it says that the others are waited for, for as long
/// as the cut scene runs.
/// </summary>
public sealed class GameCanvasScene : UIPanel
{
    private const float ForGood = 99999;

    private static readonly HostLocal<List<GameEvent>> Waiting = new(() => []);

    /// <summary>Packets are put aside instead of being looked at.</summary>
    public bool gatheringPackets;

    /// <summary>The text of the briefing that it keeps on the screen.</summary>
    public string getKey = "System_Skip_Waiting";

    public Popup_Briefing briefing = null!;

    public static List<GameEvent> WAITING_PACKETS => Waiting.Value;

    public override void HandleEvent(GameEvent e)
    {
        if (e.type != GameEventType.SOCKET_GOT_PACKET || Room.Get()?.mode is not (RoomMode.STORY3 or RoomMode.STORY3_HARD))
            return;
        if (gatheringPackets)
            WAITING_PACKETS.Add(new GameEvent(e));
        else if (e.args[0] is Packet { type: Packet.Type.ShowBriefing } packet && packet.Get<ShowBriefing>() is { } says)
            Show(says);
    }

    protected override void OnStart() => briefing.SetActive(false);

    private void Show(ShowBriefing says)
    {
        if (says.text != getKey || !GameObject.ActiveInHierarchy)
            return;
        briefing.SetActive(true);
        briefing.Initialize(says.sprite ?? "", getKey, ForGood);
    }
}
