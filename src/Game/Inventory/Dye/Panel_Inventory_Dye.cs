/*
 * Connects a DyePage to the lobby while the dye tab is shown. Initialize loads an item into the
 * page, and Refresh then publishes the page's item and colour in two static properties and
 * announces them with an event. The page reports the stages of a colour reveal through IDyeHost,
 * which locks the tab and fires the particles. Hide undoes all of it: page, statics, burst and
 * lock.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The dye tab of <see cref="Popup_Inventory_Management"/>. The lobby's avatar wears what it previews.</summary>
public sealed class Panel_Inventory_Dye : UIPanel_New, IDyeHost
{
    private static readonly HostLocal<TItem?> SelectedItem = new();
    private static readonly HostLocal<Color?> PreviewColor = new();

    /// <summary>It lies outside the panel, over the avatar; the popup's layout names it.</summary>
    public Lobby_PreviewDrag? previewDrag;

    public CanvasGroup canvasGroup = null!;
    public DyePage page = null!;

    /// <summary>Bursts when a colour has been revealed.</summary>
    public Particles uiParticle = null!;

    /// <summary>Swallows clicks during the reveal.</summary>
    public GameObject blcok = null!;

    /// <summary>
    /// True once OnCreate has measured a burst with a real width and height. Until then
    /// SetParticleScale only hides the burst, since a zero size would spoil its division.
    /// </summary>
    private bool initFirstScale;
    private Vector3 firstParticleScale;
    private Vector2 firstParticleRectWidthAndHeight;

    /// <summary>The item whose colour is previewed; none without a preview.</summary>
    public static TItem? selectedItemID
    {
        get => SelectedItem.Value;
        set => SelectedItem.Value = value;
    }

    public static Color? dyePreviewColor
    {
        get => PreviewColor.Value;
        set => PreviewColor.Value = value;
    }

    /// <summary>
    /// A null item leaves the tab as it was, including an item loaded earlier.
    /// </summary>
    public void Initialize(TItem? data)
    {
        if (data == null)
            return;
        previewDrag?.target = LobbyScene.Current?.PreviewTarget;
        previewDrag?.target?.LocalRotation = Quaternion.Identity;
        page.Load(data, this);
        SetParticleScale();
        Refresh();
    }

    public override void Refresh()
    {
        if (page.data == null)
            return;
        page.Refresh();
        page.btnRandomDye.SetActive(!page.IsBelowMinLevel);
        page.btnResetDye.SetActive(!page.IsBelowMinLevel);
        // Both values are written before the event goes out, so that a listener reading them gets
        // the new item and colour.
        selectedItemID = page.data;
        dyePreviewColor = page.PreviewColor;
        GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_SELECTED);
    }

    public override void Hide()
    {
        base.Hide();
        // Asked before the page is cleared, because the reset event below is sent only if an item
        // was loaded.
        var hadItem = page.data != null;
        page.Clear();
        selectedItemID = null;
        dyePreviewColor = null;
        uiParticle.SetActive(false);
        // A tab hidden in the middle of a reveal would otherwise come back locked.
        Lock(false);
        if (hadItem)
            GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_RESET);
    }

    /// <summary>Fits the burst to the strip, whose width follows the window.</summary>
    public void SetParticleScale()
    {
        if (initFirstScale)
        {
            // A strip of 300 by 40 against a first size of 200 by 20 gives the ratio (1.5, 2): X
            // and Y become 1.5 times the first Y scale, and Z twice the first Z scale.
            var ratio = page.dyeSpinner.GameObject.Rectangle!.Size / firstParticleRectWidthAndHeight;
            var scale = ratio.X * firstParticleScale.Y;
            uiParticle.Transform.LocalScale = new Vector3(scale, scale, firstParticleScale.Z * ratio.Y);
        }
        uiParticle.SetActive(false);
    }

    public void OnClickToNextColor(int cursor)
    {
        PlayClick();
        page.Step(cursor);
    }

    public void OnClickToResetColor() => page.AskForReset(UISounds.ClickDefault);

    public void OnClickToRandomColor() => page.AskForRandomColor(UISounds.ClickDefault);

    void IDyeHost.OnRevealStarted()
    {
        Play_SFX_UI_Color_Roulette();
        Lock(true);
    }

    void IDyeHost.OnRevealEnded()
    {
        uiParticle.Colors = [page.PreviewColor, Color.White];
        // Switched off first, so that switching on is a real change even if the last burst is
        // still active.
        uiParticle.SetActive(false);
        uiParticle.SetActive(true);
        Lock(false);
    }

    void IDyeHost.OnColorReset() { }

    protected override void OnCreate()
    {
        firstParticleScale = uiParticle.Transform.LocalScale;
        firstParticleRectWidthAndHeight = uiParticle.GameObject.Rectangle!.SizeDelta;
        initFirstScale = firstParticleRectWidthAndHeight is { X: > 0, Y: > 0 };
    }

    private void Lock(bool isLocked)
    {
        canvasGroup.Interactable = !isLocked;
        blcok.SetActive(isLocked);
    }
}
