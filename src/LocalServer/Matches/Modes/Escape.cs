using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>The gate has lost its gears and its keys, and they lie all over the place.</summary>
internal sealed class Escape(Match match) : WayOut(match)
{
    private const int Gear = 3011,
        Gears = 6,
        Key = 3012,
        Keys = 3;

    private static readonly Text Search = new("Server_Goal_Escape");
    private static readonly Text RunOut = new("Server_Goal_Escape_Open");
    private static readonly Text Catch = new("Server_Goal_Escape_Zombie");
    private static readonly Text Guard = new("Server_Goal_Escape_Open_Zombie");
    private static readonly Text GotGear = new("Server_Escape_GotGear");
    private static readonly Text GotKey = new("Server_Escape_GotKey");

    private readonly Finds _gears = new(match, Gear, botPause: 24, pause: 22);
    private readonly Finds _keys = new(match, Key, botPause: 50, pause: 40);
    private bool _isHungry;

    private int FoundKeys => _isHungry ? Keys - _keys.Left : 0;

    public override void Prepare()
    {
        base.Prepare();
        _isHungry = false;
        _gears.Clear();
        _keys.Clear();
    }

    /// <summary>The head start is for those who search at once.</summary>
    public override void Begin()
    {
        base.Begin();
        _gears.Scatter(Gears, atOnce: 3);
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        _gears.Step();
        _keys.Step();
        if (_gears.Take(Living(Humans)) is { } mechanic)
            Match.Announce(GotGear, only: mechanic, Gears - _gears.Left, Gears);
        else if (_keys.Take(Living(Humans)) is { } finder)
            Match.Announce(GotKey, only: finder, FoundKeys, Keys);
        else
            return;
        Match.Record.objectiveParam2 = Gears - _gears.Left;
        Match.Record.objectiveParam1 = (1 << FoundKeys) - 1; // a bit for each
        Match.TellScore();
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (reader.Unit.teamTag != Humans)
            goal.Headline(IsOpen ? Guard : Catch, Living(Humans).Count());
        else
            goal.Headline(IsOpen ? RunOut : Search, Gears, Keys);
    }

    protected override void HandleHunger()
    {
        _isHungry = true;
        _keys.Scatter(Keys, atOnce: 1);
    }

    protected override bool IsDone() => _isHungry && _gears.Left + _keys.Left == 0;

    protected override Vector3? WorkFor(Fighter fighter) => _gears.NearestTo(fighter.Place) ?? _keys.NearestTo(fighter.Place);
}
