using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Writes into the room's record what one player is after, in that player's language, just before it is sent there.</summary>
internal sealed class Goal(TRoom record, string language)
{
    /// <summary>The line at the top: how the match is won.</summary>
    public void Headline(Text text, params object[] values) => record.scoreText = text.In(language, values);

    /// <param name="key">In content/Strings/LocalServer.xml.</param>
    public void Headline(string key, params object[] values) => Headline(new Text(key), values);

    /// <summary>For a part of a line that depends on how things stand.</summary>
    public string Read(Text text, params object[] values) => text.In(language, values);

    /// <summary>A line below it. Clients show these only in modes that have no gauge of their own.</summary>
    public void Objective(bool isDone, Text text, params object[] values) =>
        record.objectives.Add(new TRoomObjective { text = text.In(language, values), completed = isDone });
}
