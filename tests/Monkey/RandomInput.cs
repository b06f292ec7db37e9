/*
 * Plays the part of a player's hands: DoAnything picks a deed by weighted chance, carries it out
 * and then lets one to three frames pass. Clicks go to things that Preview lists as touchable,
 * while the other deeds press keys, post raw events to the host's input, resize the headless
 * display or just wait. Every deed passes through Do, which reports it and tells Doing before it
 * runs. The choices are drawn from the one Random before Do is called, so the delegate in a Deed
 * holds no chance of its own. An added, dropped or moved draw changes all that a seed plays
 * afterwards.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Monkey;

/// <summary>All that a player can do with keyboard, mouse and window, chosen by chance.</summary>
internal sealed class RandomInput(Preview preview, Random random, Report report)
{
    /// <summary>In seconds. Long frames get through more of the game.</summary>
    public const float Frame = 0.1f;

    /// <summary>
    /// The run of nines is too large even for an unsigned 64-bit integer, and the last entry is 400
    /// letters wide.
    /// </summary>
    private static readonly string[] Words =
    [
        "hello",
        "Pip",
        "0",
        "-1",
        "12",
        "99999999999999999999",
        " ",
        "멜론 スイカ 🍉",
        "<b><size=900>{0}",
        "/",
        new('W', 400),
    ];

    private static readonly Key[] Keys = Enum.GetValues<Key>();
    /// <summary>
    /// W stands here twice, so it comes up in two of six draws.
    /// </summary>
    private static readonly Key[] Walking = [Key.W, Key.W, Key.A, Key.S, Key.D, Key.Space];

    /// <summary>
    /// Counts by name, so things with the same name share one count.
    /// </summary>
    private readonly Dictionary<string, int> _clicked = [];

    /// <summary>Hears of each deed before it is done.</summary>
    public Action<Deed>? Doing { get; set; }

    private Host Host => preview.Host;

    public void DoAnything()
    {
        // A focused text field gets typed into two times out of three; the third time leaves room
        // for any other deed, such as clicking away.
        if (Host.Interface.Focus.Current is InputField && random.Next(3) > 0)
            Type();
        else
            Choose()();
        Wait(Frame * random.Next(1, 4));
    }

    /// <summary>Of a few things within reach, the one that was tried least: rare buttons get their turn.</summary>
    public void ClickAnything() => ClickAnything(isTwice: false);

    /// <param name="isTwice">The second click comes before the server has answered the first.</param>
    private void ClickAnything(bool isTwice)
    {
        var touchable = preview.Touchable();
        if (touchable.Count == 0)
            return;
        // GetItems may draw the same thing more than once, and MinBy keeps the first on a tie.
        // Drawn things clicked 5, 0 and 2 times give the second. An empty list must not get here,
        // as GetItems throws on it.
        var thing = random.GetItems(touchable.ToArray(), 3).MinBy(each => _clicked.GetValueOrDefault(Target.NameOf(each)))!;
        var target = Target.Of(thing, touchable);
        // Counted before the click, so a thing that cannot be hit also loses its precedence.
        _clicked[target.Name] = _clicked.GetValueOrDefault(target.Name) + 1;
        report.Clicks++;
        Vector2? place = null;
        Do($"click {target.Name}{(isTwice ? Deed.Twice : "")}", () =>
        {
            // A miss leaves place null, so no second click follows. After a hit the mouse position
            // is kept, because the target itself may be gone by then.
            var isThere = target.Click(preview);
            if (isThere)
                place = Host.Input.MousePosition;
            if (isTwice && place is { } again)
                preview.Test.Click(again); // on what lay behind, if the first one has closed something
            return isThere;
        });
    }

    public void Press(Key key) => Do($"key {key}", () => preview.Test.Press(key));

    public void Wait(float seconds)
    {
        // Rounded because the quotient may lie just beside a whole number: a little over 3 would
        // otherwise run a fourth frame. One second gives 10 frames.
        for (var frames = MathF.Round(seconds / Frame); frames > 0; frames--)
            preview.Test.StepFrame(Frame);
    }

    /// <summary>
    /// The bounds add up, so each chance is the distance from the bound above it: Escape has 74 -
    /// 68 = 6 in 100, and a draw of 81 presses a random key. A new case has to shift the bounds
    /// after it.
    /// </summary>
    private Action Choose() =>
        random.Next(100) switch
        {
            < 68 => ClickAnything,
            < 74 => () => Press(Key.Escape),
            < 77 => () => Press(Key.Return),
            < 82 => () => Press(Keys[random.Next(Keys.Length)]),
            < 88 => Walk,
            < 92 => Drag,
            < 95 => TurnWheel,
            < 97 => () => ClickAnything(isTwice: true),
            < 98 => TurnWindow,
            < 99 => ClickAndMinimise,
            _ => Idle,
        };

    private void Type()
    {
        var word = Words[random.Next(Words.Length)];
        // Only the reported name is cut to 20 characters; the whole word is posted.
        Do($"type {word[..Math.Min(word.Length, 20)]}", () => Host.Input.Post(InputEvent.Typed(word)));
        if (random.Next(2) == 0)
            Press(Key.Return);
    }

    private void Walk()
    {
        var key = Walking[random.Next(Walking.Length)];
        Do($"hold {key}", () =>
        {
            Host.Input.Post(InputEvent.KeyDown(key));
            Wait(1);
            Host.Input.Post(InputEvent.KeyUp(key));
        });
    }

    private void Drag()
    {
        var from = AnyPoint();
        var to = AnyPoint();
        Do($"drag from {from} to {to}", () =>
        {
            Host.Input.Post(InputEvent.MouseDown(from));
            // Moves by thirds with a frame before each, so the game gets to see the pointer on its
            // way; at i = 3 it is exactly at the end point.
            for (var i = 1; i <= 3; i++)
            {
                Wait(Frame);
                Host.Input.Post(InputEvent.MouseMove(Vector2.Lerp(from, to, i / 3f)));
            }
            Wait(Frame);
            Host.Input.Post(InputEvent.MouseUp(to));
        });
    }

    private void TurnWheel()
    {
        // From -20 to 9, so two of three turns go the negative way.
        var (at, way) = (AnyPoint(), random.Next(-20, 10));
        Do("wheel", () =>
        {
            Host.Input.Post(InputEvent.MouseMove(at));
            Host.Input.Post(InputEvent.Wheel(way));
        });
    }

    private void TurnWindow() => Do("turn the window", () =>
        {
            // Nothing turns it back afterwards: later deeds play in the turned window until this
            // one is drawn again.
            var display = (HeadlessDisplay)Host.Display;
            display.Size = new Size(display.Size.Height, display.Size.Width);
        });

    /// <summary>What the click leads to comes while there is no window that it could fit.</summary>
    private void ClickAndMinimise()
    {
        ClickAnything();
        Do("minimise the window", () =>
        {
            var display = (HeadlessDisplay)Host.Display;
            var size = display.Size;
            // The old size is read first and put back after 20 frames without any area.
            display.Size = default;
            Wait(2);
            display.Size = size;
        });
    }

    /// <summary>Matches go on, and timers run out.</summary>
    private void Idle() => Do("idle", () => Wait(8));

    private void Do(string name, Action act) => Do(name, () =>
        {
            act();
            return true;
        });

    private void Do(string name, Func<bool> act)
    {
        // Reported before it runs, so that a deed that throws is already among those printed with
        // the fault.
        report.Did(name);
        Doing?.Invoke(new Deed(name, act));
        act();
    }

    private Vector2 AnyPoint() => new(random.Next(Host.Display.Size.Width), random.Next(Host.Display.Size.Height));
}
