using Hubbub.Engine.Services;

namespace Hubbub.Game.Data;

/// <param name="error">What to tell the player after a failure.</param>
/// <param name="size">How many bytes there are to download.</param>
public delegate void FetchStatusCallback(bool success, string? error, long size);

/// <param name="forceReload">Other content is in use now: texts and tables have to be read again.</param>
/// <param name="error">What to tell the player after a failure.</param>
public delegate void DownloadCallback(bool success, bool forceReload, string? error);

/// <param name="progress">From 0 to 1.</param>
public delegate void ProgressCallback(float progress);

/// <summary>
/// Keeps the content up to date. The content server lists bundles; each is downloaded when it changed, checked, and laid over the content
/// that came with the game. Whatever goes wrong on the way, the old file stays. Without a server the game plays with what it has.
/// </summary>
public sealed class AssetBundleManager : SingletonMono_Global<AssetBundleManager>
{
    /// <summary>Every content server has these. Files are looked up in this order.</summary>
    private static readonly string[] UsualBundles =
    [
        "Commons",
        "Units",
        "Acc",
        "Animation",
        "BG_art",
        "Character",
        "Currency",
        "Furnitures",
        "ModeIcon",
        "Shop",
        "Tiles",
        "Sounds",
    ];

    private readonly List<AssetBundleRef> _bundles = [];
    private ContentStatus _status = new();
    private Routine? _running;

    /// <summary>None to play with the content that came with the game. Without a folder for them, downloads could not be kept.</summary>
    private static string? Server => Host.Current.Options.DataFolder == null ? null : ServerAddresses.Content;

    private static string PatchFailed =>
        LocalizerUtility.LRaw("AlertPatchFailed", "The updates could not be loaded.\nPlease check your connection and your disk.");

    public static AssetBundleManager Get() => Instance;

    /// <summary>The world server where no other is named: the one on this machine.</summary>
    public string GetServerHost() => "127.0.0.1:20001";

    /// <summary>This client is newer than the one that players have, and gets the content that is being tried out.</summary>
    public bool IsReviewVersion() =>
        _status.LiveVersion is { } live && Utility.GetVersionInt(live) < Utility.GetVersionInt(CurrentBundleVersion.version);

    /// <summary>Asks which content there is, and stops using any bundle. What still ran ends without an answer.</summary>
    public void FetchStatus(FetchStatusCallback onFinish) => Restart(FetchSteps(onFinish));

    /// <summary>Downloads what changed of the content that the game starts with.</summary>
    public void DownloadAll(ProgressCallback? onProgress, DownloadCallback onFinish) =>
        Restart(DownloadSteps(_bundles.FindAll(bundle => bundle.IsRequired), onProgress, onFinish));

    /// <summary>Brings the downloaded content into use.</summary>
    public void LoadAll(DownloadCallback onFinish)
    {
        var success = _bundles.TrueForAll(bundle => !bundle.IsRequired || bundle.Load());
        if (!success)
            UnloadAll();
        onFinish(success, success && _bundles.Count > 0, success ? null : PatchFailed);
    }

    /// <summary>Content that only some matches need: a map. What came with the game is there without a server.</summary>
    public void DownloadAndLoad(string name, DownloadCallback onFinish, ProgressCallback? onProgress = null)
    {
        if (Server == null)
            onFinish(true, false, null);
        else if (Register(name, required: false) is not { } bundle)
            onFinish(false, false, PatchFailed);
        else if (bundle.IsLoaded)
            onFinish(true, false, null);
        else
            Run(OnDemandSteps(bundle, onFinish, onProgress));
    }

    private IEnumerator<Wait?> FetchSteps(FetchStatusCallback onFinish)
    {
        UnloadAll();
        _bundles.Clear();
        if (Server is not { } address)
        {
            onFinish(true, null, 0);
            yield break;
        }

        // The number only keeps old copies away that lie somewhere between here and the server.
        var request = new HttpRequest($"{address}status.json?t={Random.Shared.Next()}");
        yield return request;
        if (request.Error != null || ServerJson.Read<ContentStatus>(request.Text) is not { IsValid: true } status)
        {
            Log.Warning($"The content server says nothing useful: {request.Error ?? request.Text}");
            onFinish(false, PatchFailed, 0);
            yield break;
        }
        _status = status;
        if (status.Inspection is { } reason)
        {
            onFinish(false, reason == "" ? PatchFailed : reason, 0);
            yield break;
        }

        foreach (var name in UsualBundles.Concat(status.AssetBundles))
            Register(name, required: true);
        var manifests = _bundles.ConvertAll(bundle => RequestManifest(bundle).Send());
        for (var i = 0; i < manifests.Count; i++)
        {
            yield return manifests[i];
            if (!TakeManifest(_bundles[i], manifests[i]))
            {
                onFinish(false, PatchFailed, 0);
                yield break;
            }
        }
        onFinish(true, null, _bundles.Where(bundle => !bundle.IsUpToDate).Sum(bundle => bundle.Manifest!.Size));
    }

    private IEnumerator<Wait?> DownloadSteps(IEnumerable<AssetBundleRef> bundles, ProgressCallback? onProgress, DownloadCallback onFinish)
    {
        AssetBundleRef[] outdated = [.. bundles.Where(bundle => !bundle.IsUpToDate)];
        var downloads = Array.ConvertAll(outdated, bundle => new BundleDownload(bundle, AddressOf(bundle.FileName)));
        var total = (float)outdated.Sum(bundle => bundle.Manifest!.Size);
        try
        {
            while (!Array.TrueForAll(downloads, download => download.IsOver))
            {
                onProgress?.Invoke(downloads.Sum(download => download.ReceivedBytes) / total);
                yield return null;
                foreach (var download in downloads)
                    download.Update();
                if (Array.Find(downloads, download => download.Error != null) is not { } failed)
                    continue;
                Log.Warning($"Failed to download {failed.Name}: {failed.Error}");
                onFinish(false, false, PatchFailed);
                yield break;
            }
        }
        finally
        {
            foreach (var download in downloads)
                download.Cancel(); // what is over does not mind
        }
        onProgress?.Invoke(1);
        onFinish(true, downloads.Length > 0, null);
    }

    private IEnumerator<Wait?> OnDemandSteps(AssetBundleRef bundle, DownloadCallback onFinish, ProgressCallback? onProgress)
    {
        yield return Wait.Until(() => !bundle.IsBusy);
        bundle.IsBusy = true;
        try
        {
            var request = RequestManifest(bundle);
            yield return request;
            if (TakeManifest(bundle, request))
                yield return Wait.For(
                    DownloadSteps([bundle], onProgress, (success, _, error) => onFinish(success && bundle.Load(), false, error))
                );
            else
                onFinish(false, false, PatchFailed);
        }
        finally
        {
            bundle.IsBusy = false;
        }
    }

    private void Restart(IEnumerator<Wait?> steps)
    {
        _running?.Stop();
        _running = Run(steps);
    }

    private void UnloadAll()
    {
        foreach (var bundle in _bundles)
            bundle.Unload();
    }

    /// <summary>Names come from the server: only plain ones become files.</summary>
    private AssetBundleRef? Register(string name, bool required)
    {
        if (_bundles.Find(bundle => bundle.Name == name) is { } known)
            return known;
        if (name == "" || !name.All(letter => char.IsAsciiLetterOrDigit(letter) || letter is '_' or '-'))
        {
            Log.Warning($"'{name}' is no name for a bundle.");
            return null;
        }
        var bundle = new AssetBundleRef(name, Path.Combine(Host.Current.Options.DataFolder!, "Bundles"), required);
        _bundles.Add(bundle);
        return bundle;
    }

    private HttpRequest RequestManifest(AssetBundleRef bundle) => new(AddressOf($"{bundle.Name}.json"));

    private static bool TakeManifest(AssetBundleRef bundle, HttpRequest request)
    {
        bundle.Manifest =
            request.Error == null && ServerJson.Read<BundleManifest>(request.Text) is { IsComplete: true } manifest ? manifest : null;
        if (bundle.Manifest == null)
            Log.Warning($"There is no manifest for {bundle.Name}: {request.Error ?? request.Text}");
        return bundle.Manifest != null;
    }

    private string AddressOf(string file)
    {
        var (folder, root) = IsReviewVersion() ? ("android_review", null) : ("android", _status.BasePath);
        return $"{root ?? Server}{folder}/{file}?t={_status.Version}";
    }
}
