/*
 * Shows the state of a race on a jump course, with a bar for the players' progress and a count of
 * arrivals. HandleRanks spreads a result from the server to the units, the mode manager and the
 * count, while RefreshRace shows bar and count only during play.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// What jump courses show: how far everybody is, and who has arrived.
public sealed partial class Scene_Game
{
    /// <summary>The first three count.</summary>
    private const int Winners = 3;

    private const long NoRank = -1;

    public PlayerProgress playerProgress = null!;
    public GameObject playerGoalCount = null!;
    public Text txtGoalCount = null!;

    /// <summary>What gives way to the course's own bar during a race.</summary>
    public GameObject[] hiddenInRace = [];

    public void OnPlayerProgress(IEnumerable<MovableUnit> players)
    {
        playerProgress.GameObject.SetActive(true);
        playerProgress.SetPlayers(players);
    }

    public void UpdatePlayerProgress() => playerProgress.UpdateUnitMove();

    public void SetPlayerGoalCount(int count, int max)
    {
        playerGoalCount.SetActive(true);
        txtGoalCount.Text = $"{count}/{max}";
    }

    private void HandleRanks(DisplayJumpModeRank.Result result)
    {
        // Players and ranks are paired by position, up to the first NoRank. Players 7, 9, 4 with
        // ranks 1, 2, -1 mark 7 and 9 only. Players without a unit here are skipped.
        foreach (var (playerID, rank) in result.player_IDs.Zip(result.player_ranks).TakeWhile(static each => each.Second != NoRank))
            GetUnitByPlayerID(playerID)?.starter.ShowJumpModeRank(rank);
        if (result.current_goal_targetID == myPlayerUnit?.tunit.id)
            GameEffectManager.AddEffect(E_GAME_EFFECT.INGAME, "fx_ui_jump_goal_01_001", Vector3.Zero, UIRoot, isLocal: true);
        (room.modeManager as ModeManagerJump)?.AddRankPlayerIds(result);
        SetPlayerGoalCount(result.player_IDs.Count, Winners);
    }

    private void RefreshRace()
    {
        // Other modes leave these objects untouched.
        if (!room.isJumpMode)
            return;
        foreach (var each in hiddenInRace)
            each.SetActive(!room.isPlaying);
        playerProgress.GameObject.SetActive(room.isPlaying);
        playerGoalCount.SetActive(room.isPlaying);
    }
}
