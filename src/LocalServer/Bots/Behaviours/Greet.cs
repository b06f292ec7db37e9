using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>Goes to a player who has just come, and says hello. The nearest bot does so for all.</summary>
/// <param name="greeted">Players who need no greeting any more. All bots share the list.</param>
/// <param name="hello">The key of the greeting in content/Strings/LocalServer.xml.</param>
internal sealed class Greet(HashSet<Fighter> greeted, string hello) : Behaviour
{
    private const float DistanceToTalk = 5;

    public override bool Act(Bot bot, float seconds)
    {
        var newcomer = bot.Match.People.FirstOrDefault(person => person.IsPlayer && !greeted.Contains(person));
        if (newcomer == null || Match.Nearest(bot.Match.People.Where(static person => !person.IsPlayer), newcomer.Position) != bot.Me)
            return false;
        if (Vector3.Distance(newcomer.Position, bot.Me.Position) > DistanceToTalk && bot.WalkTo(newcomer.Position, seconds))
            return true;
        greeted.Add(newcomer);
        bot.Me.TurnTo(newcomer.Position);
        bot.Match.Talk.ShowBalloon(bot.Me, "", new Text(hello));
        return true;
    }
}
