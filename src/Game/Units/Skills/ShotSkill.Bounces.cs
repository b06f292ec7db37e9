/*
 * Lets a shot go on after a hit. BounceToEnemy pushes the same object towards another foe, while
 * BounceOffWall replaces it with a clone that InitReboundRespawn launches with the counts that are
 * left. The physics callbacks lead to walls only, and objCollisionWall keeps one touch from
 * counting as several bounces.
 */
using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

// Against the machine, shots fly on from foe to foe and come back from walls.
public sealed partial class ShotSkill : ICollisionListener
{
    private const float DistanceToBounce = 6;

    /// <summary>After less than this, the way that it came says too little about its direction.</summary>
    private const float ShortestWay = 0.55f;

    public int enemyReboundCount;

    /// <summary>
    /// Foes already hit by this shot, which the search for the next one passes over.
    /// </summary>
    private readonly List<MovableUnit> enemyResoundIgnoreUnits = [];
    private int wallReboundCount;
    /// <summary>
    /// The wall it has just come back from, ignored until contact ends or has lasted one callback.
    /// </summary>
    private GameObject? objCollisionWall;

    private bool MeetsWalls => IsDefaultAttack_PVE && !isdestroy;

    /// <summary>The way from one point to the other, along the ground, as a wall throws it back.</summary>
    public static Vector3 GeReflectDir(Vector3 startPos, Vector3 endPos, in Collision contact) =>
        Vector3.Reflect((endPos - startPos) with { Y = 0 }, contact.Normal);

    /// <summary>Launches the copy that comes back from a wall.</summary>
    public void InitReboundRespawn(
        MovableUnit sender,
        ResourceSkill resSkill,
        Vector3 pos,
        Vector3 force,
        Vector3 _target,
        int _param1,
        int _param2,
        int _enemyReboundCount,
        int _wallReboundCount,
        int _penerationCount,
        GameObject _objCollisionWall
    )
    {
        Keep(sender, resSkill, _target, _param1, _param2);
        pveDistance = PVERange;
        enemyReboundCount = _enemyReboundCount;
        wallReboundCount = _wallReboundCount;
        penerationCount = _penerationCount;
        objCollisionWall = _objCollisionWall;
        // The force gives the direction here and, unshortened, the throw below. The start is read
        // only after placing, since the next bounce measures its way from there.
        Place(pos, Throwing.Normalised(force));
        pveStartPos = Position;
        if (resSkill.ContainsTag(Tag.THROW))
            Throw(force);
        BeginLife();
    }

    public void OnCollisionEnter(in Collision collision)
    {
        if (MeetsWalls)
            BounceOffWall(collision);
    }

    public void OnCollisionStay(in Collision collision)
    {
        if (!MeetsWalls)
            return;
        // The first callback only forgets the wall, giving the shot time to get away. If it still
        // touches at the next one, it bounces again and spends another rebound.
        if (objCollisionWall != null)
            objCollisionWall = null;
        else
            BounceOffWall(collision);
    }

    public void OnCollisionExit(Collider other) => objCollisionWall = null;

    private bool BounceToEnemy(MovableUnit from)
    {
        if (enemyReboundCount < 1 || rigidbody == null)
            return false;
        // Added before the search, or the nearest foe found could be the one just hit.
        enemyResoundIgnoreUnits.Add(from);
        if (Match.Scene?.GetTargetEnemyUnit(DistanceToBounce, from.center, enemyResoundIgnoreUnits) is not { } next)
            return false;
        Push(GetForce(next.center - from.center, _resSkill.force));
        // Spent only when there is a next foe. False tells the caller that the shot does not fly
        // on.
        enemyReboundCount--;
        return true;
    }

    private void BounceOffWall(in Collision collision)
    {
        var wall = collision.Other.GameObject;
        if (wall.Tag != GameTags.Wall || wall == objCollisionWall)
            return;
        if (wallReboundCount < 1)
        {
            Destroy();
            return;
        }
        wallReboundCount--;
        objCollisionWall = wall;
        // Right after the start the way is too short to trust, so the start is moved back by the
        // starting direction; a shot that has not moved at all then reflects exactly that. A way
        // of (3, 0, 4) against the normal (-1, 0, 0) comes back as (-3, 0, 4).
        var start = Vector3.Distance(pveStartPos, Position) >= ShortestWay ? pveStartPos : pveStartPos - pveStartDir;
        var force = GetForce(GeReflectDir(start, Position, collision), _resSkill.force);

        var copy = Root.GameObject.Clone();
        copy.Transform.LocalScale = _plainScale; // or a large stone would grow at every wall
        copy.GetComponentInChildren<ShotSkill>()!
            .InitReboundRespawn(
                _sender,
                _resSkill,
                Position,
                force,
                target,
                param1,
                param2,
                enemyReboundCount,
                wallReboundCount,
                penerationCount,
                wall
            );
        // The copy flies on in its place. With two wall rebounds, the first shot hands on 1, its
        // copy 0, and the third is destroyed at the next wall.
        End();
    }
}
