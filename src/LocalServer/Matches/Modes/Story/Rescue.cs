using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>Who has fallen in a story and who helps them up. It is lost when all players lie there and nobody does any more.</summary>
internal sealed class Rescue(Match match)
{
    private const int HelpsPerChapter = 3;

    private const double SecondsDown = 15,
        SecondsToPay = 12; // for getting up at once, when nobody helps any more

    /// <summary>How long another player needs to help somebody up.</summary>
    private const float SecondsToHelp = 2.5f;

    private Fighter? _helper;
    private int _helpsLeft;
    private double _fellAt;

    public bool IsLost => IsHopeless && match.Now >= _fellAt + SecondsToPay;

    private IEnumerable<Fighter> Players => match.People.Where(static person => person.IsPlayer);
    private Fighter? AnyFallen => Players.FirstOrDefault(static player => player.Unit.dead);

    /// <summary>No player stands, or will before they lose, and no bot comes.</summary>
    private bool IsHopeless =>
        (_helpsLeft == 0 || Players.Count() == match.People.Count())
        && Players.Any()
        && Players.All(player => player.Unit.dead && player.RisesAt > _fellAt + SecondsToPay);

    /// <summary>A new chapter begins, and everybody gets up.</summary>
    public void Begin()
    {
        _helpsLeft = HelpsPerChapter;
        foreach (var person in match.People)
            person.RisesAt = match.Now;
    }

    public void Fell(Fighter person)
    {
        person.Score.Falls++;
        match.Combat.KnockOut(person, SecondsDown);
        if (!person.IsPlayer)
            return;
        _fellAt = match.Now;
        if (Players.Any(friend => friend != person))
            person.Unit.rescueDelay = SecondsToHelp;
        match.Combat.OfferRevival(person);
    }

    /// <summary>Whom that bot is to help up. One of them does so, unless a player still stands who can.</summary>
    public Fighter? FallenFor(Fighter bot)
    {
        if (_helpsLeft == 0 || match.HasRunningPlayer || AnyFallen is not { } fallen)
            return null;
        if (_helper is not { Unit.dead: false })
            _helper = Match.Nearest(match.Living(Rules.Humans), fallen.Position);
        return bot == _helper ? fallen : null;
    }

    public void HelpUp(Fighter fallen)
    {
        _helpsLeft--;
        _helper = null;
        fallen.RisesAt = match.Now;
    }

    /// <summary>The fallen read how much longer they lie there, and who comes.</summary>
    /// <returns>False when something else is more important for that reader.</returns>
    public bool WriteGoal(Fighter reader, Goal goal)
    {
        if (!reader.Unit.dead)
        {
            if (AnyFallen is { } fallen)
                goal.Headline(new("Server_Story_HelpUp", fallen.Name));
            return AnyFallen != null;
        }
        if (IsHopeless)
            goal.Headline(new("Server_Story_AllDown", SecondsUntil(_fellAt + SecondsToPay)));
        else if (Match.Nearest(match.PlayersIn(Rules.Humans), reader.Position) is { } friend)
            goal.Headline(new("Server_Story_FriendIsThere", friend.Name));
        else if (_helper is { Unit.dead: false } helper && FallenFor(helper) == reader)
            goal.Headline(new("Server_Story_Coming", helper.Name, _helpsLeft - 1));
        else
            goal.Headline(Match.KnockedOut.With(SecondsUntil(reader.RisesAt)));
        goal.Objective(new Text("Server_Story_Souls", $"{reader.Owner!.Balance(CurrencyType.RED_SOUL):N0}"));
        return true;
    }

    private int SecondsUntil(double time) => (int)Math.Ceiling(Math.Max(0, time - match.Now));
}
