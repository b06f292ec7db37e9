namespace Hubbub.Game.Matches;

/// <summary>Zombies bite, and the bitten belong to them.</summary>
public sealed class ModeManagerZombieInfection(Room room) : ModeManagerBase(room);

/// <summary>The escape by night plays like any other match on the client.</summary>
public sealed class ModeManagerEscape(Room room) : ModeManagerBase(room);

/// <summary>All players are on one side, and see each other's health.</summary>
public sealed class ModeManagerStory(Room room) : ModeManagerBase(room)
{
    public override bool resultZombieTitle => false;
    public override bool isDisplayOtherHP => true;
    public override bool isSingleHP => true;
}

/// <summary>Two teams fight for one temple. Friends who lock the room choose the teams themselves.</summary>
public sealed class ModeManagerTemple(Room room) : ModeManagerBase(room)
{
    public const int TEAM_BLUE = 1,
        TEAM_RED = 2;

    public override bool isTeamMode => room.troom.secret != "";
}

/// <summary>Humans light braziers, and zombies keep them from it.</summary>
public sealed class ModeManagerNewEscape(Room room) : ModeManagerBase(room);

/// <summary>A map that a player made. Its maker flies over it while building.</summary>
public sealed class ModeManagerCustom(Room room) : ModeManagerBase(room)
{
    public override string[] resultZombieColumns => ColumnsOf("Zombie") ?? base.resultZombieColumns;
    public override string[] resultSurvivorColumns => ColumnsOf("Survivor") ?? base.resultSurvivorColumns;
    public override bool isDisplayOtherHP => true;
    public override bool isDisplayAllyHP => false;

    public override void HandleStateChanged(int state)
    {
        RefreshCamera();
        if (state == Room.State.PLAYING)
            return;
        RandomDoorObjectLoadingHitMark.UsedID.Reset();
        RandomTouchObjectLoadingHitMark.UsedID.Reset();
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e.type == GameEventType.GAME_INITIALIZED)
            RefreshCamera();
    }

    /// <summary>The string table may list other keys for the map's mode.</summary>
    private string[]? ColumnsOf(string side) =>
        LocalizerUtility.LRaw($"Mode_Custom_{room.troom.customMapMode}_Result_{side}", null)?.Split(',');

    private void RefreshCamera()
    {
        if (room.troom.playMode || Scene_Game.Get() is not { } scene)
            return;
        var isFlying = scene.cameraType == CameraType.FLY_CAMERA;
        if (room.isIdle && !isFlying)
            scene.SetCamera(CameraType.FLY_CAMERA);
        else if (!room.isIdle && isFlying)
        {
            scene.SetCamera(CameraType.THIRD_PERSON);
            scene.cameras.FaceAhead(); // it has not followed the flight
        }
    }
}
