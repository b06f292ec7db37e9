using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>People meet, run around and talk.</summary>
internal sealed class FreePlay(Match match) : Rules(match)
{
    private const int Town = 8,
        Playground = 12;

    public override bool IsGame => false;
    public override bool IsPublic => Match.Record.mode is Town or Playground;

    /// <summary>In the town everybody may find out how it is to be a zombie.</summary>
    public override void ChangeTeam(Fighter fighter)
    {
        if (Match.Record.mode != Town)
            return;
        var wasZombie = fighter.Unit.teamTag == Zombies;
        MakeHuman(fighter);
        if (!wasZombie)
        {
            fighter.Become(ZombieOf(fighter));
            fighter.Unit.teamTag = Zombies;
            fighter.Game.team = Zombies;
        }
        Match.Tell(new RoomPlayerUpdated { player = fighter.Player });
        Match.Update(fighter);
    }
}
