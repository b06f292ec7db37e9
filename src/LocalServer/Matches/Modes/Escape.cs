using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>The gate has lost its gears, and they lie all over the place.</summary>
internal sealed class Escape(Match match) : WayOut(match)
{
    private const int Gear = 3011,
        Gears = 6;

    private readonly Finds _gears = new(match, Gear, playersShare: 3);
    private bool _isHungry;

    public override void Prepare()
    {
        base.Prepare();
        _isHungry = false;
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        if (_gears.Take(Living(Humans)) is not { } finder)
            return;
        finder.Game.getParts++;
        Match.Record.objectiveParam2 = Gears - _gears.Left;
        Match.TellScore();
    }

    protected override void HandleHunger()
    {
        _isHungry = true;
        _gears.Scatter(Gears);
    }

    protected override bool IsDone() => _isHungry && _gears.Left == 0;

    protected override Vector3? WorkFor(Fighter fighter) => _gears.NearestTo(fighter.Place);
}
