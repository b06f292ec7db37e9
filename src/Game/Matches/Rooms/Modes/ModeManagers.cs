namespace Hubbub.Game.Matches;

/// <summary>Zombies bite, and whoever is bitten belongs to them.</summary>
public sealed class ModeManagerZombieInfection(Room room) : ModeManagerBase(room)
{
    public override IReadOnlyList<string> resultSurvivorColumns =>
        ["Popup_GameResult_Dodged", "Popup_GameResult_Hit", "Popup_GameResult_Rescue"];
    public override IReadOnlyList<string> resultZombieColumns =>
        ["Popup_GameResult_Infect", "Popup_GameResult_Attacked", "Popup_GameResult_InterruptEscaping"];
}

public sealed class ModeManagerStory(Room room) : ModeManagerBase(room)
{
    public override IReadOnlyList<string> resultSurvivorColumns =>
        ["Popup_GameResult_Kills", "Popup_GameResult_Damage", "Popup_GameResult_Support"];
    public override bool isDisplayOtherHP => true;
    public override bool isSingleHP => true;
}

/// <summary>Two teams about one temple. Friends who lock the room choose the teams themselves.</summary>
public sealed class ModeManagerTemple(Room room) : ModeManagerBase(room)
{
    private static readonly string[] Columns = ["Popup_GameResult_Kills", "Popup_GameResult_Deaths", "Popup_GameResult_Occupied"];

    public override IReadOnlyList<string> resultSurvivorColumns => Columns;
    public override IReadOnlyList<string> resultZombieColumns => Columns;
    public override IReadOnlyList<string> resultIcons => ["hit", "heart", "crown"];
    public override bool isTeamMode => room.troom.secret != "";

    public override IReadOnlyList<string> GetCounts(TPlayerGame game) =>
        [Utility.ToMoneyNum(game.kills), Utility.ToMoneyNum(game.deads), Utility.ToMoneyNum(game.getParts)];
}

/// <summary>Some are things, the others look for them.</summary>
public sealed class ModeManagerHideAndSeek(Room room) : ModeManagerBase(room)
{
    public override IReadOnlyList<string> resultSurvivorColumns =>
        ["Popup_GameResult_Hidden", "Popup_GameResult_Giggles", "Popup_GameResult_Poked"];
    public override IReadOnlyList<string> resultIcons => ["search", "smile", "hit"];
    public override IReadOnlyList<string> resultZombieColumns =>
        ["Popup_GameResult_Found", "Popup_GameResult_Pokes", "Popup_GameResult_Splinters"];
}

/// <summary>Grandma must not see who moves.</summary>
public sealed class ModeManagerFootsteps(Room room) : ModeManagerBase(room)
{
    public override IReadOnlyList<string> resultSurvivorColumns =>
        ["Popup_GameResult_MyRank", "Popup_GameResult_Seen", "Popup_GameResult_ClearTime"];
    public override IReadOnlyList<string> resultIcons => ["crown", "search", "clock"];

    public override IReadOnlyList<string> GetCounts(TPlayerGame game) =>
        [
            game.kills > 0 ? Utility.ToMoneyNum(game.kills) : "-",
            Utility.ToMoneyNum(game.deads),
            game.clearTime > 0 ? Utility.BeautyTime(game.clearTime) : "-",
        ];
}

/// <summary>In PvE.</summary>
public sealed class ModeManagerPVE(Room room) : ModeManagerBase(room)
{
    public override IReadOnlyList<string> resultSurvivorColumns =>
        ["Popup_GameResult_Kills", "Popup_GameResult_Hit", "Popup_GameResult_Stages"];
    public override IReadOnlyList<string> resultIcons => ["hit", "craft", "star"];
}

public sealed class ModeManagerNewEscape(Room room) : ModeManagerBase(room)
{
    public override IReadOnlyList<string> resultSurvivorColumns =>
        ["Popup_GameResult_GotEmber", "Popup_GameResult_Ignite", "Popup_GameResult_EnableBrazier"];
    public override IReadOnlyList<string> resultZombieColumns =>
        ["Popup_GameResult_CatchHuman", "Popup_GameResult_Extinguish", "Popup_GameResult_Attacked"];
}

/// <summary>A map that a player made. Its maker flies over it while he builds.</summary>
public sealed class ModeManagerCustom(Room room) : ModeManagerBase(room)
{
    public override bool isDisplayOtherHP => true;
    public override bool isDisplayAllyHP => false;

    public override void HandleStateChanged(int state) => RefreshCamera();

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.GAME_INITIALIZED)
            RefreshCamera();
    }

    private void RefreshCamera()
    {
        if (room.troom.playMode || Scene_Game.Get() is not { } scene)
            return;
        if (room.isIdle)
            scene.SetCamera(CameraType.FLY_CAMERA);
        else if (scene.cameraType == CameraType.FLY_CAMERA)
            scene.SetCamera(CameraType.THIRD_PERSON);
    }
}
