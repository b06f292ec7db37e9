using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>Opens a present and then lists what was in it. It takes no input until the list is there.</summary>
public sealed class Popup_GotItems : UIPopup
{
    private const float OpeningSeconds = 3;
    private const float FadeSeconds = 1;
    private const int RebuyCount = 10;

    /// <summary>Its children are "ItemName", "ItemIcon", "ItemGrade" and "Panel_PreviewName" with "MyName".</summary>
    public GameObject prefabCell = null!;

    /// <summary>Holds the four opening effects by name: small stages in the world, each with its own camera.</summary>
    public Template effects = null!;

    /// <summary>Shows what the effects' cameras see.</summary>
    public RawImage rawImage = null!;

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
        foreach (var item in items)
            FillRow(prefabCell.Clone(prefabCell.Transform.Parent, active: true), item);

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

    private static bool HasGradeMark(ResourceItem.Type type) =>
        type is ResourceItem.Type.AVATAR or ResourceItem.Type.ZOMBIE_AVATAR || ResourceItem.IsAccessory(type, includeTrail: false);

    private static void ShowSprite(Image? image, Sprite? sprite)
    {
        image?.Sprite = sprite;
        image?.Enabled = sprite != null;
    }

    private GameObject Effect(string name) => _stages.Transform.Children.First(child => child.GameObject.Name == name).GameObject;

    private void FillRow(GameObject cell, TItem item)
    {
        if (item.GetData() is not { } row)
        {
            cell.SetActive(false);
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, $"Not found item. dataID={item.dataID}");
            return;
        }
        cell.Get<Text>("ItemName")!.Text = item.GetName();
        var icon = cell.Get<Image>("ItemIcon")!;
        ShowSprite(icon, row.spriteCard.Get() ?? row.sprite.Get());
        ShowSprite(cell.Get<Image>("ItemGrade"), HasGradeMark(row.type) ? GlobalData.Get().spriteGrades.GetSafe(row.grade) : null);

        if (cell.Get<Image>("Panel_PreviewName") is not { } preview)
            return;
        var isNametag = row.type == ResourceItem.Type.NAMETAG;
        preview.SetActive(isNametag || row.type == ResourceItem.Type.NAME_COLOR);
        preview.Sprite = isNametag && row.nametagSprite.HasName ? row.nametagSprite.Get() : spriteNametagDefault;
        preview.Get<Text>("MyName")!.Text = GlobalUtility.ColorfyName(MyPlayer.Get()?.@public.name ?? "", row.color);
        if (isNametag)
            icon.Enabled = false;
    }
}
