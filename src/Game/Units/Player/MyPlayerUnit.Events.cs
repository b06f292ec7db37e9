/*
 * Reacts to what the server and the game report about the player's own unit: it adjusts the motor
 * and camera, and passes the news on as game events. HandleTUnit takes in new unit data, and
 * HandleEvent runs it again when the room player changes. Some buffs start a routine that measures
 * how far the unit walks and then reports to the server; the two routine fields keep them
 * stoppable when the buff is added again or removed.
 */
using System.Globalization;

namespace Hubbub.Game.Units;

// What the player's own unit makes of what happens to it, beyond what is seen of every unit.
public sealed partial class MyPlayerUnit
{
    private Routine? _coMoveAddBuff;
    private Routine? _coMoveRemoveBuff;

    public override void HandleTUnit(TUnit tunit, bool fixPosition)
    {
        base.HandleTUnit(tunit, fixPosition);
        TakeFieldOfView();
        if (fixPosition)
        {
            starter.FPSmotor.zooming = false;
            starter.FPSmotor.Face(NetworkState.Heading(tunit.dirX, tunit.dirZ));
            // Comes after the turn, since SendUnitMove reads place, direction and state at the
            // moment of the call.
            SendUnitMove(Command.NONE, fixPosition: true);
        }
        GameManager.Get().DispatchEvent(GameEventType.MY_UNIT_UPDATED);
    }

    public override void HandleEvent(GameEvent e)
    {
        switch (e.type)
        {
            case GameEventType.MY_UNIT_ZOMBIE_FOLLOWING_UPDATED or GameEventType.MY_UNIT_HUMAN_FOLLOWING_UPDATED:
                RefreshMoveSpeed();
                break;
            case GameEventType.MAP_OBJECT_ACTIVATING:
                // The pattern matches only a float, so a boxed int 1 would end the state instead
                // of starting it.
                if (e.args[0] is > 0f)
                    AddState(UnitState.ACTIVATING);
                else
                    RemoveState(UnitState.ACTIVATING);
                break;
            // An id of 0 is skipped, so HandleTUnit runs only for a unit that has one.
            case GameEventType.MY_ROOM_PLAYER_UPDATED when tunit.id != 0:
                HandleTUnit(tunit, fixPosition: false);
                break;
        }
    }

    public override void HandleJumped()
    {
        base.HandleJumped();
        // WantsJump clears this once the key is released.
        _hasLeapt = true;
        if (!isZombie)
            GameManager.Get().PlayFX(resUnit.jumpSound);
    }

    protected override void HandleHurt() => GameManager.Get().DispatchEvent(GameEventType.MY_UNIT_HURT);

    protected override void HandleDead()
    {
        base.HandleDead();
        GameManager.Get().DispatchEvent(GameEventType.MY_UNIT_DEAD);
    }

    protected override void HandleRevive() => starter.motor.knockbacked3D = null;

    protected override void HandleBuffAdded(TBuff buff)
    {
        base.HandleBuffAdded(buff);
        if (ResourceBuff.Get(buff.dataID) is not { } row)
            return;
        // A buff that is added again starts its watch afresh, and no second routine runs beside
        // the first.
        StopWatches(row);
        // A higher level shortens the wait: 6 seconds stay 6 at level 0 and become 2 at level 2.
        // Max keeps the divisor at 1 or more.
        if (row.moveAddBuffID > 0)
            _coMoveAddBuff = Run(Buff_CheckTrigger(row.id, row.moveAddBuffDistance, row.moveAddBuffDelay / Math.Max(1, buff.level + 1)));
        if (row.moveRemoveBuffID > 0)
            _coMoveRemoveBuff = Run(Buff_CheckTrigger(row.id, row.moveRemoveBuffDistance, row.moveRemoveBuffDelay));
    }

    protected override void HandleBuffRemoved(int id)
    {
        base.HandleBuffRemoved(id);
        if (ResourceBuff.Get(id) is { } row)
            StopWatches(row);
    }

    /// <summary>The last buff that names a field of view sets that of the first-person camera.</summary>
    private void TakeFieldOfView()
    {
        if (tunit.buffs == null)
            return;
        foreach (var buff in tunit.buffs.buffs)
            if (ResourceBuff.Get(buff.dataID) is { fov: not 0 } row)
                starter.FPSmotor.fovNormal = row.fov;
    }

    private void StopWatches(ResourceBuff row)
    {
        // Only the kinds that this buff uses are stopped, so a buff without a watch leaves a
        // running one alone.
        if (row.moveAddBuffID > 0)
            _coMoveAddBuff?.Stop();
        if (row.moveRemoveBuffID > 0)
            _coMoveRemoveBuff?.Stop();
    }

    /// <summary>Shows the circle, and fills the clip when that is full.</summary>
    public override void HandleItemReloading(FPSItemEquipment fpsItem)
    {
        if (fpsItem.unitWeapon is not { titem: { } item, resItem: { } row } weapon)
            return;
        scene.ShowReloading(row.chargingDelay, () =>
        {
            // Reloads first, so the count sent below is the one after it.
            weapon.Reload();
            var charged = new FireRoomEvent { type = Room.Event.WEAPON_CHARGING };
            charged.args.Add(item.id.ToString(CultureInfo.InvariantCulture));
            charged.args.Add(weapon.totalAmmoCount.ToString(CultureInfo.InvariantCulture));
            EdgeClient.Get().SendPacket(charged);
        });
    }

    /// <summary>Some buffs turn into others, or end, when their bearer has come far enough.</summary>
    private IEnumerator<Wait?> Buff_CheckTrigger(int dataID, float distance, float delay)
    {
        yield return Wait.Seconds(delay);
        // Taken after the delay, so steps made during it do not count.
        var last = position;
        var way = 0f;
        // Adds up the path, not the distance from the start: with 3 to go, 2 blocks right and 2
        // back make 4 and end the loop.
        while (way < distance)
        {
            yield return null;
            way += new Vector2(position.X - last.X, position.Y - last.Y).Length(); // the depth of the map does not count
            last = position;
        }
        EdgeClient.Get().SendPacket(new BuffTriggered { dataID = dataID });
    }
}
