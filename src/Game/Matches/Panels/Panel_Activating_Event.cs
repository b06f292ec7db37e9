using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// A test of nerves while the player works at something in the last story: at some moment a hand runs once round a dial, and has to be
/// stopped in the marked part.
/// </summary>
[Rectangle]
public sealed class Panel_Activating_Event : Component
{
    private const float FullTurn = 360,
        DegreesPerSector = 54,
        DegreesToHit = 50;
    private const float SecondsPerTurn = 1.5f,
        SecondsPerHardTurn = 1,
        SecondsUntilHidden = 0.5f;

    /// <summary>Nobody has to stop the hand as soon as it starts.</summary>
    private const int FirstSector = 2,
        LastSector = 5;

    /// <summary>Seconds for one turn of the hand.</summary>
    public float aniEndTime = SecondsPerTurn;

    public Graphic backImage = null!;

    public RectTransform Cursor = null!,
        SuccessArea = null!;

    private Action<bool>? callback;
    private float _angle;
    private bool isStopOK;

    /// <summary>Which sector is the one to hit.</summary>
    public int successType { get; private set; }

    /// <summary>Degrees at which that sector ends.</summary>
    public float successValue => successType * DegreesPerSector;

    /// <param name="action">Called with true when the player misses.</param>
    /// <param name="endTime">Seconds that the work takes.</param>
    public void SetActiveEvent(Action<bool> action, float endTime)
    {
        callback = action;
        var mode = Room.Get()?.mode;
        if (mode is not (RoomMode.STORY3 or RoomMode.STORY3_HARD))
            return;
        aniEndTime = mode == RoomMode.STORY3 ? SecondsPerTurn : SecondsPerHardTurn;
        GameObject.SetActive(true);
        ShowDial(false);
        Run(Turn(endTime));
    }

    /// <summary>The player stops the hand.</summary>
    public void SetStopButton()
    {
        if (isStopOK)
            SetStopGuage();
    }

    /// <summary>Judges the hand where it stands.</summary>
    public void SetStopGuage()
    {
        isStopOK = false;
        if (_angle >= successValue - DegreesToHit && _angle <= successValue)
            this.Run(() => GameObject.SetActive(false), SecondsUntilHidden);
        else
            callback?.Invoke(true);
    }

    protected override void OnDisable() => isStopOK = false;

    private IEnumerator<Wait?> Turn(float endTime)
    {
        yield return Wait.Seconds(Math.Max(0, endTime - aniEndTime - 1) * Host.Current.Random.NextSingle());
        successType = Host.Current.Random.Next(FirstSector, LastSector + 1);
        SuccessArea.LocalRotation = Rotation.FromEuler(0, 0, -successValue);
        ShowDial(true);
        isStopOK = true;
        for (_angle = 0; _angle < FullTurn && isStopOK; _angle += FullTurn / aniEndTime * Time.Delta)
        {
            Cursor.LocalRotation = Rotation.FromEuler(0, 0, -_angle);
            yield return null;
        }
        SetStopButton(); // a whole turn is a miss
    }

    private void ShowDial(bool shown)
    {
        backImage.Enabled = shown;
        Cursor.SetActive(shown);
        SuccessArea.SetActive(shown);
    }
}
