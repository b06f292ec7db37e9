/*
 * Tracks which sub-tab is chosen and paints its label and marker. The button handlers call Refresh
 * with a fixed index, and Refresh repaints only if that differs from preSelectTab, the tab painted
 * last. The contents are stored for others to read; choosing a tab does not change them here.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A bar of four fixed sub-tabs: stones, names, trails and emotes.</summary>
public sealed class Panel_ShopHbox : UIPanel_New
{
    /// <summary>Of a normal label, then of the selected one.</summary>
    public Color[] array_activeColor = [];

    public Text?[] array_tabTexts = [];
    public GameObject?[] array_tabActiveObjects = [];

    private int preSelectTab = -1;

    [RuntimeState]
    public Panel_ShopContents? contents { get; private set; }

    [RuntimeState]
    public int selectTab { get; private set; }

    public void Initialize(Panel_ShopContents? contents)
    {
        this.contents = contents;
        // Without this reset, a second Initialize with tab 0 painted last would unmark it below
        // and then leave Refresh(0) early, with no tab marked.
        preSelectTab = -1;
        for (var tab = 0; tab < array_tabTexts.Length; tab++)
            Mark(tab, false);
        Refresh(0);
    }

    public void Refresh(int selectTab)
    {
        this.selectTab = selectTab;
        if (selectTab == preSelectTab)
            return;
        Mark(preSelectTab, false);
        preSelectTab = selectTab;
        Mark(selectTab, true);
    }

    public void OnTabStoneButton() => Refresh(0);

    public void OnTabNickNameButton() => Refresh(1);

    public void OnTabTrailButton() => Refresh(2);

    public void OnTabEmoteButton() => Refresh(3);

    private void Mark(int tab, bool isSelected)
    {
        // The first Refresh passes -1 here and relies on GetSafe to give null for it. The colour
        // is looked up only if the label exists.
        array_tabTexts.GetSafe(tab)?.Color = array_activeColor[isSelected ? 1 : 0];
        array_tabActiveObjects.GetSafe(tab)?.SetActive(isSelected);
    }
}
