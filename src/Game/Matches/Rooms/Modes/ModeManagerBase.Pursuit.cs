using Hubbub.Engine.Physics;

namespace Hubbub.Game.Matches;

// Ten times a second: who is after the watched unit. The player sees and hears zombies that come near, the more the nearer.
public partial class ModeManagerBase
{
    private const float SecondsBetweenLooks = 0.1f,
        UsualAwareDistance = 15,
        FloorHeight = 4;

    /// <summary>In a larger crowd the rest goes unnoticed.</summary>
    private const int MaxNoticed = 64;

    private static readonly HostLocal<bool> ZombieFollowing = new(),
        HumanFollowing = new();

    public static bool isZombieFollowingMyUnit => ZombieFollowing.Value;
    public static bool isHumanFollowingMyUnit => HumanFollowing.Value;

    /// <summary>Zombies are everyday company in these rooms.</summary>
    private bool HasNoWarning => room.isStoryMode || room.isPVEMode || room.mode is RoomMode.TOWN or RoomMode.CLAN_HOME;

    private IEnumerator<Wait?> CheckZombie(Scene_Game scene)
    {
        var found = new Collider[MaxNoticed];
        // The scene outlives a room that was left for another one.
        while (Room.Get() == room)
        {
            CheckPursuers(scene, found);
            yield return Wait.Seconds(SecondsBetweenLooks);
        }
    }

    private void CheckPursuers(Scene_Game scene, Span<Collider> found)
    {
        MovableUnit? me = MyPlayerUnit.Get();
        if ((room.observing ? room.observeUnit.OrNull() ?? me : me) is not { } watched)
            return;

        var reach = scene.resMap?.unitAwareDistance ?? UsualAwareDistance;
        var count = PhysicsWorld.Current.OverlapSphere(watched.position, reach, found, GameLayers.maskPlayersNonHit, Triggers.Include);
        var nearest = FindNearestFoe(watched, found[..count]);
        var isFoeNear = float.IsFinite(nearest);
        var isWarned = isFoeNear && !watched.isZombie && !HasNoWarning;
        var closeness = 1 - Math.Min(nearest / (UsualAwareDistance * UsualAwareDistance), 1);
        scene.ShowWarning(isWarned, closeness);
        if (!isWarned)
            StopWarningSound();
        else if (!_fxZombieFollowing.IsPlaying)
            _fxZombieFollowing = GameManager.Get().PlayFX("zombie_following");
        _fxZombieFollowing.SetVolume(closeness);

        var isFollowed = isFoeNear && watched == me;
        SetFlag(ZombieFollowing, isFollowed && !watched.isZombie, GameEventType.MY_UNIT_ZOMBIE_FOLLOWING_UPDATED);
        SetFlag(HumanFollowing, isFollowed && watched.isZombie, GameEventType.MY_UNIT_HUMAN_FOLLOWING_UPDATED);
    }

    /// <summary>The squared distance of the nearest living foe of the other kind; infinite when none is near enough to matter.</summary>
    private static float FindNearestFoe(MovableUnit watched, ReadOnlySpan<Collider> around)
    {
        var nearest = float.PositiveInfinity;
        foreach (var collider in around)
        {
            if (collider.GetComponentInParent<MovableUnit>() is not { tunit.dead: false } unit)
                continue;
            if (unit.isZombie == watched.isZombie || unit.IsAllyWith(watched) || unit.isZombie && unit.HasBuffByTag(Tag.STAKEOUT))
                continue;
            if (MathF.Abs(unit.position.Y - watched.position.Y) < FloorHeight)
                nearest = Math.Min(nearest, Vector3.DistanceSquared(unit.position, watched.position));
        }
        return nearest;
    }

    private static void SetFlag(HostLocal<bool> flag, bool value, GameEventType changed)
    {
        if (flag.Value == value)
            return;
        flag.Value = value;
        GameManager.Get().DispatchEvent(changed, value);
    }
}
