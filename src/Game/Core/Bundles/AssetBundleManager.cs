using System.Globalization;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Core;

/// <param name="error">The server's maintenance message, if it has one.</param>
/// <param name="size">How many bytes there are to download.</param>
public delegate void FetchStatusCallback(bool success, string? error, long size);

/// <param name="forceReload">After a load: texts and tables have to be read again.</param>
/// <param name="error">Always none; what went wrong is in the log.</param>
public delegate void DownloadCallback(bool success, bool forceReload, string? error);

/// <param name="progress">From 0 to 1.</param>
public delegate void ProgressCallback(float progress);

/// <summary>
/// Keeps the content up to date. The content server has bundles; each is downloaded when it changed, checked, and laid over the content
/// that came with the game. Without a server there are no bundles, and every step succeeds.
/// </summary>
public sealed partial class AssetBundleManager : SingletonMono_Global<AssetBundleManager>
{
    private const string DefaultServer = "127.0.0.1:20001";
    private const string LiveFolder = "live/";

    private readonly OrderedDictionary<string, AssetBundleRef> _assetBundles = [];
    private long _version = (long)Utility.GetTime();
    private string? _basePath,
        _liveVersion;
    private Routine? _running;

    public IReadOnlyDictionary<string, AssetBundleRef> assetBundles => _assetBundles;

    /// <summary>A <see cref="LoadAll"/> has succeeded.</summary>
    public bool loadedAll { get; private set; }

    /// <summary>Something else has been published since the start-up.</summary>
    public bool isOutdated { get; private set; }

    /// <summary>For code that only looks into bundles: before the manager is made there are none.</summary>
    internal static AssetBundleManager? Existing => IsCreated() ? Instance : null;

    /// <summary>None to play with the content that came with the game. Without a folder for them, downloads could not be kept.</summary>
    private static string? Server =>
        Host.Current.Options.DataFolder == null || ServerAddresses.Content is not { } server ? null
        : server.EndsWith('/' + LiveFolder, StringComparison.Ordinal) ? server
        : server + LiveFolder;

    private List<AssetBundleRef> StartUpBundles => [.. _assetBundles.Values.Where(bundle => bundle.required || bundle.preload)];

    public static AssetBundleManager Get() => Instance;

    /// <summary>This client is newer than the one that players have: it gets the content and the servers that are under review.</summary>
    public bool IsReviewVersion() =>
        !string.IsNullOrEmpty(_liveVersion) && Utility.GetVersionInt(_liveVersion) < Utility.GetVersionInt(CurrentBundleVersion.version);

    public string GetFolder() => IsReviewVersion() ? "android_review/" : "android/";

    /// <summary>The web host, ending in "/"; none when there is none.</summary>
    public string? GetWebURL() => (IsReviewVersion() ? ServerAddresses.ReviewWeb : null) ?? Config.fixWebHost;

    /// <summary>The game server for when nothing names another, "HOST:PORT".</summary>
    public string GetServerHost() => (IsReviewVersion() ? ServerAddresses.ReviewWorld : null) ?? DefaultServer;

    /// <summary>
    /// Asks which content there is, and stops using any bundle. What still ran ends without an answer, and so does this when the status
    /// cannot be read: the player is told, and begins again.
    /// </summary>
    public void FetchStatus(FetchStatusCallback onFinish)
    {
        _running?.Stop();
        _running = Run(FetchSteps(onFinish));
    }

    /// <summary>Asks whether the content <see cref="isOutdated"/>. What is in use stays.</summary>
    public void LookForNews()
    {
        if (Server != null)
            Run(LookSteps());
    }

    /// <summary>Downloads what changed of the content that the game starts with, one bundle after the other.</summary>
    public void DownloadAll(ProgressCallback? onProgress, DownloadCallback onFinish) =>
        _running = Run(DownloadAllSteps(onProgress, onFinish));

    /// <summary>Brings the downloaded content into use.</summary>
    public void LoadAll(DownloadCallback onFinish) => _running = Run(LoadAllSteps(onFinish));

    /// <summary>Content that only some matches need: a map.</summary>
    public void DownloadAndLoad(string name, DownloadCallback onFinish, ProgressCallback? onProgress = null)
    {
        if (Server == null)
            onFinish(true, true, null);
        else if (Register(name, atStart: false) is not { } bundle)
            onFinish(false, false, null);
        else if (bundle.assetBundle != null)
            onFinish(true, true, null);
        else
            Run(OnDemandSteps(bundle, onFinish, onProgress));
    }

    /// <summary>Adds a bundle to those that the game starts with.</summary>
    public void PrepareAssetBundle(string name) => Register(name, atStart: true);

    /// <summary>Forgets every bundle and its sum, so that all are downloaded again. The files stay.</summary>
    public void Clear()
    {
        foreach (var bundle in _assetBundles.Values)
            bundle.SetLocalMD5("");
        Preferences.Flush();
        UnloadAll();
    }

    private IEnumerator<Wait?> FetchSteps(FetchStatusCallback onFinish)
    {
        UnloadAll();
        _basePath = Server;
        if (_basePath == null)
        {
            onFinish(true, null, 0);
            yield break;
        }
        foreach (var name in ContentBundles.Usual)
            PrepareAssetBundle(name);

        var request = RequestStatus();
        yield return request;
        if (request.Error != null || ContentStatus.Read(request.Text) is not { } status)
        {
            Log.Warning($"The content status cannot be read: {request.Error ?? request.Text}");
            AlertPatchFailed();
            yield break;
        }
        _version = status.Version;
        isOutdated = false;
        _liveVersion = status.LiveVersion ?? _liveVersion;
        if (!IsReviewVersion())
            _basePath = status.BasePath ?? _basePath;

        var success = true;
        foreach (var bundle in StartUpBundles)
        {
            request = RequestManifest(bundle);
            yield return request;
            if (request.Error != null || TakeManifest(bundle, request) || !success)
                continue;
            success = false;
            AlertPatchFailed();
        }
        var size = StartUpBundles.Where(bundle => !bundle.IsUpToDate).Sum(bundle => Math.Min(bundle.size, LargestBundle));
        onFinish(success && status.Inspection == null, status.Inspection, size);
    }

    private IEnumerator<Wait?> LookSteps()
    {
        var request = RequestStatus();
        yield return request;
        isOutdated |= request.Error == null && ContentStatus.Read(request.Text) is { } status && status.Version != _version;
    }

    /// <summary>The number only keeps old copies away that lie somewhere between here and the server.</summary>
    private static HttpRequest RequestStatus() =>
        new($"{Server}status.json?t={Host.Current.Random.NextSingle().ToString(CultureInfo.InvariantCulture)}");

    private IEnumerator<Wait?> LoadAllSteps(DownloadCallback onFinish)
    {
        yield return null;
        foreach (var bundle in StartUpBundles.Where(bundle => bundle.preload))
        {
            yield return null;
            if (bundle.assetBundle != null || bundle.Load())
                continue;
            Clear();
            onFinish(false, true, null);
            yield break;
        }
        loadedAll = true;
        onFinish(true, true, null);
    }

    /// <summary>
    /// Goes back to the content that came with the game, until the next start-up. Its own screen and what it says of a failure must not
    /// hang on what was downloaded.
    /// </summary>
    public static void LeaveAll() => Existing?.UnloadAll();

    private void UnloadAll()
    {
        foreach (var bundle in _assetBundles.Values)
            bundle.Unload();
        _assetBundles.Clear();
    }

    /// <summary>
    /// Names come from downloaded tables, so one that could lead out of the data folder or change the address is refused.
    /// </summary>
    private AssetBundleRef? Register(string name, bool atStart)
    {
        if (_assetBundles.TryGetValue(name, out var known))
            return known;
        if (name == "" || !name.All(letter => char.IsLetterOrDigit(letter) || letter is '_' or '-' or ' ' or '.'))
        {
            Log.Warning($"'{name}' is no name for a bundle.");
            return null;
        }
        return _assetBundles[name] = new AssetBundleRef(name) { required = atStart, preload = atStart };
    }

    /// <summary>Closing the alert begins the start-up again.</summary>
    internal static void AlertPatchFailed() =>
        GameFront.Current?.ShowAlertAndRestart(
            LocalizerUtility.LRaw("AlertPatchFailed", "Failed to download updates.\nPlease check your WIFI and storage.")
        );
}
