namespace Hubbub.Game.PlayerGames;

/// <summary>A unit as scripts see it. They may keep it for longer than the unit is there.</summary>
public class ScriptUnit
{
    public ScriptUnit(WorldMovableUnit unit)
    {
        Unit = unit;
        rigidbody = new ScriptRigidbody(this);
    }

    internal WorldMovableUnit Unit { get; }

    public ScriptRigidbody rigidbody { get; }
    public bool valid => Unit.IsAlive;

    public long id => Record?.id ?? 0;
    public string? name => Record?.name;
    public long clanID => Record is { playerID: > 0 } unit ? Room.Get()?.GetTPlayerByID(unit.playerID)?.@public?.clanID ?? 0 : 0;
    public bool dead => Record?.dead == true;
    public int hp => Record?.hp ?? 0;
    public int maxHP => Record?.maxHP ?? 0;
    public int mp => Record?.mp ?? 0;
    public int maxMP => Record?.maxMP ?? 0;
    public int level => Record?.level ?? 0;
    public int moveSpeed => Record?.moveSpeed ?? 0;
    public virtual int exp => 0;
    public virtual int maxEXP => 0;

    public ScriptPoint? position => valid ? new ScriptPoint(x, y) : null;

    public float x
    {
        get => valid ? Unit.Transform.Position.X : 0;
        set
        {
            if (valid)
                Unit.Transform.Position = Unit.Transform.Position with { X = ScriptStage.Finite(value) };
        }
    }

    public float y
    {
        get => valid ? Unit.Transform.Position.Y : 0;
        set
        {
            if (valid)
                Unit.Transform.Position = Unit.Transform.Position with { Y = ScriptStage.Finite(value) };
        }
    }

    // Scripts may write these, but they do not turn the unit
    public float dirX
    {
        get => valid ? Unit.Transform.Forward.X : 0;
        set { }
    }

    public float dirY
    {
        get => valid ? Unit.Transform.Forward.Y : 0;
        set { }
    }

    /// <summary>Units are models; what is drawn flat lies over all of them.</summary>
    public int sortOrder { get; set; }

    private TUnit? Record => valid ? Unit.tunit : null;

    /// <summary>The unit of that id in the running game, if there is one.</summary>
    internal static ScriptUnit? Find(long id) =>
        Scene_World.Get()?.GetUnitByID(id) switch
        {
            WorldMyPlayerUnit mine => new ScriptMyPlayerUnit(mine),
            { } unit => new ScriptUnit(unit),
            null => null,
        };

    public bool HasBuff(int id) => Record?.buffs?.buffs.Exists(buff => buff.dataID == id) == true;

    // Scripts may call these; they have no effect in this client
    public void PlayOneShotAction(string? name) { }

    public void Say(string? text, object? color = null) { }

    public void SayEmoticon(object? id, int loops = 0) { }
}

/// <summary>The player's own.</summary>
public sealed class ScriptMyPlayerUnit : ScriptUnit
{
    public ScriptMyPlayerUnit(WorldMyPlayerUnit unit)
        : base(unit) { }

    public List<TQuickSlot>? quickSlots => Room.Get()?.myTRoomPlayer.gameInit?.quickSlots;

    // Only players steer their units
    public void StopMove() { }

    public void Go(float dirX, float dirY) { }

    public void Stop() { }
}

/// <summary>Every unit has one; scripts can do nothing with it.</summary>
public sealed class ScriptRigidbody(ScriptUnit unit)
{
    internal ScriptUnit Unit => unit;
}
