using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

// Requests to the game's web service, which answers in JSON: a status, and perhaps a message.
public sealed partial class GameManager
{
    private const int NoAnswer = -1;
    private const string FailureText = "Failed to fetch request.",
        Authorization = "Authorization";

    /// <param name="reply">The whole answer, when the status is 0 or more.</param>
    /// <param name="status">What the service says; -1 when there was no answer that could be read.</param>
    public delegate void ReplyCallback(JsonNode? reply, int status, string? message);

    /// <param name="url">One that begins with "/" belongs to the game's own service.</param>
    /// <param name="verbose">The player sees that it is under way, and what went wrong.</param>
    /// <param name="retry">Makes a failed request again, instead of reporting it, when the player has read of it.</param>
    public void HttpGet(string url, ReplyCallback? callback, bool verbose, bool retry) =>
        PlatformManager.Get().Run(_HttpRequest(url, null, callback, verbose, retry));

    /// <inheritdoc cref="HttpGet"/>
    public void HttpPost(string url, HttpForm postData, ReplyCallback? callback, bool verbose, bool retry) =>
        PlatformManager.Get().Run(_HttpRequest(url, postData.Add("x", "y"), callback, verbose, retry)); // the service refuses empty forms

    /// <summary>Sends a form with files, for which the service wants the player's key in the form itself.</summary>
    /// <inheritdoc cref="HttpGet"/>
    public void HttpPostUpload(string url, HttpForm postData, ReplyCallback? callback, bool verbose, bool retry) =>
        HttpPost(url, IsOwnService(url) ? postData.Add(Authorization, Token) : postData, callback, verbose, retry);

    /// <summary>The player's key to the web service; empty when there is none.</summary>
    public string GetLoginToken() => Preferences.GetText("LOGIN_TOKEN");

    private string Token => "Token " + GetLoginToken();

    private static bool IsOwnService(string url) =>
        url.StartsWith('/') || Config.fixWebHost is { } host && url.StartsWith(host.TrimEnd('/') + "/", StringComparison.Ordinal);

    private IEnumerator<Wait?> _HttpRequest(string url, HttpForm? postData, ReplyCallback? callback, bool verbose, bool retry)
    {
        Debug.Log("HttpRequest " + url);
        var request = new HttpRequest(url.StartsWith('/') ? Config.fixWebHost?.TrimEnd('/') + url : url) { Form = postData };
        request.Headers["X-Version"] = $"{Utility.GetVersionInt(CurrentBundleVersion.version)}";
        request.Headers["X-OS"] = Utility.GetOS();
        request.Headers["X-Language"] = Localizer.Get().GetLanguage();
        if (IsOwnService(url))
            request.Headers[Authorization] = Token; // nobody else may see it

        if (verbose)
            ShowLoading_F();
        yield return request;
        if (verbose)
            HideLoading();

        if (request.Error == null)
        {
            HandleWebReply(url, Parse(request.Text), callback, verbose);
            yield break;
        }
        var alert = verbose ? SpawnPopup_Alert(Popup_Alert.Type.OK, $"{FailureText}\n{url}") : null;
        if (retry && alert != null)
            alert.AddCallback_Hide(_ => PlatformManager.Get().Run(_HttpRequest(url, postData, callback, verbose, retry)));
        else
            callback?.Invoke(null, NoAnswer, request.Error);
    }

    private void HandleWebReply(string url, JsonNode? reply, ReplyCallback? callback, bool verbose)
    {
        // Each value is read through its text, whichever JSON type the service gave it.
        if (!int.TryParse(reply?["status"]?.ToString(), CultureInfo.InvariantCulture, out var status))
            status = NoAnswer;
        if (status >= 0)
        {
            callback?.Invoke(reply, status, null);
            return;
        }
        var message = reply?["message"]?.ToString();
        var isSilent = bool.TryParse(reply?["ignoreErrorAlert"]?.ToString(), out var ignore) && ignore;
        if (verbose && !isSilent)
            SpawnPopup_Alert(Popup_Alert.Type.OK, message ?? $"{FailureText}\n{url}");
        callback?.Invoke(null, status, message ?? FailureText);
    }

    private static JsonNode? Parse(string text)
    {
        try
        {
            return JsonNode.Parse(text) as JsonObject;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
