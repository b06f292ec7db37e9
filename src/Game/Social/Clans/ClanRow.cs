namespace Hubbub.Game.Social;

/// <summary>A row of which one can be chosen.</summary>
public abstract class ClanRow<T> : UICell
    where T : class
{
    public GameObject normal_bg = null!,
        select_bg = null!;

    /// <summary>What the row shows.</summary>
    protected T? Entry { get; set; }

    /// <summary>Lights up the row that shows the chosen entry.</summary>
    public void Mark(T? selected)
    {
        var isSelected = Entry != null && Entry == selected;
        normal_bg.SetActive(!isSelected);
        select_bg.SetActive(isSelected);
    }
}
