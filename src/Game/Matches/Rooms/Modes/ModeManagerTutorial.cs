/*
 * Leads the player through the tutorial as a small state machine whose state is phrase.
 * GAME_INITIALIZED starts the first step; later ones follow from a hit on the dummy or from
 * ObjectTouched packets, which HandleSendPacket sees through the client's send callback. All
 * changes go through StartPhrase, which shows the hint and sets the scene for the step. The
 * callback is taken in the constructor and given back in Destroy.
 */
using Hubbub.Engine.Input;

namespace Hubbub.Game.Matches;

/// <summary>
/// The first steps: walk, throw, hold, take, run. What the player has done shows in what the client tells the server; each step puts the
/// player where the next one begins.
/// </summary>
public sealed class ModeManagerTutorial : ModeManagerBase
{
    private const int KeyVariable = 150,
        TouchesForKey = 3;
    private const string Zombie = "fake_zombie_2001",
        Friend = "human_400";

    /// <summary>
    /// Kept so that Destroy can tell whether the registered callback is still this one.
    /// </summary>
    private readonly Action<Packet> _watch;
    private int _touchBoxCounter;

    public ModeManagerTutorial(Room room)
        : base(room)
    {
        _watch = HandleSendPacket;
        EdgeClient.Get().sendCallback = _watch;
    }

    /// <summary>
    /// The order is the order of the steps, since NextPhrase adds one. The names are part of the
    /// string keys for the hints, so renaming a step also changes the key that is looked up.
    /// </summary>
    public enum Phrase
    {
        IDLE = -1,
        DPAD,
        THROW_STONE,
        TOUCH_SWITCH,
        TOUCH_KEY,
        ESCAPE_DOOR,
        COMPLETED,
    }

    public Phrase phrase { get; private set; } = Phrase.IDLE;

    /// <summary>
    /// For THROW_STONE the key is Popup_TutorialToast_THROW_STONE_1, filled with the name of the
    /// key now set for Skill. The last step has a text without number or keys.
    /// </summary>
    private string Hint =>
        phrase == Phrase.COMPLETED
            ? LocalizerUtility.L("Popup_TutorialToast_COMPLETED")
            : LocalizerUtility.L($"Popup_TutorialToast_{phrase}_1", [.. KeysOf(phrase).Select(KeyNames.For)]);

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e.type == GameEventType.GAME_INITIALIZED)
            StartPhrase(Phrase.DPAD);
        else if (e.type == GameEventType.ATTACKED_FAKE_ENEMY_UNIT && phrase == Phrase.THROW_STONE)
            StartPhrase(Phrase.TOUCH_SWITCH);
        else if (e.type is GameEventType.LANGUAGE_CHANGED or GameEventType.KEY_SETTINGS_CHANGED)
            GameManager.Get().GetPopup<Popup_TutorialToast>()?.text.Text = Hint; // a new one would lie over what is open
    }

    public override void Destroy()
    {
        base.Destroy();
        // Another manager may have registered its own callback meanwhile, and clearing that would
        // stop its steps from advancing.
        if (EdgeClient.Get().sendCallback == _watch)
            EdgeClient.Get().sendCallback = null;
    }

    public void NextPhrase() => StartPhrase(phrase + 1);

    public void StartPhrase(Phrase phrase)
    {
        // Starting the current step again must not move the player back or open another toast.
        if (phrase == this.phrase)
            return;
        // Has to come before the toast, because Hint reads the property and would otherwise show
        // the text of the step before.
        this.phrase = phrase;
        ShowTutorialToast(Hint);
        switch (phrase)
        {
            case Phrase.THROW_STONE:
                MoveTo("@Player_2");
                SetDummyEnabled(true);
                Look(from: "@Player_2", at: Zombie);
                break;
            case Phrase.TOUCH_SWITCH:
                MoveTo("@Player_3");
                SetDummyEnabled(false);
                Scene_Game.Get()?.observeCamera.OrNull()?.FollowTarget();
                Look(from: "@Player_3", at: Friend);
                break;
            case Phrase.TOUCH_KEY:
                MoveTo("@Player_4");
                break;
            case Phrase.COMPLETED:
                PlatformManager.Get().SendTutorialCompletionEventLog();
                // This name matches no case in HandleSendPacket, so the packet cannot set off a
                // further step.
                EdgeClient.Get().SendPacket(new ObjectTouched { name = "COMPLETED" });
                break;
        }
    }

    public static void ShowTutorialToast(string text)
    {
        GameManager.Get().HideAllPopups<Popup_TutorialToast>();
        GameManager.Get().SpawnPopup_Normal<Popup_TutorialToast>().Initialize(text);
    }

    /// <summary>Those that the text of a step names.</summary>
    private static Key[] KeysOf(Phrase phrase) =>
        phrase switch
        {
            Phrase.DPAD => [Key.W, Key.A, Key.S, Key.D, Key.U, Key.O, Key.Space],
            Phrase.THROW_STONE => [PlayerControls.KeyOf(PadKey.Skill)],
            Phrase.TOUCH_SWITCH or Phrase.TOUCH_KEY => [PlayerControls.KeyOf(PadKey.Shot)],
            Phrase.ESCAPE_DOOR => [PlayerControls.KeyOf(PadKey.Skill2)],
            _ => [],
        };

    private static GameObject? Find(string name) => Scene_Game.Get()?.mapRoot?.GameObject.Find(name);

    private static void SetDummyEnabled(bool isEnabled) => Find(Zombie)?.GetComponent<FakeEnemyUnit>()?.Enabled = isEnabled;

    /// <summary>
    /// Without such a place on the map, or without a unit of the player's, nothing moves.
    /// </summary>
    private static void MoveTo(string spot)
    {
        if (Find(spot) is { } place)
            MyPlayerUnit.Get()?.position = place.Transform.Position;
    }

    private static void Look(string from, string at)
    {
        if (Scene_Game.Get()?.observeCamera.OrNull() is not { } camera || Find(from) is not { } spot || Find(at) is not { } aim)
            return;
        // The direction runs between the two places on the map, not from the unit or the camera.
        // If they coincide there is none, and the camera's forward is left alone.
        var way = Throwing.Normalised(aim.Transform.Position - spot.Transform.Position);
        if (way != default)
            camera.Transform.Forward = way;
        camera.TakeRotation();
    }

    public void HandleSendPacket(Packet packet)
    {
        // Sees packets of other kinds too, and passes over them before reading the content.
        if (packet.type != Packet.Type.ObjectTouched || packet.Get<ObjectTouched>() is not { } touched)
            return;
        // Step and object must match as a pair, so touching something that belongs to another step
        // has no effect.
        switch (phrase, touched.name)
        {
            case (Phrase.DPAD, "DPAD_Circle") or (Phrase.TOUCH_SWITCH, "TOUCH_SWITCH_Switch") or (Phrase.ESCAPE_DOOR, "ESCAPE_DOOR"):
                NextPhrase();
                break;
            // The guard runs after the pattern has matched, so touches in other steps are not
            // counted. The first two bring the counter to 1 and 2 and do nothing more; the third
            // sets the variable and moves on to ESCAPE_DOOR.
            case (Phrase.TOUCH_KEY, "TOUCH_KEY_Key") when ++_touchBoxCounter >= TouchesForKey:
                Scene_Game.Get()?.SetFieldVar(KeyVariable, 1, send: true);
                NextPhrase();
                break;
        }
    }
}
