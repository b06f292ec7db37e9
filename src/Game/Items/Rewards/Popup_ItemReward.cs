using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>Uncovers what the player got, card by card. A touch uncovers the rest at once, the next one closes it.</summary>
public sealed class Popup_ItemReward : UIPopup_Base
{
    /// <summary>Cards that stand beside each other, at least on an upright screen.</summary>
    private const int ROW_COUNT_MAX = 4;

    /// <summary>Coins that fly to their counter, however many there were.</summary>
    private const int FLYING_COUNT = 8;

    public ScrollView scrollRect = null!;

    /// <summary>The cards stand here.</summary>
    public Transform rectItem_Root = null!;

    /// <summary>Skips, and in the end closes.</summary>
    public Button buttonClose = null!;

    /// <summary>For the great moments.</summary>
    public Particles confetti = null!;

    /// <summary>Another turn of the machine that all this came from.</summary>
    public ReGacha objReGacha = null!;

    /// <summary>Seconds for each card.</summary>
    public float actionDuration = 0.5f;

    /// <summary>Of the view with one row, and with more.</summary>
    public float contentHeight = 330,
        contentHeight_OverWidth = 640;

    private readonly List<Card_Item> _cards = [];
    private IReadOnlyList<TItem> _items = [];
    private bool _isSkip;

    /// <summary>All cards are there.</summary>
    [RuntimeState]
    public bool IsDone { get; private set; }

    /// <inheritdoc cref="Initialize(IReadOnlyList{TItem}, ResourceItem, bool)"/>
    /// <param name="parent">Where it lies; usually with the other popups.</param>
    public static Popup_ItemReward? Open(
        IReadOnlyList<TItem> items,
        ResourceItem? gacha = null,
        bool isGreat = false,
        Transform? parent = null
    )
    {
        var popup =
            GameManager.Get().SpawnPopup<Popup_ItemReward>(parent ?? GameManager.Get().scene.OrNull()?.PopupRoot) as Popup_ItemReward;
        popup?.Initialize(items, gacha, isGreat);
        return popup;
    }

    /// <param name="gacha">The capsule machine that gave them; it offers another turn.</param>
    /// <param name="isGreat">With confetti.</param>
    public void Initialize(IReadOnlyList<TItem> items, ResourceItem? gacha = null, bool isGreat = false)
    {
        confetti.SetActive(isGreat);
        _items = items;
        IsDone = _isSkip = false;
        buttonClose.Label = LocalizerUtility.L("Popup_ItemReward_Skip");
        objReGacha.Hide();
        scrollRect.GameObject.Rectangle!.Height = items.Count > ROW_COUNT_MAX ? contentHeight_OverWidth : contentHeight;
        Run(Reveal(gacha));
    }

    /// <summary>A touch anywhere.</summary>
    public void OnClickToScreen()
    {
        if (!IsDone)
            _isSkip = true;
        else
            OnClickToCancel();
    }

    public override void Release()
    {
        base.Release();
        FlyMoney();
        foreach (var card in _cards)
            card.Hide();
        _cards.Clear();
    }

    private IEnumerator<Wait?> Reveal(ResourceItem? gacha)
    {
        foreach (var item in _items)
        {
            for (var waited = 0f; waited < actionDuration && !_isSkip; waited += Time.UnscaledDelta)
                yield return null;
            Uncover(item);
        }
        TellBag();
        IsDone = true;
        buttonClose.Label = LocalizerUtility.L("Popup_ItemReward_Close");
        if (gacha != null)
            objReGacha.Show(gacha, _items.Count, Hide);
    }

    private void Uncover(TItem item)
    {
        if (Card_Item.Spawn(rectItem_Root) is not { } card)
            return;
        _cards.Add(card);
        card.showsName = true;
        card.Initialize(item);
        card.Reveal(actionDuration);
        GameManager.Get().Play_Get();
        scrollRect.ScrollToBottom();
    }

    /// <summary>Money is counted in the lobby, so it goes there.</summary>
    private void FlyMoney()
    {
        var counters = Bezier_Manager.Get();
        if (_items.Any(static item => item.dataID == ItemIDs.COIN))
            counters?.StartBezier(0, FLYING_COUNT);
        if (_items.Any(static item => item.dataID is ItemIDs.RED_SOUL or ItemIDs.RUBY))
            counters?.StartBezier(1, FLYING_COUNT);
        _items = [];
    }

    /// <summary>The bag in the lobby says that something new is in it.</summary>
    private void TellBag()
    {
        if (!_items.Any(static item => item.GetData() is { } row && ResourceItem.IsInventoryItem(row.type)))
            return;
        Preferences.Set(Constants.Key.NEW_INVENTORY_ITEM, 1);
        Preferences.Flush();
        GameManager.Get().DispatchEvent(GameEventType.LOBBY_INVENTORY_NEW_BADGE);
    }
}
