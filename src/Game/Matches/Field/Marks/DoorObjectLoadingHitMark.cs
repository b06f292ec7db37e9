/*
 * Opens a door once the local player has stayed beside it for openTimer seconds. OnHit checks the
 * door and starts the wait, the base class times it and calls Complete, which writes the open
 * variable, tells the server, or both. Changes of the two field variables arrive through
 * HandleEvent, which moves the leaf and breaks off a wait that they overtake. The random variant
 * shifts the IDs in OnCreate, before OnStart hands them to the leaf.
 */
namespace Hubbub.Game.Matches;

/// <summary>A heavy door: it takes a while to open.</summary>
public class DoorObjectLoadingHitMark : LoadingHitMark
{
    /// <summary>As for <see cref="DoorObjectHitMark"/>.</summary>
    public int openFieldVarID = -1,
        lockedFieldVarID = -1;

    /// <summary>It is open then. Otherwise the server decides what comes of it.</summary>
    public bool setOpenFieldVar = true;

    /// <summary>The server hears of it, by this name.</summary>
    public bool sendTouched;

    public string key = "";
    public string openSound = "fx_open_door";
    public string lockedMessage = "System_CannotOpenDoor";

    private DoorLeaf _leaf = null!;

    public override void OnHit(in DamagePackage pack)
    {
        // IsMissedBlow is asked before Admits, because Admits switches off a human's attack
        // animation, which a blow at a foe still needs.
        if (pack.unit is not { isLocalPlayer: true } unit || _leaf.IsMissedBlow(unit) || !DoorLeaf.Admits(unit, enableZombie))
            return;
        if (_leaf.isLocked)
            DoorLeaf.Refuse(lockedMessage);
        else if (!_leaf.isOpen && !touching)
        {
            Begin(unit, openTimer);
            if (key != "")
                EdgeClient.Get().SendPacket(new ObjectTouchStarted { name = key });
        }
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e.type == GameEventType.MAP_LOADED)
            _leaf.Show();
        else if (e is { type: GameEventType.MAP_VARIABLE_UPDATED, args: [FieldVariableUpdated update, ..] })
            Show(update);
    }

    protected override bool IsInterruptedBy(GameEvent e) => e.type == GameEventType.MAP_OBJECT_TOUCH_BLOCKED;

    protected override void OnStart()
    {
        _leaf = new DoorLeaf(this, openFieldVarID, lockedFieldVarID);
        base.OnStart();
    }

    protected void ShowAll() => _leaf.Show();

    protected override void Complete()
    {
        if (setOpenFieldVar)
            _leaf.Open();
        if (sendTouched)
            EdgeClient.Get().SendPacket(new ObjectTouched { name = key });
        GameManager.Get().PlayFX(openSound);
    }

    private void Show(FieldVariableUpdated update)
    {
        if (update.id == openFieldVarID)
        {
            _leaf.ShowState(update.value);
            GameManager.Get().PlayFX(openSound);
            // The base clears touching before it calls Complete, so the player's own opening finds
            // no wait to cancel here; a change from elsewhere does.
            if (touching)
                Reset(cancel: true);
        }
        else if (update.id == lockedFieldVarID)
        {
            _leaf.ShowLock(update.value);
            // Only 0 means locked: a wait goes on through any other value, but a lock set
            // meanwhile ends it and the player is told.
            if (update.value != 0 || !touching)
                return;
            Reset(cancel: true);
            DoorLeaf.Refuse(lockedMessage);
        }
    }
}

/// <summary>One of several that look alike; which is which changes with every match.</summary>
public sealed class RandomDoorObjectLoadingHitMark : DoorObjectLoadingHitMark
{
    private static readonly HostLocal<SharedNumbers> Used = new(() => new SharedNumbers());

    public int groupID;
    public int idRange = -1;

    public static SharedNumbers UsedID => Used.Value;

    protected override void OnCreate()
    {
        if (UsedID.Take(groupID, idRange) is not { } number)
            return;
        // With number 3, the key "gate" becomes "gate_3" and an open ID of 10 becomes 13. Numbers
        // start at 1, so the ID set beforehand lies one below the first that is used.
        key = $"{key}_{number}";
        openFieldVarID += number;
        lockedFieldVarID += number;
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (Room.Get()?.isPlaying == true)
            ShowAll();
    }
}
