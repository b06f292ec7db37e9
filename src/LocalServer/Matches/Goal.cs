using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Writes into the room's record what one player is after, in that player's language, just before it is sent there.</summary>
internal sealed class Goal(TRoom record, string language)
{
    /// <summary>The line at the top: how the match is won.</summary>
    public void Headline(Text text) => record.scoreText = text.In(language);

    /// <summary>A line below it. Clients show these only in modes that have no gauge of their own.</summary>
    public void Objective(Text text) => record.objectives.Add(new TRoomObjective { text = text.In(language) });
}
