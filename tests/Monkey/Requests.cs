using System.Diagnostics;
using System.Reflection;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Testing;
using network;

namespace Hubbub.Monkey;

/// <summary>
/// The command that lets every request end in every way. It presses all that can be pressed on each popup, finds out which code asked the
/// server, and looks whether the player is told of a failure and gets away from it.
/// </summary>
internal sealed class Requests
{
    private const int MostQuestions = 3,
        TriesToLeave = 8;

    /// <summary>In seconds, longer than the client waits for two replies, one after the other.</summary>
    private const float LongestWait = 35;

    private readonly HashSet<string> _reached = [];
    private readonly HashSet<string> _faults = [];

    /// <param name="popups">None for all.</param>
    public static int TryAll(string[] popups)
    {
        var requests = new Requests();
        foreach (var popup in popups.Length > 0 ? popups : [.. FreshLook.Popups.SelectMany(static place => place)])
            requests.Try(popup);
        var all = CallersInCode();
        Console.WriteLine($"{requests._faults.Count} faults; {requests._reached.Count} of {all.Count} callers were reached.");
        if (popups.Length == 0)
            Console.WriteLine($"Not reached: {string.Join(", ", all.Except(requests._reached))}");
        return requests._faults.Count > 0 ? 1 : 0;
    }

    /// <summary>Every operation of the game that asks a server, as "Class.Operation".</summary>
    private static List<string> CallersInCode() =>
        [
            .. TypeUses
                .CallersOf(typeof(GameManager).Assembly, IsAsk)
                .Where(static caller => !IsAsk(caller))
                .Select(NameOf)
                .Distinct()
                .Order(),
        ];

    private static bool IsAsk(MethodBase method) => method.Name == nameof(Client.Ask) && method.DeclaringType == typeof(Client);

    /// <summary>A closure or an iterator counts for the operation around it.</summary>
    private static string NameOf(MethodBase method)
    {
        var name =
            method.Name.StartsWith('<') ? method.Name
            : method.DeclaringType!.Name.StartsWith('<') ? method.DeclaringType.Name
            : method.Name;
        if (name.StartsWith('<'))
            name = name[1..name.IndexOf('>')];
        return $"{TypeUses.Outermost(method.DeclaringType!).Name}.{(name == "" ? method.Name : name)}";
    }

    private void Try(string popup)
    {
        List<(int Page, Target? Target)> targets = [(0, null)];
        using (var scout = new Player(popup))
            if (scout.Open(0, Ending.Success) is { } screen)
                foreach (var (page, _) in scout.Preview.TurnPages(screen).Index())
                {
                    var touchable = scout.Preview.Touchable();
                    targets.AddRange(
                        touchable.Where(each => IsIn(each, screen)).Select(each => (page, (Target?)Target.Of(each, touchable)))
                    );
                }
        using var client = new Player(popup);
        foreach (var (page, target) in targets.DistinctBy(static each => each.Target?.Name))
            if (Try(client, page, target, Ending.Success) is { } caller && _reached.Add(caller))
                foreach (var ending in (Ending[])[Ending.Refusal, Ending.Silence, Ending.Lateness])
                    Try(client, page, target, ending);
    }

    /// <param name="target">None for what is asked when the popup opens.</param>
    /// <returns>Who asked; null when nobody did.</returns>
    private string? Try(Player client, int page, Target? target, Ending ending)
    {
        if (client.Open(page, target == null ? ending : Ending.Success) is not { } screen)
            return null;
        var before = target == null && ending != Ending.Success ? client.WordsWhenAllIsWell : client.ReadAllWords();
        if (target != null)
        {
            client.FillFields(screen);
            client.Watch(ending);
            if (!target.Click(client.Preview))
                return null;
        }
        for (var questions = 0; client.Caller == null && questions < MostQuestions && client.IsAsked(screen); questions++)
        {
            client.Preview.Settle();
            if (DialogKeys.Get().Top is { } question)
                client.FillFields(question.GameObject);
            client.Preview.Test.Press(Key.Return);
            client.Preview.Test.Press(Key.Return); // before the server has answered
        }
        if (client.Caller is not { } caller)
            return null;
        if (ending == Ending.Success)
        {
            client.WordsWhenAllIsWell = before;
            target?.Click(client.Preview); // before the server has answered
            client.Preview.Settle();
            if (client.Changes > 1)
                Fault(client.Popup, $"{caller} ({client.Sent}) by {target?.Name}: a second press sends it again");
            return caller;
        }

        client.Wait(ending == Ending.Refusal ? 1 : LongestWait);
        var what = $"{caller} ({client.Sent}), {ending}, by {target?.Name ?? "opening"}";
        if (client.ReadAllWords().IsSubsetOf(before))
            Fault(client.Popup, $"{what}: no word for the player");
        if (GameManager.Get().IsLoadingShown)
            Fault(client.Popup, $"{what}: the cover stays");
        client.Watch(Ending.Success);
        if (!client.Leave(screen))
            Fault(client.Popup, $"{what}: no way out by Escape");
        return caller;
    }

    private void Fault(string popup, string text)
    {
        if (_faults.Add(text))
            Console.WriteLine($"{text}\n  repeated by: requests {popup}");
    }

    private static bool IsIn(GameObject thing, GameObject screen)
    {
        for (var at = thing.Transform; at != null; at = at.Parent)
            if (at.GameObject == screen)
                return true;
        return false;
    }

    /// <summary>The game with one popup that is opened again and again.</summary>
    private sealed class Player : IDisposable
    {
        private readonly FatefulConnector _connector;
        private GameObject? _screen;

        public Player(string popup)
        {
            Popup = popup;
            _ = Preview.Server;
            Client.Connector = _connector = new FatefulConnector(Preview.Server.Network);
            Preview.Test.Stepping += _connector.Step;
            Preview.EnterFor(popup, choice: new RoomChoice(IsWaiting: true));
            WorldClient.Get().sendCallback += Note;
            EdgeClient.Get().sendCallback += Note;
        }

        public string Popup { get; }
        public Preview Preview { get; } = new(new HostOptions { LogSink = static _ => { } });

        /// <summary>The operation that asked first since <see cref="Watch"/>, and what it sent.</summary>
        public string? Caller { get; private set; }

        public string Sent { get; private set; } = "";

        public HashSet<string> WordsWhenAllIsWell { get; set; } = [];

        /// <summary>How often that was sent, if it changes something.</summary>
        public int Changes { get; private set; }

        public void Watch(Ending ending) => (Caller, Changes, _connector.Choose) = (null, 0, () => ending);

        /// <summary>Somebody who has typed something gets further.</summary>
        public void FillFields(GameObject screen)
        {
            foreach (var field in screen.GetComponentsInChildren<InputField>().Where(static field => field.Text == ""))
                field.Text = "Melon";
            Preview.Test.Step(2);
        }

        public GameObject? Open(int page, Ending ending)
        {
            Watch(Ending.Success);
            if (_screen != null)
                FreshLook.Close(Preview, _screen);
            ObjectPoolManager.Bankrupt();
            Watch(ending);
            try
            {
                _screen = Preview.Open(Popup);
                Preview.Settle();
                foreach (var _ in Preview.TurnPages(_screen).Take(page + 1)) { }
                return _screen;
            }
            catch (Exception exception) when (exception is not OutOfMemoryException)
            {
                return _screen = null; // what it showed was sold or left
            }
        }

        /// <summary>A question lies over the screen.</summary>
        public bool IsAsked(GameObject screen) => DialogKeys.Get().Top is { } top && top.GameObject != screen;

        public HashSet<string> ReadAllWords() => [.. Preview.Host.Objects.FindAll<Text>().Select(static text => text.Text)];

        public void Wait(float seconds)
        {
            for (var passed = 0f; passed < seconds; passed += 0.1f)
                Preview.Test.StepFrame(0.1f);
        }

        public bool Leave(GameObject screen)
        {
            for (var tries = 0; tries < TriesToLeave && FreshLook.IsOpen(screen); tries++)
            {
                Preview.Test.Press(Key.Escape);
                Wait(0.5f);
            }
            return !FreshLook.IsOpen(screen);
        }

        public void Dispose()
        {
            Preview.Host.Dispose();
            Preview.EndServer();
        }

        private void Note(Packet packet)
        {
            if (Caller != null && packet.type.ToString() == Sent && !Trail.IsHarmless(packet))
                Changes++;
            if (Caller != null || packet.id == 0)
                return;
            var frames = new StackTrace().GetFrames().Select(static frame => frame.GetMethod()).ToList();
            if (frames.FindIndex(static method => method != null && IsAsk(method)) is >= 0 and var ask)
                (Caller, Sent, Changes) = (NameOf(frames[ask + 1]!), packet.type.ToString(), 1);
        }
    }
}
