using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>
/// The three-dimensional side of the lobby: the square behind a curtain while it loads, the player's avatar in its clothes, and the buttons
/// of the mode in which the menus are away and only the avatar is looked at.
/// </summary>
public sealed partial class Lobby_Map_Manager : EventBehaviour
{
    private const float FadeSeconds = 0.5f;

    /// <summary>The buttons of the mode without menus.</summary>
    public CanvasGroup canvasGroup = null!;

    public Lobby_Emotions emotions = null!;

    /// <summary>Where the avatar stands, and what turns it.</summary>
    public Transform trUnitSpawnRoot = null!;

    /// <summary>The name over its head, which makes room for tall hats.</summary>
    public Text txtAvatarName = null!;

    public GameObject objShopkeeper = null!;

    [Wired]
    private Lobby_CameraRotation cameraDrag = null!;

    private readonly LobbyAvatar _avatar = new(wearsBadges: true);
    private Scene_NewLobby _scene = null!;
    private WorldLabel _name = null!;
    private Vector3 _usualPlaceOfName;
    private bool lookAtMainCamera;

    public Transform TrUnitSpawnRoot => trUnitSpawnRoot;
    public UnitSkin? Skin => _avatar.Skin;
    public Lobby_CameraRotation CameraDrag => cameraDrag;

    /// <summary>The costume that the player wears as a person or as a zombie, whichever is shown.</summary>
    public static ResourceItem? Costume => LobbyAvatar.CostumeOf(Scene_NewLobby.showHumanOrZombie);

    public void Initialize(Scene_NewLobby scene)
    {
        _scene = scene;
        _name = txtAvatarName.GetComponentInParent<WorldLabel>()!;
        _usualPlaceOfName = _name.Offset;
        emotions.Initialize(this);
        SpawnMap(MAP_ID);
    }

    public override void Refresh()
    {
        RefreshEmotions();
        RefreshUnitAndAccessory();
        txtAvatarName.Text = MyPlayer.Get()?.@public.name ?? "";
        RefreshCanvasGroupFade();
    }

    public override void HandleEvent(GameEvent e)
    {
        switch (e.type)
        {
            case GameEventType.PANEL_MACRO_CLICKED
            or GameEventType.MY_UNIT_RES_UNIT_CHANGED
            or GameEventType.MY_UNIT_DEAD
            or GameEventType.MAP_LOADED:
                RefreshEmotions();
                break;
            case GameEventType.TAB_SHOP_ITEM_RESET:
                Panel_Inventory_Dye.selectedItemID = null;
                Panel_Inventory_Dye.dyePreviewColor = null;
                RefreshAccessory_All(forced: true);
                break;
            case GameEventType.TAB_SHOP_ITEM_SELECTED:
                RefreshUnitAndAccessory();
                break;
        }
    }

    public void RefreshUnitAndAccessory()
    {
        RefreshUnit();
        RefreshAccessory_All(forced: false);
        PreviewDye();
    }

    public void RefreshUnit() => _avatar.Show(Costume, trUnitSpawnRoot);

    /// <param name="forced">Also what the avatar wears already is put on anew.</param>
    public void RefreshAccessory_All(bool forced)
    {
        _avatar.Dress(forced);
        _name.Offset = _usualPlaceOfName + Vector3.UnitY * (Skin?.RoomForHat ?? 0);
    }

    /// <summary>Puts an item on until the next refresh; none empties the slot of that type.</summary>
    public void RefreshAccessory(ResourceItem.Type type, TItem? titem) => _avatar.RefreshAccessory(type, titem);

    public void ShowName(bool shown) => _name.GameObject.SetActive(shown);

    public void RefreshEmotions() => emotions.Refresh();

    /// <summary>Undoes what the player has dragged.</summary>
    public void RefreshCamera() => cameraDrag.Refresh();

    /// <summary>Turns the avatar back to how it stands at first.</summary>
    public void RefreshSpawnRoot(float duration)
    {
        trUnitSpawnRoot.KillTweens();
        trUnitSpawnRoot.TweenLocalRotation(Vector3.Zero, duration);
    }

    public void OnLookAtMainCamera(bool value) => lookAtMainCamera = value;

    public void PlayEmotion(int emotionID) => _avatar.Skin?.PlayEmotion(emotionID);

    /// <summary>Makes room for somebody else on the stage, and comes back.</summary>
    public void Unit_Off() => trUnitSpawnRoot.GameObject.SetActive(false);

    public void Unit_On() => trUnitSpawnRoot.GameObject.SetActive(true);

    /// <summary>Somebody wants to buy something.</summary>
    public void OnShop(bool on) => objShopkeeper.SetActive(on);

    public void OnClickToEmotions()
    {
        GameManager.Get().PlayClick_Default();
        RefreshEmotions();
        emotions.ShowEmotions(true);
    }

    public void OnClickToClose()
    {
        GameManager.Get().Play_Back();
        _scene.ChangeMainOrCapture(true);
    }

    /// <summary>Shows or hides the buttons, as <see cref="Scene_NewLobby.showMainOrCapture"/> says.</summary>
    public void RefreshCanvasGroupFade() => RefreshCanvasGroupFade(!Scene_NewLobby.showMainOrCapture);

    public void RefreshCanvasGroupFade(bool show) => canvasGroup.FadeTo(show, FadeSeconds, () =>
        {
            if (!show)
                emotions.ShowEmotions(false);
        });

    protected override void OnUpdate()
    {
        if (!lookAtMainCamera || Camera.Main is not { } camera)
            return;
        var way = camera.Transform.Position - trUnitSpawnRoot.Position;
        trUnitSpawnRoot.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(way.X, way.Z));
    }

    /// <summary>The avatar tries on what the dye tab has selected, in the colour that it shows.</summary>
    private void PreviewDye()
    {
        var dyed = Panel_Inventory_Dye.selectedItemID;
        RefreshAccessory(ResourceItem.Type.UNKNOWN, dyed);
        if (dyed?.GetData() is { } row && Panel_Inventory_Dye.dyePreviewColor is { } color)
            Skin?.TintAccessory(row.type, color);
    }
}
