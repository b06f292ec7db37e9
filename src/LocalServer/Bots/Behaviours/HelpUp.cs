using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>Goes to somebody who has fallen and gets that one up.</summary>
/// <param name="find">Whom the bot is to help; null while others do it, or nobody needs it.</param>
/// <param name="help">Gets the fallen one up.</param>
internal sealed class HelpUp(Func<Fighter, Fighter?> find, Action<Fighter> help) : Behaviour
{
    private const float DistanceToKneel = 1.8f;

    /// <summary>How long the bot needs beside the fallen, and when it gives up: something may be in the way.</summary>
    private const double SecondsToHelp = 2.5,
        MaxSeconds = 8;

    private static readonly Text Hold = new("Server_Story_Mate_GetUp");

    private Fighter? _fallen;
    private double _beganAt,
        _kneelsSince;

    public override bool Act(Bot bot, float seconds)
    {
        if (find(bot.Me) is not { } fallen)
        {
            _fallen = null;
            return false;
        }
        if (_fallen != fallen)
        {
            (_fallen, _beganAt, _kneelsSince) = (fallen, bot.Now, bot.Now);
            bot.Match.Talk.ShowBalloon(bot.Me, "", Hold);
        }
        if (Vector3.Distance(fallen.Position, bot.Me.Position) > DistanceToKneel && bot.WalkTo(fallen.Position, seconds))
            _kneelsSince = bot.Now;
        if (bot.Now >= Math.Min(_kneelsSince + SecondsToHelp, _beganAt + MaxSeconds))
            help(fallen);
        return true;
    }
}
