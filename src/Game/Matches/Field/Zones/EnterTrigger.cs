using Hubbub.Engine.Physics;

namespace Hubbub.Game.Matches;

/// <summary>
/// A zone of the map with a name. The server hears when the player's unit comes in. A kept zone also knows who stands in it, and reports
/// when they go.
/// </summary>
public class EnterTrigger : Component, ITriggerListener, EventListener
{
    /// <summary>Pieces of a jump course only count for the progress that players see.</summary>
    public const string CoursePiece = "index_trigger";

    public string key = "";

    /// <summary>How a map editor draws it.</summary>
    public Color gizmoColor = new(0, 1, 0);

    /// <summary>Units are counted in and out, and the exit is reported, too.</summary>
    public bool preserve;

    public string PlayEnterSoundName = "";

    /// <summary>The player's unit is inside.</summary>
    private bool _entered;

    protected virtual bool isSendExitPacket => isSendPacket;

    public bool isSendPacket => Room.Get()?.isJumpMode != true || Name != CoursePiece;

    public void OnTriggerEnter(Collider other)
    {
        if (other.GetComponentInParent<MovableUnit>() is { } unit)
            SendPacketEnter(unit);
    }

    /// <summary>
    /// In PvE a player who has died here, or became another, is inside again on getting up. A zone that is not kept counts nobody, so there
    /// it reports that player in every step.
    /// </summary>
    public void OnTriggerStay(Collider other)
    {
        if (Room.Get()?.isPVEMode == true && other.GetComponentInParent<MovableUnit>() is { } unit && !unit.IsIn(key))
            SendPacketEnter(unit);
    }

    public void OnTriggerExit(Collider other)
    {
        if (preserve && other.GetComponentInParent<MovableUnit>() is { } unit)
            SendPacketExit(unit);
    }

    public virtual void HandleEvent(GameEvent e)
    {
        if (!_entered || e.type is not (GameEventType.MY_UNIT_RES_UNIT_CHANGED or GameEventType.MY_UNIT_DEAD))
            return;
        _entered = false;
        EdgeClient.Get().SendPacket(CreateSendPacketExitObjectTouched());
        MyPlayerUnit.Get()?.ClearEntered(key);
    }

    protected override void OnStart() => Listen();

    protected void Listen()
    {
        if (preserve)
            GameManager.Get().AddListener(this);
    }

    protected override void OnDestroy() => GameManager.Get().RemoveListener(this);

    protected virtual ObjectTouched CreateSendPacketEnterObjectTouched() => new() { name = key, preserve = preserve };

    protected virtual ObjectTouched CreateSendPacketExitObjectTouched() =>
        new()
        {
            name = key,
            preserve = preserve,
            exit = true,
        };

    public void SendPacketEnter(MovableUnit unit)
    {
        if (unit.isLocalPlayer)
        {
            _entered = true;
            if (isSendPacket)
                EdgeClient.Get().SendPacket(CreateSendPacketEnterObjectTouched());
            GameManager.Get().PlayFX(PlayEnterSoundName, unit.Transform);
        }
        if (preserve)
            unit.Enter(key);
    }

    public void SendPacketExit(MovableUnit unit)
    {
        if (unit.isLocalPlayer)
        {
            _entered = false;
            if (isSendExitPacket)
                EdgeClient.Get().SendPacket(CreateSendPacketExitObjectTouched());
        }
        unit.Exit(key);
    }
}
