using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// The gate has lost its gears and its keys, and they lie all over the place. One fetches them one by one, and a few others come along. At
/// night zombies keep out of the lamplight.
/// </summary>
internal sealed class Escape(Match match) : WayOut(match)
{
    private const int Gear = 3011,
        Gears = 6,
        Key = 3012,
        Keys = 3;

    /// <summary>So many bots go for the next find together. The others keep the zombies busy.</summary>
    private const int Mates = 3;

    private const int MostFoes = 1,
        ForEachChaser = 3;
    private const float Circle = 2.8f,
        Yard = 5,
        Courage = 5,
        Lamplight = 3.4f;

    /// <summary>What each find gives back to players, and each second in the light to everybody.</summary>
    private const int Relief = 25,
        Rest = 8;

    private static readonly Text FetchGear = new("Server_Goal_Escape_Gear");
    private static readonly Text FetchKey = new("Server_Goal_Escape_Key");
    private static readonly Text RunOut = new("Server_Goal_Escape_Open");
    private static readonly Text Catch = new("Server_Goal_Escape_Zombie");
    private static readonly Text Guard = new("Server_Goal_Escape_Open_Zombie");
    private static readonly Text GotGear = new("Server_Escape_GotGear");
    private static readonly Text GotKey = new("Server_Escape_GotKey");

    private readonly Finds _gears = new(match, Gear, botPause: 25, sparesLast: false);
    private readonly Finds _keys = new(match, Key, botPause: 25, sparesLast: false);
    private int _foundGears,
        _foundKeys;
    private double _restsAt;

    protected override Vector3? Task => _gears.Next ?? _keys.Next;

    /// <summary>With each find the pack grows faster.</summary>
    protected override int FirstBite => 20 + 2 * Found;

    private int Found => _foundGears + _foundKeys;

    protected override int Guards =>
        IsOpen ? 0
        : _foundGears < Gears ? 1
        : 2;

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
        if (Match.Now >= _restsAt)
        {
            _restsAt = Match.Now + 1;
            foreach (var human in Living(Humans).Where(IsLit))
                Match.Heal(human, Rest);
        }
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
        foreach (var human in Living(Humans).Where(static human => human.Owner != null))
            Match.Heal(human, Relief);
        Match.Record.objectiveParam2 = _foundGears;
        Match.Record.objectiveParam1 = (1 << _foundKeys) - 1; // a bit for each
        Match.TellScore();
    }

    /// <summary>Only its guards fight for what has to be fetched. The others wait until somebody comes out of there, or out of the light.</summary>
    public override bool Hunts(Fighter fighter, Fighter foe)
    {
        if (fighter.Unit.teamTag == Humans)
            return !IsOpen && (GoesAlong(fighter) && Vector3.Distance(foe.Place, fighter.Place) < Courage || base.Hunts(fighter, foe));
        if (IsOpen && foe.Owner == null && Match.People.Count(static person => person.Game.team == Humans) <= Winners)
            return false; // they have run so far with the players
        if (IsLit(foe) || Spot is { } spot && Vector3.Distance(foe.Place, spot) < Yard && AimOf(fighter) == null)
            return false;
        return base.Hunts(fighter, foe) || foe.Owner != null && AimOf(fighter) == null && MayChase(fighter, foe);
    }

    public override Fighter? HunterOf(Fighter fighter) => GoesAlong(fighter) ? null : base.HunterOf(fighter);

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

    /// <summary>Until it is their turn they stand around it and keep it for the players.</summary>
    protected override Vector3? WorkFor(Fighter fighter)
    {
        if (!GoesAlong(fighter) || Task is not { } task)
            return null;
        var (sin, cos) = MathF.SinCos(fighter.Unit.id);
        return _gears.NextForBots ?? _keys.NextForBots ?? task + new Vector3(sin, 0, cos) * Circle;
    }

    /// <summary>The nearer the players are to their goal, the more zombies run after one.</summary>
    private bool MayChase(Fighter zombie, Fighter player)
    {
        var way = Vector3.Distance(zombie.Place, player.Place);
        return Living(Zombies).Count(other => Vector3.Distance(other.Place, player.Place) < way) < Found / ForEachChaser;
    }

    private bool IsLit(Fighter fighter)
    {
        foreach (var lamp in Match.Plan.Lamps)
            if (Vector3.Distance(lamp, fighter.Place) < Lamplight)
                return true;
        return false;
    }

    /// <summary>Those who are nearest do, unless they are hurt or there are too many zombies.</summary>
    private bool GoesAlong(Fighter human)
    {
        if (human.Unit.teamTag != Humans || human.Owner != null || human.Unit.hp < human.Unit.maxHP / 3 || Task is not { } task)
            return false;
        var way = Vector3.Distance(human.Place, task);
        return Living(Humans).Count(other => other.Owner == null && Vector3.Distance(other.Place, task) < way) < Mates
            && Living(Zombies).Count(zombie => Vector3.Distance(zombie.Place, human.Place) < Courage) <= MostFoes;
    }
}
