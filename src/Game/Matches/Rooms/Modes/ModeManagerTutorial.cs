namespace Hubbub.Game.Matches;

/// <summary>
/// The first steps: walk, throw, hold, take, run. What the player has done shows in what his own client tells the server; each step puts him
/// where the next one begins.
/// </summary>
public sealed class ModeManagerTutorial : ModeManagerBase
{
    private const int KeyVariable = 150,
        TouchesForKey = 3;
    private const string Zombie = "fake_zombie_2001",
        Friend = "human_400";

    private readonly Action<Packet> _watch;
    private int _touchBoxCounter;

    public ModeManagerTutorial(Room room)
        : base(room)
    {
        _watch = HandleSendPacket;
        EdgeClient.Get().sendCallback = _watch;
    }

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

    public override void Update(float dt) { }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MAP_LOADED && room.isPlaying)
            StartPhrase(Phrase.DPAD);
        else if (e.type == GameEventType.ATTACKED_FAKE_ENEMY_UNIT && phrase == Phrase.THROW_STONE)
            StartPhrase(Phrase.TOUCH_SWITCH);
    }

    public override void HandleStateChanged(int state)
    {
        if (state == Room.State.PLAYING)
            StartPhrase(Phrase.DPAD);
    }

    public override void Destroy()
    {
        base.Destroy();
        if (EdgeClient.Get().sendCallback == _watch)
            EdgeClient.Get().sendCallback = null;
    }

    public void StartPhrase(Phrase next)
    {
        if (next == phrase)
            return;
        phrase = next;
        switch (next)
        {
            case Phrase.THROW_STONE:
                Put("@Player_2", lookAt: Zombie);
                Wake(true);
                break;
            case Phrase.TOUCH_SWITCH:
                Wake(false);
                Put("@Player_3", lookAt: Friend);
                break;
            case Phrase.TOUCH_KEY:
                Put("@Player_4", lookAt: null);
                break;
            case Phrase.COMPLETED:
                PlatformManager.Get().SendTutorialCompletionEventLog();
                EdgeClient.Get().SendPacket(new ObjectTouched { name = "COMPLETED" });
                break;
        }
        ShowTutorialToast(LocalizerUtility.L(next == Phrase.COMPLETED ? "Popup_TutorialToast_COMPLETED" : $"Popup_TutorialToast_{next}_1"));
    }

    private static void ShowTutorialToast(string text)
    {
        GameManager.Get().HideAllPopups<Popup_TutorialToast>();
        GameManager.Get().SpawnPopup_Normal<Popup_TutorialToast>().Initialize(text);
    }

    private static GameObject? Find(string name) => Scene_Game.Get()?.mapRoot?.GameObject.Get(name);

    private static void Wake(bool isAwake) => Find(Zombie)?.GetComponent<FakeEnemyUnit>()?.Enabled = isAwake;

    private static void Put(string spot, string? lookAt)
    {
        if (MyPlayerUnit.Get() is not { } me || Find(spot) is not { } place)
            return;
        var way = (lookAt == null ? null : Find(lookAt)) is { } aim
            ? aim.Transform.Position - place.Transform.Position
            : place.Transform.Forward;
        var (record, at) = (me.tunit, place.Transform.Position);
        (record.posX, record.posY, record.posZ, record.dirX, record.dirZ) = (at.X, at.Y, at.Z, way.X, way.Z);
        me.HandleTUnit(record, fixPosition: true);
        Scene_Game.Get()?.observeCamera.SetDirectionView(way);
    }

    private void HandleSendPacket(Packet packet)
    {
        if (packet.type != Packet.Type.ObjectTouched || packet.Get<ObjectTouched>() is not { } touched)
            return;
        switch (phrase, touched.name)
        {
            case (Phrase.DPAD, "DPAD_Circle") or (Phrase.TOUCH_SWITCH, "TOUCH_SWITCH_Switch") or (Phrase.ESCAPE_DOOR, "ESCAPE_DOOR"):
                StartPhrase(phrase + 1);
                break;
            case (Phrase.TOUCH_KEY, "TOUCH_KEY_Key") when ++_touchBoxCounter == TouchesForKey:
                Scene_Game.Get()?.SetFieldVar(KeyVariable, 1, send: true);
                StartPhrase(Phrase.ESCAPE_DOOR);
                break;
        }
    }
}
