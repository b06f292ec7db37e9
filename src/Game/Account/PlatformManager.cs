using Hubbub.Engine.Services;
using Hubbub.Game.Data;

namespace Hubbub.Game.Account;

/// <summary>
/// Stands between the game and what surrounds it: reports what happens to the services that want to know, and runs what must outlive a
/// scene. What the machine itself offers is <see cref="Device"/>.
/// </summary>
public sealed partial class PlatformManager : Component
{
    private static readonly HostLocal<PlatformManager?> Singleton = new();

    public static PlatformManager Get()
    {
        if (Singleton.Value.OrNull() is { } known) return known;
        var made = new GameObject("[PlatformManager]").AddComponent<PlatformManager>();
        Host.Current.Scenes.Keep(made.GameObject);
        return Singleton.Value = made;
    }

    /// <summary>The store page, where an outdated client finds the new one.</summary>
    public static string GetMarketURL() => LocalizerUtility.L("MarketURL_Android");

    protected override void OnStart() => StartPushMessages();
}
