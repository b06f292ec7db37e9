using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Session;

/// <summary>
/// What outlives a scene: the scene that runs, the open popups, the player and the room, the options, and the front door to
/// sound. It also carries most of the game's events.
/// </summary>
public sealed partial class GameManager : EventPublisher, IGameFront
{
    private static readonly HostLocal<GameManager> _singleton = new(() => new GameManager());

    private const int MedalLevels = 100;

    private GameManager() => LoadOptions();

    /// <summary>The root of the current scene; none between scenes.</summary>
    public Scene_Base? scene { get; private set; }

    /// <summary>An anchor at the scene's upper left corner.</summary>
    public RectTransform? empty { get; private set; }

    /// <summary>From the last answer of the geolocation service; empty until there is one.</summary>
    public string countryCode { get; set; } = "";

    /// <summary>Whether the town's video screens are on.</summary>
    public bool bTownTv { get; set; }

    /// <summary>The start-up scene says why the player is back there.</summary>
    public bool hasLostConnection { get; set; }

    /// <summary>What the lobby opens when it next starts.</summary>
    public List<PopupIndex> lobbyStartVoidPopup { get; } = [];

    /// <summary>The soul exchange is switched off in this version; the lobby hides its button.</summary>
    public bool IsCannotSoulExchange() => true;

    /// <summary>What a player of that level wears beside the name.</summary>
    public Sprite? GetMedalSprite(int level) => Host.Current.Sprites.Find($"Images/Medals/{Math.Clamp(level, 1, MedalLevels)}");

    public static GameManager Get() => _singleton.Value;

    public void HandleSceneEntered(Scene_Base entered)
    {
        scene = entered;
        empty = GameObject.CreateRectangle("Empty", entered.Transform).Rectangle!;
        empty.Pivot = empty.AnchorMin = empty.AnchorMax = new Vector2(0, 1);
        empty.LocalPosition = Vector3.Zero;
        ApplyVolumes();
        DialogKeys.Get().HandlePopupsChanged(); // those of the last scene are gone
    }

    /// <summary>A root that leaves after the next one came changes nothing.</summary>
    public void HandleSceneLeft(Scene_Base left)
    {
        if (scene == left)
            (scene, _lastToast) = (null, null);
    }

    public enum PopupIndex
    {
        Inventory,
        Shop,
        Trait,
    }
}
