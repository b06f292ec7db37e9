using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Two sides of the same size, and how many points each has. Players are together in one match and against each other in the next, and who is
/// alone sees both sides. Friends who have a temple for themselves choose.
/// </summary>
internal sealed class Teams(Match match)
{
    /// <summary>The item row of the caps that tell the teams apart.</summary>
    private const int CapRow = 51099;

    private static readonly uint[] Colors = [0xFF2F7FE0, 0xFFE9362B];
    private static readonly string[] TextColors = ["#7FB8FF", "#FF8A70"];
    private static readonly Text Standing = new("Server_Goal_Temple");
    private static readonly Text[] Welcomes = [new("Server_Temple_Blue"), new("Server_Temple_Red")];
    private static readonly Text[] Arrivals = [new("Server_Temple_JoinsBlue"), new("Server_Temple_JoinsRed")];

    private readonly List<Fighter> _members = [];
    private readonly int[] _points = new int[2];
    private bool _areTogether;

    /// <summary>Players who have chosen the second side. They stay there until they change again.</summary>
    private readonly HashSet<Fighter> _others = [];

    private readonly Dictionary<Fighter, double> _changedAt = [];

    private bool Exist => match.Rules.Settings.HasEqualSides;

    /// <summary>Clients have the button for it only in a temple with a password.</summary>
    private bool AreChosen => match.Record is { mode: RoomMode.TEMPLE, secret: not "" };

    /// <summary>The team that is ahead; 0 if it is level.</summary>
    public int Leader =>
        LeadOf(Rules.Humans) switch
        {
            > 0 => Rules.Humans,
            < 0 => Rules.Zombies,
            _ => 0,
        };

    public int? Winner => Leader is not 0 and var team && PointsOf(team) >= match.Rules.Settings.PointsToWin ? team : null;

    public int PointsOf(int team) => _points[team - 1];

    public int LeadOf(int team) => PointsOf(team) - PointsOf(Rules.OpponentsOf(team));

    public void AddPoint(int team) => _points[team - 1]++;

    /// <summary>The side that the waiting list shows. Where players choose, the bots have none until the match begins.</summary>
    public int ChosenBy(Fighter fighter) =>
        _others.Contains(fighter) ? Rules.Zombies
        : AreChosen && !fighter.IsPlayer ? 0
        : Rules.Humans;

    public void ShareOut()
    {
        _members.Clear();
        _points.AsSpan().Clear();
        _areTogether = !_areTogether;
        if (Exist)
            foreach (var person in match.People.OrderBy(static person => !person.IsPlayer).ToArray())
                Join(person);
    }

    /// <summary>Gives somebody the side that suits if there is a place left, and otherwise the smaller one.</summary>
    public void Join(Fighter fighter)
    {
        if (!Exist)
            return;
        _members.RemoveAll(member => !match.Fighters.Contains(member)); // some have left
        var wish =
            AreChosen ? ChosenBy(fighter)
            : !fighter.IsPlayer ? 0
            : _areTogether ? Rules.Humans
            : match.People.Count(static person => person.IsPlayer) == 1 ? Rules.Zombies
            : 0;
        if (wish == 0 || SizeOf(wish) * 2 >= match.People.Count())
            wish = SizeOf(Rules.Humans) <= SizeOf(Rules.Zombies) ? Rules.Humans : Rules.Zombies;
        _members.Add(fighter);
        (fighter.Game.team, fighter.Unit.teamTag) = (wish, (uint)wish);
    }

    /// <summary>Where both sides look alike, each wears caps of its colour.</summary>
    public static void GiveCap(Fighter fighter)
    {
        var color = Colors[fighter.Game.team - 1];
        fighter
            .Unit
            .clothes
            ?.hat = new TItem
            {
                dataID = CapRow,
                color1 = color,
                color2 = color,
            };
    }

    /// <summary>Writes how it stands, and what that player can do about it now.</summary>
    public void WriteGoal(Fighter reader, Goal goal, Text task)
    {
        var (ours, theirs) = (reader.Game.team, Rules.OpponentsOf(reader.Game.team));
        goal.Headline(
            Standing.With(
                match.Rules.Settings.PointsToWin,
                PointsOf(ours),
                PointsOf(theirs),
                TextColors[ours - 1],
                TextColors[theirs - 1],
                task
            )
        );
    }

    /// <summary>A fighter's number in the row of its side, from 0. Bots have the first places, so that a player has them in view.</summary>
    public int NumberOf(Fighter fighter) =>
        _members.SkipWhile(member => member != fighter).Skip(1).Count(member => member.Game.team == fighter.Game.team);

    private int SizeOf(int team) => _members.Count(member => member.Game.team == team);

    /// <summary>A player asks for the other side, as long as nobody plays.</summary>
    public void Change(Fighter fighter)
    {
        if (!match.IsIdle || !AreChosen || !match.HasSeen(fighter, _changedAt.GetValueOrDefault(fighter) + 0.5))
            return; // the last: who presses twice does not want to go back
        _changedAt[fighter] = match.Now;
        if (!_others.Remove(fighter))
            _others.Add(fighter);
        fighter.Game.team = ChosenBy(fighter);
        match.TellScore();
        foreach (var reader in match.People)
            if (reader == fighter)
                match.Talk.ShowCaption(Welcomes[fighter.Game.team - 1], to: reader);
            else
                match.Talk.ShowCaption(Arrivals[fighter.Game.team - 1].With(fighter.Name), to: reader);
    }
}
