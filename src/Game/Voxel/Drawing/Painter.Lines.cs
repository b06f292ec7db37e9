namespace Hubbub.Game.Voxel;

// A line as triangles: a band of its width with round ends, and around it a fringe that fades out.
public sealed partial class Painter
{
    /// <summary>The width of the fringe, in pixels.</summary>
    private const float OVERDRAW = 1.5f;

    private const float ShortestSegment = 0.0001f;
    private const int CapSteps = 32;

    /// <summary>Which of the vertices of a segment have the full colour: all of the band, and the inner ones of each fringe.</summary>
    private static readonly bool[] SegmentShade =
    [
        .. (bool[])[true, true, true, true, true, true],
        .. (bool[])[false, true, false, true, false, true],
        .. (bool[])[true, false, true, false, true, false],
    ];

    /// <summary>The same for a step of a cap.</summary>
    private static readonly bool[] CapShade = [true, true, true, false, true, false, true, true, false];

    private readonly List<Vector2> _vertices = [];

    /// <summary>Where a line that is being drawn needs a cap, and the point that the cap faces away from.</summary>
    private readonly List<(Vector2 From, Vector2 At)> _circlesPoints = [];

    /// <summary>The next segment joins the last one of the frame before.</summary>
    private bool _connectingLine;

    /// <summary>The stroke has ended, and its last cap is due.</summary>
    private bool _finishingLine;

    // Left and right of the last segment's end: the corners of the band, and those of the fringe
    private Vector2 prevC,
        prevD,
        prevG,
        prevI;

    private void DrawLines(List<Vector2> points, Color colour)
    {
        _vertices.Clear();
        _circlesPoints.Clear();
        var from = points[0];
        foreach (var to in points)
        {
            if (Vector2.Distance(from, to) < ShortestSegment)
                continue;
            AddSegment(from, to);
            if (_finishingLine && to == points[^1])
            {
                _circlesPoints.Add((from, to));
                _finishingLine = false;
            }
            from = to;
        }
        if (_finishingLine && _vertices.Count == 0)
        {
            _circlesPoints.Add((from - Vector2.One, from));
            _circlesPoints.Add((from + Vector2.One, from));
        }
        FillLineTriangles(colour);
    }

    private void AddSegment(Vector2 from, Vector2 to)
    {
        var normal = Vector2.Normalize(new Vector2(from.Y - to.Y, to.X - from.X));
        var edge = normal * (lineWidth / 2);
        var fringe = normal * OVERDRAW;
        if (!_connectingLine)
        {
            EndBandAt(from);
            _circlesPoints.Add((to, from));
            _connectingLine = true;
        }
        var (left, right, outerLeft, outerRight) = (prevC, prevD, prevG, prevI);
        EndBandAt(to);
        ADD_TRIANGLE(left, right, prevC);
        ADD_TRIANGLE(right, prevC, prevD);
        ADD_TRIANGLE(outerLeft, left, prevG);
        ADD_TRIANGLE(left, prevG, prevC);
        ADD_TRIANGLE(right, outerRight, prevD);
        ADD_TRIANGLE(outerRight, prevD, prevI);

        void EndBandAt(Vector2 place)
        {
            prevC = place + edge;
            prevD = place - edge;
            prevG = prevC + fringe;
            prevI = prevD - fringe;
        }
    }

    /// <summary>Draws the segments, then their caps.</summary>
    private void FillLineTriangles(Color colour)
    {
        if (_vertices.Count > 0)
            _texture!.DrawTriangles(_vertices, colour, SegmentShade);
        foreach (var (from, at) in _circlesPoints)
            FillLineEndPointAt(at, Vector2.Normalize(at - from), lineWidth / 2, colour);
    }

    /// <summary>Half a disc that bulges that way.</summary>
    private void FillLineEndPointAt(Vector2 centre, Vector2 direction, float radius, Color colour)
    {
        _vertices.Clear();
        var start = MathF.Atan2(-direction.Y, direction.X); // from y towards x
        var lastRim = centre;
        var lastOutward = Vector2.UnitY;
        for (var step = 0; step < CapSteps; step++)
        {
            var (sin, cos) = MathF.SinCos(start + step * MathF.PI / (CapSteps - 1));
            var outward = new Vector2(sin, cos);
            var rim = centre + outward * radius;
            ADD_TRIANGLE(centre, lastRim, rim);
            ADD_TRIANGLE(lastRim + lastOutward * OVERDRAW, lastRim, rim + outward * OVERDRAW);
            ADD_TRIANGLE(lastRim, rim, rim + outward * OVERDRAW);
            lastRim = rim;
            lastOutward = outward;
        }
        _texture!.DrawTriangles(_vertices, colour, CapShade);
    }

    private void ADD_TRIANGLE(Vector2 a, Vector2 b, Vector2 c) => _vertices.AddRange([a, b, c]);
}
