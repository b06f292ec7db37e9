using Hubbub.Engine.Services;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

// The player's screen and the world outside.
public sealed partial class ScriptClient
{
    private const int MaxAlerts = 16;
    private const int MaxRequestsAtOnce = 4;
    private const int MaxWaitingRequests = 1000;
    private const int LongestAnswer = 1 << 20;

    /// <summary>Below this the player could hardly reach the menu any more.</summary>
    private const int LowestFrameRate = 10;

    private readonly List<Popup_Alert> _alerts = [];
    private int _requests;
    private int _waitingRequests;

    /// <summary>Scripts read back what they wrote, also when it was too low to be obeyed.</summary>
    private int _askedFrameRate;

    public float frameRate => Time.UnscaledDelta > 0 ? 1 / Time.UnscaledDelta : 0;

    /// <summary>Frames a second at most; -1 for as many as the screen shows. It holds until the game ends.</summary>
    public int targetFrameRate
    {
        get => Host.Current.TargetFrameRate == Bounded(_askedFrameRate) ? _askedFrameRate : Host.Current.TargetFrameRate;
        set
        {
            _askedFrameRate = value;
            Host.Current.TargetFrameRate = Bounded(value);
        }
    }

    // Scripts may read these, but this client has nothing to put there
    public int width => 0;
    public int height => 0;
    public ScriptField? field => null;
    public ScriptMyPlayerUnit? myPlayerUnit => null;

    /// <summary>Tells the player something. The callback gets 1.</summary>
    public void ShowAlert(string? text, Closure? callback = null) => Alert(Popup_Alert.Type.OK, text, answer => CallBack(callback, answer));

    /// <summary>Asks the player. The callback gets 1 for yes and 0 for no.</summary>
    public void ShowYesNoAlert(string? text, Closure? callback = null) =>
        Alert(Popup_Alert.Type.YES_NO, text, answer => CallBack(callback, answer));

    /// <summary>Asks a web server. The callback gets the text of the answer, or nil.</summary>
    public bool HttpGet(string? url, Closure? callback = null) => Ask(url, null, callback);

    /// <summary>The same with the entries of a table as the fields of a form. Only texts and numbers can be sent.</summary>
    public bool HttpPost(string? url, Table? data, Closure? callback = null)
    {
        var form = new HttpForm();
        var length = 0L;
        foreach (var entry in data?.Pairs ?? [])
        {
            if (entry.Value.IsNil())
                continue;
            if (entry.Key.CastToString() is not { } name || ScriptStrings.TextOf(entry.Value) is not { } value)
                return true;
            _script.Watch.CheckText(length += name.Length + value.Length);
            form.Add(name, value);
        }
        return Ask(url, form, callback);
    }

    /// <summary>Opens an address in the browser, if the player agrees.</summary>
    public void OpenURL(string url)
    {
        if (WebAddress.TryParse(url, out var address))
            Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Games_OpenURL", address.Host), answer =>
            {
                if (answer == 1)
                    Links.Browse(url);
            }).btYes.IsDefault = false; // it opens by itself, perhaps while the player chats
    }

    // Scripts may call these; they have no effect in this client
    public void ShowBuyItem(string? id = null, int amount = 0, Closure? callback = null) { }

    public void Quit() { }

    public void RunGame(int id) { }

    public void ShowTopUI(bool show) { }

    public void ShowBag(bool show) { }

    public void ShowSkills(bool show) { }

    public void ShowStats(bool show) { }

    public void ShowCollection(bool show) { }

    public void ShowParty(bool show) { }

    private static int Bounded(int frameRate) => frameRate > 0 ? Math.Max(LowestFrameRate, frameRate) : frameRate;

    /// <summary>The alerts of scripts lie below the scene's menu button, so that no chain of them keeps the player from leaving.</summary>
    private Popup_Alert Alert(Popup_Alert.Type type, string? text, Action<int> answered)
    {
        _alerts.RemoveAll(alert => !alert.IsAlive || !alert.GameObject.ActiveSelf);
        _script.Watch.CheckCount(_alerts.Count + 1, MaxAlerts, "alerts");
        var answer = 0; // also for Escape: a script that asks waits for its answer
        var opened = GameManager
            .Get()
            .SpawnPopup_Alert(type, ScriptStage.Shorten(text), given => answer = given, _scene.OrNull()?.scriptAlertLayer);
        opened.AddCallback_Hide(_ => answered(answer));
        _alerts.Add(opened);
        return opened;
    }

    private bool Ask(string? url, HttpForm? form, Closure? callback)
    {
        if (_scene.OrNull() is not { } scene)
            return true;
        _script.Watch.CheckCount(_waitingRequests + 1, MaxWaitingRequests, "web requests");
        _waitingRequests++;
        scene.Run(Steps());
        return true;

        IEnumerator<Wait?> Steps()
        {
            do yield return null;
            while (_requests >= MaxRequestsAtOnce);
            _waitingRequests--;
            _requests++;
            var request = new HttpRequest(url ?? "")
            {
                Form = form,
                MaxBytes = LongestAnswer,
                OnlyPublic = true,
            };
            try
            {
                yield return request;
            }
            finally
            {
                _requests--;
            }
            CallBack(callback, request.Error == null ? request.Text : null);
        }
    }
}
