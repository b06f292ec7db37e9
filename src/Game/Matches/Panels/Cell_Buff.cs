using System.Globalization;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A buff, how much of it is over, and how often the player has picked it.</summary>
public sealed class Cell_Buff : UICell
{
    private const float ShortestTime = 0.01f;

    public Image imgIcon = null!;
    public Sweep imgFill = null!;

    /// <summary>Hidden with a single pick.</summary>
    public Panel objPicks = null!;

    public Text txtPicks = null!;

    private ResourceBuff _row = null!;

    /// <summary>As the unit has it now; it may have been renewed.</summary>
    public TBuff Buff { get; set; } = null!;

    public void Show(TBuff buff, ResourceBuff row)
    {
        (Buff, _row) = (buff, row);
        GameObject.SetActive(row.visible);
        imgIcon.Sprite = row.sprite.Get();
        GetComponent<Panel>()!.Hint = $"{row.name}: {row.desc}";
    }

    public void ShowTime(double now) =>
        imgFill.Amount = Math.Clamp(1 - (float)(Buff.untilAt - now) / Math.Max(_row.time, ShortestTime), 0, 1);

    public void ShowPicks(int count)
    {
        objPicks.SetActive(count > 1);
        txtPicks.Text = count.ToString(CultureInfo.InvariantCulture);
    }
}
