using System.Numerics;
using Hubbub.LocalServer.Matches;
using Match = Hubbub.LocalServer.Matches.Match;

namespace Hubbub.Workshop;

/// <summary>
/// Finds zombies who just stand beside a human: one sees them neither walk nor crouch nor strike, nor what keeps them from it.
/// </summary>
internal sealed class Idleness
{
    // In blocks
    public const float DistanceBeside = 3.2f;
    private const float StepThatCounts = 1;

    /// <summary>Nobody minds a shorter pause.</summary>
    private const float SecondsToNotice = 1;

    private readonly Dictionary<Fighter, (Vector3 Position, float Seconds)> _idle = [];

    /// <summary>For how long zombies stood beside a human, all of them together.</summary>
    public float SecondsBeside { get; private set; }

    public float SecondsIdle { get; private set; }
    public float Longest { get; private set; }

    /// <param name="player">Sees what they do.</param>
    public void Watch(SurveyPlayer player, float seconds)
    {
        foreach (var zombie in player.Match.Fighters.Where(static fighter => fighter is { IsPlayer: false, IsZombie: true }))
        {
            var (position, idle) = _idle.GetValueOrDefault(zombie);
            var isBeside = IsBesideHuman(player.Match, zombie);
            if (!isBeside || IsBusy(player, zombie) || Vector3.Distance(zombie.Position, position) > StepThatCounts)
                (position, idle) = (zombie.Position, 0);
            else
                idle += seconds;
            _idle[zombie] = (position, idle);
            if (isBeside)
                SecondsBeside += seconds;
            if (idle > SecondsToNotice)
                SecondsIdle += seconds;
            Longest = Math.Max(Longest, idle);
        }
    }

    private static bool IsBesideHuman(Match match, Fighter zombie) =>
        !zombie.Unit.dead
        && match
            .Living(Rules.Humans)
            .Any(human =>
                Vector3.Distance(human.Position, zombie.Position) < DistanceBeside && match.Plan.IsOpen(zombie.Position, human.Position)
            );

    private static bool IsBusy(SurveyPlayer player, Fighter zombie) =>
        player.IsGesturing(zombie) || player.Match.Things.Buffs.Has(zombie, BuffRows.Dizzy);
}
