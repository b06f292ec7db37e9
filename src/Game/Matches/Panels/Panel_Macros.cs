/*
 * Fills the buttons with the side's messages and then the player's own, and sends the clicked one
 * as a Say packet. Refresh runs whenever the panel is enabled and binds labels and clicks to the
 * side and mode of that moment. Custom texts pass the word check in SendCustom before they reach
 * Send, which holds the waiting time for both kinds. Sending and refusing both close the panel.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Quick messages: those of the player's side, which are sent as a number, and then the player's own.</summary>
[Rectangle]
public sealed class Panel_Macros : EventBehaviour
{
    private const double SecondsBetweenLines = 3;
    private const string TooManyRequests = "-83";

    public Cell_QuickMessage[] buttons = [];

    /// <summary>Opens the chat line; there is none in PvE.</summary>
    public Button btStartChat = null!;

    /// <summary>
    /// Minus infinity lets the first message through at once.
    /// </summary>
    private double _lastSay = double.NegativeInfinity;

    public void Toggle()
    {
        GameManager.Get().PlayClick_Default();
        GameObject.SetActive(!GameObject.ActiveSelf);
        // Goes out on closing as well as on opening.
        GameManager.Get().DispatchEvent(GameEventType.PANEL_MACRO_CLICKED);
    }

    public override void HandleEvent(GameEvent e)
    {
        // Without a word of its own: that would close the emotions that have just opened.
        if (e.type is GameEventType.PANEL_EMOTION_CLICKED or GameEventType.MAP_LOADED)
            GameObject.SetActive(false);
    }

    public override void Refresh()
    {
        if (Room.Get() is not { } room)
            return;
        var isZombie = room.myTRoomPlayer.game?.team == Room.TEAM_ZOMBIE;
        var command = isZombie ? "/zmacro" : "/macro";
        // Story mode overrides the command of either side, but the label below still follows the
        // side.
        if (room.isStoryMode)
            command = "/smacro";
        for (var i = 0; i < Popup_Menu_Macros.MacroCnt; i++)
        {
            // Numbers start at 1: the button at index 0 sends "/macro 1" for a survivor outside
            // story mode.
            var message = $"{command} {i + 1}";
            var label = isZombie ? Popup_Menu_Macros.GetZombieMacro(room.mode, i) : Popup_Menu_Macros.GetSurvivorMacro(room.mode, i);
            Show(i, label, () => Send(message));
        }
        for (var i = 0; i < Popup_Menu_Macros.CustomMacroCnt; i++)
        {
            var text = isZombie ? Popup_Menu_Macros.GetZombieCustomMacro(i) : Popup_Menu_Macros.GetSurvivorCustomMacro(i);
            Show(Popup_Menu_Macros.MacroCnt + i, text, () => SendCustom(text));
        }
        btStartChat.SetActive(Scene_Game.Get()?.panel_chat.ActiveSelf == true);
    }

    public void OnStartChat()
    {
        Toggle();
        Scene_Game.Get()?.panelChat.OnStartChat();
    }

    protected override void OnEnable() => Refresh();

    private void Show(int index, string label, Action clicked)
    {
        // A message for which there is no button is left out.
        if (buttons.GetSafe(index) is not { } button)
            return;
        button.txtName.Text = label;
        button.Button.Clicked.Set(clicked);
    }

    private void SendCustom(string text)
    {
        if (Profanity.Contains(text))
            Refuse("AlertContainsBadWord");
        else
            Send(text);
    }

    private void Send(string text)
    {
        var now = Time.UnscaledNow;
        // A refused try does not restart the wait, as _lastSay changes only on sending: after a
        // message at second 10, one at 12 is refused and one at 13 goes out.
        if (now - _lastSay < SecondsBetweenLines)
        {
            Refuse(TooManyRequests);
            return;
        }
        _lastSay = now;
        EdgeClient.Get().SendPacket(new Say { text = text });
        GameObject.SetActive(false);
    }

    private void Refuse(string key)
    {
        GameManager.Get().ShowCenterLabel(LocalizerUtility.L(key), GlobalData.RedText);
        GameObject.SetActive(false);
    }
}
