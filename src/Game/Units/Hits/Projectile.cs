using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>Something in flight that all see: its owner's client leads it and tells the others. Where it ends, it leaves an effect.</summary>
public sealed class Projectile : Unit
{
    private const int DeadState = 1;

    /// <summary>Seconds.</summary>
    public float Duration = 3;

    /// <summary>What it leaves, mostly an <see cref="Explosion"/>.</summary>
    public Template? Spawn;

    private readonly UnitMove _move = new();
    private float _age;
    private bool _isQuitting;

    [RuntimeState]
    public MovableUnit? owner { get; set; }

    [RuntimeState]
    public UnitWeapon? weapon { get; set; }

    public override void Destroy() => GameObject.Destroy();

    public override void HandleUnitMove(UnitMove move)
    {
        if (move.state == DeadState)
        {
            Destroy();
            return;
        }
        Transform.Position = new Vector3(move.posX, move.posY, move.posZ);
        Transform.Rotation = Rotation.LookAt(new Vector3(move.velX, move.velY, move.velZ));
    }

    public override void HandleComponentMessage(UnitComponentMessage message) { }

    protected override void OnUpdate()
    {
        if (owner is not { isLocalPlayer: true })
            return;
        _age += Time.Delta;
        tunit.dead |= _age >= Duration;
        SendMove();
        if (tunit.dead)
            Destroy();
    }

    protected override void OnApplicationQuit() => _isQuitting = true;

    protected override void OnDestroy()
    {
        if (_isQuitting || Spawn == null || Host.Current.Scenes.IsLoading)
            return;
        var left = GameEffectManager.AddEffect(Spawn, Transform.Position);
        left.Transform.Rotation = Transform.Rotation;
        if (left.GetComponent<Explosion>() is { } explosion)
            (explosion.owner, explosion.weapon) = (owner, weapon);
    }

    private void SendMove()
    {
        var (position, forward) = (Transform.Position, Transform.Forward);
        (_move.unitID, _move.state) = (tunit.id, tunit.dead ? DeadState : 0);
        (_move.posX, _move.posY, _move.posZ) = (position.X, position.Y, position.Z);
        (_move.velX, _move.velY, _move.velZ) = (forward.X, forward.Y, forward.Z);
        EdgeClient.Get().SendUnitMove(_move);
    }
}
