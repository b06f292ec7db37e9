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
        if (!forced && Host.Current.Scenes.IsLoaded(name))
            return;
        Host.Current.Interface.Focus.Clear();
        ObjectPoolManager.Bankrupt();
        GameManager.Get().ClearPopups();
        GatherPackets();
        if (name == Scenes.Login)
            AssetBundleManager.LeaveAll();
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

    /// <summary>Keeps a packet for later while this scene waits for a load; says whether it did.</summary>
    private bool Hold(GameEvent e)
    {
        if (!gatheringPackets || e.type is not (GameEventType.SOCKET_GOT_PACKET or GameEventType.SOCKET_GOT_RAW_PACKET))
            return false;
        WAITING_PACKETS.Value.Add(new GameEvent(e)); // the event itself is reused after its dispatch
        return true;
    }
}
