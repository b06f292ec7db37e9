using Hubbub.Engine.Services;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

// The player's screen and the world outside.
public sealed partial class ScriptClient
{
    private const int MostRequests = 4,
        LongestAnswer = 1 << 20;

    private int _requests;

    public float frameRate => Time.UnscaledDelta > 0 ? 1 / Time.UnscaledDelta : 0;

    /// <summary>The screen says how fast pictures come; what scripts wish for is only remembered.</summary>
    public int targetFrameRate { get; set; } = 60;

    // Other clients have these
    public int width => 0;
    public int height => 0;
    public ScriptField? field => null;
    public ScriptMyPlayerUnit? myPlayerUnit => null;

    /// <summary>The unit of that id, for as long as it is there.</summary>
    public ScriptUnit? GetUnit(long id) => ScriptUnit.Find(id);

    /// <summary>Tells the player something. The callback gets 1.</summary>
    public void ShowAlert(string text, Closure? callback = null) =>
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, text, answer => CallBack(callback, answer));

    /// <summary>Asks the player. The callback gets 1 for yes and 0 for no.</summary>
    public void ShowYesNoAlert(string text, Closure? callback = null) =>
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.YES_NO, text, answer => CallBack(callback, answer));

    /// <summary>Asks a web server. The callback gets the text of the answer, or nil.</summary>
    public bool HttpGet(string url, Closure? callback = null) => Ask(url, null, callback);

    /// <summary>The same with the entries of a table as the fields of a form. Only texts and numbers can be sent.</summary>
    public bool HttpPost(string url, Table data, Closure? callback = null)
    {
        var form = new HttpForm();
        foreach (var entry in data.Pairs)
        {
            if (entry.Key.CastToString() is not { } name || entry.Value.CastToString() is not { } value)
                return true;
            form.Add(name, value);
        }
        return Ask(url, form, callback);
    }

    /// <summary>Opens an address in the browser, if the player agrees.</summary>
    public void OpenURL(string url)
    {
        if (WebAddress.TryParse(url, out var address))
            GameManager
                .Get()
                .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Games_OpenURL", address.Host), answer =>
                {
                    if (answer == 1)
                        Device.Browse(url);
                });
    }

    // Other clients do something on these
    public void ShowBuyItem(int id, int amount, Closure? callback = null) { }

    public void Quit() { }

    public void RunGame(int id) { }

    public void ShowTopUI(bool show) { }

    public void ShowBag(bool show) { }

    public void ShowSkills(bool show) { }

    public void ShowStats(bool show) { }

    public void ShowCollection(bool show) { }

    public void ShowParty(bool show) { }

    private bool Ask(string url, HttpForm? form, Closure? callback)
    {
        if (_scene.OrNull() is { } scene)
            scene.Run(Steps());
        return true;

        IEnumerator<Wait?> Steps()
        {
            yield return Wait.Until(() => _requests < MostRequests);
            _requests++;
            var request = new HttpRequest(url)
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
