/*
 * Closes a match once the winning side is known: writes the scores, rewards everybody, pays the
 * players and enters the ending stage. The order matters, since steps fill fields of a fighter's
 * game record that later ones read or raise. Bots are rewarded like players, but have no owner to
 * pay.
 */
using network;

namespace Hubbub.LocalServer.Matches;

// The end of a match: who has won, and what everybody gets.
internal sealed partial class Match
{
    private void End(int winnerTeam)
    {
        WithdrawRevivals();
        Record.winnerTeam = winnerTeam;
        Record.completeTime = (int)Math.Round(SecondsPlayed);
        Rules.HandleDecided(winnerTeam);
        // Comes before the rewards, which may count from these fields: Infection gives 15
        // experience for each of the kills written here.
        WriteScores();
        foreach (var fighter in People)
        {
            Rules.Reward(fighter, winnerTeam);
            if (fighter.Owner != null)
                Pay(fighter, fighter.Owner);
        }
        // Waits until all are paid, so that experience bonuses count; if nobody has won, nobody is
        // marked.
        People.Where(static person => person.HasWon).MaxBy(static winner => winner.Game.gotEXP)?.Game.isMVP = true;
        Enter(Stage.Ending, EndingSeconds);
    }

    /// <summary>Clients read other fields under the three headings of each side.</summary>
    private void WriteScores()
    {
        foreach (var fighter in People)
        {
            var game = fighter.Game;
            // Taken before the next line clears fields that the columns may be drawn from.
            var columns = Rules.ColumnsOf(fighter);
            game.getParts = game.deads = 0;
            if (game.team == Rules.Zombies)
                (game.kills, game.deads, game.assists) = columns;
            else
                (game.getParts, game.kills, game.assists) = columns;
        }
    }

    private void Pay(Fighter fighter, Player player)
    {
        var game = fighter.Game;
        // The bonus is a fraction, cut to whole coins: 0.25 on 50 adds 12.
        game.gotGameMoney += (int)(game.gotGameMoney * player.BonusOf("COIN_BONUS", Now));
        game.gotEXP += (int)(game.gotEXP * player.BonusOf("EXP_BONUS", Now));
        if (fighter.HasWon && _ground.Prizes.Count > 0)
            game.rewards.Add(new TItem { dataID = Pick(_ground.Prizes), count = 1 });
        foreach (var reward in game.rewards)
            player.Grant(reward.dataID, reward.count);
        // Must come before Learn, or the gauge would start from experience that already holds the
        // gain.
        TellExperience(fighter, player);
        player.Earn(CurrencyType.GOLD, game.gotGameMoney);
        player.Learn(game.gotEXP);
        Progress.CountMatch(player, game, fighter.Score.Points, Record, DateTime.UnixEpoch.AddSeconds(Now));
        player.Edge?.Server.Log($"{player.Name} has finished a match.");
    }

    /// <summary>The result's gauge starts from the room's record of him, and adds the gain itself.</summary>
    private static void TellExperience(Fighter fighter, Player player)
    {
        fighter.Player.@public?.level = player.Public.level;
        var record = networkSerializer.Clone(fighter.Player);
        record.game = null; // his end state comes with the end
        record.@private = new TPlayerPrivate { exp = player.Data.@private!.exp, maxEXP = player.Data.@private.maxEXP };
        player.Edge?.Send(new RoomPlayerUpdated { player = record });
    }
}
