namespace Hubbub.LocalServer.Bots;

/// <summary>What a match asks of a bot, in whatever way that finds out what to do.</summary>
internal interface IBot
{
    void Step(float seconds);

    /// <summary>A bot who is near enough to the speaker turns round and says something back.</summary>
    void Answer(Fighter speaker);

    /// <summary>Everybody sees it, whether it hits or not.</summary>
    void Swing();

    /// <summary>Growls and trembles, as before a leap.</summary>
    void Crouch(double seconds);

    /// <summary>Only looks on from now on.</summary>
    void Halt();
}
