/*
 * Builds a row of text tabs from the Character_Type strings and keeps one of them marked. A click
 * on a cell runs its callback, ActiveSubTab, with the cell's index; that unmarks the former cell
 * and marks the new one. The choice can be read from selectTab, and no event announces a change.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A bar with a sub-tab for each character type of the game data.</summary>
public sealed class Panel_ShopSmallTab : UIPanel_New
{
    public Cell_ShopSamallTab cell_ShopTab = null!;

    private readonly List<Cell_ShopSamallTab> cell_ShopSmallList = [];
    private int preSelectTab;

    [RuntimeState]
    public int selectTab { get; private set; }

    public void Initialize()
    {
        // Has to come before ActiveSubTab(0): with the field's default of 0, tab 0 would pass for
        // marked already and stay unpainted.
        preSelectTab = -1;
        // Without the array no cells are made, and selectTab still becomes 0.
        foreach (var (i, label) in (GameData.Get().GetStringArray("Character_Type") ?? []).Index())
        {
            cell_ShopSmallList.Add(ShopCells.Add(cell_ShopTab));
            cell_ShopSmallList[^1].Initialize(i, label, ActiveSubTab);
        }
        ActiveSubTab(0);
    }

    public void ActiveSubTab(int selectNum)
    {
        selectTab = selectNum;
        if (selectNum == preSelectTab)
            return;
        cell_ShopSmallList.GetSafe(preSelectTab)?.SetOnButtonActive(false);
        preSelectTab = selectNum;
        cell_ShopSmallList.GetSafe(selectNum)?.SetOnButtonActive(true);
    }
}

public sealed class Cell_ShopSamallTab : UICell
{
    public Text text_CellName = null!;

    /// <summary>Of a normal label, then of the selected one.</summary>
    public Color[] array_ActiveColor = [];

    public GameObject? go_ActiveObject;

    private int index;
    private Action<int>? callBack;

    public void Initialize(int index, string text, Action<int>? callback)
    {
        this.index = index;
        callBack = callback;
        text_CellName.Text = text;
        SetOnButtonActive(false);
    }

    public void SetOnButtonActive(bool isActive)
    {
        text_CellName.Color = array_ActiveColor[isActive ? 1 : 0];
        go_ActiveObject?.SetActive(isActive);
    }

    public void OnClick()
    {
        // Marks the cell even without a callback. With one, ActiveSubTab may mark it a second
        // time, which changes nothing.
        SetOnButtonActive(true);
        callBack?.Invoke(index);
    }
}
