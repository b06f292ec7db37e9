using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>The client leads through the first steps, and says when they are done.</summary>
internal sealed class Tutorial(Match match) : FormerRules(match)
{
    private const string Done = "COMPLETED",
        Lever = "TOUCH_SWITCH_Switch",
        Key = "TOUCH_KEY_Key";

    private static readonly Text Learn = new("Server_Goal_Tutorial");

    private bool _isDone;

    public override float Seconds => 900;
    public override int WinnerAtTheEnd => Zombies;
    public override bool StartsByItself => true;

    /// <summary>The client's hints say it all.</summary>
    public override string? Explanation => null;

    /// <summary>It would cover the client's last hint, which says the same.</summary>
    public override bool HasVerdict => !_isDone;

    /// <summary>The way through the gardens.</summary>
    public override Vector3 FacingAt(Vector3 start) => Vector3.UnitX;

    /// <summary>The client begins with the first step again, and needs the key for a later one.</summary>
    public override void HandleReturned(Fighter fighter)
    {
        Match.Things.BeginAnew();
        fighter.PutAt(Match.Plan.Starts[0], FacingAt(Match.Plan.Starts[0]));
    }

    /// <summary>The lever can only be reached once a throw has hit.</summary>
    public override void HandleTouched(Fighter fighter, ObjectTouched touched)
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

    public override void WriteGoal(Fighter reader, Goal goal) => goal.Headline(Learn);

    public override int? FindWinner() => _isDone ? Humans : null;
}
