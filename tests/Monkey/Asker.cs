using System.Text;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using network;

namespace Hubbub.Monkey;

/// <summary>The game at one <see cref="RequestSite"/>, to which it comes back again and again.</summary>
internal sealed class Asker : IDisposable
{
    private const int MaxQuestions = 3,
        TriesToLeave = 8,
        Glances = 5;

    private const float Glance = 0.3f;

    /// <summary>What covers the screen until the answer comes tells nothing.</summary>
    private static readonly string[] Waiting = [nameof(Popup_Loading), "BusyDots"];

    private static readonly byte[] TypedBytes = Encoding.UTF8.GetBytes(RequestSite.TypedWord);

    private readonly Preview _preview = new(new HostOptions { LogSink = static _ => { } });
    private readonly FatefulConnector _connector;
    private readonly Scene_Base _scene;
    private readonly bool _closesByEscape;
    private readonly List<(Question Question, bool IsChange)> _asked = [];
    private GameObject? _screen;
    private readonly List<(InputField Field, string Text)> _typed = [];
    private HashSet<string> _wordsBefore = [];
    private HashSet<string> _before = [],
        _after = [];
    private readonly HashSet<string> _news = [];

    public Asker(RequestSite site)
    {
        Site = site;
        _connector = new FatefulConnector(_preview.Server.Network);
        Client.Connector = _connector;
        _preview.Test.Stepping += _connector.Step;
        site.Enter(_preview);
        _scene = GameManager.Get().scene!;
        _closesByEscape = Open() && Leave();
        WorldClient.Get().sendCallback += Note;
        EdgeClient.Get().sendCallback += Note;
    }

    public RequestSite Site { get; }

    /// <summary>Nothing that was tried can be tried here any more.</summary>
    public bool IsAstray => _preview.Host.IsQuitting || GameManager.Get().scene != _scene;

    /// <summary>What asked since the last click of a way.</summary>
    public IEnumerable<Question> Asked => _asked.Select(static each => each.Question).Distinct();

    /// <summary>What that click has brought within reach.</summary>
    public IReadOnlyList<Target> NewTargets { get; private set; } = [];

    /// <summary>The last request that was to fail did so. A result without a status cannot refuse.</summary>
    public bool HasFailed => _connector.HasInterfered;

    /// <summary>What the player has seen of the last click: something came up, for however short a time, or only went away.</summary>
    public (bool HasCome, bool HasGone) Seen => (_news.Count > 0, _before.Except(_after).Any());

    /// <summary>What has taken along what was typed.</summary>
    public HashSet<Question> Carriers { get; } = [];

    /// <summary>What was typed is not there any more to be mended or sent again.</summary>
    public bool HasLostWords =>
        _typed.Exists(static each => !each.Field.IsAlive || !each.Field.IsActiveAndEnabled || each.Field.Text != each.Text);

    /// <summary>How often that was sent, if it changes something.</summary>
    public int CountChanges(Question question) => _asked.Count(each => each.IsChange && each.Question == question);

    /// <summary>
    /// Opens the screen and presses one thing after another, the last one twice, unless its request is to fail. A dialog at the end is
    /// filled in and agreed to.
    /// </summary>
    /// <param name="way">Empty for what is asked when the screen opens.</param>
    /// <returns>False when the way leads there no more.</returns>
    public bool Go(Target[] way, Question? failing = null, Ending ending = Ending.Success)
    {
        Close();
        if (way.Length == 0)
            Watch(failing, ending);
        if (!Open())
            return false;
        if (way.Length == 0)
        {
            NewTargets = ListTargets();
            return true;
        }
        foreach (var target in way[..^1])
        {
            FillFields();
            if (!target.Click(_preview))
                return false;
            _preview.Settle();
        }
        FillFields();
        var (targets, dialog) = (ListTargets(), DialogKeys.Get().Top);
        Watch(failing, ending);
        if (!way[^1].Click(_preview))
            return false;
        if (failing == null && _asked.Count > 0)
            way[^1].Click(_preview); // before the server has answered
        Look();
        NewTargets = [.. ListTargets().Except(targets)];
        for (var questions = 0; questions < MaxQuestions && _asked.Count == 0 && IsAskedMore(dialog); questions++)
        {
            FillFields();
            _before = ReadScreen();
            _news.Clear();
            _preview.Test.Press(Key.Return);
            _preview.Test.Press(Key.Return); // before the server has answered
            Look();
        }
        return true;
    }

    /// <summary>Some sentence has come up, and not only a countdown gone on.</summary>
    public bool HasNewWords() =>
        ReadAllWords().Except(_wordsBefore).Any(static text => text.Contains(' ', StringComparison.Ordinal) && !text.Any(char.IsDigit));

    public void Wait(float seconds)
    {
        for (var passed = 0f; passed < seconds; passed += RandomInput.Frame)
            _preview.Test.StepFrame(RandomInput.Frame);
    }

    /// <summary>Escape closes the screen, or does not when all is well either.</summary>
    public bool HasWayOut() => Leave() || !_closesByEscape;

    private bool Leave()
    {
        _connector.Choose = static _ => Ending.Success;
        for (var tries = 0; tries < TriesToLeave && _screen != null && FreshLook.IsOpen(_screen); tries++)
        {
            _preview.Test.Press(Key.Escape);
            Wait(0.5f);
        }
        return _screen == null || !FreshLook.IsOpen(_screen);
    }

    public void Dispose()
    {
        _preview.Host.Dispose();
        _preview.EndServer();
    }

    private static bool IsAskedMore(IKeyLayer? before) => DialogKeys.Get().Top is { } top && top != before;

    private void Close()
    {
        _connector.Choose = static _ => Ending.Success;
        if (_screen is { IsAlive: true })
            _preview.Close(_screen);
        FreshLook.CloseAll(_preview);
        ObjectPoolManager.Bankrupt();
    }

    private bool Open()
    {
        _screen = null;
        try
        {
            if (Site.Popup != null)
                _screen = _preview.Open(Site.Popup, Site.Open);
            else
                Site.Open?.Invoke(_preview);
            _preview.Settle();
            return !IsAstray;
        }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            return false; // what it showed was sold or left
        }
    }

    private void Watch(Question? failing, Ending ending)
    {
        _wordsBefore = ReadAllWords();
        _before = ReadScreen();
        Carriers.Clear();
        _news.Clear();
        _asked.Clear();
        _connector.HasInterfered = false;
        _connector.Choose = reply => failing?.IsAnsweredBy(reply) == true ? ending : Ending.Success;
    }

    private void Note(Packet packet)
    {
        if (Question.Of(packet) is not { } question)
            return;
        _asked.Add((question, !Trail.IsHarmless(packet)));
        if (!Trail.IsHarmless(packet) && networkSerializer.Encode(packet.Open()!).AsSpan().IndexOf(TypedBytes) >= 0)
            Carriers.Add(question);
    }

    /// <summary>Somebody who has typed something gets further.</summary>
    private void FillFields()
    {
        var fields = _preview.Host.Objects.FindAll<InputField>().FindAll(static field => field.Text != RequestSite.TypedWord);
        foreach (var field in fields)
            field.Text = RequestSite.TypedWord;
        _typed.Clear();
        _typed.AddRange(_preview.Host.Objects.FindAll<InputField>().Select(static field => (field, field.Text)));
        if (fields.Count > 0)
            _preview.Settle(); // some search at once
    }

    /// <summary>Waits for the answer, and sees what comes up meanwhile.</summary>
    private void Look()
    {
        for (var glances = 0; glances < Glances; glances++)
        {
            _preview.Wait(Glance);
            _after = ReadScreen();
            _news.UnionWith(_after.Except(_before));
        }
    }

    private HashSet<string> ReadScreen() =>
        [
            .. _preview
                .Host.Objects.FindAll<Canvas>()
                .SelectMany(static canvas => ScreenReading.Of(canvas.GameObject).Lines)
                .Where(static line => !Array.Exists(Waiting, line.Contains))
                .GroupBy(static line => line)
                .SelectMany(static alike => alike.Select(static (line, number) => $"{number} {line}")),
        ];

    private List<Target> ListTargets()
    {
        var touchable = _preview.Touchable();
        return touchable.ConvertAll(thing => Target.Of(thing, touchable));
    }

    private HashSet<string> ReadAllWords() => [.. _preview.Host.Objects.FindAll<Text>().Select(static text => text.Text)];
}
