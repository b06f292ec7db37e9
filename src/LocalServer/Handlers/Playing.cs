/*
 * Connects the messages of a running match to the parts that handle them, such as combat, talk,
 * teams and skill offers. The On helper finds the match and the sender's fighter from the session
 * and drops the message when either is missing, so the handlers can rely on both. Handlers for one
 * game mode cast the match's rules and do nothing under other rules, except where the client is
 * still sent a reply. SetPause is registered with the router directly and is always answered.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>What players do in a match. Who did it follows from the connection, whatever the message says.</summary>
internal static class Playing
{
    /// <summary>
    /// A longer text is dropped without a reply, not shortened.
    /// </summary>
    private const int LongestSay = 200;

    public static void AddTo(Router router)
    {
        On<UnitMove>(router, static (match, me, move) => match.Move(me, move));
        On<UnitAttacked>(router, static (match, me, hit) => match.Combat.Strike(me, hit));
        // The sender's own unit ID is written into the message before it is passed on, so the
        // others see the shot come from that fighter whatever ID was sent. Skills and rules then
        // work with the fighter, and only throwing skills count for the achievement.
        On<UnitShotSkill>(router, static (match, me, shot) =>
        {
            shot.unitID = me.Unit.id;
            match.Tell(shot, except: me);
            match.Things.BuffSkills.Use(me, shot.dataSkillID);
            (match.Rules as IActionRules)?.HandleSkill(me, shot.dataSkillID);
            if (ThrowingSkill.Is(shot.dataSkillID))
                Achievements.Count(me.Owner, AchievementAction.THROW);
        });
        On<BuffTriggered>(router, static (match, me, trigger) => match.Things.BuffSkills.Trigger(me, trigger.dataID));
        // As with shots, the ID must be overwritten before Tell, which sends this same object to
        // the others.
        On<UnitComponentMessage>(router, static (match, me, call) =>
        {
            call.unitID = me.Unit.id;
            match.Tell(call, except: me);
        });
        On<Say>(router, static (match, me, say) =>
        {
            if (say.text.Length <= LongestSay)
                match.Talk.ShowBalloon(me, say.text);
        });
        On<StartGame>(router, static (match, me, _) =>
        {
            if (match.IsWorkshop)
                match.TryOut(me);
            else
                match.Start(me.Owner!);
        });
        On<ChangeTeam>(router, static (match, me, _) => match.Teams.Change(me));
        On<TownChangeTeam>(router, static (match, me, _) => (match.Rules as FreePlay)?.ChangeTeam(me));
        On<UseCashItem>(router, static (match, me, request) => match.ChangeWeapon(me, request.itemID));
        // Under other rules, or when Use gives null, an empty result is sent, so the request is
        // answered either way.
        On<ZombieTransforms>(router, static (match, me, _) =>
            me.Owner!.Edge!.Reply((match.Rules as KitchenWars)?.Power.Use(me) ?? new ZombieTransforms.Result())
        );
        On<SelectSkill>(router, static (match, me, choice) => match.SkillOffers.Choose(me, choice));
        On<SetAddBuff>(router, static (match, me, choice) => (match.Rules as KitchenWars)?.PveBonuses.Take(me, choice.buffID));
        On<SetBuffReroll>(router, static (match, me, _) =>
        {
            // The pattern matches exactly three offers; with null or any other number nothing is
            // sent.
            if ((match.Rules as KitchenWars)?.PveBonuses.OfferOthers(me) is [var first, var second, var third])
                me.Owner!.Edge!.Reply(
                    new SetBuffReroll.Result
                    {
                        buff_1 = first,
                        buff_2 = second,
                        buff_3 = third,
                    }
                );
        });
        On<DisplayJumpModeRank>(router, static (match, me, _) => (match.Rules as JumpCourse)?.TellRanks(me));
        On<GetJumpModeCurrentSavePoint>(router, static (match, me, _) => (match.Rules as JumpCourse)?.TellSavePoint(me));
        On<EndGame>(router, static (match, _, _) => match.GiveUp());
        // Needs a room but no fighter, so it does not go through On. A null from the room, or no
        // room at all, is answered as FAILED with time 0.
        router.On<SetPause>(ServerKind.Edge, static (session, request) =>
        {
            var paused = session.Server.Hall.FindOf(session.Player)?.SetPause(request.isPause, session.Server.Now);
            session.Reply(new SetPause.Result { status = paused == null ? StatusCode.FAILED : StatusCode.SUCCESS, time = paused ?? 0 });
        });
        On<FieldReady>(router, static (match, me, _) => match.HandleFieldReady(me));
    }

    /// <summary>For what counts only from somebody who stands in the field of a match.</summary>
    public static void On<T>(Router router, Action<Match, Fighter, T> handle)
        where T : Message, new() => router.On<T>(ServerKind.Edge, (session, message) =>
        {
            // The fighter is looked up for every message, so somebody who has a room but no place
            // in its match is ignored.
            if (session.Server.Hall.FindOf(session.Player)?.Match is { } match && match.Find(session.Player) is { } me)
                handle(match, me, message);
        });
}
