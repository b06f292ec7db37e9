using Hubbub.Engine.Input;

namespace Hubbub.Game.Voxel;

// From a hand that trembles to a smooth line.
public sealed partial class Painter
{
    /// <summary>Points that make a curve. The last two of them begin the next one.</summary>
    private const int CurveLength = 3;

    private const float PixelsBetweenPoints = 1.5f,
        EraserWidth = 5;

    private readonly List<Vector2> _points = [],
        _smoothedPoints = [];
    private bool _isDrawing;

    private void FollowPointer()
    {
        if (Inputs.Touches is not [var touch, ..] || PlaceOf(touch.Position) is not { } place)
            return;
        if (touch.Phase == TouchPhase.Began)
        {
            _isDrawing = Host.Current.Interface.ObjectAt(touch.Position) == GameObject;
            if (_isDrawing)
                OnBrushStarted(place);
        }
        else if (!_isDrawing)
            return;
        else if (touch.IsDown)
            OnBrushMoved(place);
        else
        {
            EndLineAt(place);
            _needCapture = true;
            _isDrawing = false;
        }
    }

    /// <summary>The drawing keeps its size. Since the window was turned it may be shown stretched.</summary>
    private Vector2? PlaceOf(Vector2 pixel)
    {
        var frame = GameObject.Rectangle!;
        return frame.TryFromScreen(pixel, out var local) ? (local - frame.Rect.Min) / frame.Rect.Size * _texture!.Size : null;
    }

    /// <summary>Places count from the board's lower left corner.</summary>
    public void StartNewLineFrom(Vector2 place)
    {
        _connectingLine = _finishingLine = false;
        AddPoint(place);
    }

    public void AddPoint(Vector2 place) => _points.Add(place);

    public void EndLineAt(Vector2 place)
    {
        AddPoint(place);
        _finishingLine = true;
    }

    /// <summary>Three times the same place make a curve already, so that a tap leaves a dot.</summary>
    public void OnBrushStarted(Vector2 place)
    {
        _points.Clear();
        StartNewLineFrom(place);
        for (var i = 1; i < CurveLength; i++)
            AddPoint(place);
        onBrushStarted.Invoke();
    }

    public void OnBrushMoved(Vector2 place)
    {
        if (_points.Count == 0 || Vector2.Distance(place, _points[^1]) >= PixelsBetweenPoints)
            AddPoint(place);
    }

    /// <summary>Draws whole strokes of others in between, and leaves the line that the hand is on as it was.</summary>
    private void DrawRemoteStrokes()
    {
        var own = (_connectingLine, _finishingLine, prevC, prevD, prevG, prevI, lineWidth);
        var taken = Math.Min(_remoteStrokes.Count, StrokesPerFrame);
        foreach (var stroke in _remoteStrokes[..taken])
        {
            _connectingLine = false;
            _finishingLine = true;
            lineWidth = stroke.lineWidth;
            Draw(stroke.points.ConvertAll(point => point * _texture!.Size), stroke.tool, stroke.color);
        }
        _remoteStrokes.RemoveRange(0, taken);
        (_connectingLine, _finishingLine, prevC, prevD, prevG, prevI, lineWidth) = own;
    }

    private void Draw(List<Vector2> points, Tool with, Color colour)
    {
        if (points.Count < CurveLength)
            return;
        CalculateSmoothLinePoints(points);
        if (with == Tool.BRUSH)
            DrawLines(_smoothedPoints, colour);
        else if (with == Tool.ERASER)
            foreach (var point in _smoothedPoints)
                _texture!.DrawEraser(point, lineWidth * EraserWidth);
    }

    /// <summary>Curves that begin and end in the middle between two points, and bend towards them.</summary>
    private void CalculateSmoothLinePoints(List<Vector2> points)
    {
        _smoothedPoints.Clear();
        for (var i = 2; i < points.Count; i++)
        {
            var (begin, bend, end) = ((points[i - 2] + points[i - 1]) / 2, points[i - 1], (points[i - 1] + points[i]) / 2);
            var steps = Math.Clamp((int)(Vector2.Distance(begin, end) / 2), 4, 16);
            for (var step = 0; step < steps; step++)
            {
                var t = (float)step / steps;
                _smoothedPoints.Add(begin * (1 - t) * (1 - t) + bend * 2 * (1 - t) * t + end * t * t);
            }
            _smoothedPoints.Add(end);
        }
        points.RemoveRange(0, points.Count - 2);
    }
}
