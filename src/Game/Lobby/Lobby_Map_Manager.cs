using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>
/// The three-dimensional side of the lobby: the square behind a curtain while it loads, the player's avatar with what he wears, and the
/// buttons of the mode in which the menus are away and everybody looks at him.
/// </summary>
public sealed partial class Lobby_Map_Manager : EventBehaviour
{
    /// <summary>What an avatar does while nobody asks for anything else.</summary>
    private const int Greets = 20;

    private const float FadeSeconds = 0.5f;

    /// <summary>The buttons of the mode without menus.</summary>
    public CanvasGroup canvasGroup = null!;

    public Lobby_Emotions emotions = null!;

    /// <summary>Where the avatar stands, and what turns him.</summary>
    public Transform trUnitSpawnRoot = null!;

    /// <summary>The name over his head.</summary>
    public Text txtAvatarName = null!;

    /// <summary>Offers the other one of person and zombie.</summary>
    public Button btCharacter = null!;

    /// <summary>What he disappears in when he changes.</summary>
    public ParticleSystem puff = null!;

    public GameObject objShopkeeper = null!;

    private Scene_NewLobby _scene = null!;
    private ResourceUnit? _currentResUnit;
    private UnitSkin? _unitSkin;
    private IReadOnlyList<TItem> _triedOn = [];

    public Transform TrUnitSpawnRoot => trUnitSpawnRoot;

    /// <summary>The costume that the shown avatar comes from. Whoever has not chosen one yet looks like everybody at first.</summary>
    public static ResourceItem? Costume =>
        Scene_NewLobby.showHumanOrZombie
            ? MyPlayer.Get()?.@public.avatar?.GetData() ?? ResourceItem.Get(ItemIDs.AVATAR_1)
            : MyPlayer.Get()?.@public.zombieAvatar?.GetData() ?? ResourceItem.Get(ItemIDs.ZOMBIE_AVATAR_1);

    public void Initialize(Scene_NewLobby scene)
    {
        _scene = scene;
        SpawnMap(LobbyMapID);
    }

    public override void Refresh()
    {
        if (MyPlayer.Get() is not { } player)
            return;
        RefreshUnit();
        RefreshAccessories(player.tplayer.clothes);
        emotions.Refresh();
        txtAvatarName.Text = player.@public.name;
        btCharacter.Label = LocalizerUtility.L(Scene_NewLobby.showHumanOrZombie ? "Lobby_Tab_Zombie" : "Lobby_Tab_Human");
        btCharacter.Icon = Scene_NewLobby.showHumanOrZombie ? "zombie" : "person";
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.TAB_SHOP_ITEM_RESET or GameEventType.TAB_SHOP_ITEM_SELECTED)
            Refresh();
    }

    public void PlayEmotion(int emotionID) => _unitSkin?.PlayEmotion(emotionID);

    /// <summary>Shows the avatar in things that he does not wear, or not in those colours. Nothing ends it.</summary>
    public void TryOn(IReadOnlyList<TItem> items)
    {
        _triedOn = items;
        Refresh();
    }

    /// <summary>Makes room for somebody else on the stage, and comes back.</summary>
    public void Unit_Off() => trUnitSpawnRoot.GameObject.SetActive(false);

    public void Unit_On() => trUnitSpawnRoot.GameObject.SetActive(true);

    /// <summary>Somebody wants to buy something.</summary>
    public void OnShop(bool on) => objShopkeeper.SetActive(on);

    public void OnClickToClose()
    {
        GameManager.Get().Play_Back();
        _scene.ChangeMainOrCapture(true);
    }

    public void OnClickToChangeCharacter()
    {
        GameManager.Get().Play_Sub();
        puff.Restart();
        _scene.ChangeUnitHumanOrZombie();
    }

    /// <summary>Shows or hides the buttons, as <see cref="Scene_NewLobby.showMainOrCapture"/> says.</summary>
    public void RefreshCanvasGroupFade() => canvasGroup.FadeTo(!Scene_NewLobby.showMainOrCapture, FadeSeconds);

    private void RefreshUnit()
    {
        if (
            (_triedOn.Select(static item => item.GetData()).FirstOrDefault(static row => row is { unit: not null }) ?? Costume)?.unit
                is not { } unit
            || unit == _currentResUnit
        )
            return;
        _currentResUnit = unit;
        _unitSkin.OrNull()?.GameObject.Destroy();
        _unitSkin = unit.SpawnSkin(trUnitSpawnRoot);
        _unitSkin?.restingEmotion = Greets;
    }

    /// <summary>Zombies have other worries than hats.</summary>
    private void RefreshAccessories(TUnitClothes? clothes)
    {
        var isZombie = _currentResUnit?.ContainsTag(Tag.ZOMBIE) == true;
        _unitSkin?.Wear(isZombie ? null : clothes, Costume, _currentResUnit);
        if (isZombie)
            return;
        foreach (var item in _triedOn)
            if (item.GetData() is { } row)
                _unitSkin?.PutOn(row.type, item);
    }
}
