using Hubbub.Engine.Objects;
using network;

namespace Hubbub.Workshop;

/// <summary>How a popup is opened, and where.</summary>
/// <param name="Mode">The mode of the match that the popup lies over.</param>
public sealed record Opener(Action<Preview> Open, string Scene, int? Mode = null, bool NeedsWeb = false);

/// <summary>
/// The popups of one layer that need more than their class to open. All others need no line: those of the matches' layer open over a
/// match, the rest over the lobby.
/// </summary>
internal abstract class Openers
{
    private static readonly Dictionary<string, Opener> All = typeof(Openers)
        .Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(Openers)))
        .SelectMany(static type => ((Openers)Activator.CreateInstance(type)!)._own)
        .ToDictionary();

    private readonly Dictionary<string, Opener> _own = [];

    protected static GameManager Game => GameManager.Get();
    protected static MyPlayer Me => MyPlayer.Get()!;

    /// <summary>A friend who is always the same, whoever else comes, goes or writes.</summary>
    protected static TPlayer Friend => FriendManager.Get().friends.MinBy(static friend => friend.id)!;

    public static Opener For(string popup)
    {
        if (All.TryGetValue(popup, out var opener))
            return opener;
        var type = Screens.ClassOf(popup);
        return new Opener(preview => preview.Show(type!), SceneOf(type, mode: null));
    }

    /// <summary>The class behind a second layout that has an opener: Popup_Select for Popup_Select_Scroll.</summary>
    public static Type? ClassOfVariant(string layout) =>
        All.ContainsKey(layout) ? Screens.ClassOf(layout[..layout.LastIndexOf('_')]) : null;

    protected static string L(string key) => LocalizerUtility.L(key);

    /// <summary>The entry of the player's bag for that row of the item table.</summary>
    protected static TItem Owned(int dataID) => Me.bag.First(item => item.dataID == dataID);

    /// <summary>For a popup that is opened by its class and given what its caller would.</summary>
    /// <param name="mode">Over a match of that mode.</param>
    protected void With<T>(Action<T> initialize, int? mode = null, string? scene = null)
        where T : Component => Via<T>(preview => initialize(preview.Show<T>()), mode, scene);

    /// <summary>For a popup that opens by what leads there: clicks, a message from the server, a call.</summary>
    protected void Via<T>(Action<Preview> steps, int? mode = null, string? scene = null, bool needsWeb = false)
        where T : Component => _own.Add(typeof(T).Name, new Opener(steps, scene ?? SceneOf(typeof(T), mode), mode, needsWeb));

    /// <summary>For a second layout of a class, which has no class of its own.</summary>
    protected void Variant(string layout, Action<Preview> steps) => _own.Add(layout, new Opener(steps, Scenes.Lobby));

    /// <summary>For a popup that needs nothing but another place than the usual one.</summary>
    protected void In<T>(int? mode = null, string? scene = null)
        where T : Component => With<T>(static _ => { }, mode, scene);

    private static string SceneOf(Type? popup, int? mode) =>
        mode != null || popup?.Namespace == typeof(Scene_Game).Namespace ? Scenes.Game : Scenes.Lobby;
}
