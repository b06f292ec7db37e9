using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>The maker of a map tries it out, from the start to the goal or to the other team's start.</summary>
internal sealed class Trial(Match match) : Rules(match)
{
    private const float DistanceToAim = 2;

    private static readonly Text ToGoal = new("Server_Trial_Goal");
    private static readonly Text ToFlag = new("Server_Trial_Flag");
    private static readonly Text NoGoal = new("Server_Trial_NoGoal");
    private static readonly Text NoFlags = new("Server_Trial_NoFlags");
    private static readonly Text LookAround = new("Server_Trial_Look");
    private static readonly Text Works = new("Server_Trial_Works");
    private static readonly Text WorksForMaker = new("Server_Trial_WorksForMaker");

    /// <summary>Where each builder was at work, and in which direction the builder looked.</summary>
    private readonly Dictionary<Fighter, (Vector3 Position, Vector3 Facing)> _sites = [];

    /// <summary>The goal, or any of the blue flags. A map may have neither.</summary>
    private IReadOnlyList<Vector3> Aims => Match.Plan.Goal is { } goal ? [goal] : Match.Plan.Camps?.Blue.Flags ?? [];

    public override MatchSettings Settings { get; } = new() { IsGame = false, Greeting = "Briefing_Building" };

    /// <summary>Clients show parts for an infection, though nobody looks for them here.</summary>
    public override void Prepare() => Match.Record.scoreText2 = Match.Record.customMapMode == RoomMode.ZOMBIE_INFECTION ? "0" : "";

    public override void Begin()
    {
        var starts = Match.Plan.Goal == null && Match.Plan.Camps is var (red, _) ? red.Starts : Match.Plan.Starts;
        var start = Aims.Count > 0 ? starts.MaxBy(position => Aims.Min(aim => Vector3.Distance(position, aim))) : Match.Places.PickStart();
        _sites.Clear();
        foreach (var builder in Match.People)
        {
            _sites[builder] = (builder.Position, builder.Facing);
            Match.Places.PutNear(start, builder);
            Match.Update(builder, isCarried: true);
        }
        foreach (var aim in Aims)
            Match.Scenery.Put(UnitRows.Light, aim);
        if (Aims.Count == 0)
            Match.Talk.ShowCaption(WhatIsMissing);
    }

    /// <summary>Everybody goes on building where it was.</summary>
    public override void CleanUp()
    {
        base.CleanUp();
        foreach (var builder in Match.People)
            if (_sites.Remove(builder, out var site))
            {
                builder.PutAt(site.Position, site.Facing);
                Match.Update(builder, isCarried: true);
            }
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (Aims.Count > 0)
            goal.Headline(Match.Plan.Goal != null ? ToGoal : ToFlag);
    }

    private Text WhatIsMissing =>
        Match.Record.customMapMode switch
        {
            RoomMode.ESCAPE_EASY => NoGoal,
            RoomMode.NO_RULE => NoFlags,
            _ => LookAround,
        };

    public override int? FindWinner() =>
        Aims.Any(aim => Match.People.Any(builder => Vector3.Distance(builder.Position, aim) < DistanceToAim)) ? Humans : null;

    /// <summary>Says that the map works. Only the maker can publish it, and is told so.</summary>
    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        Match.Maker is { } maker && maker.id != reader.RoomRecord.id
            ? WorksForMaker.With(Text.WithoutMarks(maker.@public!.name)).In(language)
            : Works.In(language);

    /// <summary>A trial pays nothing: authors could set their own prizes.</summary>
    public override void Reward(Fighter fighter, int winnerTeam) => fighter.Game.endGameState = Won;
}
