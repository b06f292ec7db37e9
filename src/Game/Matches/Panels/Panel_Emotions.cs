using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>The emotions that the player owns for the present avatar, and the button that takes a screenshot.</summary>
[Rectangle]
public sealed class Panel_Emotions : EventBehaviour
{
    /// <summary>Emotions beyond the last one are not offered.</summary>
    public Cell_QuickMessage[] buttons = [];

    public void Toggle()
    {
        GameManager.Get().PlayClick_Default();
        GameObject.SetActive(!GameObject.ActiveSelf);
        GameManager.Get().DispatchEvent(GameEventType.PANEL_EMOTION_CLICKED);
    }

    public override void HandleEvent(GameEvent e)
    {
        // Without a word of its own: that would close the quick messages that have just opened.
        if (
            e.type
            is GameEventType.PANEL_MACRO_CLICKED
                or GameEventType.MY_UNIT_RES_UNIT_CHANGED
                or GameEventType.MY_UNIT_DEAD
                or GameEventType.MAP_LOADED
        )
            GameObject.SetActive(false);
        else if (e.type == GameEventType.MY_UNIT_UPDATED && GameObject.ActiveSelf)
            Refresh(); // it may be on its feet again
    }

    public override void Refresh()
    {
        if (Room.Get() == null || MyPlayerUnit.Get() is not { } unit)
            return;
        var emotions = EmotionsOf(ResourceItem.GetByUnitID(unit.tunit.dataID));
        for (var i = 0; i < buttons.Length; i++)
            Show(buttons[i], emotions.GetSafe(i));
    }

    public void OnTakeScreenshot()
    {
        GameObject.SetActive(false);
        GetComponentInParent<Snapshot>()?.OnClickToTakeScreenshot(); // it sits further up, where it goes on when this panel is hidden
    }

    protected override void OnEnable() => Refresh();

    /// <summary>One for each action, in the order of the bag.</summary>
    private static ResourceItem[] EmotionsOf(ResourceItem? avatar)
    {
        var now = (long)WorldClient.Get().serverTime;
        return
        [
            .. (MyPlayer.Get()?.bag ?? [])
                .Where(item => item.untilAt == 0 || item.untilAt > now)
                .Select(static item => item.GetData())
                .OfType<ResourceItem>()
                .Where(row => row.type == ResourceItem.Type.AVATAR_EMOTION && row.IsEmotionFor(avatar))
                .DistinctBy(static row => row.actionID),
        ];
    }

    private void Show(Cell_QuickMessage button, ResourceItem? emotion)
    {
        button.SetActive(emotion != null);
        if (emotion == null)
            return;
        button.txtName.Text = emotion.name;
        button.imgIcon!.Sprite = emotion.sprite;
        button.Button.Clicked.Set(() => Send(emotion));
        button.Button.Interactable = MyPlayerUnit.Get() is { tunit.dead: false };
    }

    private void Send(ResourceItem emotion)
    {
        if (MyPlayerUnit.Get() is not { tunit.dead: false })
            return;
        EdgeClient.Get().SendPacket(new Say { text = $"/e {emotion.id}" });
        GameObject.SetActive(false);
        MyPlayer.Get()?.SendIncreaseAchievementByTag(Tag.ACH_SAY_EMOTION, 1, 0);
        MyPlayer.Get()?.SendIncreaseAchievementByTag(Tag.ACH_CHRISTMAS_EVENT_3, 1, 0);
    }
}
