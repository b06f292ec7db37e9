/*
 * Redraws its window from three values: the costume in baseData, the loose badges in subDatas and
 * the chosen id in selectedIDs. The Initialize with arguments fills the first two, and OnSelected
 * changes the third. Both equip clicks ask the player first and then go through Send, whose
 * callback looks the costume up again. While the popup is open, MY_PLAYER_UPDATED rebuilds the
 * list and drops a choice that is no longer in it. Slots are counted 0 to 2 in the same order
 * throughout.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Attaches badges to a costume and takes them off: one for the weapon, one for the hat and one for the back.</summary>
[PopupFolder("Inventory")]
public sealed class Popup_Inventory_Badge : UIPopup_Base
{
    internal const string Question = "AlertUpgradeAccessory";

    public Lobby_Tickets tickets = null!;
    public Image imageEquipBadge_1 = null!;
    public Image imageEquipBadge_2 = null!;
    public Image imageEquipBadge_3 = null!;
    public Transform transBaseItem_Root = null!;
    public ScrollView scrollRect = null!;
    public GameObject textEmpty = null!;
    public Button btAttach = null!;

    private readonly BadgeCards subCardItem = new();
    private TItem? baseData;
    private TItem[] subDatas = [];
    private Card_Item? baseItemAccessory;

    /// <summary>The chosen badge.</summary>
    private long? selectedIDs;

    /// <summary>The player's badges that are on no costume.</summary>
    public static TItem[] LooseBadges()
    {
        var owned = MyPlayer.Get()?.bag.FindAll(OwnedItems.IsListed) ?? [];
        // Gathers the slot values of all owned items into one set, so each badge needs a single
        // lookup. Empty slots add their 0 as well.
        var attached = owned.SelectMany(SlotsOf).ToHashSet();
        return [.. owned.Where(item => ResourceItem.IsBadge(item.GetData()!.type) && !attached.Contains(item.id))];
    }

    public override void Initialize()
    {
        base.Initialize();
        selectedIDs = null;
    }

    public void Initialize(TItem? baseData, TItem[] subDatas)
    {
        this.baseData = baseData;
        this.subDatas = subDatas;
        Refresh();
        OnTopScrollView();
    }

    /// <summary>The costume and the choice stay, as long as there are such things.</summary>
    public override void HandleEvent(GameEvent e)
    {
        if (e.type != GameEventType.MY_PLAYER_UPDATED || !GameManager.Get().IsOpen(this))
            return;
        // Looked up anew by id, because the update may have changed the costume's slots; the
        // result may be null, and the window then shows no costume.
        baseData = baseData == null ? null : OwnedItems.CopyOf(baseData.id);
        subDatas = LooseBadges();
        if (!Array.Exists(subDatas, badge => badge.id == selectedIDs))
            selectedIDs = null;
        Refresh();
    }

    public override void Refresh()
    {
        tickets.Refresh();
        Refresh_BaseCard();
        Refresh_SubCard();
        Refresh_Equip();
    }

    public Card_Item_small? GetCard(long id) => subCardItem.Find(id);

    public void OnTopScrollView()
    {
        scrollRect.StopMoving();
        scrollRect.ScrollToTop();
    }

    /// <summary>Chooses a badge in place of the last one; the same one again chooses none.</summary>
    public void OnSelected(TItem data)
    {
        // A badge without a card in the list cannot be chosen.
        if (GetCard(data.id) == null)
            return;
        // Clicking 7 and then 9 leaves 9; clicking 9 again leaves null, which disables the attach
        // button.
        selectedIDs = selectedIDs == data.id ? null : data.id;
        Refresh_SubCard();
    }

    public void OnClickToEquip()
    {
        Play_Get();
        // The id is taken at the click, so a choice that changes while the question is open does
        // not alter what is sent. The costume is read only at the answer, in Send.
        if (selectedIDs is { } badge)
            ItemWidgets.Confirm(Question, () => Send(UpgradeItemType.BADGE_EQUIP, badge));
    }

    /// <param name="index">0 the weapon's slot, 1 the hat's, 2 the back's.</param>
    public void OnClickToUnequip(int index)
    {
        // SlotsOf gives three entries, so any other index would throw in BadgeIn.
        if (index is < 0 or > 2)
            return;
        Play_Close();

        // The server gets the slot's badge as it was at the click and as it is at the answer.
        if (BadgeIn(index) is not 0 and var badge)
            ItemWidgets.Confirm(Question, () => Send(UpgradeItemType.BADGE_UNEQUIP, badge, BadgeIn(index)));
    }

    public void OnClickToMerger()
    {
        Play_Sub();
        GameManager.Get().SpawnPopup_Normal<popup_Inventory_Merger>().Initialize(subDatas);
    }

    /// <summary>
    /// This order must match the index of OnClickToUnequip and the images in Refresh_Equip.
    /// </summary>
    private static long[] SlotsOf(TItem costume) => [costume.badge_weapon, costume.badge_hat, costume.badge_back];

    /// <summary>
    /// 0 means an empty slot and also that there is no costume, so callers need just one test.
    /// </summary>
    private long BadgeIn(int slot) => baseData == null ? 0 : SlotsOf(baseData)[slot];

    private void Send(int type, params long[] badges)
    {
        if (baseData is not { } costume)
            return;
        // The costume's id is held in a local, so the callback reads the same costume even if
        // baseData has changed meanwhile. The callback leaves subDatas alone; HandleEvent renews
        // that list.
        UpgradeRequest
            .For(costume.id, type, badges)
            .Send(_ =>
            {
                baseData = OwnedItems.CopyOf(costume.id);
                selectedIDs = null;
                Refresh();
            });
    }

    private void Refresh_BaseCard()
    {
        // Spawned at the first refresh and afterwards only shown, hidden or refilled.
        baseItemAccessory ??= Card_Item.Spawn(transBaseItem_Root);
        baseItemAccessory.SetActive(baseData != null);
        if (baseData == null)
            return;
        baseItemAccessory.Initialize(baseData);
        baseItemAccessory.InitCallback();
        baseItemAccessory.SetButtonLockButton(false);
    }

    private void Refresh_SubCard()
    {
        subCardItem.Show(scrollRect.Content!, subDatas, id => id == selectedIDs, OnSelected);
        textEmpty.SetActive(subDatas.Length == 0);
        btAttach.Interactable = selectedIDs != null;
    }

    private void Refresh_Equip()
    {
        Image[] slots = [imageEquipBadge_1, imageEquipBadge_2, imageEquipBadge_3];
        foreach (var (i, slot) in slots.Index())
        {
            // The slot's image is hidden both when the slot is empty and when its badge is not
            // found among the owned items.
            var badge = BadgeIn(i) == 0 ? null : OwnedItems.Find(BadgeIn(i));
            slot.Sprite = badge?.GetData()?.sprite;
            slot.SetActive(badge != null);
        }
    }
}
