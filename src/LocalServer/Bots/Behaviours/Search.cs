using System.Numerics;
using network;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// Goes from thing to thing, has a good look at each, and strikes some, once it has trembled for a moment: so players see it coming. The bot
/// does not know which of them is somebody.
/// </summary>
/// <param name="find">All that might be somebody.</param>
/// <param name="suspicionOf">How likely the bot strikes that one, from 0 to 1. It goes to the most suspicious first.</param>
internal sealed class Search(Func<IEnumerable<TUnit>> find, Func<TUnit, float> suspicionOf) : Behaviour
{
    // In blocks
    private const float DistanceToLook = 1.7f,
        DistanceToOthers = 4,
        MoveThatShows = 0.5f,
        DetourForSuspect = 12,
        DetourToBeAlone = 8;

    private const double SecondsToGetThere = 8,
        SecondsToLook = 1.2,
        SecondsOfWarning = 1;

    private const int ThingsRemembered = 12;

    private readonly Queue<TUnit> _seen = [];
    private TUnit? _thing;
    private Vector3 _position;
    private double _beganAt,
        _cameAt;
    private double? _strikesAt;

    public override bool Act(Bot bot, float seconds)
    {
        if (_thing == null && !Choose(bot))
            return false;
        var isFar = Vector3.Distance(_position, bot.Me.Position) > DistanceToLook;
        if (isFar && bot.WalkTo(_position, seconds))
        {
            _cameAt = bot.Now;
            if (bot.Now >= _beganAt + SecondsToGetThere)
                _thing = null; // somebody is in the way
            return true;
        }
        bot.Me.TurnTo(_position);
        if (bot.Now < _cameAt + SecondsToLook)
            return true;
        var isThere = Vector3.Distance(Fighter.PositionOf(_thing!), _position) < MoveThatShows; // whoever has slipped away is safe
        if (_strikesAt == null && isThere && ServerRandom.Current.NextSingle() < suspicionOf(_thing!))
        {
            _strikesAt = bot.Now + SecondsOfWarning;
            bot.Crouch(SecondsOfWarning);
            if (isFar)
                bot.LeapAt(_position, SecondsOfWarning, () => Act(bot, seconds: 0));
        }
        if (bot.Now < _strikesAt)
            return true;
        if (_strikesAt != null && isThere)
            bot.Strike(_thing!);
        _thing = null;
        return true;
    }

    private bool Choose(Bot bot)
    {
        var friends = bot.Friends.Where(friend => friend != bot.Me).Select(static friend => friend.Position).ToArray();
        _thing = find().Where(thing => !_seen.Contains(thing)).MinBy(CostOf);
        if (_thing == null)
            return false;
        _seen.Enqueue(_thing);
        if (_seen.Count > ThingsRemembered)
            _seen.Dequeue();
        (_position, _beganAt, _cameAt, _strikesAt) = (Fighter.PositionOf(_thing), bot.Now, bot.Now, null);
        return true;

        float CostOf(TUnit thing)
        {
            var position = Fighter.PositionOf(thing);
            return Vector3.Distance(position, bot.Me.Position) * (0.5f + ServerRandom.Current.NextSingle())
                - DetourForSuspect * suspicionOf(thing)
                + (Array.Exists(friends, friend => Vector3.Distance(friend, position) < DistanceToOthers) ? DetourToBeAlone : 0);
        }
    }
}
