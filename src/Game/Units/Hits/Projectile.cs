/*
 * Flies under its owner's client, whose OnUpdate sends place and heading until Duration has
 * passed; other clients only apply them in HandleUnitMove. The last message carries DeadState, on
 * which a receiver destroys its copy too. OnDestroy then leaves Spawn at the same place, with the
 * same owner and weapon.
 */
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>Something in flight that all see: its owner's client moves it and tells the others.</summary>
public sealed class Projectile : DamageBase
{
    private const int DeadState = 1;

    /// <summary>Seconds.</summary>
    public float Duration = 3;

    /// <summary>What it leaves where it ends, mostly an <see cref="Explosion"/>.</summary>
    public Template? Spawn;

    private readonly UnitMove _move = new();
    private double timeTemp;
    private bool isQuitting;

    public override void Destroy()
    {
        GameObject.Destroy();
        Match.Scene?.DestroyUnit(tunit.id);
    }

    public override void HandleUnitMove(UnitMove move)
    {
        if (move.state == DeadState)
        {
            Destroy();
            return;
        }
        Transform.Position = new Vector3(move.posX, move.posY, move.posZ);
        // The vel fields carry the sender's forward, so they give the heading and no speed.
        Transform.Rotation = Rotation.LookAt(new Vector3(move.velX, move.velY, move.velZ));
    }

    protected override void OnStart() => timeTemp = Time.Now;

    protected override void OnUpdate()
    {
        if (tunit.id == 0 || owner.OrNull() is not { isLocalPlayer: true })
            return;
        // Decided before SendMove, so that the last message tells the others of the end; a death
        // set earlier stays.
        tunit.dead |= Time.Now >= timeTemp + Duration;
        SendMove();
        if (tunit.dead)
            Destroy();
    }

    protected override void OnApplicationQuit() => isQuitting = true;

    protected override void OnDestroy()
    {
        // Quitting and loading a scene destroy objects as well, and then nothing may be left
        // behind.
        if (isQuitting || Spawn == null || Host.Current.Scenes.IsLoading)
            return;
        var left = ObjectPoolManager.LoadGameObject(Spawn, null)!;
        Host.Current.Scenes.MoveToActive(left);
        left.Transform.Position = Transform.Position;
        left.Transform.Rotation = Transform.Rotation;
        if (left.GetComponent<DamageBase>() is not { } damage)
            return;
        // An Explosion reads both in its first update, which comes after this.
        damage.owner = owner;
        damage.weapon = weapon;
    }

    private void SendMove()
    {
        var position = Transform.Position;
        var forward = Transform.Forward;
        _move.unitID = tunit.id;
        _move.state = tunit.dead ? DeadState : 0;
        (_move.posX, _move.posY, _move.posZ) = (position.X, position.Y, position.Z);
        (_move.velX, _move.velY, _move.velZ) = (forward.X, forward.Y, forward.Z);
        EdgeClient.Get().SendPacket(_move);
    }
}
