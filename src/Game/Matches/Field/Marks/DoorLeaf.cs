using Hubbub.Engine.Animation;

namespace Hubbub.Game.Matches;

/// <summary>What moves when a door opens. It stands as two of the field's variables say.</summary>
internal sealed class DoorLeaf(Component door, int openFieldVarID, int lockedFieldVarID)
{
    private const int Opened = 1;

    private static readonly int State = StateMachine.Hash("state"),
        Locked = StateMachine.Hash("locked");

    private readonly Animator? _animator = door.GetComponentInChildren<Animator>();

    public bool isOpen => Value(openFieldVarID) == Opened;

    /// <summary>Doors without a lock never are.</summary>
    public bool isLocked => lockedFieldVarID >= 0 && Value(lockedFieldVarID) == 0;

    public long state => Value(openFieldVarID);

    public void Open() => Scene_Game.Get()?.SetFieldVar(openFieldVarID, Opened, send: true);

    public void Show()
    {
        ShowState(state);
        ShowLock(Value(lockedFieldVarID));
    }

    public void ShowState(long value) => _animator?.Set(State, value);

    public void ShowLock(long value) => _animator?.Set(Locked, value);

    /// <summary>A human reaches for a door without swinging a weapon; a zombie gets only those that are meant for zombies.</summary>
    public static bool Admits(MovableUnit unit, bool enableZombie)
    {
        if (unit.isZombie)
            return enableZombie;
        unit.disableAttackAnimation = true;
        return true;
    }

    /// <summary>It would not open, and somebody stands there whom the blow is meant for.</summary>
    public bool IsMissedBlow(MovableUnit unit) => isLocked && unit is MyPlayerUnit me && me.HasFoeNear();

    /// <summary>Says to the player that it is locked.</summary>
    public static void Refuse(string message)
    {
        if (message != "")
            GameManager.Get().ShowCenterLabel(LocalizerUtility.L(message), GlobalData.RedText);
    }

    private static long Value(int id) => Scene_Game.Get()?.GetFieldVar(id) ?? 0;
}
