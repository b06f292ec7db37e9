using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Clients fall silent when a match is decided. They get a piece for the result, and that of the map when they play again.
/// </summary>
internal sealed class MatchMusic(Match match)
{
    /// <summary>The jingle of the verdict is over by then.</summary>
    private const double SecondsUntilResult = 3;

    private const string ResultPiece = "result";

    private static readonly Lazy<Dictionary<int, string>> PiecesOfMaps = new(static () =>
        Table.Read("Maps").Elements().ToDictionary(static row => row.Number("ID"), static row => row.Text("Bgm"))
    );

    private double _resultAt = double.PositiveInfinity;
    private bool _isAtResult;

    public void HandleEnded() => _resultAt = match.Now + SecondsUntilResult;

    public void HandleNextRound()
    {
        (_resultAt, _isAtResult) = (double.PositiveInfinity, false);
        Play(PiecesOfMaps.Value.GetValueOrDefault(match.Record.mapID, ""));
    }

    public void Step()
    {
        if (match.Now < _resultAt)
            return;
        (_resultAt, _isAtResult) = (double.PositiveInfinity, true);
        Play(ResultPiece);
    }

    /// <summary>A client that comes to the result only now, as after a lost connection, is silent with it, too.</summary>
    public void Remind(Fighter reader)
    {
        if (_isAtResult && !match.IsTooLate(reader))
            reader.Edge?.Send(new PlayBGMSound { soundID = ResultPiece });
    }

    private void Play(string piece) => match.Tell(new PlayBGMSound { soundID = piece });
}
