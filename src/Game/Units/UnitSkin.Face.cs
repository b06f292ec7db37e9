namespace Hubbub.Game.Units;

// The face. It blinks now and then, and emotions lend it another expression.
public partial class UnitSkin
{
    private const float BlinkSeconds = 0.1f,
        ShortestPause = 3,
        LongestPause = 3.5f;

    /// <summary>What the numbers of faces mean in the item table. The first one is the figure's own.</summary>
    private static readonly string[] Expressions = ["", "Smile", "Joy", "Cool", "Gasp"];

    private string _ownFace = "";
    private GameObject? _lids;
    private float _pause,
        _untilBlink;

    public int faceIndex { get; private set; }

    /// <summary>Numbers that there is no expression for show the figure's own.</summary>
    public void SetFace(int faceIndex)
    {
        if (_figure == null)
            return;
        CloseEyes(false);
        this.faceIndex = faceIndex > 0 && faceIndex < Expressions.Length ? faceIndex : 0;
        _figure.Face = this.faceIndex == 0 ? _ownFace : Expressions[this.faceIndex];
        FindLids();
    }

    private void BeginToBlink()
    {
        _ownFace = _figure?.Face ?? "";
        _untilBlink = _pause = float.Lerp(ShortestPause, LongestPause, Random.Shared.NextSingle());
        FindLids();
    }

    private void Blink()
    {
        _untilBlink -= Time.Delta;
        if (_untilBlink > 0 || _lids == null)
            return;
        CloseEyes(!_lids.ActiveSelf);
        _untilBlink = _lids.ActiveSelf ? BlinkSeconds : _pause;
    }

    private void CloseEyes(bool closed) => _lids?.SetActive(closed);

    /// <summary>Some expressions have their eyes closed already.</summary>
    private void FindLids() => _lids = _figure == null ? null : GameObject.Find(_figure.Face)?.Find("lids");
}
