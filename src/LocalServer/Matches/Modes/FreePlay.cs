using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>The town, where people meet, run around and talk.</summary>
internal sealed class FreePlay(Match match) : Rules(match), IWorkRules
{
    /// <summary>The zone in which a player can let a throw repeat itself.</summary>
    private const string PracticeZone = "ChangeTeamZone";

    /// <summary>The end of the town's jump course.</summary>
    private const string Flag = "flag";

    private static readonly Text Practice = new("Server_Town_Practice");

    /// <summary>The middle of the town's jump course.</summary>
    private static readonly Vector3 Course = new(-8.6f, 0, -2);

    public override MatchSettings Settings { get; } =
        new()
        {
            IsGame = false,
            IsPublic = true,
            Greeting = "Briefing_Town",
        };

    public override Vector3 FacingAt(Vector3 start) => Vector3.Normalize((Course - start) with { Y = 0 });

    public void HandleTouched(Fighter fighter, ObjectTouched touched)
    {
        if (touched.name == PracticeZone)
            Match.Talk.ShowCaption(Practice, to: fighter);
        else if (touched.name == Flag)
            Achievements.Count(fighter.Owner, AchievementAction.REACH_GOAL);
    }

    /// <summary>A player may switch between human and zombie.</summary>
    public void ChangeTeam(Fighter fighter)
    {
        var wasZombie = fighter.Unit.teamTag == Zombies;
        MakeHuman(fighter);
        if (!wasZombie)
        {
            fighter.Become(ZombieOf(fighter));
            fighter.Unit.teamTag = Zombies;
            fighter.Game.team = Zombies;
        }
        Match.Tell(new RoomPlayerUpdated { player = fighter.RoomRecord });
        Match.Update(fighter);
    }
}
