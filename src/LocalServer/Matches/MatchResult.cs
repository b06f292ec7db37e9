using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>The end of a match: who has won, and what everybody gets.</summary>
internal sealed class MatchResult(Match match)
{
    private const uint VictoryColour = 0xFFFFC83A,
        DefeatColour = 0xFFFF9A86,
        OpenColour = 0xFF8FD6FF;
    private const string VictorySound = "SFX_UI_Promote";

    private static readonly Text Victory = new("Server_End_Won");
    private static readonly Text Defeat = new("Server_End_Lost");
    private static readonly Text NoVictor = new("Server_End_Draw");
    private static readonly Text BestOfSide = new("Server_End_BestOfSide");

    private const float SecondsOfPraise = 3;

    private const int ExperienceForAward = 25;

    /// <summary>The verdict jumps at the eye, stays for as long as the last scene, and is gone before the result.</summary>
    private static readonly TDirectingLabelValue[] VerdictSteps = [.. MatchTalk.ComeAndGo(0.2f, Match.EndingSeconds - 0.5f, 0.3f)];

    private readonly Dictionary<Fighter, string> _reasons = [];

    /// <summary>The team that won the last match.</summary>
    public int WinnerTeam { get; private set; }

    public void Announce(int winnerTeam)
    {
        match.Talk.HideAll();
        WinnerTeam = winnerTeam;
        _reasons.Clear();
        match.Record.completeTime = (int)Math.Round(match.SecondsPlayed);
        match.Rules.HandleDecided(winnerTeam);
        WriteScores();
        var awards = new MatchAwards(match);
        foreach (var fighter in match.People)
        {
            match.Rules.Reward(fighter, winnerTeam);
            var extra = ExperienceForAward * awards.CountOf(fighter);
            fighter.Game.gotEXP += extra;
            fighter.Game.gotGameMoney += extra;
        }
        PayByRank();
        foreach (var fighter in match.People)
        {
            if (fighter is { HasWon: true, Unit.dead: true } && double.IsFinite(fighter.RisesAt))
            {
                (fighter.Unit.dead, fighter.Unit.hp) = (false, fighter.Unit.maxHP); // a winner does not lie there in the last scene
                match.Update(fighter);
            }
            if (!fighter.Unit.dead)
                fighter.Game.observing = false; // the last scene shows the player's own unit
            if (fighter.IsPlayer && match.Rules.Settings.IsGame)
                Pay(fighter, fighter.Owner);
        }
        CrownBest();
        foreach (var fighter in match.People)
            if (fighter.IsPlayer && !match.IsTooLate(fighter))
                TellVerdict(fighter, fighter.Owner, winnerTeam, awards.Tell(fighter, fighter.Owner.Language));
    }

    private void CrownBest()
    {
        var hasEach = match.Rules.Settings.CrownsEachSide;
        foreach (var equals in match.People.Where(person => person.HasWon || hasEach).GroupBy(person => hasEach ? person.Game.team : 0))
        {
            var best = equals.MaxBy(static person => person.Game.gotEXP);
            foreach (var person in equals.Where(person => person == best || match.Rules.Settings.SharesCrown && person.HasWon))
                person.Game.isMVP = true;
        }
    }

    /// <summary>Says in large letters that a player has done it, while the match goes on for the others.</summary>
    /// <param name="next">What there is to do meanwhile.</param>
    public static void Celebrate(Fighter fighter, Text deed, Text next)
    {
        if (fighter is not { Edge: { } edge, Owner: { } player })
            return;
        edge.Send(
            WriteLarge(deed.In(player.Language), next.In(player.Language), VictoryColour, MatchTalk.ComeAndGo(0.2f, SecondsOfPraise, 0.3f))
        );
        edge.Send(new PlaySound { soundID = VictorySound });
    }

    /// <param name="line">In small letters below.</param>
    private static SendDirectingLabel WriteLarge(string headline, string line, uint colour, IEnumerable<TDirectingLabelValue> steps)
    {
        var label = new SendDirectingLabel
        {
            text = line == "" ? headline : $"{headline}\n<size=40%><color=#FFFFFF>{line}</color></size>",
            color = colour,
        };
        label.directings.AddRange(steps);
        return label;
    }

    /// <summary>Says in large letters how it ended for that player, and below them why.</summary>
    /// <param name="praise">What the player has done more of than anybody else, if anything. It takes the place of all other deeds.</param>
    private void TellVerdict(Fighter fighter, Player player, int winnerTeam, string praise)
    {
        var headline = (
            fighter.HasWon ? Victory
            : fighter.Game.endGameState == Rules.Draw ? NoVictor
            : Defeat
        ).In(player.Language);
        var reason = match.Rules.WhyEnded(fighter, winnerTeam, player.Language);
        _reasons[fighter] = reason.Split('\n')[0];
        if (fighter.Game.endGameState == Rules.Draw)
            _reasons[fighter] = InLines(headline, _reasons[fighter]); // the result has no headline then
        if (praise == "")
            reason = InLines([reason, .. match.Rules.TellDeeds(fighter, player.Language)]);
        if (praise == "" && fighter is { HasWon: false, Game.isMVP: true })
            praise = BestOfSide.In(player.Language);
        if (praise != "")
        {
            reason = InLines(reason, praise);
            _reasons[fighter] = InLines(_reasons[fighter], praise);
        }
        var colour =
            fighter.HasWon ? VictoryColour
            : fighter.Game.endGameState == Rules.Draw ? OpenColour
            : DefeatColour;
        if (match.Rules.Settings.HasVerdict)
            fighter.Edge?.Send(WriteLarge(headline, reason, colour, VerdictSteps));
        if (fighter.HasWon)
            fighter.Edge?.Send(new PlaySound { soundID = VictorySound });
    }

    /// <summary>Puts the parts below each other, without the empty ones: not every end needs a reason.</summary>
    public static string InLines(params string[] parts) => string.Join('\n', parts.Where(static part => part != ""));

    /// <summary>What decided it for that player, as it has been read at the end already.</summary>
    public string ReasonFor(Fighter reader) => _reasons.GetValueOrDefault(reader, "");

    /// <summary>Writes each fighter's three numbers into the fields that clients read for that side.</summary>
    public void WriteScores()
    {
        foreach (var fighter in match.People)
        {
            var game = fighter.Game;
            var columns = match.Rules.ColumnsOf(fighter, game.team);
            game.getParts = game.deads = 0;
            if (game.team == Rules.Zombies)
                (game.kills, game.deads, game.assists) = columns;
            else
                (game.getParts, game.kills, game.assists) = columns;
        }
    }

    /// <summary>
    /// Clients list everybody by experience. So it follows the ranking: first who has won, then the others, each by what their deeds are worth;
    /// between equals the last column of the table decides. Everybody earns more than whoever comes next, whatever cards add to that.
    /// </summary>
    private void PayByRank()
    {
        var least = 0;
        foreach (var equals in match.People.GroupBy(RankOf).OrderBy(static equals => equals.Key))
        {
            foreach (var fighter in equals)
            {
                if (fighter.IsPlayer && match.Rules.Settings.IsGame)
                    AddBonuses(fighter, fighter.Owner);
                var raise = Math.Max(0, least - fighter.Game.gotEXP);
                fighter.Game.gotEXP += raise;
                fighter.Game.gotGameMoney += raise;
            }
            least = equals.Max(static fighter => fighter.Game.gotEXP) + 1;
        }

        (bool, int, int) RankOf(Fighter fighter)
        {
            var (_, _, last) = match.Rules.ColumnsOf(fighter, fighter.Game.team);
            return (fighter.HasWon, fighter.Game.gotEXP, last);
        }
    }

    /// <summary>Adds to a player's reward what the player's cards bring.</summary>
    private void AddBonuses(Fighter fighter, Player player)
    {
        var game = fighter.Game;
        game.gotGameMoney += (int)(game.gotGameMoney * player.BonusOf("COIN_BONUS", match.Now));
        game.gotEXP += (int)(game.gotEXP * player.BonusOf("EXP_BONUS", match.Now));
    }

    private void Pay(Fighter fighter, Player player)
    {
        var game = fighter.Game;
        if (fighter.HasWon && match.Prizes.Count > 0)
            game.rewards.Add(new TItem { dataID = ServerRandom.Pick(match.Prizes), count = 1 });
        foreach (var reward in game.rewards)
            player.Grant(reward.dataID, reward.count);
        fighter.RoomRecord.@public?.level = player.Public.level;
        fighter.Before = new TPlayerPrivate { exp = player.Data.@private!.exp, maxEXP = player.Data.@private.maxEXP };
        TellExperience(fighter, player);
        player.Earn(CurrencyType.GOLD, game.gotGameMoney);
        player.Learn(game.gotEXP);
        Progress.CountMatch(player, game, fighter.Score.Points, match.Record, DateTime.UnixEpoch.AddSeconds(match.Now));
        player.Edge?.Server.Log($"{player.Name} has finished a match.");
    }

    /// <summary>The result's gauge starts from the room's record of the player, and adds the gain itself.</summary>
    public static void TellExperience(Fighter fighter, Player player)
    {
        var record = networkSerializer.Clone(fighter.RoomRecord);
        record.game = null; // the state of a unit at the end comes with the end
        record.@private = fighter.Before;
        player.Edge?.Confirm(new RoomPlayerUpdated { player = record });
    }
}
