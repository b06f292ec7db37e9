namespace Hubbub.Game.Matches;

/// <summary>A save point: players who have reached it get up here again.</summary>
public sealed class EnterPlayerSpawnerTrigger : EnterTrigger
{
    /// <summary>Where exactly; the zone itself without it.</summary>
    public Transform? respawn;

    /// <summary>Where one looks then.</summary>
    public Vector3 saveDirection = Vector3.UnitZ;

    /// <summary>Shown while this is the player's own save point.</summary>
    public GameObject? enterEffect;

    protected override bool isSendExitPacket => false;

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e.type == GameEventType.ROOM_JUMP_CURRENT_SAVEPOINT_GET && Room.Get()?.isPlaying == true)
            ActiveEffect(e.args is [string current, ..] && current == key);
    }

    public void ActiveEffect(bool active) => enterEffect?.SetActive(active);

    protected override void OnCreate()
    {
        Listen(); // the current save point may be announced before its first frame
        ActiveEffect(false);
    }

    protected override ObjectTouched CreateSendPacketEnterObjectTouched()
    {
        var place = (respawn ?? Transform).Position;
        var touched = base.CreateSendPacketEnterObjectTouched();
        (touched.posX, touched.posY, touched.posZ) = (place.X, place.Y, place.Z);
        (touched.dirX, touched.dirY, touched.dirZ) = (saveDirection.X, saveDirection.Y, saveDirection.Z);
        return touched;
    }
}
