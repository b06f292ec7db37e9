using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;

namespace Hubbub.Game.Matches;

/// <summary>
/// A test of nerves while the player works at something in the last story: at some moment a hand runs once round a dial, and he has to stop it
/// in the marked part.
/// </summary>
[Rectangle]
public sealed class Panel_Activating_Event : Component
{
    private const float Round = 360,
        Sector = 54,
        Width = 50,
        HideSeconds = 0.5f,
        Seconds = 1.5f,
        HardSeconds = 1;
    private const int FirstSector = 2,
        LastSector = 5;

    /// <summary>Appears with the dial's first movement.</summary>
    public GameObject dial = null!;

    public RectTransform Cursor = null!,
        SuccessArea = null!;

    private Action<bool>? _missed;
    private float _successValue,
        _angle;
    private bool _isStopOK;

    /// <param name="missed">Called with true when the player fails.</param>
    /// <param name="endTime">Seconds that the work takes.</param>
    public void SetActiveEvent(Action<bool> missed, float endTime)
    {
        _missed = missed;
        if (Room.Get()?.mode is not (RoomMode.STORY3 or RoomMode.STORY3_HARD))
            return;
        GameObject.SetActive(true);
        dial.SetActive(false);
        Run(Test(endTime, Room.Get()!.mode == RoomMode.STORY3 ? Seconds : HardSeconds));
    }

    /// <summary>The player stops the hand.</summary>
    public void SetStopButton()
    {
        if (_isStopOK)
            Judge();
    }

    protected override void OnDisable()
    {
        _isStopOK = false;
        Cursor.KillTweens();
    }

    private IEnumerator<Wait?> Test(float endTime, float seconds)
    {
        yield return Wait.Seconds(Math.Max(0, endTime - seconds - 1) * Random.Shared.NextSingle());
        _successValue = Random.Shared.Next(FirstSector, LastSector + 1) * Sector;
        SuccessArea.LocalRotation = Rotation.FromEuler(0, 0, -_successValue);
        dial.SetActive(true);
        _isStopOK = true;
        for (_angle = 0; _angle < Round && _isStopOK; _angle += Round / seconds * Time.Delta)
        {
            Cursor.LocalRotation = Rotation.FromEuler(0, 0, -_angle);
            yield return null;
        }
        if (_isStopOK)
            Judge();
    }

    private void Judge()
    {
        _isStopOK = false;
        if (_angle >= _successValue - Width && _angle <= _successValue)
            this.Run(() => GameObject.SetActive(false), HideSeconds);
        else
            _missed?.Invoke(true);
    }
}
