namespace Hubbub.LocalServer.Bots;

/// <summary>
/// One thing that a bot can do. Its mode gives it a list of them (<see cref="Rules.BehavioursOf"/>), the most urgent first, and in each step
/// the first that has something to do acts. Each bot has its own, so a behaviour may remember what it is about.
/// </summary>
internal abstract class Behaviour
{
    /// <returns>False when there is nothing to do, so that the next one may act.</returns>
    public abstract bool Act(Bot bot, float seconds);

    /// <summary>The match is decided, and nothing moves the bot any more.</summary>
    public virtual void Halt(Bot bot) { }
}
