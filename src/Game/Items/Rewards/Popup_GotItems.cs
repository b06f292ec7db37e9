using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>Opens a present and then lists what was in it. It takes no input until the list is there.</summary>
public sealed class Popup_GotItems : UIPopup, IKeyLayer
{
    private const float OpeningSeconds = 3;
    private const float FadeSeconds = 1;
    private const int RebuyCount = 10;

    public Cell_GotItem prefabCell = null!;

    /// <summary>Holds the four opening effects by name: small stages in the world, each with its own camera.</summary>
    public Template effects = null!;

    /// <summary>Shows what the effects' cameras see.</summary>
    public RawImage rawImage = null!;

    /// <summary>Stands behind a name that has only a new colour.</summary>
    public Sprite? spriteNametagDefault;

    public ScrollView scrollRect = null!;

    /// <summary>The list scrolls when its rows need more.</summary>
    public float maxListHeight = 560;

    /// <summary>Shown while the shop has a summon selected.</summary>
    public GameObject buttonBuyGacha = null!;

    private GameObject _stages = null!;
    private bool _done;

    /// <summary>The opening is over and the buttons work.</summary>
    public bool IsDone => _done;

    bool IKeyLayer.IsReveal => true;

    public GameObject fxOpenGacha => Effect(nameof(fxOpenGacha));
    public GameObject fxOpenGachaGreat => Effect(nameof(fxOpenGachaGreat));
    public GameObject fxOpenAccessory => Effect(nameof(fxOpenAccessory));
    public GameObject fxEvent => Effect(nameof(fxEvent));

    /// <inheritdoc cref="Initialize"/>
    public static Popup_GotItems Open(IReadOnlyList<TItem> items, bool playGreat = false, bool Acc = false, bool Event = false)
    {
        var popup = GameManager.Get().ShowPopup<Popup_GotItems>();
        popup.Initialize(items, playGreat, Acc, Event);
        return popup;
    }

    /// <param name="Acc">Adds the accessory effect, as a hat, a face or a back among the items does.</param>
    /// <param name="Event">Plays the event effect instead of all others.</param>
    public void Initialize(IReadOnlyList<TItem> items, bool playGreat, bool Acc, bool Event)
    {
        Acc |= items.Any(static item => item.GetData() is { } row && ResourceItem.IsAccessory(row.type, includeTrail: false));
        fxOpenGacha.SetActive(!Event && !playGreat);
        fxOpenGachaGreat.SetActive(!Event && playGreat);
        fxOpenAccessory.SetActive(!Event && Acc);
        fxEvent.SetActive(Event);
        foreach (var item in items.TakeRows())
            AddRow(item);

        scrollRect.Content!.LayoutNow();
        scrollRect.GameObject.Rectangle!.Height = Math.Min(scrollRect.Content.Height, maxListHeight);
        buttonBuyGacha.SetActive(LobbyScene.Current?.SelectedSummon != null);
    }

    public override void OnOK()
    {
        if (_done)
            base.OnOK();
    }

    public override void OnCancel() => OnOK();

    public void OnBuyGacha()
    {
        if (!_done)
            return;
        OnOK();
        GameManager.Get().PlayClick();
        if (LobbyScene.Current?.SelectedSummon is { } summon)
            GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>().Initialize(summon, RebuyCount);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        prefabCell.SetActive(false);
        managedObjects.Add(_stages = effects.Create());
        rawImage.GameObject.GetOrAddComponent<WindowFilm>().Show(_stages.GetComponentsInChildren<Camera>(includeInactive: true));

        // In real time, or it could never be closed in a paused match.
        var group = contents!.GetOrAddComponent<CanvasGroup>();
        group.Alpha = 0;
        group.TweenAlpha(1, FadeSeconds).Delay(OpeningSeconds).Unscaled().OnComplete(() => _done = true);
    }

    private GameObject Effect(string name) => _stages.Transform.Children.First(child => child.GameObject.Name == name).GameObject;

    private void AddRow(TItem item)
    {
        if (item.GetData() is { } row)
            prefabCell.Clone(prefabCell.Transform.Parent, active: true).Show(item, row, spriteNametagDefault);
        else
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, $"Not found item. dataID={item.dataID}");
    }
}
