namespace Hubbub.Game.Shop;

/// <summary>Some achievements ask for a visit to a web page first. Their reward is claimed when the player is back.</summary>
/// <param name="claim">Gets the achievement's id.</param>
internal sealed class WebTask(Action<int> claim)
{
    /// <summary>The one whose web page the player is looking at.</summary>
    private ResourceAchievement? _lastAchievement;

    public void Claim(ResourceAchievement row)
    {
        if (row.webURL == "")
        {
            claim(row.id);
            return;
        }
        _lastAchievement = row;
        PlatformManager.OpenURL(row.webURL);
    }

    public void HandlePause(bool paused)
    {
        if (!paused && _lastAchievement is { } visited)
        {
            Forget();
            claim(visited.id);
        }
    }

    public void Forget() => _lastAchievement = null;
}
