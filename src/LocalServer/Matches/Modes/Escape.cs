using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>The gate has lost its gears and its keys, and they lie all over the place. One fetches them one by one.</summary>
internal sealed class Escape(Match match) : WayOut(match)
{
    private const int Gear = 3011,
        Gears = 6,
        Key = 3012,
        Keys = 3;

    private static readonly Text FetchGear = new("Server_Goal_Escape_Gear");
    private static readonly Text FetchKey = new("Server_Goal_Escape_Key");
    private static readonly Text RunOut = new("Server_Goal_Escape_Open");
    private static readonly Text Catch = new("Server_Goal_Escape_Zombie");
    private static readonly Text Guard = new("Server_Goal_Escape_Open_Zombie");
    private static readonly Text GotGear = new("Server_Escape_GotGear");
    private static readonly Text GotKey = new("Server_Escape_GotKey");

    private readonly Finds _gears = new(match, Gear, botPause: 25);
    private readonly Finds _keys = new(match, Key, botPause: 25);
    private int _foundGears,
        _foundKeys;

    protected override Vector3? Task => _gears.Next ?? _keys.Next;

    protected override int Guards => 1 + (_foundGears + _foundKeys) / 3;

    public override void Prepare()
    {
        base.Prepare();
        (_foundGears, _foundKeys) = (0, 0);
        _gears.Clear();
        _keys.Clear();
    }

    /// <summary>The head start is for those who search at once.</summary>
    public override void Begin()
    {
        base.Begin();
        _gears.Scatter(Gears, atOnce: 1);
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        if (_gears.Take(Living(Humans)) is { } mechanic)
        {
            Match.Announce(GotGear, only: mechanic, ++_foundGears, Gears);
            if (_foundGears == Gears)
                _keys.Scatter(Keys, atOnce: 1);
        }
        else if (_keys.Take(Living(Humans)) is { } finder)
            Match.Announce(GotKey, only: finder, ++_foundKeys, Keys);
        else
            return;
        Match.Record.objectiveParam2 = _foundGears;
        Match.Record.objectiveParam1 = (1 << _foundKeys) - 1; // a bit for each
        Match.TellScore();
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (reader.Unit.teamTag != Humans)
            goal.Headline(IsOpen ? Guard : Catch, Living(Humans).Count());
        else if (IsOpen)
            goal.Headline(RunOut);
        else
            goal.Headline(_foundGears < Gears ? FetchGear : FetchKey);
    }

    protected override bool IsDone() => _foundKeys == Keys;

    protected override Vector3? WorkFor(Fighter fighter) => _gears.NextForBots ?? _keys.NextForBots;
}
