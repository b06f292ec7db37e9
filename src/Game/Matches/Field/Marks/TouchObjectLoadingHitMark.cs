using Hubbub.Engine.Audio;

namespace Hubbub.Game.Matches;

/// <summary>A lever, a bell, somebody to free: what comes of it is the server's business.</summary>
public class TouchObjectLoadingHitMark : LoadingHitMark, IAllRoundHitMark
{
    private const string UsualSound = "fx_beep",
        Rescue = "rescue";
    private const double SecondsBetweenQuestions = 0.5;

    /// <summary>What the server calls it.</summary>
    public string key = "";

    /// <summary>Heard as long as it takes.</summary>
    public string touchSound = UsualSound;

    /// <summary>A player who is hurt has to begin anew.</summary>
    public bool resetOnHit = true;

    /// <summary>The server is asked first whether it can be done now.</summary>
    public bool checkObjectState;

    /// <summary>The server hears, too, when it was broken off.</summary>
    public bool sendCancel;

    /// <summary>In the third story the player has to stop the timing dial meanwhile.</summary>
    public bool isTouchEvent;

    private double _lastStateCheck = double.NegativeInfinity;
    private long _lastStruckFrame = -2;

    /// <summary>It is done, or the dial was missed. The same press does not begin anew.</summary>
    private bool _isPressSpent;

    private PlayingSound _playingSound;

    private static Panel_Activating_Event? active_Event => Scene_Game.Get()?.panelMapObjectActivating_Event;

    public override void OnHit(in DamagePackage pack)
    {
        if (pack.unit is not { isLocalPlayer: true } unit)
            return;
        unit.disableAttackAnimation = false;
        var isNewPress = IsNewPress();
        if (touching)
        {
            if (isNewPress && active_Event is { GameObject.ActiveSelf: true } dial)
                dial.SetStopButton();
            return;
        }
        if (_isPressSpent && !isNewPress || unit.isZombie && !enableZombie)
            return;
        _isPressSpent = false;
        if (checkObjectState)
            Ask(unit);
        else
            Begin(unit);
    }

    protected override bool IsInterruptedBy(GameEvent e) =>
        e.type == GameEventType.MAP_OBJECT_TOUCH_BLOCKED || resetOnHit && e.type == GameEventType.MY_UNIT_HURT;

    protected override void Complete()
    {
        _isPressSpent = true;
        EdgeClient.Get().SendPacket(new ObjectTouched { name = key });
    }

    protected override void Reset(bool cancel)
    {
        Debug.Log($"Reset : {touching} , {cancel} , {sendCancel}");
        if (touching && cancel && sendCancel)
            EdgeClient.Get().SendPacket(new ObjectTouched { name = key, cancel = true });
        base.Reset(cancel);
        _playingSound.Stop();
        _playingSound = default;
    }

    /// <summary>A button that is held strikes in every frame.</summary>
    private bool IsNewPress()
    {
        var isNew = Time.Frame > _lastStruckFrame + 1;
        _lastStruckFrame = Time.Frame;
        return isNew;
    }

    private void Ask(MovableUnit unit)
    {
        if (Time.UnscaledNow - _lastStateCheck <= SecondsBetweenQuestions)
            return;
        _lastStateCheck = Time.UnscaledNow;
        var place = unit.position;
        EdgeClient.Get().Ask<GetObjectState.Result>(new GetObjectState { name = key }, Answer, withLoading: false);

        void Answer(GetObjectState.Result answer)
        {
            // The answer may come late, when another touch has begun or the player is elsewhere.
            if (!IsAlive || touching)
                return;
            if (answer.state != 0)
                GameManager.Get().ShowCenterLabel(answer.message, Color.White);
            else if (IsStillAt(unit, place) && !unit.tunit.dead)
                Begin(unit);
        }
    }

    private void Begin(MovableUnit unit)
    {
        var isFast = key.StartsWith(Rescue, StringComparison.OrdinalIgnoreCase) && unit.HasBuffByTag(Tag.FAST_RESCUE);
        _playingSound.Stop();
        _playingSound = GameManager.Get().PlayFX(touchSound == "" ? UsualSound : touchSound, Transform);
        var seconds = isFast ? openTimer / 2 : openTimer;
        Begin(unit, seconds);
        if (isTouchEvent && active_Event is { GameObject.ActiveSelf: false } dial)
            dial.SetActiveEvent(HandleMissed, seconds);
        EdgeClient.Get().SendPacket(new ObjectTouchStarted { name = key });
    }

    private void HandleMissed(bool cancel)
    {
        _isPressSpent = true;
        Reset(cancel);
    }
}

/// <summary>One of several that look alike; which is which changes with every match.</summary>
public sealed class RandomTouchObjectLoadingHitMark : TouchObjectLoadingHitMark
{
    private static readonly HostLocal<SharedNumbers> Used = new(() => new SharedNumbers());

    public int groupID;
    public int idRange = -1;

    public static SharedNumbers UsedID => Used.Value;

    protected override void OnCreate()
    {
        if (UsedID.Take(groupID, idRange) is { } number)
            key = $"{key}_{number}";
    }
}
