/*
 * Shows the goal of the running match, anew at each room update. Refresh hides every group under
 * the plate, Show turns on those that the played mode needs, and the plate stays only if one of
 * them is on. A new group therefore has to be a child of the plate and be activated by its own
 * helper. The meaning of the room's fields changes with the mode: objectiveParam1 holds a bit for
 * each key in an escape, but packed brazier levels in NEW_ESCAPE.
 */
using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What the players are after while they play: in the server's words, or as parts, keys or fires that fill up.</summary>
[Rectangle]
public sealed class Panel_Top : EventBehaviour
{
    /// <summary>A brazier's level is one digit of this base.</summary>
    public const int BRAZIER_MAX_STACK = 6;

    public static readonly Color ColorDisabled = new(62 / 255f, 67 / 255f, 74 / 255f);
    public static readonly Color ColorEnabled = new(232 / 255f, 254 / 255f, 1);
    /// <summary>
    /// Indexed in step with imgEscapeKeys, so a found key needs an entry here.
    /// </summary>
    public static readonly IReadOnlyList<Color> ColorKeys = [new(1, 0, 0), new(0, 1, 0), new(0, 0, 1)];

    /// <summary>Holds all the rest, and goes when that has nothing to say.</summary>
    public GameObject plate = null!;

    public Text txtScore = null!;
    public GameObject objectives = null!;
    public Text[] txtObjectives = [];
    public Icon[] imgObjectiveCompletes = [];

    public GameObject zombieInfectionParts = null!;
    public Text txtInfectionParts = null!;

    public Icon[] imgZombieInfectionParts = [];

    /// <summary>The shapes of a part that is missing, and of one that is found.</summary>
    public string[] imageParts = [];

    public GameObject escapeParts = null!;
    public Text txtEscapeParts = null!;

    public Icon[] imgEscapeParts = [];
    public GameObject escapeKeys = null!;

    public Icon[] imgEscapeKeys = [];

    /// <summary>A tick on each.</summary>
    public GameObject[] objFoundKeys = [];

    public Text escapeSurvivors = null!;
    public Text templeScore = null!;
    public GameObject braziers = null!;
    public Bar[] brazierOns = [];

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_ROOM_UPDATED)
            Refresh();
    }

    public override void Refresh()
    {
        foreach (var group in plate.Transform.Children)
            group.SetActive(false);
        if (Room.Get() is { isPlaying: true } room)
            Show(room.playedMode, room.troom);
        // Asks for each group's own flag, because the plate itself may still be hidden from the
        // last refresh.
        plate.SetActive(plate.Transform.Children.Any(static group => group.GameObject.ActiveSelf));
    }

    private void Show(int mode, TRoom troom)
    {
        switch (mode)
        {
            case RoomMode.ZOMBIE_INFECTION:
                Write(txtScore, troom.scoreText);
                ShowInfectionParts(troom.scoreText2);
                break;
            case RoomMode.ESCAPE or RoomMode.ESCAPE_EASY:
                Write(escapeSurvivors, troom.scoreText);
                ShowEscapeParts(troom.objectiveParam2);
                ShowKeys(troom.objectiveParam1);
                break;
            case RoomMode.TEMPLE:
                Write(templeScore, troom.scoreText);
                break;
            case RoomMode.NEW_ESCAPE:
                ShowBraziers(troom.objectiveParam1);
                break;
            default:
                Write(txtScore, troom.scoreText);
                ShowObjectives(troom);
                break;
        }
    }

    /// <summary>An empty line takes no room.</summary>
    private static void Write(Text line, string text)
    {
        line.Text = text;
        line.SetActive(text != "");
    }

    private void ShowInfectionParts(string acquired)
    {
        zombieInfectionParts.SetActive(true);
        txtInfectionParts.Text = LocalizerUtility.L("Mode_ZombieInfection_AcquiredParts", acquired == "" ? "0" : acquired);
        // Text that is not a number leaves count at 0, so every part is drawn as missing while the
        // line above still shows the text.
        _ = int.TryParse(acquired, CultureInfo.InvariantCulture, out var count);
        foreach (var (i, part) in imgZombieInfectionParts.Index())
        {
            part.Shape = imageParts[i < count ? 1 : 0];
            part.Color = i < count ? ColorEnabled : ColorDisabled;
        }
    }

    private void ShowEscapeParts(int count)
    {
        escapeParts.SetActive(true);
        txtEscapeParts.Text = LocalizerUtility.L("Mode_Escape_Parts_Count", count);
        foreach (var (i, part) in imgEscapeParts.Index())
            part.Color = i < count ? ColorEnabled : ColorDisabled;
    }

    /// <param name="found">A bit for each.</param>
    private void ShowKeys(int found)
    {
        escapeKeys.SetActive(true);
        foreach (var (i, key) in imgEscapeKeys.Index())
        {
            // With found at 5, binary 101, keys 0 and 2 are found and key 1 is missing.
            var isFound = (found >> i & 1) != 0;
            key.Color = isFound ? ColorKeys[i] : ColorDisabled;
            objFoundKeys[i].SetActive(isFound);
        }
    }

    /// <param name="levels">A digit for each, the lowest first.</param>
    private void ShowBraziers(int levels)
    {
        braziers.SetActive(true);
        foreach (var brazier in brazierOns)
        {
            // The remainder is this brazier's level from 0 to 5, and dividing by 5 makes it a
            // share of the bar. With levels at 17, the first has 17 % 6 = 5 and is full, 17 / 6
            // leaves 2 for the second, which shows 0.4, and the rest stay at 0.
            brazier.Value = levels % BRAZIER_MAX_STACK / (BRAZIER_MAX_STACK - 1f);
            levels /= BRAZIER_MAX_STACK;
        }
    }

    private void ShowObjectives(TRoom troom)
    {
        // Without objectives the second score text becomes the only line. If that is empty too,
        // the group stays hidden.
        IReadOnlyList<TRoomObjective> lines = troom.objectives.Count > 0 ? troom.objectives : [new() { text = troom.scoreText2 }];
        objectives.SetActive(lines.Any(static line => line.text != ""));
        foreach (var (i, line) in txtObjectives.Index())
        {
            // Rows beyond the last line get null and are hidden, and lines beyond the last row are
            // not shown.
            var objective = lines.ElementAtOrDefault(i);
            line.Text = objective?.text ?? "";
            line.Transform.Parent!.SetActive(objective != null); // its row, with the tick
            // The ticks share the index of the texts, so there must be at least as many of them.
            imgObjectiveCompletes[i].SetActive(objective?.completed == true);
        }
    }
}
