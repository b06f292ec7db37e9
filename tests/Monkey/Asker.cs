using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using network;

namespace Hubbub.Monkey;

/// <summary>The game at one occasion, to which it comes back again and again.</summary>
internal sealed class Asker : IDisposable
{
    private const int MostQuestions = 3,
        TriesToLeave = 8;

    private readonly Preview _preview = new(new HostOptions { LogSink = static _ => { } });
    private readonly FatefulConnector _connector;
    private readonly Scene_Base _scene;
    private readonly bool _closesByEscape;
    private readonly List<(Question Question, bool IsChange)> _asked = [];
    private GameObject? _screen;
    private HashSet<string> _wordsBefore = [];

    public Asker(Occasion occasion)
    {
        Occasion = occasion;
        _connector = new FatefulConnector(_preview.Server.Network);
        Client.Connector = _connector;
        _preview.Test.Stepping += _connector.Step;
        if (occasion.Popup != null)
            _preview.EnterFor(occasion.Popup, occasion.Scene, occasion.Room);
        else
            _preview.Enter(occasion.Scene, occasion.Room);
        occasion.Prepare?.Invoke(_preview);
        _preview.Settle();
        _scene = GameManager.Get().scene!;
        _closesByEscape = Open() && Leave();
        WorldClient.Get().sendCallback += Note;
        EdgeClient.Get().sendCallback += Note;
    }

    public Occasion Occasion { get; }

    /// <summary>Nothing that was tried can be tried here any more.</summary>
    public bool IsAstray => _preview.Host.IsQuitting || GameManager.Get().scene != _scene;

    /// <summary>What asked since the last click of a way.</summary>
    public IEnumerable<Question> Asked => _asked.Select(static each => each.Question).Distinct();

    /// <summary>What that click has brought within reach.</summary>
    public IReadOnlyList<Target> NewTargets { get; private set; } = [];

    /// <summary>The last request that was to fail did so. A result without a status cannot refuse.</summary>
    public bool HasFailed => _connector.HasInterfered;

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
        _preview.Settle();
        NewTargets = [.. ListTargets().Except(targets)];
        for (var questions = 0; questions < MostQuestions && _asked.Count == 0 && IsAskedMore(dialog); questions++)
        {
            FillFields();
            _preview.Test.Press(Key.Return);
            _preview.Test.Press(Key.Return); // before the server has answered
            _preview.Settle();
        }
        return true;
    }

    /// <summary>Some sentence has come up, and not only a countdown gone on.</summary>
    public bool HasNewWords() =>
        ReadAllWords().Except(_wordsBefore).Any(static text => text.Contains(' ', StringComparison.Ordinal) && !text.Any(char.IsDigit));

    public void Wait(float seconds)
    {
        for (var passed = 0f; passed < seconds; passed += Hands.Frame)
            _preview.Test.StepFrame(Hands.Frame);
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
            if (Occasion.Popup != null)
                _screen = _preview.Open(Occasion.Popup, Occasion.Open);
            else
                Occasion.Open?.Invoke(_preview);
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
        _asked.Clear();
        _connector.HasInterfered = false;
        _connector.Choose = reply => failing?.IsAnsweredBy(reply) == true ? ending : Ending.Success;
    }

    private void Note(Packet packet)
    {
        if (Question.Of(packet) is { } question)
            _asked.Add((question, !Trail.IsHarmless(packet)));
    }

    /// <summary>Somebody who has typed something gets further.</summary>
    private void FillFields()
    {
        var fields = _preview.Host.Objects.FindAll<InputField>().FindAll(static field => field.Text == "");
        foreach (var field in fields)
            field.Text = Occasion.TypedWord;
        if (fields.Count > 0)
            _preview.Settle(); // some search at once
    }

    private List<Target> ListTargets()
    {
        var touchable = _preview.Touchable();
        return touchable.ConvertAll(thing => Target.Of(thing, touchable));
    }

    private HashSet<string> ReadAllWords() => [.. _preview.Host.Objects.FindAll<Text>().Select(static text => text.Text)];
}
