using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>Runs on along a way that the mode knows, and stands at its end.</summary>
/// <param name="findNext">Where that leads from here.</param>
internal sealed class Run(Func<Vector3> findNext) : Behaviour
{
    public override bool Act(Bot bot, float seconds)
    {
        bot.WalkTo(findNext(), seconds);
        return true;
    }
}
