namespace Hubbub.Game.Matches;

/// <summary>A door that opens as soon as somebody reaches for it, for everybody.</summary>
public class DoorObjectHitMark : EventBehaviour, IHitMark
{
    /// <summary>1 is open; without a variable it opens to nobody.</summary>
    public int openFieldVarID = -1;

    /// <summary>0 is locked; without a variable it never is.</summary>
    public int lockedFieldVarID = -1;

    public bool enableOpen = true;
    public bool enableZombie;
    public string openSound = "fx_open_door";

    /// <summary>What else is heard, for each state.</summary>
    public List<string> openFieldVarSound = [];

    /// <summary>It has no hinges: instead of them objects come and go.</summary>
    public bool isAciveObject;

    public List<GameObject?> arr_activeOb = [];

    /// <summary>They are there while it is closed, not while it is open.</summary>
    public bool zeroFieldVarValueActive;

    /// <summary>It comes into a match that runs, and stands at once as it should.</summary>
    public bool isDynamicCreate;

    private DoorLeaf _leaf = null!;

    public void OnHit(in DamagePackage pack)
    {
        if (openFieldVarID < 0 || !enableOpen || pack.unit is not { isLocalPlayer: true } unit)
            return;
        if (_leaf.IsMissedBlow(unit) || !DoorLeaf.Admits(unit, enableZombie))
            return;
        if (_leaf.isLocked)
            DoorLeaf.Refuse("System_CannotOpenDoor");
        else if (!_leaf.isOpen)
        {
            _leaf.Open();
            PlaySounds(state: 1);
        }
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MAP_LOADED)
            ShowAll();
        else if (e is { type: GameEventType.MAP_VARIABLE_UPDATED, args: [FieldVariableUpdated update, ..] })
        {
            if (update.id == openFieldVarID)
                ShowState(update.value);
            else if (update.id == lockedFieldVarID)
                _leaf.ShowLock(update.value);
        }
    }

    protected override void OnStart()
    {
        _leaf = new DoorLeaf(this, openFieldVarID, lockedFieldVarID);
        base.OnStart();
        if (isDynamicCreate && Room.Get()?.isPlaying == true)
            ShowAll();
    }

    private void ShowAll()
    {
        _leaf.Show();
        if (isAciveObject)
            ActiveArrActiveOb(_leaf.state);
    }

    private void ShowState(long value)
    {
        if (isAciveObject)
            ActiveArrActiveOb(value);
        else
        {
            _leaf.ShowState(value);
            PlaySounds(value);
        }
    }

    public void ActiveArrActiveOb(long value)
    {
        foreach (var each in arr_activeOb)
            each?.SetActive(value == 0 == zeroFieldVarValueActive);
    }

    private void PlaySounds(long state)
    {
        GameManager.Get().PlayFX(openSound, Transform);
        if (state >= 0 && state < openFieldVarSound.Count)
            GameManager.Get().PlayFX(openFieldVarSound[(int)state], Transform);
    }
}
