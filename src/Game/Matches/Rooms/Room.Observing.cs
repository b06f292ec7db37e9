namespace Hubbub.Game.Matches;

// Looking on, after a death or as somebody who came too late.
public sealed partial class Room
{
    private MovableUnit? _observeUnit;

    public bool observing { get; private set; }

    /// <summary>Whom the player watches.</summary>
    public MovableUnit? observeUnit
    {
        get => _observeUnit.OrNull();
        set
        {
            if (value == _observeUnit)
                return;
            _observeUnit = value;
            Scene_Game.Get()?.RefreshCamera();
        }
    }

    public void RefreshObserving()
    {
        observing = myTRoomPlayer.game!.observing;
        if (mode == RoomMode.HIDEANDSEEK)
        {
            if (!observing)
                observeUnit = null;
            else if (observeUnit == null)
                ObserveNextPlayer(1, GetHideAndSeekObserveTargets());
        }
        else if (observing && (observeUnit == null || GetTPlayerByID(observeUnit.tunit.playerID)?.game?.observing == true))
            ObserveNextPlayer(1);
    }

    /// <param name="offset">How many places on in the row of those who can be watched.</param>
    /// <param name="replaceTargets">Another row.</param>
    public void ObserveNextPlayer(int offset, IReadOnlyList<MovableUnit>? replaceTargets = null)
    {
        if (Scene_Game.Get() is not { } scene)
            return;
        var targets = replaceTargets ?? [.. scene.units.Where(CanBeWatched)];
        if (targets.Count == 0)
            observeUnit = MyPlayerUnit.Get();
        else if (observeUnit == null)
            observeUnit = targets[0];
        else
        {
            var place = 0;
            while (place < targets.Count && targets[place] != observeUnit)
                place++;
            if (place == targets.Count)
                place = -1;
            observeUnit = targets[((place + offset) % targets.Count + targets.Count) % targets.Count];
        }
        observeUnit?.HandleTUnit(observeUnit.tunit, fixPosition: false); // its name and health are shown another way now
        GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_UPDATED);
    }

    public IReadOnlyList<MovableUnit> GetHideAndSeekObserveTargets() =>
        Scene_Game.Get() is { } scene && MyPlayerUnit.Get() is { } me
            ? [.. scene.units.Where(unit => unit.type == UnitType.PLAYER && unit.tunit.teamTag == me.tunit.teamTag)]
            : [];

    private bool CanBeWatched(MovableUnit unit) =>
        unit.type == UnitType.PLAYER
        && !unit.tunit.dead
        && GetTPlayerByID(unit.tunit.playerID)?.game?.observing != true
        && (
            mode is RoomMode.ZOMBIE_INFECTION or RoomMode.HIDEANDSEEK
            || RoomMode.isCustomMode(mode)
            || MyPlayerUnit.Get()?.IsAllyWith(unit) == true
        );
}
