using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What players say, and what happens to them.</summary>
public sealed class Panel_Feed : Component
{
    private const int MaxRows = 20;
    private const float SystemRowSeconds = 5,
        NoticeSeconds = 3,
        LastSeconds = 1,
        Tolerance = 1;
    private const char NoBreakSpace = '\u00A0';

    // Stay hidden; the rows are copies of them
    public FeedRow chatRow = null!;
    public KillRow killRow = null!;
    public FeedRow systemRow = null!;

    /// <summary>The newest rows stand in it.</summary>
    public RectTransform maskBox = null!;

    // Of the names in a kill report
    public Color colorSurvivorName;
    public Color colorZombieName;
    public Color colorRedName;

    // Oldest first
    private readonly List<GameObject> cellList = [];
    private readonly List<GameObject> systemCellList = [];

    /// <summary>Writes a line; without a name the game says why something cannot be done, which is soon no longer true.</summary>
    /// <param name="duration">How long the row stays that this one pushes out.</param>
    public void Write(string name, string text, uint color, float duration)
    {
        var row = CreateLine(chatRow, RichText.Escape(Spoken(name, text)), color);
        Add(cellList, MaxRows, row, duration);
        if (name == "")
            this.Run(() => row.OrNull()?.SetActive(false), NoticeSeconds);
    }

    public void Show(Say say, IReadOnlyList<MovableUnit> units)
    {
        var line = Spoken(say.name, say.text).Replace(' ', NoBreakSpace);
        switch (say.type)
        {
            case SayType.DEFAULT: // only the server may use markup
                Add(cellList, MaxRows, CreateLine(chatRow, RichText.Escape(line), say.color), LastSeconds);
                break;
            case SayType.KILL:
                Add(cellList, MaxRows, CreateKillRow(say.name, say.targetName, units), LastSeconds);
                break;
            case SayType.ROOMSYSTEM:
                var row = CreateLine(systemRow, line, say.color);
                row.Destroy(SystemRowSeconds);
                Add(systemCellList, 1, row, LastSeconds);
                break;
        }
    }

    /// <summary>What was said of the last match would be read as news of this one.</summary>
    public void Clear()
    {
        foreach (var row in cellList)
            row.OrNull()?.Destroy();
        cellList.Clear();
    }

    /// <summary>A long line needs two rows, so the oldest one would be cut through; a picker's edge would cut the newest.</summary>
    protected override void OnLateUpdate()
    {
        var scene = Scene_Game.Get();
        foreach (var row in cellList)
        {
            if (row.OrNull()?.GetComponent<CanvasGroup>() is not { } group)
                continue;
            var area = (RectTransform)row.Transform;
            var isCovered = LiesUnder(scene?.panelMacros, area) || LiesUnder(scene?.panelEmotions, area);
            group.Alpha = !isCovered && (row == cellList[^1] || IsWhole(area)) ? 1 : 0;
        }
    }

    private static bool LiesUnder(Component? picker, RectTransform row) =>
        picker is { IsActiveAndEnabled: true, Transform: RectTransform area } && row.BoundsIn(area).Overlaps(area.Rect);

    private bool IsWhole(RectTransform row) =>
        maskBox.InverseTransformPoint(row.TransformPoint(new Vector3(row.Rect.Min, 0))).Y > maskBox.Rect.Min.Y - Tolerance;

    private static string Spoken(string name, string text) => string.IsNullOrEmpty(name) ? text : $"{name}: {text}";

    /// <param name="color">0 leaves the row's own: a server need not name one.</param>
    private static GameObject CreateLine(FeedRow template, string text, uint color)
    {
        var row = template.Clone(template.Transform.Parent, active: true);
        row.text.Text = color == 0 ? text : Utility.ColorText(text, color);
        return row.GameObject;
    }

    private GameObject CreateKillRow(string attacker, string target, IReadOnlyList<MovableUnit> units)
    {
        var row = killRow.Clone(killRow.Transform.Parent, active: true);
        var isBite = units.Any(unit => unit.tunit.name == attacker && unit.isZombie);
        (row.attacker.Text, row.attacker.Color) = (attacker, ColorOf(attacker, isBite, units));
        (row.target.Text, row.target.Color) = (target, ColorOf(target, !isBite, units));
        row.bite.SetActive(isBite);
        row.hit.SetActive(!isBite);
        return row.GameObject;
    }

    private Color ColorOf(string name, bool isZombie, IReadOnlyList<MovableUnit> units)
    {
        if (Room.Get()?.mode != RoomMode.TEMPLE)
            return isZombie ? colorZombieName : colorSurvivorName;
        var isRed = units.Any(unit => unit.tunit.name == name && unit.tunit.teamTag == ModeManagerTemple.TEAM_RED);
        return isRed ? colorRedName : colorSurvivorName;
    }

    /// <summary>In a full list the oldest row makes room, and goes after that delay.</summary>
    private static void Add(List<GameObject> rows, int max, GameObject row, float delay)
    {
        if (rows.Count >= max)
        {
            rows[0].OrNull()?.Destroy(delay);
            rows.RemoveAt(0);
        }
        rows.Add(row);
        row.Transform.SetAsFirstSibling();
    }
}
