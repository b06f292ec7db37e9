using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>Goes to a place, whoever is in the way.</summary>
/// <param name="find">Where it is; null when there is none now.</param>
internal sealed class GoTo(Func<Vector3?> find) : Behaviour
{
    public override bool Act(Bot bot, float seconds) => find() is { } position && bot.WalkTo(position, seconds);
}
