namespace Hubbub.LocalServer.Matches;

// Leaving a match in PvE before its end.
internal sealed partial class Match
{
    /// <summary>Only a PvE match can be given up.</summary>
    public void GiveUp()
    {
        if (IsPlaying && RoomMode.isPVEMode(Record.mode))
            Decide(Rules.Zombies);
    }
}
