using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Some become things among other things, and the rest look for them. A seeker who hits a real prop takes damage.</summary>
internal sealed class HideAndSeek(Match match) : Rules(match)
{
    private const int Decoys = 45;
    private const int ForEachSeeker = 4;
    private const int Poke = 50,
        Splinter = 8,
        ThingSpeed = 650;
    private const float Blindness = 3,
        Clear = -1;
    private const float HidingSeconds = 20,
        GigglePause = 6,
        Sight = 6,
        Suspicion = 0.12f;

    /// <summary>The units that hiders can turn into.</summary>
    private static readonly int[] Things = [210001, 210003, 210009, 210010, .. Enumerable.Range(210011, 14)];

    private static readonly Text StayHidden = new("Server_Goal_HideAndSeek");
    private static readonly Text FindAll = new("Server_Goal_HideAndSeek_Seeker");
    private static readonly Text StillHidden = new("Server_Goal_HideAndSeek_Left");
    private static readonly Text Hide = new("Server_HideAndSeek_Hide");
    private static readonly Text Count = new("Server_HideAndSeek_Count");
    private static readonly Text Seek = new("Server_HideAndSeek_Seek");

    private readonly Dictionary<Fighter, Fighter> _noticed = [];
    private readonly Dictionary<Fighter, Vector3> _places = [];
    private readonly Disguises _disguises = new(match, Things);
    private bool _isSeeking;
    private double _gigglesAt;

    public override float Seconds => 180;

    protected override int ProgressWorth => 1;

    public override void Prepare()
    {
        (_isSeeking, _gigglesAt) = (false, 0);
        SetFog(Blindness);
        _noticed.Clear();
        _places.Clear();
        for (var i = 0; i < Decoys; i++)
            Match.Put(
                Match.Pick(Things),
                Match.Pick(Match.Plan.Free),
                new Vector3(ServerRandom.Current.NextSingle() - 0.5f, 0, ServerRandom.Current.NextSingle() - 0.5f)
            );
        var people = Match.People.OrderBy(_ => ServerRandom.Current.Next()).ToArray();
        var seekers = Math.Max(1, people.Length / ForEachSeeker);
        for (var i = 0; i < people.Length; i++)
            if (i < seekers)
                MakeSeeker(people[i]);
            else
                MakeThing(people[i]);
    }

    public override void Begin()
    {
        foreach (var hider in Living(Humans))
            _disguises.Offer(hider);
    }

    public SelectObject.Result Disguise(Fighter fighter, SelectObject choice) => _disguises.Choose(fighter, choice);

    public override void HandleJoined(Fighter fighter)
    {
        if (Match.IsPlaying)
            MakeSeeker(fighter);
    }

    public override void Step(float seconds)
    {
        if (!_isSeeking && Match.SecondsPlayed >= HidingSeconds)
            OpenEyes();
        if (Match.Now < _gigglesAt || !_isSeeking)
            return;
        _gigglesAt = Match.Now + GigglePause;
        if (Living(Humans).ToArray() is { Length: > 0 } hiders)
            Giggle(Match.Pick(hiders));
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        goal.Headline(reader.Unit.teamTag == Humans ? StayHidden : FindAll);
        goal.Objective(isDone: false, StillHidden, Living(Humans).Count());
    }

    public override int? FindWinner() => Living(Humans).Any() ? null : Zombies;

    public override int DamageOf(Fighter attacker) => attacker.Unit.teamTag == Zombies ? Poke : 0;

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        if (attacker.Unit.teamTag != Zombies)
            return;
        _noticed[attacker] = target;
        if (target.Unit.hp > 0)
            return;
        attacker.Score.Kills++;
        target.Score.Falls++;
        NoteTimeHidden(target);
        target.Game.observing = true;
        Match.Report(attacker, target);
        Match.KnockOut(target, double.PositiveInfinity);
        Match.Tell(new RoomPlayerUpdated { player = target.Player });
    }

    public override void HandleMissed(Fighter attacker)
    {
        if (!_isSeeking || attacker.Unit.teamTag != Zombies)
            return;
        attacker.ReadyAt = Match.Now + StrikePause;
        attacker.Unit.hp -= Splinter;
        if (attacker.Unit.hp <= 0)
            Match.KnockOut(attacker);
        Match.Update(attacker);
    }

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        if (fighter.Game.team == Humans && !fighter.Unit.dead)
            NoteTimeHidden(fighter);
        base.Reward(fighter, winnerTeam);
    }

    /// <summary>Seekers look twice at whatever is near.</summary>
    public override Fighter? PreyOf(Fighter fighter)
    {
        if (fighter.Unit.teamTag != Zombies || !_isSeeking)
            return null;
        if (_noticed.TryGetValue(fighter, out var known) && !known.Unit.dead)
            return known;
        var near = Match.Nearest(Living(Humans), fighter.Place);
        if (near == null || Vector3.Distance(near.Place, fighter.Place) > Sight || ServerRandom.Current.NextSingle() > Suspicion)
            return null;
        return _noticed[fighter] = near;
    }

    public override Fighter? HunterOf(Fighter fighter) => null;

    /// <summary>Hiders stay where they wanted to be. Seekers go from one thing to the next.</summary>
    public override Vector3? AimOf(Fighter fighter)
    {
        if (_places.TryGetValue(fighter, out var place) && (fighter.Unit.teamTag == Humans || Vector3.Distance(place, fighter.Place) > 2))
            return place;
        var hidden = Living(Humans).ToArray();
        return _places[fighter] =
            fighter.Unit.teamTag == Zombies && hidden.Length > 0 && ServerRandom.Current.Next(4) == 0
                ? Match.Pick(hidden).Place
                : Match.Pick(Match.Plan.Free);
    }

    public override bool Steer(Fighter fighter, float seconds) =>
        Match.IsPlaying && (fighter.Unit.teamTag == Zombies ? !_isSeeking : IsHidden(fighter)) && Hold(fighter);

    private bool IsHidden(Fighter fighter) =>
        _isSeeking && _places.TryGetValue(fighter, out var place) && Vector3.Distance(place, fighter.Place) < 1;

    private void Giggle(Fighter hider) => Match.Say(hider, "♪");

    /// <summary>The longer a hider lasts, the better his place.</summary>
    private void NoteTimeHidden(Fighter hider) => hider.Score.Progress = (int)Match.SecondsPlayed / 2;

    /// <summary>For seekers only.</summary>
    private void SetFog(float end)
    {
        Match.Field.zombieFog = end;
        Match.Tell(new FieldUpdated { field = Match.Field });
    }

    private void MakeThing(Fighter fighter)
    {
        (fighter.Unit.dataID, fighter.Unit.moveSpeed) = (Match.Pick(Things), ThingSpeed);
        fighter.Game.equipSkills.Clear();
        Match.Announce(Hide, only: fighter);
    }

    private void MakeSeeker(Fighter fighter)
    {
        var unit = fighter.Unit;
        fighter.Become(FirstZombie + ServerRandom.Current.Next(ZombieKinds));
        unit.teamTag = Zombies;
        fighter.Game.team = Zombies;
        fighter.Game.equipSkills.Clear();
        if (_isSeeking)
            return;
        unit.buffs!.buffs.Add(new TBuff { dataID = BuffIDs.HIDEANDSEEK_FREEZE, untilAt = (uint)(Match.Now + 2 * HidingSeconds) });
        Match.Announce(Count, only: fighter);
    }

    private void OpenEyes()
    {
        _isSeeking = true;
        _disguises.Close();
        SetFog(Clear);
        Match.Announce(Seek);
        foreach (var seeker in Living(Zombies))
        {
            seeker.Unit.buffs!.buffs.Clear();
            Match.Update(seeker);
        }
    }
}
