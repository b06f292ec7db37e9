using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What players watch in a story, and may skip: the host's request, the entrance of the boss, and the thanks.</summary>
internal sealed class StoryScenes(Match match, Episode episode, StoryHost host)
{
    // Names of the map's cameras. A map without them goes on without the cut scenes
    private const string Arrival = "Arrival",
        Entrance = "Entrance",
        Thanks = "Thanks";

    private const double SecondsPerLine = 5.5,
        SecondsToSeeBoss = 2.5;

    private readonly CutScenes _scenes = new(match, episode.Portrait);
    private readonly StoryStage _stage = new(match);
    private Fighter? _boss;
    private int _line;
    private double _goesOnAt;

    public bool IsOn => _scenes.Camera != null;

    /// <summary>No cut scene runs, or its last line has been heard out.</summary>
    public bool IsOver => !IsOn || match.Now >= _goesOnAt;

    /// <summary>The host waits before the players. The bots among them have no hat like the stolen one: there is only one of it.</summary>
    public void Prepare()
    {
        foreach (var mate in match.People)
            if (!mate.IsPlayer && mate.Unit.clothes is { } clothes && clothes.hat?.dataID == episode.StolenHat)
                clothes.hat = null;
        _stage.Welcome(host);
    }

    public void Remind(Fighter player) => _scenes.Remind(player);

    public void Arrive()
    {
        _stage.Gather(host);
        _scenes.Begin(Arrival);
    }

    /// <summary>Goes on with the host's request.</summary>
    /// <returns>False when the request is over.</returns>
    public bool TellIntro()
    {
        if (!IsOver)
            return true;
        if (_line == Episode.IntroLines)
        {
            End();
            return false;
        }
        _line = IsOn ? _line + 1 : Episode.IntroLines; // the last line says what to do
        Speak($"Intro_{_line}");
        return true;
    }

    public void Speak(string line)
    {
        match.Talk.ShowBriefing(episode.Line(line), episode.Portrait);
        _goesOnAt = match.Now + SecondsPerLine;
    }

    public Fighter BringBoss(int health, int speed)
    {
        RemoveMonsters();
        _boss = match.AddMonster(episode.Boss, _stage.MakeRoomForBoss(), health, speed);
        _stage.TurnToPlayers(_boss);
        _scenes.Begin(Entrance);
        match.Talk.ShowFigureName(episode.BossName);
        match.Tell(new PlaySound { soundID = "danger" });
        Cry(_boss);
        return _boss;
    }

    public void Cry(Fighter boss) => match.Talk.ShowBalloon(boss.Unit, "", episode.BossCry, episode.BossName);

    /// <summary>The players bring the stolen hat back on the head of one of them.</summary>
    public void GiveHat()
    {
        if (episode.StolenHat > 0)
            PutOnLeader(new TItem { dataID = episode.StolenHat });
    }

    private void PutOnLeader(TItem? hat)
    {
        if (match.People.FirstOrDefault(static person => person.IsPlayer) is not { } leader)
            return;
        leader.Unit.clothes?.hat = hat ?? leader.Hat;
        match.Update(leader);
    }

    public void GiveThanks()
    {
        RemoveMonsters();
        PutOnLeader(null); // the host has it again
        _stage.Celebrate(host);
        _scenes.Begin(Thanks);
        match.Tell(new PlaySound { soundID = "SFX_UI_Result_Escape_Success" });
    }

    private void RemoveMonsters()
    {
        foreach (var monster in match.Fighters.Where(static fighter => !fighter.IsPerson).ToArray())
            match.Remove(monster);
    }

    /// <summary>A player asks to skip the cut scene.</summary>
    public void Skip(Fighter player, string? camera)
    {
        if (_scenes.Skip(player, camera))
            End();
    }

    public void End()
    {
        if (_scenes.Camera == Arrival)
            _stage.SendOff();
        if (_scenes.Camera == Entrance)
        {
            match.Tell(new SendDirectingLabel()); // takes the place of the boss's name, and goes at once
            _boss!.ReadyAt = match.Now + SecondsToSeeBoss;
            _stage.FaceBoss(_boss);
        }
        if (IsOn)
            _scenes.End();
    }

    /// <summary>Ends a cut scene when the match does. Only the thanks go on until the result comes.</summary>
    public void HandleDecided()
    {
        if (_scenes.Camera != Thanks)
            End();
    }
}
