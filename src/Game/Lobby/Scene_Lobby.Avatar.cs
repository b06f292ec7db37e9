using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

// The avatar beside the tabs, and what the screens of the lower layers do with it.
public sealed partial class Scene_Lobby : ILobbyScene
{
    private const float TurnSeconds = 0.3f,
        CaptureSeconds = 0.5f;

    private static readonly Color AmbientGrey = Color.Parse("#C5C5C5");

    private static readonly HostLocal<bool> ShowsHuman = new(() => true),
        ShowsMain = new(() => true);

    /// <summary>Where the avatar stands.</summary>
    public Transform panelUnit = null!;

    /// <summary>All that makes room for a screen beside the avatar.</summary>
    public CanvasGroup menus = null!;

    /// <summary>The scene that one sees behind the avatar.</summary>
    public string backdrop = "";

    /// <summary>A part of the backdrop that drifts the way the avatar faces.</summary>
    public Transform preview = null!;

    /// <summary>Units a second.</summary>
    public float previewSpeed;

    private readonly LobbyAvatar _avatar = new(wearsBadges: false);
    private SceneLoad? _backdrop;
    private int _covers;

    /// <summary>The avatar is the player as a person, not as a zombie.</summary>
    public static bool showHumanOrZombie
    {
        get => ShowsHuman.Value;
        private set => ShowsHuman.Value = value;
    }

    /// <summary>The menus show, not the avatar alone.</summary>
    public static bool showMainOrCapture
    {
        get => ShowsMain.Value;
        private set => ShowsMain.Value = value;
    }

    public ResourceItem? Costume => _avatar.Costume;
    public Transform PreviewTarget => panelUnit;
    public UnitSkin? Skin => _avatar.Skin;
    public ResourceItem? SelectedSummon => Host.Current.Objects.FindFirst<Tab_Shop_Spawn>()?.selected;

    private static IEnumerable<TItem> Selections =>
        new[]
        {
            ShopPreview.selectedHatID,
            ShopPreview.selectedFaceID,
            ShopPreview.selectedBackID,
            ShopPreview.selectedTrailID,
            ShopPreview.selectedItemID,
        }.OfType<TItem>();

    /// <summary>Shows the player's own costume, whatever is selected in the shop.</summary>
    public void RefreshHuman() => ShowCostume(LobbyAvatar.CostumeOf(showHumanOrZombie));

    /// <param name="forced">Also what the avatar wears already is put on anew.</param>
    public void RefreshWithMyAccessory(bool forced) => _avatar.Dress(forced);

    /// <summary>Puts an item on until the next refresh; none empties the slot of that type.</summary>
    public void RefreshAccessory(ResourceItem.Type type, TItem? item) => _avatar.RefreshAccessory(type, item);

    /// <summary>Swaps the human figure for the zombie or back, even while a costume is tried on.</summary>
    public void ChangeUnitHumanOrZombie()
    {
        showHumanOrZombie = Costume?.unit?.ContainsTag(Tag.ZOMBIE) == true;
        RefreshHuman();
    }

    public void ShowUnit(bool isHuman)
    {
        showHumanOrZombie = isHuman;
        RefreshAvatar();
    }

    public void SetUnitVisible(bool visible) => panelUnit.GameObject.SetActive(visible);

    public void PlayEmotion(int emotionID) => _avatar.Skin?.PlayEmotion(emotionID);

    /// <summary>This lobby has one view, and it leaves room for every screen.</summary>
    void ILobbyScene.ShowShopView(bool isOpen) { }

    /// <summary>This lobby has the closet instead of the bag.</summary>
    void ILobbyScene.SelectInInventory(TItem item) { }

    public void ChangeMainOrCapture(bool showMain)
    {
        showMainOrCapture = showMain;
        menus.FadeTo(showMain && _covers == 0, CaptureSeconds);
    }

    /// <summary>One more screen beside the avatar wants the menus away, or one less.</summary>
    internal void Cover(int change)
    {
        _covers += change;
        menus.FadeTo(showMainOrCapture && _covers == 0, TurnSeconds);
    }

    /// <summary>Brings a scene in addition to this one, in clear air and neutral light; it goes when the lobby does.</summary>
    public IEnumerator<Wait?> _LoadSceneAndActive(string name)
    {
        _backdrop = Host.Current.Scenes.LoadAdditive(name);
        yield return _backdrop;
        foreach (var air in _backdrop.Scene?.Roots.SelectMany(static root => root.GetComponentsInChildren<Atmosphere>()) ?? [])
        {
            air.HasFog = false;
            air.LightFromAbove = air.LightFromBelow = AmbientGrey;
        }
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(panelUnit.LocalEuler.Y));
        preview.Position += new Vector3(sin, 0, cos) * previewSpeed * Time.Delta;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _backdrop?.Cancel();
        if (_backdrop?.Scene is { } loaded)
            Host.Current.Scenes.Unload(loaded);
    }

    private void RefreshAvatar()
    {
        var isInShop = tabBar.selected == TAB_SHOP;
        ShowCostume((isInShop ? ShopPreview.selectedItemID?.GetData() : null) ?? LobbyAvatar.CostumeOf(showHumanOrZombie));
        if (isInShop)
            TryOnSelections(); // what is selected there stays on, whatever is bought or happens meanwhile
    }

    private void TryOnSelections()
    {
        foreach (var item in Selections)
            RefreshAccessory(ResourceItem.Type.UNKNOWN, item);
    }

    /// <summary>The avatar wears what is selected, and shows a selected emotion.</summary>
    private void PreviewSelections()
    {
        TryOnSelections();
        if (ShopPreview.selectedItemID?.GetData() is { type: ResourceItem.Type.AVATAR_EMOTION } emotion && emotion.IsEmotionFor(Costume))
            PlayEmotion(emotion.id);
    }

    private void ShowCostume(ResourceItem? costume)
    {
        if (_avatar.Show(costume, panelUnit))
            panelUnit.TweenLocalRotation(Vector3.Zero, TurnSeconds);
        RefreshWithMyAccessory(forced: false);
    }
}
