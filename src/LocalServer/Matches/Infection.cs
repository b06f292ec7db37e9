using System.Numerics;
using Hubbub.LocalServer.Goods;
using Hubbub.LocalServer.Topics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// A few are hungry. Whoever they bite often enough is one of them. It ends when nobody is left to bite, or well for those who have kept
/// away until then.
/// </summary>
internal sealed class Infection : Rules
{
    private const float Head = 8; // seconds to run before anybody is hungry
    private const int ForEachZombie = 5, FirstZombie = 2001, ZombieKinds = 4, ZombieHealth = 60, ZombieSpeed = 960;
    private const int Bite = 34, Blow = 20, Escaped = 4, Lost = 2, Won = 1, Dashes = 19;
    private const float Near = 4;

    private bool _hasBegun;

    public override float Seconds => 240;
    public override int WinnerAtTheEnd => Humans;

    public override void HandleJoined(Match match, Fighter fighter)
    {
        if (match.IsPlaying) Infect(match, fighter); // who comes late has missed the head start
    }

    public override int DamageOf(Fighter attacker) => attacker.Unit.teamTag == Zombies ? Bite : Blow;

    public override void HandleHit(Match match, Fighter attacker, Fighter target)
    {
        if (attacker.Unit.teamTag == Zombies)
        {
            target.Game.kills++; // got away from him once more, as it looks so far
            if (target.Unit.hp > 0) return;
            target.Game.kills--;
            attacker.Game.kills++;
            match.Report(attacker, target);
            Quests.Count(attacker.Owner, Deed.INFECT);
            Infect(match, target);
            return;
        }
        attacker.Game.assists++;
        target.Game.assists++;
        if (match.Fighters.Any(friend => friend != attacker && friend.Unit.teamTag == Humans && Vector3.Distance(friend.Place, target.Place) < Near)) attacker.Game.getParts++;
        if (target.Unit.hp > 0) return;
        match.Report(attacker, target);
        match.KnockOut(target);
    }

    public override int? FindWinner(Match match)
    {
        if (match.SecondsPlayed < Head)
        {
            _hasBegun = false;
            return null;
        }
        if (!_hasBegun) Begin(match);
        return match.Fighters.Any(fighter => fighter.Unit.teamTag == Humans) ? null : Zombies;
    }

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        var game = fighter.Game;
        game.endGameState = game.team == Humans ? Escaped : winnerTeam == Zombies ? Won : Lost;
        game.gotEXP = 40 + game.kills * 15 + game.assists * 4 + game.getParts * 10 + (game.endGameState == Lost ? 0 : 60);
        game.gotGameMoney = game.gotEXP + 20;
    }

    /// <summary>Whoever came to play wants to run first: the first zombies are the server's own, as long as there are enough of them.</summary>
    private void Begin(Match match)
    {
        _hasBegun = true;
        var first = match.Fighters.OrderBy(fighter => fighter.Owner != null).ThenBy(_ => Random.Shared.Next()).Take(Math.Max(1, match.Fighters.Count / ForEachZombie));
        foreach (var fighter in first.ToArray())
        {
            Infect(match, fighter);
            match.Update(fighter);
        }
    }

    private static void Infect(Match match, Fighter fighter)
    {
        var unit = fighter.Unit;
        unit.dataID = fighter.Player.@public?.zombieAvatar?.dataID ?? FirstZombie + Random.Shared.Next(ZombieKinds);
        (unit.teamTag, unit.hp, unit.maxHP, unit.moveSpeed) = (Zombies, ZombieHealth, ZombieHealth, ZombieSpeed);
        fighter.Game.team = Zombies;
        fighter.Game.equipSkills.Clear();
        fighter.Game.equipSkills.Add(Dashes);
        match.Tell(new RoomPlayerUpdated { player = fighter.Player });
    }
}
