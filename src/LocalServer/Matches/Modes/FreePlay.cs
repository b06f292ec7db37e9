using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>People meet, run around and talk.</summary>
internal sealed class FreePlay(Match match) : Rules(match)
{
    public override bool IsGame => false;
    public override bool IsPublic => Match.Record.mode == RoomMode.TOWN;

    /// <summary>In the town a player may switch between human and zombie.</summary>
    public override void ChangeTeam(Fighter fighter)
    {
        if (Match.Record.mode != RoomMode.TOWN)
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
