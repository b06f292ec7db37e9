using System.Numerics;
using network;

namespace Hubbub.LocalServer.Bots;

/// <param name="Name">What the bot touches; none if it only stands there.</param>
/// <param name="Position">Where it stands for that.</param>
/// <param name="Times">How often it does it before it goes on.</param>
internal sealed record Toy(string Name, Vector3 Position, Vector3 Middle, int Times, bool IsThrownAt = false);

/// <summary>Plays with something that stands about and that nobody else is at, and after a while with something else.</summary>
internal sealed class Play(Toy[] toys) : Behaviour
{
    private const float DistanceToPlay = 1.2f,
        DistanceToOthers = 3;

    // How stones fly on the clients, so that one comes down there when it counts here
    private const float BlocksPerSecond = 15,
        RisePerSquaredBlock = 0.02f,
        HeightOfHand = 1;

    private const double SecondsBetweenDeeds = 2.2,
        LongestWay = 12;

    private Toy? _toy;
    private int _times;
    private double _nextAt,
        _givesUpAt,
        _landsAt = double.PositiveInfinity;

    public override bool Act(Bot bot, float seconds)
    {
        if (bot.Now >= _landsAt)
            Touch(bot);
        if (bot.Now < _nextAt)
            return true;
        if (_toy == null)
        {
            var free = Array.FindAll(toys, toy =>
                !bot.Match.People.Any(person => Vector3.Distance(person.Position, toy.Position) < DistanceToOthers)
            );
            if (free.Length == 0)
                return false;
            (_toy, _times, _givesUpAt) = (ServerRandom.Pick(free), 0, bot.Now + LongestWay);
        }
        if (Vector3.Distance(bot.Me.Position, _toy.Position) > DistanceToPlay)
        {
            if (bot.Now > _givesUpAt || !bot.WalkTo(_toy.Position, seconds))
                _toy = null; // somebody else was there first
            return true;
        }
        _nextAt = bot.Now + SecondsBetweenDeeds;
        if (_times++ == _toy.Times)
            _toy = null;
        else
            Use(bot, _toy);
        return true;
    }

    private void Use(Bot bot, Toy toy)
    {
        bot.Me.TurnTo(toy.Middle);
        if (toy.IsThrownAt)
            _landsAt = Throw(bot, toy.Middle);
        else if (toy.Name != "")
        {
            bot.Swing();
            bot.Match.Touch(bot.Me, new ObjectTouched { name = toy.Name });
        }
    }

    /// <returns>When the stone comes down there, in seconds of the match.</returns>
    private static double Throw(Bot bot, Vector3 position)
    {
        var way = position - bot.Me.Position;
        var direction = Vector3.Normalize(way + Vector3.UnitY * RisePerSquaredBlock * way.LengthSquared());
        bot.Match.Tell(
            new UnitShotSkill
            {
                unitID = bot.Me.Unit.id,
                dataSkillID = SkillIDs.THROW_STONE,
                posX = bot.Me.Position.X,
                posY = bot.Me.Position.Y + HeightOfHand,
                posZ = bot.Me.Position.Z,
                dirX = direction.X,
                dirY = direction.Y,
                dirZ = direction.Z,
            }
        );
        return bot.Now + way.Length() / BlocksPerSecond;
    }

    /// <summary>The stone has met what it was thrown at.</summary>
    private void Touch(Bot bot)
    {
        _landsAt = double.PositiveInfinity;
        if (_toy != null)
            bot.Match.Touch(bot.Me, new ObjectTouched { name = _toy.Name });
    }
}
