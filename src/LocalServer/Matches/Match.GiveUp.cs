namespace Hubbub.LocalServer.Matches;

// Leaving a match in PvE before its end.
internal sealed partial class Match
{
    /// <summary>Against others nobody can end it.</summary>
    public void GiveUp()
    {
        if (IsPlaying && RoomMode.isPVEMode(Record.mode))
            End(Rules.Zombies);
    }
}
