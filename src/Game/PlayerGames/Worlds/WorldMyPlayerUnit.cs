/*
 * Steers the player's own unit from the scene's input and reports it to the server. Each update
 * first turns input into a direction for the CharacterMotor, then lets the base class measure the
 * stride, and then sends the tile and the position. The camera type decides how it is steered:
 * through its eyes the drag turns the body itself, from behind the body turns towards where it
 * runs. Jumps and changes of state are sent at once, between the regular reports.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.PlayerGames;

/// <summary>Through whose eyes the player looks.</summary>
public static class WorldCameraType
{
    public const int FPS_CAMERA = 1;
    public const int TPS_CAMERA = 2;
}

/// <summary>The player's own unit. It tells the server where it is, and what it steps on.</summary>
public sealed class WorldMyPlayerUnit : WorldMovableUnit, ITriggerListener
{
    private const float SecondsBetweenMoves = 0.2f,
        TurnPartPerSecond = 14;

    // In degrees
    private const float TurnPerPixelOfTouch = 0.12f,
        TurnPerPixelOfMouse = 0.51f,
        SteepestLook = 70;

    private const int BareHand = 2;

    public Camera fpsCamera = null!;

    private static readonly Vector3 Eyes = new(0, 1.5f, 0);

    private CharacterMotor _motor = null!;
    /// <summary>
    /// Differs from any tile with coordinates from 0 up, so the first one entered counts as new.
    /// </summary>
    private Vector3i _lastTile = new(-1, -1, -1);
    private float _syncTimer,
        _pitch;

    /// <summary>A value of <see cref="WorldCameraType"/>.</summary>
    [RuntimeState]
    public int cameraType { get; set; } = WorldCameraType.TPS_CAMERA;

    /// <summary>
    /// Only valid while Scene_World runs; with another scene there is nothing to steer or look
    /// through.
    /// </summary>
    private static Scene_World Scene => Scene_World.Get()!;
    private bool IsFirstPerson => cameraType == WorldCameraType.FPS_CAMERA;

    protected override void OnCreate()
    {
        base.OnCreate();
        // The base class now measures the stride from the Transform instead of replaying received
        // moves, and leaves turning the body to this class.
        isLocalPlayer = true;
        _motor = GetComponent<CharacterMotor>()!;
        _motor.Jumped.Add(() => HandleStateChanged(Command.JUMP, fixPosition: false));
        fpsCamera.Transform.SetParent(Transform, keepWorldPlacement: false);
        fpsCamera.Transform.LocalPosition = Eyes;
    }

    protected override void OnStart() => RefreshCamera();

    public override void HandleTUnit(TUnit tunit, bool fixPosition)
    {
        base.HandleTUnit(tunit, fixPosition);
        // The base may just have created the model, which would otherwise be visible in first
        // person.
        modelObject?.SetActive(!IsFirstPerson);
    }

    /// <summary>
    /// Needed after each change of cameraType, because setting that alone switches neither the
    /// cameras nor the model.
    /// </summary>
    public void RefreshCamera()
    {
        fpsCamera.GameObject.SetActive(IsFirstPerson);
        Scene.tpsCamera.GameObject.SetActive(!IsFirstPerson);
        modelObject?.SetActive(!IsFirstPerson);
        if (IsFirstPerson)
            _s.animatorMyHand?.Set(Constants.keyShootType, BareHand);
    }

    /// <summary>It only hides: the next field needs it again.</summary>
    public override void Destroy() => GameObject.SetActive(false);

    /// <summary>
    /// Says where it is, and perhaps what it just did; always as a plain message, whatever form the moves of matches take.
    /// </summary>
    public void SendUnitMove(Command command, bool fixPosition) =>
        EdgeClient
            .Get()
            .SendPacket(
                new UnitMove
                {
                    unitID = tunit.id,
                    state = (int)state,
                    command = (int)command,
                    fixPosition = fixPosition,
                    timestamp = WorldClient.Get().serverTime,
                    posX = Transform.Position.X,
                    posY = Transform.Position.Y,
                    posZ = Transform.Position.Z,
                    velX = stride.X,
                    velZ = stride.Z,
                }
            );

    /// <summary>
    /// The base's changes of state end here too, so others hear of them without waiting for the
    /// next regular report.
    /// </summary>
    public override void HandleStateChanged(Command command, bool fixPosition)
    {
        base.HandleStateChanged(command, fixPosition);
        SendUnitMove(command, fixPosition: false);
    }

    /// <summary>What lies on the ground is picked up by walking over it.</summary>
    void ITriggerListener.OnTriggerEnter(Collider other)
    {
        if (other.GetComponent<WorldDropItem>() is not { } item)
            return;
        // This only sends a request; the item stays where it is for now.
        item.Acquire();
        if (IsFirstPerson)
            _s.animatorMyHand?.GetComponent<WorldMyPlayerHand>()?.OnAction();
    }

    protected override void OnUpdate()
    {
        // An open popup stops the motor and the steering, but the reports below go on.
        _motor.Enabled = !GameManager.Get().isPopupOpening;
        if (_motor.Enabled)
            Steer();
        // Measures the stride that SendUnitMove puts into its message, so it comes before the
        // report.
        base.OnUpdate();
        if (IsFirstPerson)
            _s.animatorMyHand?.Set("shoot", HasState(UnitState.ATTACKING));
        ReportTile();
        _syncTimer -= Time.Delta;
        if (_syncTimer >= 0)
            return;
        // The timer starts at 0, so the first update with time passing already reports; after that
        // it is about five times a second.
        _syncTimer = SecondsBetweenMoves;
        SendUnitMove(Command.NONE, fixPosition: false);
    }

    private void Steer()
    {
        var push = Scene.Push;
        var heading = IsFirstPerson ? Look() : Scene.orbit.rotationYAxis;
        // Push is relative to the view: its Y becomes Z, forward, and the heading turns it into
        // the world.
        var way = Vector3.Transform(new Vector3(push.X, 0, push.Y), Rotation.FromEuler(0, heading, 0));
        _motor.inputMoveDirection = way;
        // At 60 frames a second it turns about 23% of the remaining way each frame. The limit of 1
        // keeps frames longer than 1/14 second from turning too far.
        if (way != default && !IsFirstPerson)
            Transform.LocalRotation = Quaternion.Slerp(
                Transform.LocalRotation,
                Rotation.LookAt(way),
                Math.Min(1, Time.Delta * TurnPartPerSecond)
            );
        _motor.inputJump = Scene.IsJumpHeld;
    }

    /// <summary>
    /// The mouse, or a drag beside the buttons, turns the head; the body follows. Returns where it looks along the ground.
    /// </summary>
    private float Look()
    {
        // A finger dragged 50 pixels turns it 6 degrees; the mouse also counts the player's
        // sensitivity, of which at least 0.1 applies.
        var drag = TouchUtility.GetFreeTouch(check: true) switch
        {
            { Finger: MouseLook.Finger } mouse => mouse.Delta * TurnPerPixelOfMouse * Math.Max(0.1f, GameManager.Get().sensitivity),
            { } finger => finger.Delta * TurnPerPixelOfTouch,
            null => default,
        };
        var heading = Transform.LocalEuler.Y + drag.X;
        _pitch = Math.Clamp(_pitch - drag.Y, -SteepestLook, SteepestLook);
        Transform.LocalRotation = Rotation.FromEuler(0, heading, 0);
        // The camera hangs on the body and inherits its heading, so it only adds the pitch.
        fpsCamera.Transform.LocalRotation = Rotation.FromEuler(_pitch, 0, 0);
        return heading;
    }

    private void ReportTile()
    {
        var at = Transform.LocalPosition;
        var tile = new Vector3i((int)at.X, (int)at.Y, (int)at.Z);
        if (tile == _lastTile)
            return;
        // Remembered even if the tile is empty, so each tile is looked up once on entering, and
        // again after leaving it.
        _lastTile = tile;
        if (Scene.terrain.map.GetBlock(tile).block != null)
            EdgeClient
                .Get()
                .SendPacket(
                    new MapTileTouched
                    {
                        posX = tile.x,
                        posY = tile.y,
                        posZ = tile.z,
                    }
                );
    }
}
