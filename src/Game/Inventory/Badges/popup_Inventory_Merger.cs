/*
 * Holds the loose badges in datas and the ids of the chosen ones in selectedIDs, from which the
 * cards, the slots and the merge button are drawn. OnSelected edits the choice, OnClickToMerger
 * asks and sends it, and OnMerged removes the used badges and opens a popup for what was gained.
 * MY_PLAYER_UPDATED replaces datas with the current loose badges while the popup is open.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Merges up to three badges. The server judges the choice and decides what comes of it.</summary>
[PopupFolder("Inventory")]
public sealed class popup_Inventory_Merger : UIPopup_Base
{
    private const int MaxBadges = 3;

    public Lobby_Tickets tickets = null!;
    public ScrollView scrollRect = null!;

    /// <summary>A slot for each chosen badge.</summary>
    public Image[] imageBadge_Merger = [];

    public GameObject textEmpty = null!;
    public Button btMerge = null!;

    private readonly BadgeCards cardItem = new();

    /// <summary>In the order of choosing.</summary>
    private readonly List<long> selectedIDs = [];

    private TItem[] datas = [];

    public override void Initialize()
    {
        base.Initialize();
        selectedIDs.Clear();
    }

    public void Initialize(TItem[] datas)
    {
        this.datas = datas;
        OnTopScrollView();
        Refresh();
    }

    /// <summary>The choice keeps what is still there.</summary>
    public override void HandleEvent(GameEvent e)
    {
        if (e.type != GameEventType.MY_PLAYER_UPDATED || !GameManager.Get().IsOpen(this))
            return;
        datas = Popup_Inventory_Badge.LooseBadges();
        // Removing in place keeps the order of choosing, and the slots close up: with 4, 8 and 9
        // chosen and 8 gone, 9 moves to the second slot.
        selectedIDs.RemoveAll(id => !Array.Exists(datas, badge => badge.id == id));
        Refresh();
    }

    public override void Refresh()
    {
        tickets.Refresh();
        Refresh_SubCard();
        Refresh_MergeCard();
    }

    public Card_Item_small? GetCard(long id) => cardItem.Find(id);

    public void OnTopScrollView()
    {
        scrollRect.StopMoving();
        scrollRect.ScrollToTop();
    }

    public void OnSelected(TItem data)
    {
        if (GetCard(data.id) is not { } card)
            return;
        // Removal is tried first, so a second click takes a badge out even when three are chosen.
        // A click on a fourth changes nothing.
        if (!selectedIDs.Remove(data.id) && selectedIDs.Count < MaxBadges)
            selectedIDs.Add(data.id);
        card.Refresh_Selected(selectedIDs.Contains(data.id));
        Refresh_MergeCard();
    }

    public void OnClickToMerger()
    {
        Play_Sub();
        ItemWidgets.Confirm(Popup_Inventory_Badge.Question, () =>
        {
            // Counted again at the answer, because an update may have emptied the choice while the
            // question was open. The first chosen badge is the request's target and is also in the
            // list of ids.
            if (selectedIDs.Count > 0)
                UpgradeRequest.For(selectedIDs[0], UpgradeItemType.BADGE_MERGER, selectedIDs).Send(OnMerged);
        });
    }

    public void OnClickToReset()
    {
        Play_Sub();
        selectedIDs.Clear();
        Refresh();
    }

    private void OnMerged(UpgradeItem.Result result)
    {
        // Must run before the choice is cleared, since it filters by it. It makes a new array, so
        // the one handed over by the opening popup stays as it was.
        datas = Array.FindAll(datas, badge => !selectedIDs.Contains(badge.id));
        selectedIDs.Clear();
        Refresh();
        if (result.addItems.Count > 0)
            Popup_GotItems.Open(result.addItems);
    }

    private void Refresh_SubCard()
    {
        cardItem.Show(scrollRect.Content!, datas, selectedIDs.Contains, OnSelected);
        textEmpty.SetActive(datas.Length == 0);
    }

    private void Refresh_MergeCard()
    {
        btMerge.Interactable = selectedIDs.Count > 0;
        foreach (var (i, slot) in imageBadge_Merger.Index())
        {
            // Slot i shows the badge chosen i-th; slots beyond the choice are hidden.
            slot.SetActive(i < selectedIDs.Count);
            if (i < selectedIDs.Count && Array.Find(datas, badge => badge.id == selectedIDs[i]) is { } chosen)
                slot.Sprite = chosen.GetData()?.sprite;
        }
    }
}
