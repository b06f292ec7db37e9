using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// What jump courses show: how far everybody is, and who has arrived.
public sealed partial class Scene_Game
{
    /// <summary>The first three count.</summary>
    private const int Winners = 3;

    public PlayerProgress playerProgress = null!;
    public GameObject playerGoalCount = null!;
    public Text txtGoalCount = null!;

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
        for (var i = 0; i < Math.Min(result.player_IDs.Count, result.player_ranks.Count); i++)
            GetUnitByPlayerID(result.player_IDs[i])?.starter.ShowJumpModeRank(result.player_ranks[i]);
        (room.modeManager as ModeManagerJump)?.AddRankPlayerIds(result);
        SetPlayerGoalCount(result.player_IDs.Count, Winners);
    }

    private void RefreshRace()
    {
        var isRacing = room is { isJumpMode: true, isPlaying: true };
        playerProgress.GameObject.SetActive(isRacing);
        playerGoalCount.SetActive(isRacing);
    }
}
