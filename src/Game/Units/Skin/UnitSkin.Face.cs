namespace Hubbub.Game.Units;

// The face. It blinks now and then, and emotions lend it another expression.
public partial class UnitSkin
{
    private const float BlinkStep = 0.05f;
    private const float ShortestPause = 3;
    private const float LongestPause = 3.5f;

    /// <summary>Faces 0 to 2 are the figure's own, with open and closed eyes. These follow.</summary>
    private static readonly string[] Expressions = ["Smile", "Joy", "Cool", "Gasp", "Sad", "Wink"];

    private static readonly int[] eyeIndexes = [0, 2, 1];
    private const int SadFace = 7;

    private readonly float _eyeTimer = float.Lerp(ShortestPause, LongestPause, Host.Current.Random.NextSingle());
    private float _faceDt = BlinkStep;
    private int _eyeIndex;
    private string? _ownFace;
    private GameObject? _lids;

    public int faceIndex { get; private set; }

    /// <summary>While set, emotions leave the face alone. A clip may set it.</summary>
    [RuntimeState]
    public bool isFacePiovt { get; set; }

    /// <summary>A number without an expression shows the figure's own.</summary>
    public void SetFace(int faceIndex, bool forced = false)
    {
        if (faceIndex == this.faceIndex && !forced)
            return;
        this.faceIndex = faceIndex;
        if (faceIndex == 0)
            _eyeIndex = 0;
        if (Figure is not { Face: not "" } figure)
            return;
        if (_ownFace == null)
        {
            _ownFace = figure.Face;
            _lids = GameObject.Find(_ownFace)?.Find("lids"); // some faces have their eyes closed anyway
        }
        var face = Expressions.ElementAtOrDefault(faceIndex - eyeIndexes.Length) ?? _ownFace;
        if (figure.Face != face)
            figure.Face = face;
        _lids?.SetActive(faceIndex is 1 or 2);
    }

    /// <summary>Ends an emotion's face with the next blink, which comes at once, and its effect.</summary>
    public void ClearFace()
    {
        _faceDt = 0;
        ClearEmotionEffect();
    }

    private void UpdateFace()
    {
        _faceDt -= Time.Delta;
        if (_faceDt >= 0)
            return;
        if (animator.GetFloat(Emotion) == Mourns)
        {
            SetFace(SadFace);
            return;
        }
        _eyeIndex++;
        SetFace(eyeIndexes[_eyeIndex % eyeIndexes.Length]);
        _faceDt = _eyeIndex % eyeIndexes.Length == 0 ? _eyeTimer : BlinkStep;
    }
}
