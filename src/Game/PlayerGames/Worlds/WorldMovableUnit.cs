namespace Hubbub.Game.PlayerGames;

/// <summary>A unit of a block world: simpler than one of a match, and shown where its player said that it is.</summary>
public partial class WorldMovableUnit : Component
{
    private const float SlowestWalk = 0.05f;

    private readonly WorldMoves _moves = new();
    private bool _clickLocked;
    private Vector3 _lastPlace;

    private protected WorldUnitStarter _s = null!;
    private protected WorldUnitSkin? _unitSkin;

    [RuntimeState]
    public bool isLocalPlayer { get; protected set; }

    /// <summary>The record as the server last told it.</summary>
    [RuntimeState]
    public TUnit tunit { get; private set; } = new();

    /// <summary>What one sees of it; none before its first record.</summary>
    [RuntimeState]
    public GameObject? modelObject { get; private set; }

    /// <summary>Blocks a second, as its moves say.</summary>
    [RuntimeState]
    public Vector3 velocity { get; protected set; }

    /// <summary>How fast it walks, along the ground.</summary>
    [RuntimeState]
    public Vector3 stride { get; private set; }

    [RuntimeState]
    public UnitState state { get; private set; }

    protected override void OnCreate()
    {
        _s = GetComponent<WorldUnitStarter>()!;
        _s.unit = this;
    }

    public bool HasState(UnitState flags) => (state & flags) == flags;

    public void AddState(UnitState flags)
    {
        if (!HasState(flags))
            ChangeState(state | flags);
    }

    public void RemoveState(UnitState flags)
    {
        if (HasState(flags))
            ChangeState(state & ~flags);
    }

    public virtual void HandleTUnit(TUnit tunit, bool fixPosition)
    {
        tunit.KeepPartsOf(this.tunit);
        this.tunit = tunit;
        if (fixPosition)
            ClearState(new Vector3(tunit.posX, tunit.posY, tunit.posZ), NetworkState.Heading(tunit.dirX, tunit.dirZ));
        Dress();
        RefreshName();
    }

    /// <summary>The player touches it. Further touches count when the server has answered.</summary>
    public virtual void HandleTouched(bool click)
    {
        if (_clickLocked)
            return;
        _clickLocked = true;
        EdgeClient.Get().SendPacket(new UnitTouched { targetID = tunit.id, click = click }, _ => _clickLocked = false);
    }

    public virtual void RefreshName() => _s.ShowName(tunit, Room.Get()?.GetTPlayerByID(tunit.playerID)?.@public?.clanName ?? "");

    public virtual void HandleStateChanged(Command command, bool fixPosition) => Show(command);

    private void Show(Command command)
    {
        if (command == Command.JUMP)
            _unitSkin?.PlayJump();
    }

    public virtual void HandleUnitMove(UnitMove move)
    {
        var sample = NetworkState.From(move, WorldClient.Get().serverTime);
        if (!sample.IsFinite)
            return;
        if (move.fixPosition)
            ClearState(sample.pos, NetworkState.Heading(tunit.dirX, tunit.dirZ));
        _moves.Add(sample);
        Show((Command)move.command); // not as news: the player's own unit would report it again
    }

    /// <summary>It was put there; how it came about is over.</summary>
    public void ClearState(Vector3 pos, Vector3 dir)
    {
        _moves.Clear();
        Transform.Position = _lastPlace = pos;
        if (dir != default)
            Transform.LocalRotation = Rotation.LookAt(dir);
    }

    /// <summary>It has left.</summary>
    public override void Destroy() => GameObject.Destroy();

    protected override void OnUpdate()
    {
        if (!isLocalPlayer)
            UpdateRemoteMove();
        MeasureStride();
        _unitSkin?.UpdateSkin(this);
    }

    private void MeasureStride()
    {
        var speed = velocity;
        if (isLocalPlayer) // players are not told of their own moves
            speed = Time.Delta > 0 ? (Transform.Position - _lastPlace) / Time.Delta : default;
        _lastPlace = Transform.Position;
        speed.Y = 0;
        stride = speed.Length() > SlowestWalk ? speed : default;
        if (!isLocalPlayer && stride != default)
            Transform.LocalRotation = Rotation.LookAt(stride);
    }

    public void UpdateRemoteMove()
    {
        if (!_moves.TryPlace(WorldClient.Get().serverTime, Time.Delta, out var place))
            return;
        if (place.Position is { } position)
            Transform.Position = position;
        velocity = place.Velocity;
    }

    private void ChangeState(UnitState changed)
    {
        state = changed;
        tunit.state = (int)changed;
        HandleStateChanged(Command.NONE, fixPosition: false);
    }

    /// <summary>The model of its kind, in its own clothes.</summary>
    private void Dress()
    {
        if (modelObject == null)
        {
            modelObject = ResourceUnit.Get(tunit.dataID)?.SpawnSkin(Transform)?.GameObject ?? _s.usualModel.Create(Transform);
            modelObject.SetLayerRecursively(GameObject.Layer);
            _unitSkin = modelObject.AddComponent<WorldUnitSkin>();
        }
        if (modelObject.GetComponent<UnitSkin>() is not { } skin)
            return;
        skin.Wear(tunit.clothes, ResourceUnit.Get(tunit.dataID));
        _s.PlaceAbove(skin);
    }
}
