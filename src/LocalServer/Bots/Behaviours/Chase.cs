namespace Hubbub.LocalServer.Bots;

/// <summary>Goes after the foe that <see cref="Targets"/> gives the bot.</summary>
/// <param name="within">In blocks. Farther away it minds nobody.</param>
/// <param name="circle">As for each <see cref="Fight"/>.</param>
internal sealed class Chase(float within = float.PositiveInfinity, Spot? circle = null) : Fight(circle)
{
    protected override Fighter? FindFoe(Bot bot) => bot.Match.Targets.ChooseFor(bot.Me, within);
}
