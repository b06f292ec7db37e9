namespace Hubbub.LocalServer.Bots;

/// <summary>Goes after the foe that <see cref="Targets"/> gives the bot.</summary>
/// <param name="within">In blocks. The bot ignores foes who are farther away.</param>
/// <param name="circle">Shows where a blow comes down; see <see cref="Fight"/>.</param>
internal sealed class Chase(float within = float.PositiveInfinity, Spot? circle = null) : Fight(circle)
{
    protected override Fighter? FindFoe(Bot bot) => bot.Match.Targets.ChooseFor(bot.Me, within);
}
