namespace Hubbub.Game.Units;

/// <summary>What hangs above units, names, bars and what they say, must not cover whom the player steers or aims at.</summary>
internal static class NameFade
{
    /// <summary>The name of the followed unit hangs before what it faces, so one sees through it.</summary>
    private const float AlphaOfTarget = 0.35f;

    /// <summary>Names beside the player's next target must not cover it.</summary>
    private const float AlphaBesideAimed = 0.3f;

    /// <summary>In blocks. A friend with a foe so near fights, and has a name and a bar at the edge of the picture.</summary>
    private const float DistanceOfFight = 5;

    /// <summary>How near to the target's middle, seen from the camera, what others say would cover it. 1 is exactly there.</summary>
    private const float CosineOfCovering = 0.97f;

    /// <param name="covers">The unit stands before the followed one.</param>
    public static void Apply(MovableUnit unit, bool isBehind, bool covers, Vector3 eye)
    {
        var alpha = unit.unitSkin!.Alpha;
        unit.starter.groupLabel.Alpha = isBehind
            ? alpha * ShareFromBehind(unit, covers)
            : Math.Min(1, alpha / NearUnitFade.CoveringAlphaOfFoe) * ShareFromAbove(unit); // a boss one sees through still has its bar
        if (MyPlayerUnit.Get()?.aimedUnit.OrNull() is { } aimed && aimed != unit && SpeaksBefore(unit, aimed, eye))
            unit.starter.groupSay.Alpha = Math.Min(unit.starter.groupSay.Alpha, AlphaBesideAimed);
    }

    /// <summary>
    /// With keys and mouse a player's own unit needs no name overhead. In a race nobody does, since it would hang before the next step; but at
    /// the goal the rank stands there.
    /// </summary>
    private static float ShareFromBehind(MovableUnit unit, bool covers)
    {
        if (unit.isCameraTarget && unit.isLocalPlayer && Match.Scene!.room.mode == RoomMode.JUMP)
            return unit.starter.jumpMode_Rank.GameObject.ActiveSelf ? AlphaOfTarget : 0;
        if (unit.isCameraTarget && !unit.isLocalPlayer)
            return 1; // who looks on does not aim, and wants to know whom that is
        if (unit.isCameraTarget)
            return Host.Current.Input.UsesTouch ? AlphaOfTarget : 0;
        if (covers || unit.unitSkin!.Alpha < 1 || Fights(unit))
            return 0; // it would hang on the player's own figure or on the foe before that friend, as if it were theirs
        return MyPlayerUnit.Get()?.aimedUnit.OrNull() is { } aimed && aimed != unit ? AlphaBesideAimed : 1;
    }

    private static bool Fights(MovableUnit friend)
    {
        var scene = Match.Scene!;
        if (!scene.room.isStoryMode || !friend.IsAllyWith(MyPlayerUnit.Get() ?? friend))
            return false;
        for (var i = 0; i < scene.units.Count; i++)
            if (
                scene.units[i].tunit is { dead: false, teamTag: Constants.TeamTag.ZOMBIE }
                && Vector3.Distance(scene.units[i].position, friend.position) < DistanceOfFight
            )
                return true;
        return false;
    }

    /// <summary>
    /// Many fight at once there. With keys and mouse the fallen need no bar among them, nor does the player's own unit, whose health stands
    /// in a corner.
    /// </summary>
    private static float ShareFromAbove(MovableUnit unit) =>
        (unit.tunit.dead || unit.isLocalPlayer) && !Host.Current.Input.UsesTouch ? 0 : 1;

    private static bool SpeaksBefore(MovableUnit unit, MovableUnit aimed, Vector3 eye) =>
        unit.starter.panelSay.GameObject.ActiveSelf
        && Vector3.Dot(Vector3.Normalize(unit.position + unit.starter.panelSay.Offset - eye), Vector3.Normalize(aimed.center - eye))
            > CosineOfCovering;
}
