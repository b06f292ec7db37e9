/*
 * Holds one row of the achievement table: its kind, its goal, its picture and the items it gives.
 * The base constructor fills the plain properties and texts first; this class's constructor then
 * reads the picture and the reward list, which need readers of their own. A row is found by its id
 * through Get and describes the goal only, while a player's progress towards it is told with the
 * numbers in State.
 */
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Data;

/// <summary>An achievement, a mission or a task of an event.</summary>
public sealed class ResourceAchievement : ResourceBase
{
    public enum Type
    {
        NORMAL,
        DAILY,
        WEEKLY,
        GOOGLE_PLAY,
        FRAME,
        SUMMER_EVENT,
        HALLOWEEN,
        HALLOWEEN_DAILY,
        HALLOWEEN_EVENT_COMPLETE,
        SEASON_DAILY,
        BLACKDAY,
        BLACKDAY_DAILY,
        CHRISTMAS_EVENT,
        CHRISTMAS_DAILY_EVENT,
        CHRISTMAS_COMPLETE,
        UNKNOWN,
    }

    /// <summary>How far a player is.</summary>
    public static class State
    {
        public const int DISABLED = -1;
        public const int DOING = 0;
        public const int COMPLETED = 100;
        public const int GOT_REWARD = 101;
    }

    public ResourceAchievement(TXMLElement e)
        : base(e.GetAttributeInt("ID"), e)
    {
        sprite = e.GetChildAsset<Sprite>("Sprite");
        addItems = ResourceItem.AddItem.ReadAll(e, "AddItem");
    }

    public static ResourceAchievement? Get(int id) => ResourceManager.Get().GetAchievementByID(id);

    /// <summary>
    /// The base constructor calls this through ReadText before this class's constructor body runs,
    /// so it must not rely on anything set there.
    /// </summary>
    public override string GetCategory() => "Achievement";

    /// <summary>
    /// C# sets these initial values before the base constructor runs, so they don't overwrite what
    /// the base has parsed.
    /// </summary>
    public Type type { get; init; } = Type.UNKNOWN;
    public bool visible { get; init; } = true;
    public bool initialOpen { get; init; } = true;
    public bool initialCompleted { get; init; }
    public LazyLoad<Sprite> sprite { get; init; } = LazyLoad<Sprite>.None;

    /// <summary>The goal; the others say more about it.</summary>
    public int completeParam1 { get; init; }

    public int completeParam2 { get; init; }
    public int completeParam3 { get; init; }
    public int completeParam4 { get; init; }

    [RefersTo("Items")]
    public int frameID { get; init; }

    public IReadOnlyList<ResourceItem.AddItem> addItems { get; init; } = [];
    public int rewardGooglePoint { get; init; }
    public string googleAchievementID { get; init; } = "";

    /// <summary>A page that is opened before the reward is given.</summary>
    public string webURL { get; init; } = "";

    public string language { get; init; } = "";
}
