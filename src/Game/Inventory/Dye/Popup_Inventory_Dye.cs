/*
 * Shows a DyePage in its own popup and publishes its item and colour in statics separate from
 * those of the dye tab. Initialize loads the page, Refresh publishes and announces, and Release
 * clears and announces the reset. In between, HandleEvent passes changes of the player's bag on to
 * the page, and the IDyeHost calls block input during a reveal.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The dye page as a popup of its own.</summary>
[PopupFolder("Inventory")]
public sealed class Popup_Inventory_Dye : UIPopup_Base, IDyeHost
{
    private static readonly HostLocal<TItem?> SelectedItem = new();
    private static readonly HostLocal<Color?> PreviewColor = new();

    public Lobby_PreviewDrag previewDrag = null!;
    public CanvasGroup canvasGroup = null!;
    public Lobby_Tickets tickets = null!;
    public DyePage page = null!;

    /// <summary>The item whose colour is previewed; none without a preview.</summary>
    public static TItem? selectedItemID => SelectedItem.Value;

    public static Color? dyePreviewColor => PreviewColor.Value;

    /// <param name="previewTarget">What a drag over the avatar turns.</param>
    public void Initialize(TItem data, Transform? previewTarget)
    {
        previewDrag.target = previewTarget;
        page.Load(data, this);
        Refresh();
    }

    public override void Release()
    {
        base.Release();
        page.Clear();
        SelectedItem.Value = null;
        PreviewColor.Value = null;
        // Undoes the block of a reveal that was still running at release.
        canvasGroup.Interactable = true;
        // Sent after the statics are empty, and here without asking whether an item was loaded.
        GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_RESET);
    }

    public override void HandleEvent(GameEvent e)
    {
        // Without a loaded item the lookup uses id 0, and the page is left alone if the bag has no
        // such entry. The page gets a copy, so later updates of the bag do not alter what it
        // holds.
        if (
            e.type == GameEventType.MY_PLAYER_UPDATED
            && GameManager.Get().IsOpen(this)
            && OwnedItems.CopyOf(page.data?.id ?? 0) is { } item
        )
            page.Follow(item);
    }

    public override void Refresh()
    {
        tickets.Refresh();
        page.Refresh();
        SelectedItem.Value = page.data;
        PreviewColor.Value = page.PreviewColor;
        GameManager.Get().DispatchEvent(GameEventType.TAB_SHOP_ITEM_SELECTED);
    }

    public void OnClickToNextColor(int cursor)
    {
        PlayClick_Default();
        page.Step(cursor);
    }

    public void OnClickToResetColor() => page.AskForReset(UISounds.ClickDefault);

    public void OnClickToRandomColor() => page.AskForRandomColor(UISounds.ClickDefault);

    void IDyeHost.OnRevealStarted() => canvasGroup.Interactable = false;

    void IDyeHost.OnRevealEnded() => canvasGroup.Interactable = true;

    void IDyeHost.OnColorReset() => Popup_AccessoryDetails.Current?.Refresh();
}
