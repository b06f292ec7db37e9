using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A buff, and how much of it is over.</summary>
public sealed class Cell_Buff : UICell
{
    private const float ShortestTime = 0.01f;

    public Image imgIcon = null!;
    public Sweep imgFill = null!;

    private ResourceBuff _row = null!;

    /// <summary>As the unit has it now; it may have been renewed.</summary>
    public TBuff Buff { get; set; } = null!;

    public void Show(TBuff buff, ResourceBuff row)
    {
        (Buff, _row) = (buff, row);
        GameObject.SetActive(row.visible);
        imgIcon.Sprite = row.sprite.Get();
    }

    public void ShowTime(double now) =>
        imgFill.Amount = Math.Clamp(1 - (float)(Buff.untilAt - now) / Math.Max(_row.time, ShortestTime), 0, 1);
}
