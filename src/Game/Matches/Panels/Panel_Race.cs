/*
 * Switches a jump room's display between waiting and racing, and shows arrivals as results come
 * in. Refresh follows the room's state, Follow hands the units to the progress bar, and ShowRanks
 * spreads one result over the units, the mode manager and the counter.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What a jump course shows: how far everybody is, and who has arrived.</summary>
public sealed class Panel_Race : Component
{
    /// <summary>The first three count.</summary>
    private const int Winners = 3;

    private const long NoRank = -1;

    public PlayerProgress playerProgress = null!;
    public GameObject playerGoalCount = null!;
    public Text txtGoalCount = null!;

    /// <summary>What gives way to the course's own bar during a race.</summary>
    public GameObject[] hiddenInRace = [];

    public void Refresh(Room room)
    {
        if (!room.isJumpMode)
            return;
        foreach (var each in hiddenInRace)
            each.SetActive(!room.isPlaying);
        // ShowGoalCount also activates the counter, so it has to run before the SetActive below,
        // which hides it again.
        if (!room.isPlaying)
            ShowGoalCount(0); // the next race begins with it
        playerProgress.GameObject.SetActive(room.isPlaying);
        playerGoalCount.SetActive(room.isPlaying);
    }

    public void Follow(IEnumerable<MovableUnit> players)
    {
        playerProgress.GameObject.SetActive(true);
        playerProgress.SetPlayers(players);
    }

    private void ShowGoalCount(int count)
    {
        playerGoalCount.SetActive(true);
        txtGoalCount.Text = $"{count}/{Winners}";
    }

    public void ShowRanks(DisplayJumpModeRank.Result result, Scene_Game scene)
    {
        // IDs and ranks are paired by position up to the first -1: ranks 1, 2, -1 show two.
        // Players without a unit are passed over.
        foreach (var (playerID, rank) in result.player_IDs.Zip(result.player_ranks).TakeWhile(static each => each.Second != NoRank))
            scene.GetUnitByPlayerID(playerID)?.starter.ShowJumpModeRank(rank);
        // This compares a unit's id, not a player's as above.
        if (result.current_goal_targetID == scene.myPlayerUnit?.tunit.id)
            GameEffectManager.AddEffect(E_GAME_EFFECT.INGAME, "fx_ui_jump_goal_01_001", Vector3.Zero, scene.UIRoot, isLocal: true);
        (scene.room.modeManager as ModeManagerJump)?.AddRankPlayerIds(result);
        ShowGoalCount(result.player_IDs.Count);
    }
}
