/*
 * Downloads bundles in routines that pass their results on through callbacks. DownloadAllSteps
 * takes the start-up bundles in turn and stops at the first failure, while OnDemandSteps fetches a
 * single one and also loads it. Both go through DownloadSteps, which refreshes the manifest, skips
 * a bundle whose stored sum matches, and otherwise lets TransferSteps fetch, hash and keep the
 * file. Addresses depend on the version and base path that FetchSteps takes from the status.
 */
using Hubbub.Engine.Services;

namespace Hubbub.Game.Core;

// A bundle comes into a file of its own and takes the old one's place only when its sum is right.
public sealed partial class AssetBundleManager
{
    /// <summary>What progress is measured against when nobody says how much will come.</summary>
    private const long UsualSize = 15 << 20;

    /// <summary>
    /// 2,147,483,648 bytes. The L matters: as an int, 2 &lt;&lt; 30 overflows to a negative number.
    /// </summary>
    private const long LargestBundle = 2L << 30;

    private IEnumerator<Wait?> DownloadAllSteps(ProgressCallback? onProgress, DownloadCallback onFinish)
    {
        yield return null;
        // The property builds a new list at each call, so this copy keeps order and count steady
        // across the yields.
        var bundles = StartUpBundles;
        var success = true;
        for (var done = 0; success && done < bundles.Count; done++)
        {
            // With four bundles, one done and the second half through, this gives (1 + 0.5) / 4 =
            // 0.375.
            void Report(float share) => onProgress?.Invoke((done + share) / bundles.Count);
            yield return Wait.For(DownloadSteps(bundles[done], Report, isThere => success = isThere));
            if (success)
                Report(1);
        }
        onFinish(success, true, null);
    }

    private IEnumerator<Wait?> OnDemandSteps(AssetBundleRef bundle, DownloadCallback onFinish, ProgressCallback? onProgress)
    {
        // A second caller waits here for the first, then finds the bundle loaded and answers
        // without a download. If the first failed, it tries again itself.
        while (bundle.IsBusy)
            yield return null;
        bundle.IsBusy = true;
        var success = bundle.assetBundle != null;
        try
        {
            if (!success)
                yield return Wait.For(
                    DownloadSteps(bundle, onProgress, isThere => success = isThere && IsRegistered(bundle) && bundle.Load())
                );
        }
        finally
        {
            bundle.IsBusy = false;
        }
        onFinish(success, success, null);
    }

    /// <summary>False for one that a new status has dropped meanwhile: nobody would unload it again.</summary>
    private bool IsRegistered(AssetBundleRef bundle) => _assetBundles.ContainsValue(bundle);

    private IEnumerator<Wait?> DownloadSteps(AssetBundleRef bundle, ProgressCallback? onProgress, Action<bool> onFinish)
    {
        yield return null;
        var manifest = RequestManifest(bundle);
        yield return manifest;
        // A failed request does not end the routine: a sum known from an earlier manifest still
        // serves.
        if (manifest.Error == null)
            TakeManifest(bundle, manifest);
        if (bundle.IsUpToDate)
        {
            Debug.Log($"Skipping {bundle.fileName} = {bundle.md5}");
            onFinish(true);
            yield break;
        }

        var error = "there is no manifest to check it with";
        if (bundle.md5 != null)
            yield return Wait.For(TransferSteps(bundle, onProgress, outcome => error = outcome));
        if (error == null)
            Log.Info($"Updated {bundle.fileName}");
        else
            Log.Warning($"Failed to download {bundle.fileName}: {error}");
        onFinish(error == null);
    }

    /// <param name="onFinish">Gets what went wrong, or null.</param>
    private IEnumerator<Wait?> TransferSteps(AssetBundleRef bundle, ProgressCallback? onProgress, Action<string?> onFinish)
    {
        var file = bundle.path + ".new";
        var address = AddressOf(bundle.fileName);
        var request = new HttpRequest(address)
        {
            SaveTo = file,
            MaxBytes = LargestBundle,
            TimeLimit = float.PositiveInfinity,
        }.Send();
        try
        {
            while (!request.IsOver)
            {
                // Without a size from the manifest, 7,864,320 bytes count as 0.5 of the usual
                // 15,728,640. The cap holds the share at 1 when more comes.
                var received = Math.Min(1, (float)request.ReceivedBytes / (bundle.size > 0 ? bundle.size : UsualSize));
                onProgress?.Invoke(request.Progress > 0 ? request.Progress : received);
                yield return null;
            }
        }
        finally
        {
            request.Cancel(); // one that is over does not mind
        }
        if (request.Error != null)
        {
            onFinish(request.Error);
            yield break;
        }

        // Gets either the sum or the message of a failed read. A message does not equal the
        // manifest's sum, so it ends as an error too.
        string? md5 = null;
        Host.Current.Dispatcher.RunOnWorker(() => Utility.MD5FromFile(file), sum => md5 = sum, exception => md5 = exception.Message);
        yield return Wait.Until(() => md5 != null);
        onFinish(md5 == bundle.md5 ? Keep(bundle, file) : $"local md5 = {md5}, origin md5 = {bundle.md5}, url = {address}");
    }

    /// <returns>What went wrong, or null.</returns>
    private static string? Keep(AssetBundleRef bundle, string file)
    {
        try
        {
            File.Move(file, bundle.path, overwrite: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return exception.Message;
        }
        // Stored only after the move, so a failed move leaves the old file with its old sum. If
        // the game dies before the flush, the old sum remains on disk and the next start downloads
        // again.
        bundle.SetLocalMD5(bundle.md5!);
        Preferences.Flush();
        return null;
    }

    private HttpRequest RequestManifest(AssetBundleRef bundle) => new(AddressOf(bundle.Name + ".json"));

    /// <summary>After one that cannot be read, the bundle keeps what it knew.</summary>
    private static bool TakeManifest(AssetBundleRef bundle, HttpRequest request)
    {
        if (BundleManifest.Read(request.Text) is not { } manifest)
        {
            Log.Warning($"The manifest of {bundle.Name} cannot be read: {request.Text}");
            return false;
        }
        bundle.md5 = manifest.Md5;
        bundle.size = manifest.Size;
        return true;
    }

    private string AddressOf(string file) => $"{_basePath ?? Server}{GetFolder()}{file}?t={_version}";
}
