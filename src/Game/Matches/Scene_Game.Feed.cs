/*
 * Turns incoming Say messages into chat, kill and system rows. HandleSay sees a message first: an
 * emotion command ends there, the words of a blocked player are dropped, and the rest goes to
 * ShowRow, to the unit and to the ChatManager. ShowRow builds a row by type from a hidden
 * template, and AddRow files it in a list and pushes out the oldest. System rows have a list of
 * their own, so they do not displace chat.
 */
using System.Globalization;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// What players say, and what happens to them.
public sealed partial class Scene_Game : ICenterLabelScene
{
    private const int MostRows = 20;
    /// <summary>
    /// SystemRowSeconds counts from a row's appearance, LastSeconds from the moment a newer row
    /// pushes it out.
    /// </summary>
    private const float SystemRowSeconds = 5,
        LastSeconds = 1;
    private const char NoBreakSpace = '\u00A0';

    public GameObject panel_chat = null!;

    // Stay hidden; the rows are copies of them
    public GameObject chatRow = null!;
    public GameObject killRow = null!;
    public GameObject systemRow = null!;

    // Of the names in a kill report
    public Color colorSurvivorName;
    public Color colorZombieName;
    public Color colorRedName;

    public Panel_CenterLabel panelCenterLabel = null!;
    public Panel_Chat panelChat = null!;
    public Panel_Macros panelMacros = null!;
    public Panel_Emotions panelEmotions = null!;

    // Oldest first
    private readonly List<GameObject> cellList = [];
    private readonly List<GameObject> systemCellList = [];

    /// <summary>Writes a line; without a name the game speaks.</summary>
    /// <param name="duration">How long the row stays that this one pushes out.</param>
    public void Say(string name, string text, uint color, float duration) =>
        AddRow(cellList, MostRows, CreateLine(chatRow, RichText.Escape(Spoken(name, text)), color), duration);

    void ICenterLabelScene.ShowCenterLabel(string text, Color color) => panelCenterLabel.Show(text, color);

    /// <summary>
    /// The command is tested before the block list. "/e 3" plays emotion 3 and "/e x" is swallowed
    /// without effect, while a bare "/e" has no second part and passes on as ordinary text.
    /// </summary>
    private void HandleSay(Say say)
    {
        var unit = GetUnitByID(say.unitID);
        if (say.text.Split(' ') is ["/e", var number, ..])
        {
            if (int.TryParse(number, CultureInfo.InvariantCulture, out var emotion))
                unit?.PlayEmotion(emotion);
            return;
        }
        // An id of 0 or less never counts as blocked, so messages without a player get through.
        if (room.IsBlockedChat(say.playerID))
            return;
        ShowRow(say);
        unit?.Say(say.text);
        ChatManager.Get().ReceiveFakeRoomMessage(say);
    }

    private void ShowRow(Say say)
    {
        var line = Spoken(say.name, say.text).Replace(' ', NoBreakSpace);
        switch (say.type)
        {
            case SayType.DEFAULT: // only the server may use markup
                AddRow(cellList, MostRows, CreateLine(chatRow, RichText.Escape(line), say.color), LastSeconds);
                break;
            case SayType.KILL:
                // Only the two names are used; the text of the message is ignored.
                AddRow(cellList, MostRows, CreateKillRow(say.name, say.targetName), LastSeconds);
                break;
            case SayType.ROOMSYSTEM:
                var row = CreateLine(systemRow, line, say.color);
                // The row destroys itself but stays in systemCellList until the next one replaces
                // it, so AddRow may meet an object that is already gone.
                row.Destroy(SystemRowSeconds);
                AddRow(systemCellList, 1, row, LastSeconds);
                break;
        }
    }

    private static string Spoken(string name, string text) => string.IsNullOrEmpty(name) ? text : $"{name}: {text}";

    /// <summary>
    /// The text goes between the colour tags as it is, so callers must escape whatever players
    /// wrote.
    /// </summary>
    private static GameObject CreateLine(GameObject template, string text, uint color)
    {
        var row = Utility.Clone(template);
        row.Get<Text>("Text")!.Text = $"<color=#{GlobalUtility.ColorToHex(color)}>{text}</color>";
        return row;
    }

    private GameObject CreateKillRow(string attacker, string target)
    {
        var row = Utility.Clone(killRow);
        // The report carries names only, so the attacker is looked up by name; if no unit matches,
        // it counts as a hit.
        var isBite = _units.Exists(unit => unit.tunit.name == attacker && unit.isZombie);
        Write("Attacker", attacker, isBite);
        // The target is not looked up: he is taken to be of the other side than the attacker.
        Write("Target", target, !isBite);
        row.Get("Bite")!.SetActive(isBite);
        row.Get("Hit")!.SetActive(!isBite);
        return row;

        void Write(string part, string name, bool isZombie)
        {
            var label = row.Get<Text>(part)!;
            label.Text = name;
            label.Color = isZombie ? colorZombieName : colorSurvivorName;
            // Here teams replace the zombie colours; a name without a unit gets colorSurvivorName.
            if (room.mode == RoomMode.TEMPLE)
                label.Color = _units.Exists(unit => unit.tunit.name == name && unit.tunit.teamTag == ModeManagerTemple.TEAM_RED)
                    ? colorRedName
                    : colorSurvivorName;
        }
    }

    /// <summary>In a full list the oldest row makes room, and goes after that delay.</summary>
    private static void AddRow(List<GameObject> rows, int most, GameObject row, float delay)
    {
        if (rows.Count >= most)
        {
            // With 20 chat rows, the 21st takes the oldest out of the list at once, though its
            // object stays visible for the delay.
            rows[0].OrNull()?.Destroy(delay);
            rows.RemoveAt(0);
        }
        rows.Add(row);
        // Siblings run newest first, the reverse of the list.
        row.Transform.SetAsFirstSibling();
    }
}
