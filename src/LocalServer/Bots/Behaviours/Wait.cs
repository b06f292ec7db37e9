namespace Hubbub.LocalServer.Bots;

/// <summary>Stands still, as while a cut scene runs.</summary>
internal sealed class Wait(Func<bool> isTime) : Behaviour
{
    public override bool Act(Bot bot, float seconds)
    {
        if (!isTime())
            return false;
        bot.StandFirm();
        return true;
    }
}
