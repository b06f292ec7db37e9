using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The latest lines of a match: who got whom, and what somebody said. Old ones make room for the world.</summary>
[Rectangle]
public sealed class Panel_Feed : Component
{
    public const float ChatSeconds = 8,
        SystemSeconds = 5;

    private const float KillSeconds = 6;
    private const int MostRows = 4;

    // Stay hidden; the rows are copies of them
    public GameObject prefabKill = null!;
    public GameObject prefabLine = null!;

    public Color survivor;
    public Color zombie;

    private readonly List<GameObject> _rows = [];

    public void AddKill(string attacker, string target, bool isBite)
    {
        var row = Add(prefabKill, KillSeconds);
        Write(row, "Attacker", attacker, isBite ? zombie : survivor);
        Write(row, "Target", target, isBite ? survivor : zombie);
        row.Get("Bite")!.SetActive(isBite);
        row.Get("Hit")!.SetActive(!isBite);
    }

    /// <param name="color">0xAARRGGBB</param>
    public void AddLine(string name, string text, uint color, float seconds) =>
        Write(Add(prefabLine, seconds), "Text", name == "" ? text : $"{name}: {text}", Utility.ColorFrom(color));

    private static void Write(GameObject row, string part, string text, Color color)
    {
        var label = row.Get<Text>(part)!;
        (label.Text, label.Color) = (text, color);
    }

    private GameObject Add(GameObject prefab, float seconds)
    {
        if (_rows.Count >= MostRows)
            Remove(_rows[0]);
        var row = Utility.Clone(prefab);
        _rows.Add(row);
        this.Run(() => Remove(row), seconds);
        return row;
    }

    private void Remove(GameObject row)
    {
        if (_rows.Remove(row))
            row.Destroy();
    }
}
