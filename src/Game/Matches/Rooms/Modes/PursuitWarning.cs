using Hubbub.Engine.Audio;

namespace Hubbub.Game.Matches;

/// <summary>
/// Looks ten times a second who is after the unit that the player watches. He sees and hears zombies that come near, the more the nearer,
/// and both sides run differently when they are close.
/// </summary>
public sealed class PursuitWarning(Room room)
{
    private const float Interval = 0.1f,
        UsualDistance = 15,
        HighestStep = 4,
        FadeOut = 0.5f;

    private static readonly HostLocal<bool> Zombie = new(),
        Human = new();

    private float _untilLook;
    private PlayingSound _sound;

    public static bool isZombieFollowingMyUnit => Zombie.Value;
    public static bool isHumanFollowingMyUnit => Human.Value;

    /// <summary>Nobody has to be afraid, though zombies are about.</summary>
    private bool IsCalm => !room.isPlaying || room.isStoryMode || room.isPVEMode || room.mode is RoomMode.TOWN or RoomMode.CLAN_HOME;

    public void Update(float dt)
    {
        _untilLook -= dt;
        if (_untilLook > 0)
            return;
        _untilLook = Interval;
        if (Scene_Game.Get() is not { } scene)
            return;
        var me = MyPlayerUnit.Get();
        if ((room.observing ? room.observeUnit ?? me : me) is not { } watched)
            return;

        var nearest = FindNearest(watched, scene);
        var isZombieNear = !watched.isZombie && nearest < float.PositiveInfinity;
        Warn(scene, isZombieNear && !IsCalm ? 1 - Math.Min(nearest / (UsualDistance * UsualDistance), 1) : 0, isZombieNear && !IsCalm);
        Tell(Zombie, isZombieNear && watched == me, GameEventType.MY_UNIT_ZOMBIE_FOLLOWING_UPDATED);
        Tell(Human, watched.isZombie && nearest < float.PositiveInfinity && watched == me, GameEventType.MY_UNIT_HUMAN_FOLLOWING_UPDATED);
    }

    public void Stop()
    {
        _sound.Stop(FadeOut);
        _sound = default;
    }

    /// <summary>The squared distance of the nearest living foe of the other kind; infinite when none is near enough to matter.</summary>
    private static float FindNearest(MovableUnit watched, Scene_Game scene)
    {
        var reach = scene.resMap?.unitAwareDistance ?? UsualDistance;
        var nearest = float.PositiveInfinity;
        for (var i = 0; i < scene.units.Count; i++)
        {
            var unit = scene.units[i];
            if (unit.tunit.dead || unit.isZombie == watched.isZombie || unit.IsAllyWith(watched))
                continue;
            if (unit.isZombie && unit.HasBuffByTag(Tag.STAKEOUT))
                continue;
            if (MathF.Abs(unit.position.Y - watched.position.Y) >= HighestStep)
                continue;
            var distance = Vector3.DistanceSquared(unit.position, watched.position);
            if (distance <= reach * reach)
                nearest = Math.Min(nearest, distance);
        }
        return nearest;
    }

    private void Warn(Scene_Game scene, float strength, bool isOn)
    {
        scene.ShowWarning(isOn, strength);
        if (!isOn)
            Stop();
        else if (!_sound.IsPlaying)
            _sound = GameManager.Get().PlayFX("zombie_following");
    }

    private static void Tell(HostLocal<bool> flag, bool value, GameEventType type)
    {
        if (flag.Value == value)
            return;
        flag.Value = value;
        GameManager.Get().DispatchEvent(type, value);
    }
}
