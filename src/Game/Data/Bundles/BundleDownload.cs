/*
 * Downloads one bundle into a ".new" file beside its final path. The caller drives it by calling
 * Update each frame: once the request is over, a worker computes the file's MD5 and Accept
 * compares it with the manifest. Only a match is moved to the bundle's path, after which older
 * files are removed. Finish sets Error and IsOver together. The bundle's Manifest must be set
 * before construction.
 */
using Hubbub.Engine.Services;

namespace Hubbub.Game.Data;

/// <summary>Brings a bundle into a file of its own, checks it there, and only then gives it the name that counts.</summary>
internal sealed class BundleDownload
{
    private readonly AssetBundleRef _bundle;
    private readonly HttpRequest _request;
    private readonly string _file;
    private bool _isChecking;

    public BundleDownload(AssetBundleRef bundle, string address)
    {
        _bundle = bundle;
        // Being in the folder of the final file, it can later be moved there by a mere rename.
        _file = bundle.Path + ".new";
        _request = new HttpRequest(address)
        {
            SaveTo = _file,
            MaxBytes = bundle.Manifest!.Size,
            TimeLimit = float.PositiveInfinity,
        }.Send();
    }

    public string Name => _bundle.FileName;
    public long ReceivedBytes => _request.ReceivedBytes;

    /// <summary>What went wrong, or null.</summary>
    public string? Error { get; private set; }

    public bool IsOver { get; private set; }

    /// <summary>To be called each frame until it is over.</summary>
    public void Update()
    {
        if (_isChecking || !_request.IsOver)
            return;
        // Stays set, so later frames start no second check while the worker is still busy.
        _isChecking = true;
        if (_request.Error != null)
            Finish(_request.Error);
        else
            Host.Current.Dispatcher.RunOnWorker(() => Utility.MD5FromFile(_file), Accept, exception => Finish(exception.Message));
    }

    public void Cancel() => _request.Cancel();

    private void Accept(string md5)
    {
        if (!md5.Equals(_bundle.Manifest!.Md5, StringComparison.OrdinalIgnoreCase))
        {
            Finish("it is not the file that the server announced");
            return;
        }
        try
        {
            File.Move(_file, _bundle.Path, overwrite: true);
            _bundle.RemoveOldFiles();
            Log.Info($"Downloaded {Name}");
            Finish(null);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Finish(exception.Message);
        }
    }

    private void Finish(string? error) => (Error, IsOver) = (error, true);
}
