namespace Hubbub.Game.Session;

// How far the player is. The server decides; the client reports what only it sees.
public sealed partial class MyPlayer
{
    public TAchievement? GetAchievement(int id) => achievements.Find(achievement => achievement.id == id);

    /// <summary>Reports progress, unless the goal was reached. Only the first two values travel.</summary>
    public void SendIncreaseAchievement(int id, int param1, int param2 = 0, int param3 = 0, int param4 = 0)
    {
        if (GetAchievement(id) is { state: >= ResourceAchievement.State.COMPLETED })
            return;
        var progress = new TAchievement
        {
            id = id,
            param1 = param1,
            param2 = param2,
        };
        WorldClient.Get().SendPacket(new IncreaseAchievement { achievement = progress });
    }

    /// <summary>The same for all achievements that carry the tag.</summary>
    public void SendIncreaseAchievementByTag(Tag tag, int param1, int param2 = 0, int param3 = 0, int param4 = 0)
    {
        foreach (var row in ResourceManager.Get().achievements.Values)
            if (row.ContainsTag(tag))
                SendIncreaseAchievement(row.id, param1, param2, param3, param4);
    }

    private void TakeAchievement(TAchievement updated)
    {
        var place = achievements.FindIndex(achievement => achievement.id == updated.id);
        if (updated.state != ResourceAchievement.State.DISABLED)
        {
            if (place >= 0)
                achievements[place] = updated;
            else
                achievements.Add(updated);
        }
        else if (place >= 0)
            achievements.RemoveAt(place);

        if (updated.state == ResourceAchievement.State.COMPLETED && ResourceAchievement.Get(updated.id) is { } row)
            GameManager
                .Get()
                .ShowToast(LocalizerUtility.L("Popup_Achievement_Completed", row.name == "" ? row.desc : row.name), isUnasked: true);
    }
}
