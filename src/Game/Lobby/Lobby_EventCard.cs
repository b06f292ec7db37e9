using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>What is on this week. The tuning values name it, and the day when it ends; without one it begins again each Monday.</summary>
[Rectangle]
public sealed class Lobby_EventCard : EventBehaviour
{
    private const int DaysOfWeek = 7;

    public Text txtTitle = null!,
        txtDesc = null!;

    /// <summary>The time that is left: alone beside a clock, and as a sentence where there is no room for one.</summary>
    public Text txtTime = null!,
        txtTimeLeft = null!;

    public Image imgEvent = null!;

    /// <summary>A present waits.</summary>
    public GameObject objbadge_Event = null!;

    public override void Refresh()
    {
        var now = WorldClient.Get().serverDateTime;
        var happening = GameData.Get().GetDict("LobbyEvent");
        var left = EndOf(happening?.GetValueOrDefault("EndDate"), now) - now;
        objbadge_Event.SetActive(Popup_Events.HasNew(-1));
        GameObject.SetActive(happening != null && left > TimeSpan.Zero);
        if (happening == null || left <= TimeSpan.Zero)
            return;
        var name = "LobbyEvent_" + happening.GetValueOrDefault("Name");
        txtTitle.Text = LocalizerUtility.L(name);
        txtDesc.Text = LocalizerUtility.L(name + "_Desc");
        txtTime.Text = Utility.ToPrettyFormat(left);
        txtTimeLeft.Text = Utility.ToLeftTimeFormat(left);
        imgEvent.Sprite = Utility.LoadResource<Engine.Rendering.Sprite>(happening!.GetValueOrDefault("Sprite"));
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.CHANGE_DAY or GameEventType.MY_PLAYER_UPDATED or GameEventType.MY_ACHIEVEMENT_UPDATED)
            Refresh();
    }

    private static DateTime EndOf(string? date, DateTime now) =>
        DateTime.TryParseExact(date, "yyyyMMdd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var end)
            ? end
            : Utility.StartOfWeek(now, DayOfWeek.Monday).AddDays(DaysOfWeek);
}
