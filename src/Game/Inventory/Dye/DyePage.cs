using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A screen that shows a <see cref="DyePage"/>.</summary>
public interface IDyeHost
{
    /// <summary>Redraws the screen with its page, and shows the previewed colour on the avatar.</summary>
    void Refresh();

    /// <summary>The strip begins to spin; the controls are to be locked.</summary>
    void OnRevealStarted();

    void OnRevealEnded();

    void OnColorReset();
}

/// <summary>
/// The dye page of three screens: an item's palette to step through, and the strip on which the server's random colour is revealed.
/// Stepping only previews; the item changes by an answer alone.
/// </summary>
[Rectangle]
public sealed class DyePage : Component
{
    private const int MinLevel = 3;

    public Button btnResetDye = null!;
    public Button btnRandomDye = null!;

    /// <summary>The template of a palette cell.</summary>
    public Cell_Color cellDyePreviewColor = null!;

    /// <summary>Says that the avatar shows another colour than the item has.</summary>
    public GameObject panelDyePreviewing = null!;

    public GameObject panelDyeMinLevel = null!;

    /// <summary>On that panel: what the level is good for, if anything.</summary>
    public Text txtDyeMinLevel = null!;

    public GameObject panelNoColors = null!;

    /// <summary>What only makes sense with a palette. Without one, a server's colour shows at once.</summary>
    public GameObject[] colorParts = [];

    /// <summary>Greys the dye button of an item without a palette. A server may still know colours for it, so the button works.</summary>
    public GameObject dyeButtonVeil = null!;

    public HorizontalSpinner dyeSpinner = null!;

    private GameObject[] dyePreviewSelections = [];
    private IDyeHost _host = null!;
    private bool _isAsking;

    /// <summary>None while the page is empty.</summary>
    [RuntimeState]
    public TItem? data { get; private set; }

    [RuntimeState]
    public int dyePreviewColorIdx { get; private set; } = -1;

    /// <summary>A drawn colour is on its way, or is being revealed.</summary>
    public bool IsDrawing => _isAsking || dyeSpinner.spinning;

    public bool IsBelowMinLevel => data is not { level: >= MinLevel };

    public Color PreviewColor => Palette.GetSafe(dyePreviewColorIdx, CurrentColor);

    /// <summary>The item's own.</summary>
    public Color CurrentColor => data is { color1: not 0 } ? Utility.ColorFrom(data.color1) : Palette.GetSafe(0, Color.White);

    /// <summary>The preview is another colour than that.</summary>
    public bool IsPreviewing =>
        (dyePreviewColorIdx != 0 || data!.color1 != 0)
        && dyePreviewColorIdx >= 0
        && Utility.ToColor(Palette.GetSafe(dyePreviewColorIdx)) != data!.color1;

    private IReadOnlyList<Color> Palette => data?.GetData()?.dyeColors1 ?? [];

    /// <summary>Builds the palette and the strip, with the preview on the item's own colour.</summary>
    public void Load(TItem item, IDyeHost host)
    {
        _host = host;
        Take(item);
        var colors = ItemWidgets.ShowCopies(cellDyePreviewColor, Palette, static (cell, color) => cell.panelColor.Color = color);
        dyePreviewSelections = Array.ConvertAll(colors, static cell => cell.objSelected!);
        foreach (var (i, cell) in colors.Index())
            cell.GetComponent<Button>()!.SetOnClick(() => TryOn(i));
        FillStrip();
    }

    /// <summary>Also ends a spin, without a word to the host.</summary>
    public void Clear()
    {
        data = null;
        dyePreviewColorIdx = -1;
        dyeSpinner.ClearCells();
    }

    /// <summary>
    /// The player's record has changed. A colour that was drawn although no answer came shows now; one that is awaited waits.
    /// </summary>
    public void Follow(TItem item)
    {
        DimWithoutTicket();
        if (data == null || IsDrawing || item.id == data.id && item.color1 == data.color1 && item.level == data.level)
            return;
        Load(item, _host);
        _host.Refresh();
    }

    public void Refresh()
    {
        if (data == null)
            return;
        panelDyeMinLevel.SetActive(IsBelowMinLevel);
        txtDyeMinLevel.Text = LocalizerUtility.L(
            Palette.Count == 0 ? "Popup_Inventory_Management_Dye" : "Popup_Inventory_Management_Dye_Level"
        );
        panelNoColors.SetActive(Palette.Count == 0);
        foreach (var part in colorParts)
            part.SetActive(Palette.Count > 0);
        dyeButtonVeil.SetActive(Palette.Count == 0);
        btnResetDye.Interactable = data.color1 != 0;
        DimWithoutTicket();
        panelDyePreviewing.SetActive(IsPreviewing);
        foreach (var (i, mark) in dyePreviewSelections.Index())
            mark.SetActive(i == dyePreviewColorIdx);
    }

    /// <summary>Moves the preview along the palette, round both ends.</summary>
    public void Step(int cursor)
    {
        if (data == null || dyeSpinner.spinning)
            return;
        dyePreviewColorIdx = Math.Max(0, dyePreviewColorIdx) + cursor;
        if (dyePreviewColorIdx >= Palette.Count)
            dyePreviewColorIdx = 0;
        else if (dyePreviewColorIdx < 0)
            dyePreviewColorIdx = Palette.Count - 1;
        _host.Refresh();
    }

    public void AskForReset(string clickSound) => Ask(clickSound, "AlertUpgradeAccessoryDyeReset", isReset: true, ShowReset);

    public void AskForRandomColor(string clickSound) => Ask(clickSound, "AlertUpgradeAccessoryDye", isReset: false, Reveal);

    // The strip needs its width, which it has only while it shows.
    protected override void OnEnable()
    {
        if (data != null && !dyeSpinner.spinning)
            FillStrip();
    }

    /// <summary>A click on a colour does what the arrows do.</summary>
    private void TryOn(int place)
    {
        GameManager.Get().PlayClick();
        Step(place - dyePreviewColorIdx);
    }

    private void DimWithoutTicket() => ItemWidgets.Dim(btnRandomDye, Palette.Count > 0 && OwnedItems.CountOf(ItemIDs.SCROLL_DYE) < 1);

    private void FillStrip() => dyeSpinner.Init(Palette.Count, (i, cell) => cell.GetComponent<Cell_Color>()!.panelColor.Color = Palette[i]);

    private void Take(TItem item)
    {
        data = item;
        dyePreviewColorIdx = Math.Max(0, PlaceOf(item.color1));
    }

    /// <returns>-1 for a colour that is not in the palette.</returns>
    private int PlaceOf(uint color) => Palette.Select(Utility.ToColor).ToList().IndexOf(color);

    private void Ask(string clickSound, string question, bool isReset, Action<TItem> show)
    {
        if (IsBelowMinLevel || dyeSpinner.spinning)
            return;
        GameManager.Get().PlayFX(clickSound);
        var request = UpgradeRequest.For(data!.id, UpgradeItemType.DYE_ACCESSORY);
        request.param2 = isReset ? 1 : 0;
        ItemWidgets.Confirm(question, () =>
        {
            _isAsking = true;
            request.Send(OnSuccess, OnReply);
        });

        void OnReply(UpgradeItem.Result? result)
        {
            _isAsking = false;
            if (
                result is not { status: >= StatusCode.SUCCESS }
                && IsAlive
                && data?.id == request.id
                && OwnedItems.CopyOf(request.id) is { } item
            )
                Follow(item);
        }

        void OnSuccess(UpgradeItem.Result result)
        {
            if (IsAlive && data?.id == request.id && OwnedItems.Find(request.id) is { } dyed)
                show(dyed);
        }
    }

    private void ShowReset(TItem item)
    {
        data = Utility.Clone(item);
        dyePreviewColorIdx = 0;
        _host.OnColorReset();
        _host.Refresh();
    }

    private void Reveal(TItem item)
    {
        _host.OnRevealStarted();
        dyeSpinner.Spin(PlaceOf(item.color1), () =>
        {
            Take(Utility.Clone(item));
            _host.OnRevealEnded();
            _host.Refresh();
        });
    }
}
