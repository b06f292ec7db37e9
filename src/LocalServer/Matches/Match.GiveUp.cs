namespace Hubbub.LocalServer.Matches;

// Leaving a match in PvE before its end.
internal sealed partial class Match
{
    private const int FirstStage = 500,
        LastStage = 699;

    /// <summary>Against others nobody can end it.</summary>
    public void GiveUp()
    {
        if (IsPlaying && Record.mode is >= FirstStage and <= LastStage)
            End(Rules.Zombies);
    }
}
