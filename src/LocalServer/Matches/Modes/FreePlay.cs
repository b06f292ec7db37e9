namespace Hubbub.LocalServer.Matches;

/// <summary>People meet, run around and talk.</summary>
internal sealed class FreePlay(Match match) : Rules(match)
{
    private const int Town = 8, Playground = 12;

    public override bool IsGame => false;
    public override bool IsPublic => Match.Record.mode is Town or Playground;
}
