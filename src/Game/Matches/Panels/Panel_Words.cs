using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A sheet with quick words, or with emotions, and a line for whatever else there is to say. Only one of them is open at a time.</summary>
[Rectangle]
public sealed class Panel_Words : EventBehaviour
{
    // In a message, quick words are only a number: everybody reads them in his own language
    private const string Macro = "/macro",
        ZombieMacro = "/zmacro",
        StoryMacro = "/smacro",
        Emotion = "/e";

    private const double MacroPause = 3,
        RepeatPause = 2;
    private const string TooManyRequests = "-83";

    private static readonly Color Refusal = new(1, 0, 0, 1);

    /// <summary>Stays hidden; the buttons are copies of it.</summary>
    public Button prefabWord = null!;

    /// <summary>None on the sheet of emotions.</summary>
    public InputField? input;

    private readonly List<Button> _buttons = [];
    private double _lastMacroAt = double.NegativeInfinity,
        _lastLineAt = double.NegativeInfinity;
    private string _lastLine = "";

    private static int Mode => Room.Get()?.mode ?? 0;
    private static bool IsZombie => Room.Get()?.myTRoomPlayer.game?.team == Room.TEAM_ZOMBIE;

    /// <summary>What the server will make of a message, for its button.</summary>
    private static string Translate(string text) =>
        text.Split(' ') is [(Macro or ZombieMacro or StoryMacro) and var code, var number]
        && int.TryParse(number, CultureInfo.InvariantCulture, out var place)
            ? code == ZombieMacro
                ? Popup_Menu_Macros.GetZombieMacro(Mode, place - 1)
                : Popup_Menu_Macros.GetSurvivorMacro(Mode, place - 1)
            : text;

    public void Toggle()
    {
        GameObject.SetActive(!GameObject.ActiveSelf);
        if (!GameObject.ActiveSelf)
            return;
        GameManager.Get().DispatchEvent(input != null ? GameEventType.PANEL_MACRO_CLICKED : GameEventType.PANEL_EMOTION_CLICKED);
        foreach (var button in _buttons)
            button.GameObject.Destroy();
        _buttons.Clear();
        if (input != null)
            AddMacros();
        else
            AddEmotions();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (
            e.type == GameEventType.MAP_LOADED
            || input == null
                && e.type is GameEventType.PANEL_MACRO_CLICKED or GameEventType.MY_UNIT_RES_UNIT_CHANGED or GameEventType.MY_UNIT_DEAD
            || input != null && e.type == GameEventType.PANEL_EMOTION_CLICKED
        )
            GameObject.SetActive(false);
    }

    /// <summary>The key that sends a line also begins one.</summary>
    public void Begin()
    {
        if (input == null || GameObject.ActiveSelf)
            return;
        Toggle();
        input.Focus();
    }

    /// <summary>The player has typed something. Whoever says the same twice in a breath is heard once.</summary>
    public void Submit(string text)
    {
        var (line, now) = (text.Trim(), Time.Now);
        input!.SetWithoutNotify("");
        if (line == "")
            GameObject.SetActive(false);
        else if (line != _lastLine || now - _lastLineAt > RepeatPause)
        {
            (_lastLine, _lastLineAt) = (line, now);
            Send(BadWordFilter.FilterString(line));
        }
    }

    private void AddMacros()
    {
        var code =
            RoomMode.isStoryMode(Mode) ? StoryMacro
            : IsZombie ? ZombieMacro
            : Macro;
        for (var i = 1; i <= Popup_Menu_Macros.MacroCnt; i++)
            AddMacro($"{code} {i}");
        for (var i = 0; i < Popup_Menu_Macros.CustomMacroCnt; i++)
            AddMacro(IsZombie ? Popup_Menu_Macros.GetZombieCustomMacro(i) : Popup_Menu_Macros.GetSurvivorCustomMacro(i));
    }

    private void AddMacro(string message) => Add(() => SendMacro(message)).Label = Translate(message);

    private void SendMacro(string message)
    {
        GameObject.SetActive(false);
        if (BadWordFilter.ContainsBadWord(message))
            GameManager.Get().ShowCenterLabel(LocalizerUtility.L("AlertContainsBadWord"), Refusal);
        else if (Time.Now - _lastMacroAt < MacroPause)
            GameManager.Get().ShowCenterLabel(LocalizerUtility.L(TooManyRequests), Refusal);
        else
        {
            _lastMacroAt = Time.Now;
            Send(message);
        }
    }

    /// <summary>One for each thing that the player's unit can do; some have the same in two colours.</summary>
    private void AddEmotions()
    {
        var avatar = MyPlayerUnit.Get() is { } unit ? ResourceItem.GetByUnitID(unit.tunit.dataID) : null;
        var now = WorldClient.Get().serverTime;
        var known = new HashSet<int>();
        foreach (var item in MyPlayer.Get()?.bag ?? [])
            if (
                item.GetData() is { type: ResourceItem.Type.AVATAR_EMOTION } emotion
                && (item.untilAt == 0 || item.untilAt > now)
                && emotion.IsEmotionFor(avatar)
                && known.Add(emotion.actionID)
            )
                Add(() => SendEmotion(emotion)).GetComponentInChildren<Image>(includeInactive: true)!.Sprite = emotion.sprite;
    }

    private void SendEmotion(ResourceItem emotion)
    {
        GameObject.SetActive(false);
        if (MyPlayerUnit.Get() is not { tunit.dead: false })
            return;
        Send($"{Emotion} {emotion.id}");
        MyPlayer.Get()?.SendIncreaseAchievementByTag(Tag.ACH_SAY_EMOTION, 1, 0);
        MyPlayer.Get()?.SendIncreaseAchievementByTag(Tag.ACH_CHRISTMAS_EVENT_3, 1, 0);
    }

    private Button Add(Action clicked)
    {
        var button = prefabWord.Clone(prefabWord.Transform.Parent, active: true);
        button.Clicked.Set(clicked);
        _buttons.Add(button);
        return button;
    }

    private static void Send(string text)
    {
        GameManager.Get().PlayClick_Default();
        EdgeClient.Get().SendPacket(new Say { text = text });
    }
}
