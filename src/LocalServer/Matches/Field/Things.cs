/*
 * Keeps the state of a field's reacting things and changes it as match time passes and as players
 * touch things. The plan says what may happen; the dictionaries here hold what is going on, as
 * times on the clock of Match.Now. Step drives what depends on time: variables that fall back,
 * supplies, thieves, and the helpers for drops, buffs, springs and hideouts. Touch and Catch
 * answer to players, and changes of variables pass through Set, which also tells the clients.
 * BeginAnew empties the state, and the next Step fills the field again from the plan.
 */
using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What there is in a field beside its people: doors, bells, food. All of it begins anew with each match.</summary>
internal sealed class Things
{
    /// <summary>The number of field variables that maps may use.</summary>
    private const int Variables = 256;

    private static readonly Vector3 AboveHome = new(0, 1.6f, 0);

    private readonly Match _match;
    private readonly ThingPlan _plan;
    private readonly TFieldVariables _variables = new();
    /// <summary>
    /// When a variable falls back to 0; it has an entry only while it is not 0 and the plan limits
    /// its time.
    /// </summary>
    private readonly Dictionary<int, double> _resetsAt = [];
    private readonly Dictionary<string, double> _readyAt = [];
    private readonly Dictionary<TUnit, Thief> _thieves = [];
    private readonly Dictionary<Supply, double> _suppliedAt = [];
    /// <summary>
    /// The id of the drop that a supply has put out; no entry while the supply waits for its next
    /// one.
    /// </summary>
    private readonly Dictionary<Supply, long> _supplied = [];
    private readonly Hideouts _hideouts;

    public Things(Match match, ThingPlan plan)
    {
        (_match, _plan, Drops, Buffs, BuffSkills) = (match, plan, new Drops(match), new Buffs(match), new BuffSkills(match));
        Snacks = new Snacks(match, Buffs);
        Springs = new Springs(match);
        _hideouts = new Hideouts(match);
        _variables.values.AddRange(new long[Variables]);
    }

    public Drops Drops { get; }
    public Buffs Buffs { get; }
    public Snacks Snacks { get; }
    public BuffSkills BuffSkills { get; }
    public Springs Springs { get; }

    /// <summary>Tells a newcomer how everything stands.</summary>
    public void Describe(WelcomeField welcome)
    {
        welcome.variablesData = Zlib.Compress(networkSerializer.Encode(_variables));
        welcome.dropItems.AddRange(Drops.All);
        if (_match.Plot != null)
            welcome.field!.objects.AddRange(_match.Plot.Objects);
    }

    public void BeginAnew()
    {
        // Going through Set tells clients of the variables that were not 0 and drops their pending
        // resets.
        for (var id = 0; id < Variables; id++)
            Set(id, 0);
        _readyAt.Clear();
        _suppliedAt.Clear();
        // If these ids stayed, Restock would take the cleared drops for taken ones and wait before
        // putting out new ones.
        _supplied.Clear();
        Drops.Clear();
        _hideouts.Clear();
        foreach (var fighter in _match.Fighters)
        {
            fighter.RoomRecord.gameBag = Pockets.New();
            Armoury.Supply(fighter);
        }
        foreach (var unit in _thieves.Keys)
            _match.Scenery.TakeAway(unit);
        _thieves.Clear();
    }

    public void Step()
    {
        foreach (var (id, at) in _resetsAt.ToArray())
            if (_match.Now >= at)
                Set(id, 0);
        foreach (var supply in _plan.Supplies)
            Restock(supply);
        // Empty after BeginAnew, so the first step that follows puts the thieves at their homes.
        if (_thieves.Count == 0)
            foreach (var thief in _plan.Thieves)
                _thieves[_match.Scenery.Put(thief.Unit, thief.At)] = thief;
        Drops.Step();
        Buffs.Step();
        Springs.Step();
        _hideouts.Step();
    }

    /// <param name="by">The player who did it has seen it already.</param>
    public void Set(int id, long value, Fighter? by = null)
    {
        // An unchanged value ends here, so touching an open door again does not prolong it: with
        // lasts 6, opened at 10 and touched at 14, it still shuts at 16.
        if (id is < 0 or >= Variables || _variables.values[id] == value)
            return;
        _variables.values[id] = value;
        _resetsAt.Remove(id);
        if (value != 0 && _plan.Lasting.TryGetValue(id, out var seconds))
            _resetsAt[id] = _match.Now + seconds;
        _match.Tell(new FieldVariableUpdated { id = id, value = value }, except: by);
    }

    /// <summary>The map has a way out of its own.</summary>
    public bool HaveGate => _plan.Gate > 0;

    public void SetGate(bool isOpen)
    {
        // Without a gate the plan says 0, which is a valid id, so Set would change variable 0.
        if (HaveGate)
            Set(_plan.Gate, isOpen ? 1 : 0);
    }

    public void Touch(Fighter fighter, ObjectTouched touched)
    {
        // Springs go by their own table of names, so they come before the plan's lookup can end
        // the method.
        Springs.Touch(fighter, touched.name);
        if (touched.cancel || !_plan.Reactions.TryGetValue(touched.name, out var reaction))
            return;
        // Hiding comes before the check of the pause, so leaves take people in and let them go
        // even while the rest of the reaction waits.
        if (reaction.Hides && touched.exit)
            _hideouts.Leave(fighter);
        else if (reaction.Hides)
            _hideouts.Enter(fighter);
        if (touched.exit || SecondsUntilReady(touched.name) > 0)
            return;
        _readyAt[touched.name] = _match.Now + reaction.Pause;
        if (reaction.Sets > 0)
            Set(reaction.Sets, 1);
        foreach (var item in reaction.Drops)
            Drops.Add(item, reaction.At, erupts: true);
        if (reaction.Says != null)
            _match.Talk.ShowCaption(reaction.Says.With(fighter.Name));
    }

    /// <summary>A player was caught: what the player carried is at the thief's home now, free for all to take.</summary>
    public void Catch(Fighter fighter, long unitID)
    {
        // TakeAny already removes one piece, so it must come second: an unknown unit then costs
        // the player nothing.
        if (_thieves.FirstOrDefault(each => each.Key.id == unitID).Value is not { } thief || Pockets.TakeAny(fighter) is not { } dataID)
            return;
        Drops.Add(dataID, thief.At + AboveHome, erupts: true);
        _match.Tell(new RoomPlayerUpdated { player = fighter.RoomRecord });
        if (thief.Says != null)
            _match.Talk.ShowCaption(thief.Says, to: fighter);
    }

    /// <summary>Whether something is worth touching now.</summary>
    public GetObjectState.Result StateOf(string name, string language) =>
        SecondsUntilReady(name) is > 0 and var seconds
            ? new GetObjectState.Result { state = 1, message = string.Format(Texts.NotReady.In(language), (int)Math.Ceiling(seconds)) }
            : new GetObjectState.Result();

    /// <summary>
    /// Zero or less means ready, also for a name never touched. With a pause of 40, touched at 100,
    /// it gives 14.5 at 125.5, which StateOf shows as 15.
    /// </summary>
    private double SecondsUntilReady(string name) => _readyAt.GetValueOrDefault(name) - _match.Now;

    /// <summary>
    /// The wait begins at the step that finds the drop gone: with every 15, noticed at 40, the next
    /// one lies there from 55. A supply without an entry counts as due since 0.
    /// </summary>
    private void Restock(Supply supply)
    {
        if (_supplied.TryGetValue(supply, out var drop))
        {
            if (Drops.Has(drop))
                return;
            _supplied.Remove(supply);
            _suppliedAt[supply] = _match.Now + supply.Every;
        }
        if (_match.Now >= _suppliedAt.GetValueOrDefault(supply))
            _supplied[supply] = Drops.Add(ServerRandom.Pick(supply.Items), supply.At, erupts: false);
    }
}
