using System.Numerics;
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>What players do with the things in a field, and with what they carry.</summary>
internal static class Fields
{
    /// <summary>Seconds. A client goes on asking for a refused drop while the player stands there.</summary>
    private const double WarningPause = 3;

    public static void AddTo(Router router)
    {
        Playing.On<FieldVariableUpdated>(router, static (match, me, change) => match.Things.Set(change.id, change.value, by: me));
        Playing.On<ObjectTouched>(router, static (match, me, touched) => match.Touch(me, touched));
        Playing.On<UnitTouched>(router, static (match, me, touched) =>
        {
            match.Things.Catch(me, touched.targetID);
            match.Combat.HelpUp(me, touched.targetID);
        });
        Playing.On<ObjectTouchStarted>(router, static (match, me, begun) =>
        {
            match.Talk.HidePassingCaption(me);
            if (match.Rules is IWorkRules rules && !rules.MayTouch(me, begun.name))
                Reply(me, new ObjectTouchBlocked());
        });
        Playing.On<GetObjectState>(router, static (match, me, asked) => Reply(me, StateOf(match, me, asked.name)));

        Playing.On<SelectObject>(router, static (match, me, choice) =>
            Reply(me, (match.Rules as HideAndSeek)?.Disguise(me, choice) ?? new SelectObject.Result())
        );

        Playing.On<GetDropItem>(router, static (match, me, wish) =>
        {
            var isTaken = match.Things.Drops.Take(me, wish.dropItemID);
            Reply(me, new GetDropItem.Result { status = isTaken ? StatusCode.SUCCESS : StatusCode.FAILED });
            if (!isTaken && Pockets.IsFull(me))
                Warn(match, me, Texts.BagFull);
        });
        Playing.On<UseGameItem>(router, static (match, me, used) =>
        {
            if (Pockets.Find(me, used.id) is { } item && item.dataID == Weapon.Find(me.Weapon?.dataID ?? 0)?.Magazine)
                Reply(me, new RoomPlayerUpdated { player = me.RoomRecord }); // the client's weapon waits for any answer
            else
                Use(match, me, used.id, isInBag: true);
        });
        Playing.On<FireRoomEvent>(router, static (_, _, _) => { }); // a new magazine; they never run out, so nothing is counted
        // The bag holds no weapons, so choosing an item uses it. Clients don't say what a zombie has chosen.
        Playing.On<SwitchWeapon>(router, static (match, me, taken) =>
        {
            if (me.IsZombie && !Pockets.AreEmpty(me))
                Warn(match, me, Texts.OnlyFromBag);
            else
                Use(match, me, taken.itemID, isInBag: false);
        });
        Playing.On<SwapGameItem>(router, static (match, me, swap) =>
        {
            Pockets.Swap(me, swap.srcIndex, swap.destIndex);
            Reply(me, new RoomPlayerUpdated { player = me.RoomRecord }); // the order in a player's bag is nobody else's business
        });
        Playing.On<DropBagItem>(router, static (match, me, drop) =>
            Reply(me, new DropBagItem.Result { status = Drop(match, me, drop) ? StatusCode.SUCCESS : StatusCode.FAILED })
        );
    }

    private static GetObjectState.Result StateOf(Match match, Fighter me, string name)
    {
        var state = (match.Rules as IWorkRules)?.FindObstacle(me, name) is { } obstacle
            ? new GetObjectState.Result { state = 1, message = obstacle.In(me.Owner!.Language) }
            : match.Things.StateOf(name, me.Owner!.Language);
        if (state.state != 0)
            match.Talk.MarkCaptionAsPassing(me);
        return state;
    }

    private static void Use(Match match, Fighter me, long itemID, bool isInBag)
    {
        if (Pockets.Find(me, itemID) is not { } item || me.Unit.dead)
            return;
        if (match.Things.Snacks.Use(me, item.dataID))
            Pockets.Take(item, 1);
        else
            Warn(match, me, Texts.NotNeeded, isInBag);
        match.Tell(new RoomPlayerUpdated { player = me.RoomRecord }); // also when nothing came of it: the client has taken one away already
    }

    private static bool Drop(Match match, Fighter me, DropBagItem drop)
    {
        const float ahead = 1.5f,
            hand = 1;
        if (Pockets.Find(me, drop.itemID) is not { } item)
            return false;
        var (dataID, count) = (item.dataID, drop.count > 0 ? Math.Min(drop.count, item.count) : item.count);
        Pockets.Take(item, count);
        match.Things.Drops.PutDown(me, dataID, me.Position + new Vector3(me.Unit.dirX * ahead, hand, me.Unit.dirZ * ahead), count);
        match.Tell(new RoomPlayerUpdated { player = me.RoomRecord });
        return true;
    }

    /// <param name="isInBag">The window of the bag lies over the usual line.</param>
    public static void Warn(Match match, Fighter me, Text text, bool isInBag = false)
    {
        if (match.Now < me.WarnedAt + WarningPause)
            return;
        me.WarnedAt = match.Now;
        if (isInBag)
            me.Owner!.Edge!.Send(new SendSystemCenterLabel { text = text.In(me.Owner.Language) });
        else
            match.Talk.ShowCaption(text, to: me);
    }

    private static void Reply(Fighter me, Message answer) => me.Owner!.Edge!.Reply(answer);
}
