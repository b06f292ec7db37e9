/*
 * Keeps the list of units in step with the server and answers what they ask of their surroundings.
 * OnCreate hooks two listeners to the client and then connects: HandleEvent takes the messages and
 * HandleUnitMove the moves. Both find the unit by its id and pass the message on, and an id that
 * nobody has is skipped. OnLateUpdate has to go on pumping the client, and OnDestroy undoes the
 * hooks and closes it.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using network;

namespace Hubbub.Workshop.Units;

/// <summary>
/// The smallest scene that units can live in: it makes them from what the server says and hands them their messages.
/// </summary>
public sealed class UnitYard : Component, IMatchScene, IMatchRoom, IHPDisplay, EventListener
{
    public const int Port = 20100;

    public bl_LocalOrbitCamera orbit = null!;

    /// <summary>Everything in there is solid.</summary>
    public GameObject map = null!;

    private readonly List<MovableUnit> _units = [];

    /// <summary>
    /// The yard is its own room and HP display, so units that ask for either come back to this
    /// object.
    /// </summary>
    public IMatchRoom room => this;
    public IReadOnlyList<MovableUnit> units => _units;
    public ResourceMap? resMap => null;
    public CameraType cameraType => CameraType.THIRD_PERSON;
    public bl_LocalOrbitCamera? observeCamera => orbit.OrNull();
    public IHPDisplay modeManager => this;
    public int mode { get; set; } = RoomMode.TOWN;
    public bool isAutoAttackOn { get; set; }
    public bool isIdle => false;
    public bool isPlaying => true;
    public bool isStarted => true;
    public bool observing => false;
    public MovableUnit? observeUnit => null;
    public bool isDisplayOtherHP => true;
    public bool isDisplayAllyHP => true;
    public bool isDisplayEnemyHP => true;
    public bool isSingleHP => false;

    public TPlayer myTRoomPlayer { get; } = MakePlayer();

    /// <summary>How often the player has hit somebody.</summary>
    public int hits { get; private set; }

    public IPad? GetPad(PadKey key) => null;

    /// <summary>
    /// Only takes the unit off the list, so that Find and the search for targets no longer see it;
    /// the object is not destroyed here.
    /// </summary>
    public void DestroyUnit(long id) => _units.RemoveAll(unit => unit.tunit.id == id);

    public void RefreshCamera() { }

    public IMapMarker? AddMarker(MovableUnit unit, Sprite? sprite) => null;

    /// <summary>
    /// Without attackRange the comparison with null is false and the ! turns it into a yes, so
    /// distance sets no limit. A monster 3 away is out at a range of 2 and in at exactly 3. Without
    /// basePos the player's unit must exist, and if nobody is left the result is null.
    /// </summary>
    public MovableUnit? GetTargetEnemyUnit(float? attackRange, Vector3? basePos, List<MovableUnit>? ignoreUnit)
    {
        var start = basePos ?? MyPlayerUnit.Get()!.center;
        return _units
            .Except(ignoreUnit ?? [])
            .Where(unit => unit.resUnit.ContainsTag(Tag.MONSTER) && !(Vector3.Distance(start, unit.center) > attackRange))
            .MinBy(unit => Vector3.Distance(start, unit.center));
    }

    public void ShowHitText(MovableUnit unit) => hits++;

    public void Say(string name, string text, uint color, float duration) => Log.Info(text);

    public void ShowReloading(float seconds, Action done) => this.Run(done, seconds);

    public TPlayer? GetTPlayerByID(long playerID) => null;

    public int GetWeaponDataID(long playerID) => myTRoomPlayer.game!.storyWeaponDataID;

    public int GetWeaponLevel(long playerID) => myTRoomPlayer.game!.storyWeaponLevel;

    /// <summary>
    /// There is one of everything, and UseGameBagItem takes nothing away, so the count never falls.
    /// </summary>
    public int CountGameItemByDataID(int itemDataID) => 1;

    public bool UseGameBagItem(int itemDataID) => true;

    public TItem? GetMagazineItem(ResourceItem weapon) => null;

    public void HandleEvent(GameEvent e)
    {
        switch (e.args[0] is Packet packet ? packet.Open() : e.args[0])
        {
            case WelcomeField welcome:
                // The player comes first because welcome.units holds the same unit again, which
                // Add then skips as known. The other way round it would be made as a stranger and
                // the camera would get no target.
                Add(welcome.me!, isMyPlayer: true);
                foreach (var unit in welcome.units)
                    Add(unit, isMyPlayer: false);
                break;
            case UnitJoined { unit: { } unit }:
                Add(unit, isMyPlayer: false);
                break;
            case UnitLeft left:
                Find(left.unitID)?.Destroy();
                break;
            case UnitUpdated { unit: { } unit } updated:
                Find(unit.id)?.HandleTUnit(unit, updated.fixPosition);
                break;
            case UnitAttacked hit:
                Find(hit.targetID)?.HandleAttacked(hit);
                break;
            case UnitShotSkill shot:
                Find(shot.unitID)?.UseSkill(shot);
                break;
            case UnitComponentMessage call:
                Find(call.unitID)?.HandleComponentMessage(call);
                break;
        }
    }

    public MovableUnit? Find(long id) => _units.Find(unit => unit.tunit.id == id);

    protected override void OnCreate()
    {
        if (!ResourceManager.Get().loaded)
            ResourceManager.Get().Reload();
        Match.Scene = this;
        foreach (var model in map.GetComponentsInChildren<BlockModel>())
            model.GameObject.AddComponent<MeshCollider>();
        // Both hooks and Match.Scene are in place before Connect, so that the first messages find
        // a yard ready for them.
        EdgeClient.Get().AddListener(this);
        EdgeClient.Get().unitMoveListener += HandleUnitMove;
        EdgeClient.Get().Connect("yard", Port);
    }

    protected override void OnLateUpdate() => EdgeClient.Get().Pump();

    protected override void OnDestroy()
    {
        EdgeClient.Get().RemoveListener(this);
        // A hook left behind would go on calling a destroyed yard.
        EdgeClient.Get().unitMoveListener -= HandleUnitMove;
        EdgeClient.Get().CloseSilently();
    }

    private static TPlayer MakePlayer()
    {
        // GetWeaponDataID and GetWeaponLevel read game without a check, so it has to be set here.
        var player = new TPlayer { game = new TPlayerGame() };
        player.game.equipSkills.AddRange([SkillIDs.THROW_STONE, 18]);
        return player;
    }

    private void HandleUnitMove(UnitMove move) => Find(move.unitID)?.HandleUnitMove(move);

    public void Add(TUnit tunit, bool isMyPlayer)
    {
        if (Find(tunit.id) != null)
            return;
        var unit = MovableUnit.Create(tunit, isMyPlayer, Transform);
        _units.Add(unit);
        if (isMyPlayer)
            orbit.target = unit.Transform;
    }
}
