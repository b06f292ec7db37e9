using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

/// <summary>
/// Stands between the game and what surrounds it: reports what happens to the services that want to know, and runs what must outlive a
/// scene. What the machine itself offers is <see cref="Device"/>.
/// </summary>
public sealed partial class PlatformManager : SingletonMono_Global<PlatformManager>
{
    public static PlatformManager Get() => Instance;

    /// <summary>The store page, where an outdated client finds the new one.</summary>
    public static string GetMarketURL() => LocalizerUtility.L("MarketURL_Android");

    protected override void OnStart() => StartPushMessages();
}
