using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Shop;

/// <summary>On a screen with tasks: collects their rewards. For some the player first has to visit a page, and collects when he comes back.</summary>
[Rectangle]
public sealed class AchievementClaims : Component
{
    private ResourceAchievement? _lastAchievement;

    /// <summary>An answer came; the records may be others now.</summary>
    public Signal Answered { get; } = new();

    public void Claim(ResourceAchievement row)
    {
        if (row.webURL == "")
            GetAchievementReward(row.id);
        else
        {
            _lastAchievement = row;
            Device.Browse(row.webURL);
        }
    }

    public void GetAchievementReward(int id) =>
        WorldClient
            .Get()
            .SendPacket(
                new GetAchievementReward { achievementID = id },
                reply =>
                {
                    if (reply?.Get<GetAchievementReward.Result>() is not { } result)
                        return;
                    if (GameManager.Get().HandleCommonStatus(result) && result.addItems.Count > 0)
                        Popup_GotItems.Open(result.addItems);
                    if (this.IsAlive())
                        Answered.Invoke();
                },
                withLoading: true
            );

    protected override void OnApplicationFocus(bool hasFocus)
    {
        if (!hasFocus || _lastAchievement is not { } visited)
            return;
        _lastAchievement = null;
        GetAchievementReward(visited.id);
    }
}
