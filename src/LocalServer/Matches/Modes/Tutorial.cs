using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>The client leads through the first steps, and says when they are done.</summary>
internal sealed class Tutorial(Match match) : Rules(match), IWorkRules
{
    private const string Done = "COMPLETED",
        Lever = "TOUCH_SWITCH_Switch",
        Key = "TOUCH_KEY_Key";

    private bool _isDone;

    public override MatchSettings Settings { get; } =
        new()
        {
            Seconds = 900,
            StartsByItself = true,
            Explanation = "", // the client's hints say it all
            HasVerdict = false, // it would cover the last of them, which says the same
        };

    public override int WinnerAtTheEnd => Zombies;

    /// <summary>Players begin with the way through the gardens before them.</summary>
    public override Vector3 FacingAt(Vector3 start) => Vector3.UnitX;

    /// <summary>The client begins with the first step again, and needs the key for a later one.</summary>
    public override void Remind(Fighter fighter)
    {
        Match.Things.BeginAnew();
        fighter.PutAt(Match.Plan.Starts[0], FacingAt(Match.Plan.Starts[0]));
        Match.Update(fighter, isCarried: true);
    }

    /// <summary>The lever can only be reached once a throw has hit.</summary>
    public void HandleTouched(Fighter fighter, ObjectTouched touched)
    {
        switch (touched.name)
        {
            case Done:
                _isDone = true;
                break;
            case Lever when fighter.Score.Hits == 0:
                fighter.Score.Hits = 1;
                Achievements.Count(fighter.Owner, AchievementAction.HIT);
                break;
            case Key:
                fighter.Score.Progress = 1;
                break;
        }
    }

    public override void WriteGoal(Fighter reader, Goal goal) => goal.Headline(new("Server_Goal_Tutorial"));

    public override int? FindWinner() => _isDone ? Humans : null;
}
