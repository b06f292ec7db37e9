using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>Lets a bot say something now and then: a groan, a cry for help, or small talk.</summary>
internal sealed class Chatter(Fighter fighter, Match match)
{
    private const float DistanceOfDanger = 9;

    private const double SecondsToFirstWords = 60,
        SecondsPerBalloon = 4.5;

    private static readonly string[] SmallTalk = ["/macro 1", "/macro 5", "/macro 6", "/e 4701", "/e 4702", "/e 4703", "/e 4704"];
    private static readonly string[] Cries = ["/macro 2", "/macro 3"];
    private static readonly string[] Groans = [.. Enumerable.Range(1, 6).Select(static number => $"/zmacro {number}")];
    private static readonly Text[] Gossip = [.. Text.StartingWith("Server_Gossip_")];

    private double _speaksAt = match.Now + ServerRandom.Current.NextDouble() * SecondsToFirstWords;

    /// <summary>Seconds from one line to the next. There is less time to talk during a match.</summary>
    private double Pause => match.Rules.Settings.IsGame ? 100 : 30;

    public void Answer() => _speaksAt = match.Now + 0.8 + ServerRandom.Current.NextDouble();

    public void Step()
    {
        if (match.Now < Math.Max(_speaksAt, match.Talk.BotSpeaksUntil))
            return; // in a waiting room they stand so close that one balloon would cover the other
        _speaksAt = match.Now + Pause * (0.5 + ServerRandom.Current.NextDouble());
        if (!fighter.IsPerson || match.IsPlaying && (match.Rules.Settings.IsQuiet || fighter.Foe != null))
            return;
        match.Talk.BotSpeaksUntil = match.Now + SecondsPerBalloon;
        var isCalm = !fighter.IsZombie && !IsInDanger;
        if ((match.IsIdle || isCalm) && ServerRandom.Current.Next(3) > 0)
            match.Talk.ShowFreshBalloon(fighter, Gossip);
        else
            match.Talk.ShowFreshBalloon(
                fighter,
                fighter.IsZombie ? Groans
                    : isCalm ? SmallTalk
                    : Cries
            );
    }

    private bool IsInDanger =>
        match.Fighters.Exists(other =>
            other.IsZombie && !other.Unit.dead && Vector3.Distance(other.Position, fighter.Position) < DistanceOfDanger
        );
}
