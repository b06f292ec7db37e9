namespace Hubbub.Game.Session;

// Changing scenes. Packets that arrive meanwhile are held and handled by the scene that comes, in their order.
public abstract partial class Scene_Base
{
    private static readonly HostLocal<List<GameEvent>> WAITING_PACKETS = new(() => []);

    /// <summary>Packets are held instead of handled.</summary>
    protected bool gatheringPackets { get; private set; }

    /// <param name="forced">Loads the scene even when it is the one that runs.</param>
    public void GoScene(string name, bool forced = false)
    {
        if (!forced && (Host.Current.Scenes.IsLoaded(name) || popupServerDisconnected != null))
            return; // the player reads why the session has ended, and that leads on
        if (name == Scenes.Lobby && AssetBundleManager.Get().isOutdated)
            name = Scenes.Login; // the shop would show other prices than the server takes
        Host.Current.Interface.Focus.Clear();
        ObjectPoolManager.Bankrupt();
        GameManager.Get().ClearPopups();
        GatherPackets();
        if (name == Scenes.Login)
        {
            CloseConnections(); // one that is still tried again would sign in beside the start-up
            // Of the session that ends here, only why it does is still worth reading.
            WAITING_PACKETS.Value.RemoveAll(static held => held.args is not [Packet { type: Packet.Type.Alert }, ..]);
            AssetBundleManager.LeaveAll();
        }
        Host.Current.Scenes.Load(name);
    }

    public void GatherPackets() => gatheringPackets = true;

    /// <summary>What waits for the scene, oldest first.</summary>
    public static IReadOnlyList<GameEvent> HeldPackets => WAITING_PACKETS.Value;

    public void ProcessGatheredPackets()
    {
        gatheringPackets = false;
        var held = WAITING_PACKETS.Value.ToArray();
        WAITING_PACKETS.Value.Clear();
        var heard = MyPlayer.Get();
        foreach (var packet in held)
        {
            try
            {
                // A held sign-in has made another player since this came, or a held record brings back the item as it was before.
                if (MyPlayer.Get() is { } player && (player != heard || packet.args is [Packet { type: Packet.Type.CashItemUpdated }, ..]))
                    player.HandleEvent(packet);
                HandleEvent(packet);
            }
            catch (Exception exception)
            {
                Log.Error($"{this} failed on a held packet.", exception);
            }
        }
    }

    /// <summary>Keeps a packet for later while this scene waits for a load, or while it would interrupt; says whether it did.</summary>
    private bool Hold(GameEvent e)
    {
        if (e.type is not (GameEventType.SOCKET_GOT_PACKET or GameEventType.SOCKET_GOT_RAW_PACKET) || !gatheringPackets && !Interrupts(e))
            return false;
        WAITING_PACKETS.Value.Add(new GameEvent(e)); // the event itself is reused after its dispatch
        return true;
    }

    private void ProcessInterruptions()
    {
        if (!gatheringPackets && WAITING_PACKETS.Value.Exists(static packet => !Interrupts(packet)))
            ProcessGatheredPackets();
    }

    /// <summary>It opens a window unasked, over a prize or over the wait for one; or it is a prize, and would come up below a question.</summary>
    private static bool Interrupts(GameEvent e) =>
        e.args[0] is Packet packet
        && packet.type switch
        {
            Packet.Type.GotInvite or Packet.Type.GotClanInvite or Packet.Type.Alert => IsPrizeExpected,
            Packet.Type.ShowGotItems => IsPrizeExpected || GameManager.Get().GetPopup<Popup_Alert>() != null,
            _ => false,
        };

    private static bool IsPrizeExpected => DialogKeys.IsRevealOpen || GameManager.Get().IsLoadingShown;
}
