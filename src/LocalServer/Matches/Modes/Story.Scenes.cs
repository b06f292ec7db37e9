using network;

namespace Hubbub.LocalServer.Matches;

// The cut scenes. A map without their cameras goes on without them.
internal sealed partial class Story
{
    // Names of the map's cameras
    private const string Arrival = "Arrival",
        Entrance = "Entrance",
        Thanks = "Thanks";

    /// <summary>A player asks to skip the cut scene.</summary>
    public override void HandleTouched(Fighter fighter, ObjectTouched touched)
    {
        if (_scenes.Skip(fighter, touched.name))
            EndCutScene();
    }

    /// <summary>The thanks go on until the result comes.</summary>
    public override void HandleDecided(int winnerTeam)
    {
        if (_scenes.Camera is not (null or Thanks))
            EndCutScene();
    }

    public override void HandleResult()
    {
        if (_scenes.Camera != null)
            EndCutScene();
    }

    private void EndCutScene()
    {
        if (_scenes.Camera == Arrival)
            _stage.SendOff();
        if (_scenes.Camera == Entrance)
        {
            Match.Tell(new SendDirectingLabel()); // takes the place of the boss's name, and goes at once
            _stage.FaceBoss();
        }
        _scenes.End();
    }

    private void BringBoss()
    {
        RemoveMonsters();
        _stage.BringBoss(BossSpeed, _strength);
        _scenes.Begin(Entrance);
        _boss.Introduce();
        Match.Tell(new PlaySound { soundID = "danger" });
    }

    private void GiveThanks()
    {
        RemoveMonsters();
        PutOnLeader(null); // the host has it again
        _stage.Celebrate(_host);
        _scenes.Begin(Thanks);
        Match.Tell(new PlaySound { soundID = "SFX_UI_Result_Escape_Success" });
    }

    private void RemoveMonsters()
    {
        foreach (var monster in Monsters.ToArray())
            Match.Remove(monster);
    }
}
