namespace Hubbub.Game.Matches;

// Looking on, after a death or as somebody who came too late.
public sealed partial class Room
{
    private MovableUnit? _observeUnit;

    /// <summary>How the player saw this match before the connection was lost.</summary>
    private View? _formerView;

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
        if (mode == RoomMode.HIDEANDSEEK)
            scene.observeCamera.IsFrezeMove = false;
        var targets = replaceTargets ?? [.. scene.units.Where(CanBeWatched)];
        if (targets.Count == 0 && observeUnit == scene.myPlayerUnit)
            return; // there is nobody else
        if (targets.Count == 0)
            observeUnit = scene.myPlayerUnit;
        else if (observeUnit == null)
            observeUnit = targets[0];
        else
        {
            var place = targets.ToList().IndexOf(observeUnit) + offset;
            place = place < 0 ? place + targets.Count : place % targets.Count;
            if (place >= 0)
                observeUnit = targets[place];
        }
        observeUnit?.HandleTUnit(observeUnit.tunit, fixPosition: false); // its name and health are shown another way now
        GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_UPDATED);
    }

    /// <summary>The player's own side; a mere spectator has none and may watch both.</summary>
    public IReadOnlyList<MovableUnit> GetHideAndSeekObserveTargets()
    {
        var team = MyPlayerUnit.Get()?.tunit.teamTag;
        return Scene_Game.Get() is { } scene
            ? [.. scene.units.Where(unit => unit.type == UnitType.PLAYER && (team == null || unit.tunit.teamTag == team))]
            : [];
    }

    private bool CanBeWatched(MovableUnit unit) =>
        unit.type == UnitType.PLAYER
        && !unit.tunit.dead
        && GetTPlayerByID(unit.tunit.playerID)?.game?.observing != true
        && (
            mode is RoomMode.ZOMBIE_INFECTION or RoomMode.HIDEANDSEEK
            || RoomMode.isCustomMode(mode)
            || MyPlayerUnit.Get()?.IsAllyWith(unit) != false // a mere spectator is nobody's foe
        );

    /// <summary>What the scene of a match forgets and no server knows.</summary>
    private sealed record View(MyPlayerUnit Unit, Vector3 Place, float Yaw, float Pitch, long Watched, int[] Picks)
    {
        /// <summary>A player who was put farther away than this begins there anew.</summary>
        private const float SamePlace = 3;

        public static View? Of(Scene_Game? scene) =>
            scene is { mapRoot: not null, myPlayerUnit: { } me, observeCamera: var camera }
                ? new View(
                    me,
                    me.Transform.Position,
                    camera.rotationYAxis,
                    camera.rotationXAxis,
                    scene.room.observeUnit?.tunit.id ?? 0,
                    [.. me.pvebuffLsit]
                )
                : null;

        public void Show(Scene_Game scene)
        {
            if (scene.myPlayerUnit is { } me && Vector3.Distance(me.Transform.Position, Place) < SamePlace)
                scene.observeCamera.SetView(Yaw, Pitch);
            scene.myPlayerUnit?.pvebuffLsit.AddRange(Picks);
            if (!scene.room.observing || scene.units.FirstOrDefault(unit => unit.tunit.id == Watched) is not { } watched)
                return;
            scene.room.observeUnit = watched;
            scene.Refresh(); // the way back is offered only to who watches somebody else
        }
    }
}
