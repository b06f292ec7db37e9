/*
 * Shows two tables of maps from what Popup_CustomMode last received. Normally they hold the best
 * and the newest maps; after a search the first holds the results under another title, and the
 * second is emptied and hidden. A click on a row opens the details of that map in a popup, so no
 * row is ever marked as selected.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>What others have built: the most loved and the newest maps, or those that were looked for.</summary>
public sealed class Panel_CustomMode_Maps : UIPanel_New
{
    public Text textBestMapsHeader = null!,
        textNewMapsHeader = null!;
    public UITableView tableBestMaps = null!,
        tableNewMaps = null!;

    /// <summary>The list of new maps with its title; a search has only one list.</summary>
    public GameObject newCraftTitle = null!;

    private Popup_CustomMode? mode;

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        mode = parent.GetComponent<Popup_CustomMode>();
    }

    public override void Refresh()
    {
        // The popup is known only after Initialize has found it on the parent.
        if (mode == null)
            return;
        // Tells what kind of answer the lists are, not what stands in the search field now. The
        // popup replaces it together with CustomMaps, so the titles fit the rows.
        var isSearch = mode.TypeInputKeyword == 1;
        SetBestMapsTitle(LocalizerUtility.L(isSearch ? "Popup_CustomMode_SearchResults" : "Popup_CustomMode_TopCraftMaps"));
        SetNewMapsTitle(isSearch ? "" : LocalizerUtility.L("Popup_CustomMode_NewCraftMaps"));
        newCraftTitle.SetActive(!isSearch);
        InitTable(tableBestMaps, isSearch ? mode.CustomMaps.searchResults : mode.CustomMaps.bests);
        InitTable(tableNewMaps, isSearch ? [] : mode.CustomMaps.latests);
    }

    /// <summary>
    /// The table gets the number of rows and a function that fills a cell from the entry with the
    /// same index, so the list must not shrink while the table uses it.
    /// </summary>
    public void InitTable(UITableView table, List<TCustomMap> results) =>
        table.Initialize(results.Count, (row, cell) =>
            cell.GetComponent<Cell_CustomMode_Map>()!.Initialize(results[row], ShowPopupCustomMode, selected: false)
        );

    public void SetBestMapsTitle(string value) => textBestMapsHeader.Text = value;

    public void SetNewMapsTitle(string value) => textNewMapsHeader.Text = value;

    public void BestMaps_ScrollsToTop() => tableBestMaps.ScrollsToTop();

    public void NewMaps_ScrollsToTop() => tableNewMaps.ScrollsToTop();

    public void ShowPopupCustomMode(TCustomMap data) => GameManager.Get().SpawnPopup_Normal<Popup_CustomMode_Details>().Initialize(data);
}
