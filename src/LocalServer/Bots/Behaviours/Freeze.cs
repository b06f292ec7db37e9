namespace Hubbub.LocalServer.Bots;

/// <summary>Keeps still while somebody looks. Now and then a bot forgets that.</summary>
internal sealed class Freeze(Func<bool> isWatched) : Behaviour
{
    private const double ChanceToForget = 0.1;

    private bool _isWatched,
        _forgets;

    public override bool Act(Bot bot, float seconds)
    {
        if (_isWatched != isWatched())
            (_isWatched, _forgets) = (!_isWatched, ServerRandom.Current.NextDouble() < ChanceToForget);
        if (!_isWatched || _forgets)
            return false;
        bot.StandFirm();
        return true;
    }
}
