namespace Hubbub.LocalServer.Matches;

/// <summary>People meet, run around and talk.</summary>
internal sealed class FreePlay(Match match) : Rules(match)
{
    public override bool IsGame => false;
}
