using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// Goes to a hiding place and keeps still there, but for a turn now and then, which shows it to players who watch. Once struck, it runs to
/// another place.
/// </summary>
/// <param name="choosePosition">Finds another hiding place each time.</param>
internal sealed class Hide(Func<Vector3> choosePosition) : Behaviour
{
    private const double SecondsBetweenTurns = 8;
    private const float LargestTurn = 1.2f; // in radians

    private Vector3? _position;
    private double _choseAt,
        _turnsAt;

    public override bool Act(Bot bot, float seconds)
    {
        if (_position == null || bot.Me.StruckBy?.At > _choseAt)
            (_position, _choseAt) = (choosePosition(), bot.Now);
        if (bot.WalkTo(_position.Value, seconds))
            return true;
        bot.StandFirm();
        if (bot.Now < _turnsAt)
            return true;
        _turnsAt = bot.Now + SecondsBetweenTurns * (0.5 + ServerRandom.Current.NextDouble());
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, LargestTurn * (2 * ServerRandom.Current.NextSingle() - 1));
        bot.Me.PutAt(bot.Me.Position, Vector3.Transform(bot.Me.Facing, turn));
        return true;
    }
}
