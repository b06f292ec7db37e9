using System.Globalization;

namespace Hubbub.Game.Units;

// What the player's own unit makes of what happens to it, beyond what is seen of every unit.
public sealed partial class MyPlayerUnit
{
    private Routine? _addWatch,
        _removeWatch;

    public override void HandleTUnit(TUnit tunit, bool fixPosition)
    {
        base.HandleTUnit(tunit, fixPosition);
        if (fixPosition)
        {
            starter.FPSmotor.Face(NetworkState.Heading(tunit.dirX, tunit.dirZ));
            SendUnitMove(Command.NONE, fixPosition: true);
        }
        GameManager.Get().DispatchEvent(GameEventType.MY_UNIT_UPDATED);
    }

    public void HandleEvent(GameEvent e)
    {
        switch (e.type)
        {
            case GameEventType.MY_UNIT_ZOMBIE_FOLLOWING_UPDATED or GameEventType.MY_UNIT_HUMAN_FOLLOWING_UPDATED:
                RefreshMoveSpeed();
                break;
            case GameEventType.MAP_OBJECT_ACTIVATING:
                if (e.args[0] is > 0f)
                    AddState(UnitState.ACTIVATING);
                else
                    RemoveState(UnitState.ACTIVATING);
                break;
            case GameEventType.MY_ROOM_PLAYER_UPDATED when tunit.id != 0:
                HandleTUnit(tunit, fixPosition: false);
                break;
        }
    }

    public override void HandleJumped()
    {
        base.HandleJumped();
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

    protected override void HandleBuffAdded(ResourceBuff row, TBuff buff)
    {
        base.HandleBuffAdded(row, buff);
        if (row.moveAddBuffID > 0)
            Watch(ref _addWatch, row.id, row.moveAddBuffDistance, row.moveAddBuffDelay / (buff.level + 1));
        if (row.moveRemoveBuffID > 0)
            Watch(ref _removeWatch, row.id, row.moveRemoveBuffDistance, row.moveRemoveBuffDelay);
    }

    protected override void HandleBuffRemoved(ResourceBuff row)
    {
        base.HandleBuffRemoved(row);
        if (row.moveAddBuffID > 0)
            _addWatch?.Stop();
        if (row.moveRemoveBuffID > 0)
            _removeWatch?.Stop();
    }

    /// <summary>Shows the circle, and fills the clip when that is full.</summary>
    internal void HandleItemReloading(UnitWeapon weapon) => scene.ShowReloading(weapon.resItem.chargingDelay, () =>
        {
            weapon.Reload();
            var charged = new FireRoomEvent { type = Room.Event.WEAPON_CHARGING };
            charged.args.Add(weapon.titem.id.ToString(CultureInfo.InvariantCulture));
            charged.args.Add(weapon.totalAmmoCount.ToString(CultureInfo.InvariantCulture));
            EdgeClient.Get().SendPacket(charged);
        });

    internal TItem? FindMagazine(UnitWeapon weapon) => scene.room.GetMagazineItem(weapon.resItem);

    /// <summary>Seekers who strike at nobody pay for it in hide and seek.</summary>
    internal void HandleMissed()
    {
        if (scene.room.mode == RoomMode.HIDEANDSEEK && tunit.teamTag == Constants.TeamTag.ZOMBIE)
            EdgeClient.Get().SendPacket(new UnitAttacked { targetID = tunit.id });
    }

    /// <summary>Some buffs turn into others, or end, when their bearer has come far enough.</summary>
    private void Watch(ref Routine? watch, int buffID, float distance, float delay)
    {
        watch?.Stop();
        watch = Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            yield return Wait.Seconds(delay);
            var (last, way) = (position, 0f);
            while (true)
            {
                // The depth of the map does not count.
                way += new Vector2(position.X - last.X, position.Y - last.Y).Length();
                last = position;
                if (way >= distance)
                    break;
                yield return null;
            }
            EdgeClient.Get().SendPacket(new BuffTriggered { dataID = buffID });
        }
    }
}
