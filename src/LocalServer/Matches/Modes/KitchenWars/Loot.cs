using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What each wave brings the player: experience, gold, half a level, and a bonus to choose.</summary>
/// <param name="worth">Times the reward of the first level.</param>
internal sealed class Loot(Match match, PveBonuses bonuses, ZombiePower power, float worth)
{
    private const int WavesPerLevelUp = 2;

    /// <summary>By then the other rewards have been shown. The offer stops the picture.</summary>
    private const double SecondsBeforeOffer = 2.2;

    private static readonly int[] NoOffer = [-1, -1, -1];

    private double _offersAt = double.PositiveInfinity;

    public void HandleCleared(Fighter player)
    {
        player.Score.Progress++;
        Tell(player, NoOffer, isLevelUp: player.Score.Progress % WavesPerLevelUp == 0);
        _offersAt = match.Now + SecondsBeforeOffer;
    }

    /// <summary>The offer has a message of its own: with a new level it would keep the player waiting.</summary>
    public void Step(Fighter player)
    {
        if (match.Now < _offersAt)
            return;
        _offersAt = double.PositiveInfinity;
        Tell(player, bonuses.Offer(player), isLevelUp: false);
    }

    public void Remind(Fighter player)
    {
        if (player.Score.Progress > 0)
            Tell(player, bonuses.OpenOffer(player) ?? NoOffer, isLevelUp: false);
    }

    /// <summary>What the waves so far are worth, also to a player who loses to the next one.</summary>
    public int ExperienceOf(Fighter player) => (int)(worth * (30 + 40 * player.Score.Progress + (player.HasWon ? 70 : 0)));

    public int GoldOf(Fighter player) => bonuses.RaiseGold(player, 2 * ExperienceOf(player));

    private void Tell(Fighter player, int[] buffs, bool isLevelUp) =>
        player.Edge?.Send(
            new ClearStage
            {
                level = 1 + player.Score.Progress / WavesPerLevelUp,
                exp = 100 * (player.Score.Progress % WavesPerLevelUp) / WavesPerLevelUp,
                isLevelUp = isLevelUp,
                zombieGauge = power.Gauge,
                buff_1 = buffs[0],
                buff_2 = buffs[1],
                buff_3 = buffs[2],
                reward_1 = player.Score.Progress,
                reward_2 = GoldOf(player),
                reward_3 = ExperienceOf(player),
            }
        );
}
