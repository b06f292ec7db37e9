using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>Reveals received items card by card, and after a draw offers another one.</summary>
public sealed partial class Popup_ItemReward : UIPopup_Base, IKeyLayer
{
    public const int ROW_COUNT_MAX = 5;

    /// <summary>From this grade on an item gets the better effects.</summary>
    internal const int GreatGrade = 2;

    private const float FirstWait = 0.5f;
    private const float StartScale = 0.3f;
    private static readonly Color GreatColor = new(0.5450981f, 0, 1, 1);

    public ScrollView scrollRect = null!;

    /// <summary>The cards' parent, which wraps them into rows.</summary>
    public Panel rectItem_Root = null!;

    /// <summary>Seconds for each card.</summary>
    public float actionDuration = 1;

    /// <summary>Hears a click anywhere.</summary>
    public Button buttonHideInScrollRect = null!;

    /// <summary>Skips the reveal, and afterwards closes.</summary>
    public Button buttonClose = null!;

    /// <summary>The height of the view with more than one row.</summary>
    public float contentHeight_OverWidth = 760;

    public float contentHeight = 440;
    public float defaultItemWidth = 234;

    private readonly List<Card_Item> itemUIs = [];
    private Action? callback;
    private IReadOnlyList<TItem> itemDatas = [];
    private Routine? coAction;
    private bool isSkip;
    private bool _isRevealing;
    private bool _isAdReward;
    private Tween _growth;

    [RuntimeState]
    public Gacha_Type GachaType { get; private set; }

    /// <summary>All cards are there.</summary>
    public bool IsDone => !_isRevealing;

    private bool IsWide => itemDatas.Count > ROW_COUNT_MAX;

    /// <summary>Reveals items that came from no draw.</summary>
    public static Popup_ItemReward Open(IReadOnlyList<TItem> items) => OpenOver(cinematic: null, items, isAdReward: false);

    /// <summary>Reveals items over a finished cut-scene, which goes when the popup closes.</summary>
    internal static Popup_ItemReward OpenOver(Cinematic_Reward? cinematic, IReadOnlyList<TItem> items, bool isAdReward)
    {
        var game = GameManager.Get();
        var popup = game.SpawnPopup<Popup_ItemReward>(cinematic?.Canvas.Transform ?? game.scene.OrNull()?.PopupRoot);
        popup.Initialize(items, callback: null, cinematic?.GachaType ?? Gacha_Type.Gacha_None, isAdReward);
        popup.AddCallback_Hide(_ => cinematic?.Hide());
        return popup;
    }

    /// <param name="callback">Runs when the last card is there.</param>
    /// <param name="type">The draw that gave the items.</param>
    public void Initialize(IReadOnlyList<TItem> itemDatas, Action? callback, Gacha_Type type, bool isAdReward)
    {
        objReGacha.SetActive(false);
        redSoulMoney.SetActive(false);
        GachaType = type;
        _isAdReward = isAdReward;
        if (_isRevealing)
            return;

        this.callback = callback;
        this.itemDatas = [.. itemDatas];
        MarkNew(itemDatas);
        buttonHideInScrollRect.Interactable = true;
        foreach (var ticket in tickets)
            ticket.SetActive(false);
        coAction = Run(Reveal());
    }

    public void OnClickToScreen() => OnCancel();

    /// <summary>Skips the rest of a running reveal; afterwards it closes.</summary>
    public void OnCancel()
    {
        if (_isRevealing)
            isSkip = true;
        else
            OnClickToCancel();
    }

    bool IKeyLayer.IsReveal => true;

    bool IKeyLayer.HandleEscape()
    {
        OnCancel();
        return true;
    }

    public override void Release()
    {
        base.Release();
        coAction?.Stop();
        _growth.Kill();
        foreach (var card in itemUIs)
        {
            card.RemoveEffect();
            Card_Item.HideEffects(card.Zero_Root);
            card.Main_Root.LocalScale = Vector3.One;
            card.Hide();
        }
        itemUIs.Clear();
        _isRevealing = false;
        isSkip = false;
        callback = null;
        itemDatas = [];
    }

    private static int RowsOf(int cards) => (cards + ROW_COUNT_MAX - 1) / ROW_COUNT_MAX;

    // In real time: a purchase may be made in a paused match.
    private IEnumerator<Wait?> Reveal()
    {
        _isRevealing = true;
        buttonClose.Label = LocalizerUtility.L("Popup_ItemReward_Skip");
        LayOut();
        yield return Wait.RealSeconds(FirstWait);

        for (var i = 0; i < itemDatas.Count; i++)
        {
            var card = AddCard(i);
            if (!isSkip)
                _growth = card.Main_Root.TweenScale(1, actionDuration).From(StartScale).Ease(Ease.CubicOut).Unscaled();
            for (var waited = 0f; waited < actionDuration && !isSkip; waited += Time.UnscaledDelta)
                yield return null;
            _growth.Kill();
            card.Main_Root.LocalScale = Vector3.One;
        }

        buttonHideInScrollRect.Interactable = false;
        _isRevealing = false;
        buttonClose.Label = LocalizerUtility.L("Popup_ItemReward_Close");
        if (GachaType != Gacha_Type.Gacha_None)
            ShowReGacha();
        callback?.Invoke();
        if (IsWide)
            yield break; // clicks and drags belong to the list
        yield return Wait.RealSeconds(actionDuration);
        buttonHideInScrollRect.Interactable = true;
    }

    // The row has its final width from the start, so no card moves when the next one comes.
    private void LayOut()
    {
        var columns = Math.Clamp(itemDatas.Count, 1, ROW_COUNT_MAX);
        var padding = rectItem_Root.Padding;
        rectItem_Root.GameObject.Rectangle!.MinWidth =
            padding.Left + padding.Right + defaultItemWidth * columns + rectItem_Root.Gap.X * (columns - 1);
        scrollRect.GameObject.Rectangle!.Height = IsWide ? contentHeight_OverWidth : contentHeight;
        scrollRect.ScrollToTop();
    }

    private Card_Item AddCard(int index)
    {
        GameManager.Get().Play_Get();
        var card = Card_Item.Spawn(rectItem_Root.Transform);
        card.Initialize(itemDatas[index]);
        card.InitCallback();
        card.SetButtonLockButton(false);
        itemUIs.Add(card);

        if (index >= 2 * ROW_COUNT_MAX && index % ROW_COUNT_MAX == 0)
        {
            scrollRect.Content!.LayoutNow();
            scrollRect.ScrollTo(card.GameObject.Rectangle!, isSkip ? 0 : actionDuration);
        }

        var isGreat = itemDatas[index].GetData()?.grade >= GreatGrade;
        if (!isSkip || RowsOf(index + 1) >= RowsOf(itemDatas.Count) - 1)
            Tint(AddEffect("fx_itemReward", card.Back_Root), isGreat ? GreatColor : Color.White);
        if (isGreat)
            AddEffect("fx_itemunique", card.Zero_Root);
        return card;
    }

    private static GameObject? AddEffect(string name, Transform? root) =>
        GameEffectManager.AddEffect(E_GAME_EFFECT.LOBBY, name, parent: root, isLocal: true);

    private static void Tint(GameObject? effect, Color color)
    {
        foreach (var particles in effect?.GetComponentsInChildren<Particles>() ?? [])
            particles.Colors = [color];
    }

    /// <summary>Lights the badge on the lobby's bag, whether the player sees the reveal or not.</summary>
    internal static void MarkNew(IReadOnlyList<TItem> items)
    {
        if (!items.Any(static item => item.GetData() is { } row && ResourceItem.IsInventoryItem(row.type)))
            return;
        Preferences.Set(Constants.Key.NEW_INVENTORY_ITEM, 1);
        Preferences.Flush();
        GameManager.Get().DispatchEvent(GameEventType.LOBBY_INVENTORY_NEW_BADGE);
    }
}
