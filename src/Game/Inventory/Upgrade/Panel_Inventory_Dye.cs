/*
 * Lets the player try the colours of an accessory and asks the server to dye it or to reset it.
 * Initialize builds a toggle for each palette colour when another item comes, then previews the
 * present colour. A button leads through Ask and its yes/no popup to the request, whose reply
 * Reveal handles: a random colour spins the strip first, anything else goes straight to
 * ShowResult. From the request until ShowResult or Hide, _isDyeing makes Initialize return at
 * once.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Dyes what comes in several colours. The avatar tries any of them on; which one a dye gives is left to chance.</summary>
public sealed class Panel_Inventory_Dye : UpgradePanel
{
    private const int MinLevel = 3;

    public CanvasGroup canvasGroup = null!;
    public Button btnResetDye = null!,
        btnRandomDye = null!;

    /// <summary>Instead of the buttons while the item is too young.</summary>
    public GameObject panelDyeMinLevel = null!;

    /// <summary>One for each colour of the item.</summary>
    public Toggle cellDyePreviewColor = null!;

    public HorizontalSpinner dyeSpinner = null!;
    public Particles uiParticle = null!;

    private readonly List<Toggle> _colorCells = [];
    private TItem? _data;
    private bool _isDyeing;

    public override string DescKey => "Popup_Inventory_Management_Dye_Desc";

    /// <summary>
    /// Empty while no item is held, so it can be counted and walked without a null check.
    /// </summary>
    private IReadOnlyList<Color> Palette => _data?.GetData()?.dyeColors1 ?? [];

    /// <summary>
    /// A row without a palette must stay out, because Initialize always previews some cell, at
    /// least the first.
    /// </summary>
    public override bool Suits(ResourceItem row) => ResourceItem.IsAccessory(row.type, includeTrail: false) && row.dyeColors1.Count > 0;

    public override void Initialize(TItem data)
    {
        if (_isDyeing)
            return; // the strip has not said yet which colour it is
        // A redraw of the same item keeps its toggles. The item is stored before ShowPalette runs,
        // since Palette reads it from there.
        var isOther = _data?.id != data.id;
        _data = data;
        if (isOther)
            ShowPalette();
        var isOldEnough = data.level >= MinLevel;
        panelDyeMinLevel.SetActive(!isOldEnough);
        btnRandomDye.SetActive(isOldEnough);
        btnResetDye.SetActive(isOldEnough);
        btnResetDye.Interactable = data.color1 != 0;
        // A colour that is not in the palette has place -1, which Max turns into the first cell.
        Preview(Math.Max(0, PlaceOf(data.color1)));
    }

    public override void Hide()
    {
        base.Hide();
        (_data, _isDyeing, canvasGroup.Interactable) = (null, false, true);
        dyeSpinner.ClearCells();
        uiParticle.SetActive(false);
        LobbyScene.Current?.TryOn([]);
    }

    public void OnClickToResetColor() => Ask("AlertUpgradeAccessoryDyeReset", isReset: true);

    public void OnClickToRandomColor() => Ask("AlertUpgradeAccessoryDye", isReset: false);

    private void ShowPalette()
    {
        foreach (var cell in _colorCells)
            cell.GameObject.DestroyNow();
        _colorCells.Clear();
        // The template only serves for cloning and stays hidden; its clones are made active.
        cellDyePreviewColor.SetActive(false);
        foreach (var (i, color) in Palette.Index())
        {
            var cell = cellDyePreviewColor.Clone(cellDyePreviewColor.Transform.Parent, active: true);
            cell.Get<Panel>("Color")!.Color = color;
            cell.Clicked.Add(() =>
            {
                GameManager.Get().Play_Sub();
                Preview(i);
            });
            _colorCells.Add(cell);
        }
        dyeSpinner.Init(Palette.Count, (i, cell) => cell.Get<Panel>("Color")!.Color = Palette[i]);
    }

    /// <summary>The avatar wears the item in that colour, until somebody looks away.</summary>
    private void Preview(int color)
    {
        _colorCells[color].IsOn = true;
        // The colour goes on a clone, so the item held here keeps its real one while others are
        // tried.
        var tried = Utility.Clone(_data!);
        tried.color1 = Utility.ToColor(Palette[color]);
        LobbyScene.Current?.TryOn([tried]);
    }

    /// <summary>
    /// Compares the palette in its packed form. In a palette of three, the second colour gives 1,
    /// and a colour that is missing gives -1 from the default entry.
    /// </summary>
    private int PlaceOf(uint color) => Palette.Index().FirstOrDefault(entry => Utility.ToColor(entry.Item) == color, (-1, default)).Index;

    private void Ask(string question, bool isReset)
    {
        GameManager.Get().PlayClick_Default();
        // Built before the popup opens, so the answer concerns the item that was shown at the
        // click. Reveal reads param2 again to tell a reset, 1, from a random dye, 0.
        var request = new UpgradeItem
        {
            id = _data!.id,
            type = UpgradeItemType.DYE_ACCESSORY,
            param2 = isReset ? 1 : 0,
        };
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L(question), answer =>
            {
                if (answer == 0)
                    return;
                // Raised before the packet leaves, so that an item update ahead of the reply
                // cannot give the colour away.
                _isDyeing = true;
                WorldClient.Get().SendPacket(request, reply => Reveal(reply?.Get<UpgradeItem.Result>(), request), withLoading: true);
            });
    }

    /// <summary>A new colour comes out of the spinning strip; the plain one is there at once.</summary>
    private void Reveal(UpgradeItem.Result? result, UpgradeItem request)
    {
        // Hide clears the item, so a reply that comes after it ends here too.
        if (_data?.id != request.id)
            return; // he has gone on to something else
        // A missing reply, a refused one and a reset have nothing to reveal, so the strip is
        // skipped.
        if (result == null || !GameManager.Get().HandleCommonStatus(result) || request.param2 == 1)
            ShowResult();
        else if (MyPlayer.Get()?.GetItem(request.id, checkUntilAt: false, checkCount: false) is { } dyed)
        {
            GameManager.Get().PlayFX("SFX_UI_Color_Roulette");
            // The buttons rest until the strip stops and its callback reaches ShowResult.
            canvasGroup.Interactable = false;
            dyeSpinner.Spin(PlaceOf(dyed.color1), () =>
            {
                uiParticle.Colors = [Utility.ColorFrom(dyed.color1), Color.White];
                // Off and on again starts the burst anew if it is still active from the last dye.
                uiParticle.SetActive(false);
                uiParticle.SetActive(true);
                ShowResult();
            });
        }
    }

    /// <summary>
    /// The flag has to fall before Initialize is called, which would otherwise return without
    /// drawing the new colour.
    /// </summary>
    private void ShowResult()
    {
        (_isDyeing, canvasGroup.Interactable) = (false, true);
        if (MyPlayer.Get()?.GetItem(_data!.id, checkUntilAt: false, checkCount: false) is { } item)
            Initialize(item);
    }
}
