using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

/// <summary>What the player presses with. The screen offers other controls to each.</summary>
public enum PressingHand
{
    /// <summary>Keys, and a mouse that steers.</summary>
    Desk,

    /// <summary>The mouse while Alt frees its pointer.</summary>
    Pointer,

    Finger,
}

/// <summary>One thing that a player can press, found again by its name in another game.</summary>
/// <param name="Turn">Presses it down, or lets it go; false when it is not there.</param>
/// <param name="IsOffered">The screen says that it does something.</param>
public sealed record Press(string Name, PressingHand Hand, Func<Preview, bool, bool> Turn, bool IsOffered)
{
    private const string Pad = "tap pad";
    private const int Finger = 1;

    /// <summary>The keys with which a player might do something. Escape and the system's keys are left out.</summary>
    private static readonly Key[] Keys =
    [
        .. Enum.GetValues<Key>().Where(static key => key is >= Key.A and <= Key.Digit9 or Key.Return or Key.Tab or Key.Space or Key.F1),
    ];

    /// <summary>Closes what is open.</summary>
    public static Press Escape { get; } = OfKey(Key.Escape, isOffered: true);

    /// <summary>It may matter how long this is held. Buttons of the interface act when they are let go.</summary>
    public bool FeelsTime => Hand == PressingHand.Desk || Name.StartsWith(Pad, StringComparison.Ordinal);

    /// <summary>Takes up the hand, as it has to be before anything is pressed with it.</summary>
    public static void Raise(Preview preview, PressingHand hand)
    {
        if (hand == PressingHand.Pointer)
            preview.Host.Input.Post(InputEvent.KeyDown(Key.LeftAlt));
        if (hand == PressingHand.Finger)
        {
            preview.Test.UsesFinger = true;
            preview.Test.Click(default);
        }
        preview.Test.Step(5);
    }

    /// <summary>All that there is to press with that hand, which is up.</summary>
    public static List<Press> FindAll(Preview preview, PressingHand hand)
    {
        if (hand == PressingHand.Desk)
            return [.. FindKeys(preview)];
        var touchable = preview.Touchable();
        var all = touchable.ConvertAll(thing => On(Target.Of(thing, touchable), hand, CanPress(thing)));
        if (hand == PressingHand.Finger)
            all.AddRange(
                preview
                    .Host.Objects.FindAll<DpadController>()
                    .Where(static pad => pad.isShown)
                    .Select(static pad => OnPad(PadName(pad), CanPress(pad.GameObject)))
            );
        return all;
    }

    private static IEnumerable<Press> FindKeys(Preview preview)
    {
        var caps = preview.Host.Objects.FindAll<KeyCap>().FindAll(IsReadable);
        var controls = new PlayerControls(static key => Scene_Game.Get()?.GetPad(key));
        var pads = caps.Where(static cap => cap.pad != PadKey.Move).Select(static cap => cap.pad).ToHashSet();
        foreach (var key in Keys)
            yield return OfKey(
                key,
                caps.Exists(cap => cap.pad == PadKey.Move && cap.key == key) || pads.Any(pad => PlayerControls.KeyOf(pad) == key)
            );
        foreach (var button in (MouseButton[])[MouseButton.Left, MouseButton.Right])
            yield return new Press(
                $"mouse {button}",
                PressingHand.Desk,
                (shown, isDown) =>
                    Post(
                        shown,
                        isDown
                            ? InputEvent.MouseDown(shown.Host.Input.MousePosition, button)
                            : InputEvent.MouseUp(shown.Host.Input.MousePosition, button)
                    ),
                pads.Any(pad => controls.ButtonOf(pad) == button)
            );
    }

    private static Press OfKey(Key key, bool isOffered) =>
        new(
            $"key {key}",
            PressingHand.Desk,
            (preview, isDown) => Post(preview, isDown ? InputEvent.KeyDown(key) : InputEvent.KeyUp(key)),
            isOffered
        );

    private static Press On(Target target, PressingHand hand, bool isOffered)
    {
        Vector2? place = null;
        return new Press($"{(hand == PressingHand.Finger ? "tap" : "click")} {target.Name} {target.Words}".Trim(), hand, Turn, isOffered);

        bool Turn(Preview preview, bool isDown)
        {
            if (isDown)
                place = target.Find(preview) is { } thing ? Preview.MiddleOf(thing) : null;
            return place is { } at && Touch(preview, hand, at, isDown);
        }
    }

    private static Press OnPad(string name, bool isOffered)
    {
        Vector2? place = null;
        return new Press($"{Pad} {name}", PressingHand.Finger, Turn, isOffered);

        bool Turn(Preview preview, bool isDown)
        {
            if (isDown)
                place = preview.Host.Objects.FindAll<DpadController>().Find(pad => pad.isShown && PadName(pad) == name) is { } pad
                    ? Preview.MiddleOf(pad.GameObject) + new Vector2(0, pad.button ? 0 : 30)
                    : null;
            return place is { } at && Touch(preview, PressingHand.Finger, at, isDown);
        }
    }

    private static bool Touch(Preview preview, PressingHand hand, Vector2 at, bool isDown)
    {
        if (hand == PressingHand.Finger)
            return Post(preview, isDown ? InputEvent.TouchDown(Finger, at) : InputEvent.TouchUp(Finger, at));
        preview.Host.Input.Post(InputEvent.MouseMove(at));
        return Post(preview, isDown ? InputEvent.MouseDown(at) : InputEvent.MouseUp(at));
    }

    private static bool Post(Preview preview, InputEvent input)
    {
        preview.Host.Input.Post(input);
        return true;
    }

    private static string PadName(DpadController pad) =>
        Enum.GetValues<PadKey>().Where(key => Scene_Game.Get()?.GetPad(key) == pad).Select(static key => $"{key}").FirstOrDefault(pad.Name);

    private static bool CanPress(GameObject? button) =>
        button?.GetComponent<Button>() is not { CanPress: false }
        && (button == null || !IsFadedOut(button))
        && button?.GetComponentInChildren<DpadZombieSlot>() is not { objFull.ActiveSelf: false }
        && !(button?.GetComponent<Toggle>() is { IsOn: true } tab && tab.GetComponentInParent<Tabs>() != null);

    private static bool IsReadable(KeyCap cap) =>
        cap.IsActiveAndEnabled && CanPress(cap.GetComponentInParent<Button>()?.GameObject) && !IsFadedOut(cap.GameObject);

    /// <summary>The part is out of sight, or grey.</summary>
    private static bool IsFadedOut(GameObject part)
    {
        for (var at = part.Transform; at != null; at = at.Parent)
            if (at.GameObject.GetComponent<CanvasGroup>() is { Enabled: true } and ({ Alpha: 0 } or { Greyscale: true }))
                return true;
        return false;
    }
}
