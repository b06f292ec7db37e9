using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What blows do to fighters, and how the fallen get up again.</summary>
internal sealed class Combat(Match match)
{
    private const double SecondsDown = 4;

    /// <summary>Seconds in which nothing hurts a player who has just got up.</summary>
    private const float SecondsSafeAfterRise = 3;

    /// <summary>In blocks.</summary>
    private const float RecoilOfBlow = 0.7f;

    /// <summary>The part of a player's health that bots can take in a second, however many they are.</summary>
    private const float HealthPartPerSecond = 0.12f;

    /// <summary>In blocks: how far from a fight one gets up, and how near it must be to matter.</summary>
    private const float DistanceToFight = 6,
        DistanceOfOtherFights = 16;

    /// <summary>From farther away nobody helps a fallen one up; with 2.2 bots do not get there through a crowd.</summary>
    public const float DistanceToHelp = 3.5f;

    /// <summary>The cosine of the angle within which a player sees the fight without turning.</summary>
    private const float CosineOfView = 0.8f;

    private static readonly Text Dazed = new("Server_Match_Dazed");
    private static readonly Text RevivedBy = new("Server_Match_RevivedBy");

    /// <summary>When somebody fell last.</summary>
    public double FellAt { get; private set; } = double.NegativeInfinity;

    /// <summary>A client says that its player has hit somebody, or stepped into a trap.</summary>
    public void Strike(Fighter sender, UnitAttacked hit)
    {
        var thing = match.Scenery.Find(hit.targetID);
        if (hit.dataSkillID != 0 && thing != null)
            (match.Rules as IActionRules)?.HandleStruck(sender, thing);
        var isVictim = hit.targetID == sender.Unit.id && hit.attackerID != 0;
        var attacker = isVictim ? match.Fighters.Find(fighter => fighter.Unit.id == hit.attackerID) : sender;
        if (!match.IsPlaying || sender.Unit.dead || attacker == null || match.Things.BuffSkills.IsDizzy(attacker))
            return;
        if (match.Now >= attacker.ReadyAt && (hit.targetID == attacker.Unit.id || thing != null))
            (match.Rules as IActionRules)?.HandleMissed(attacker, thing);
        if (match.Fighters.Find(fighter => fighter.Unit.id == hit.targetID) is not { Unit.dead: false } target)
            return;
        if (match.Things.Buffs.IsInvulnerable(target))
            return;
        if (target.IsFriendOf(attacker) || !isVictim && !match.Rules.CanReach(attacker, target, hit.dataSkillID))
            return;
        if (!attacker.IsPlayer && match.Now < target.SafeFromBotsUntil)
            return;
        if (match.Things.BuffSkills.Hit(attacker, target, hit) || !Counts(attacker, target) || Dodges(target))
            return;
        if (attacker.IsPlayer)
            attacker.Foe = target;
        var damage = match.Rules.DamageOf(attacker, target, hit.dataSkillID);
        Take(target, damage);
        match.Tell(
            new UnitAttacked
            {
                attackerID = attacker.Unit.id,
                targetID = target.Unit.id,
                dataSkillID = hit.dataSkillID,
                damage = damage,
                hp = target.Unit.hp,
                showHit = hit.showHit && match.Rules.Settings.ShowsHits,
            }
        );
        Achievements.Count(attacker.Owner, AchievementAction.HIT);
        attacker.Score.Hits++;
        attacker.Score.Damage += damage;
        target.Score.HitsTaken++;
        target.StruckBy = (attacker, match.Now);
        target.Recoil = attacker.WayTo(target.Position) * (RecoilOfBlow / target.Width);
        GiveTraitBuffs(attacker, target);
        ShowHearts(target, damage);
        match.Rules.HandleHit(attacker, target);
        match.Update(target);
        if (target is { IsPerson: true, Unit.dead: true })
            match.TellScore(); // with the news of it, or the last seconds would confuse
        else
            match.TellScoreSoon();
    }

    private bool Counts(Fighter attacker, Fighter target) =>
        match.Rules.PaceOf(attacker) is var (pause, repeats)
        && match.Now >= attacker.ReadyAt
        && attacker.HitRateLimit.TryHit(target, match.Now, pause, repeats);

    private static bool Dodges(Fighter target) =>
        target.BonusOf(TraitEffect.TRAIT_PROB_INVINCIBLE) is > 0 and var chance && ServerRandom.Current.NextSingle() < chance;

    private void GiveTraitBuffs(Fighter attacker, Fighter target)
    {
        if (target.Unit.hp == 0)
            return;
        foreach (
            var trait in target
                .TraitsWith(TraitEffect.TRAIT_ADD_BUFF_WHEN_HIT)
                .Concat(attacker.TraitsWith(TraitEffect.TRAIT_ADD_BUFF_WHEN_HIT_OTHER))
        )
            match.Things.Buffs.Give(target, trait.BuffID, trait.Value);
    }

    private void Take(Fighter target, int damage)
    {
        (target.Unit.hp, target.HurtAt) = (Math.Max(0, target.Unit.hp - damage), match.Now);
        if (target.IsPlayer)
            target.SafeFromBotsUntil = match.Now + (double)damage / target.Unit.maxHP / HealthPartPerSecond;
    }

    /// <summary>Damage that comes from no fighter.</summary>
    /// <param name="author">Who caused it, if anybody did.</param>
    public void Hurt(Fighter target, int damage, Fighter? author = null)
    {
        Take(target, damage);
        match.Tell(
            new UnitAttacked
            {
                attackerID = author?.Unit.id ?? 0,
                targetID = target.Unit.id,
                damage = damage,
                hp = target.Unit.hp,
                showHit = false,
            }
        );
    }

    public void Heal(Fighter fighter, int health)
    {
        if (fighter.Unit.hp >= fighter.Unit.maxHP)
            return;
        fighter.Unit.hp = Math.Min(fighter.Unit.maxHP, fighter.Unit.hp + health);
        HideHearts(fighter);
        match.Update(fighter);
    }

    /// <summary>Foes see above whoever was struck how many more such blows it takes: a heart for each of the last two.</summary>
    private void ShowHearts(Fighter target, int damage)
    {
        HideHearts(target);
        if (target is { IsPerson: true, Unit.hp: > 0 } && target.Unit.hp <= 2 * damage)
            match.Things.Buffs.Give(target, target.Unit.hp <= damage ? BuffRows.OneHeart : BuffRows.TwoHearts);
    }

    /// <summary>Takes the hearts away when they are out of date.</summary>
    public void HideHearts(Fighter target)
    {
        match.Things.Buffs.End(target, BuffRows.OneHeart);
        match.Things.Buffs.End(target, BuffRows.TwoHearts);
    }

    /// <summary>
    /// A fighter lies there for a while, and gets up again. Monsters do not. After a blow everybody is told; who is felled by anything else
    /// needs an <see cref="Match.Update"/>.
    /// </summary>
    /// <param name="seconds">Infinite for somebody who is out of the match.</param>
    public void KnockOut(Fighter fighter, double seconds = SecondsDown)
    {
        fighter.Unit.dead = true;
        fighter.RisesAt = match.Now + seconds;
        FellAt = match.Now;
        match.Things.Buffs.End(fighter, BuffRows.Stars);
        match.Things.Buffs.End(fighter, BuffRows.Scent);
        match.Things.Buffs.End(fighter, BuffRows.Stench);
        HideHearts(fighter);
        if (fighter.IsPerson && double.IsFinite(seconds))
            match.Things.Buffs.Give(fighter, BuffRows.KnockedOut);
        if (double.IsFinite(seconds) && !match.Rules.Settings.SellsRevivals) // where revivals are sold, the goal says it
            match.Talk.ShowCaption(Dazed, to: fighter);
    }

    public void Rise(Fighter fighter)
    {
        (fighter.Unit.dead, fighter.Unit.hp, fighter.Unit.rescueDelay) = (false, fighter.Unit.maxHP, Fighter.Untouchable);
        match.Things.Buffs.End(fighter, BuffRows.KnockedOut);
        if (fighter.IsPlayer)
            match.Things.Buffs.MakeInvulnerable(fighter, SecondsSafeAfterRise);
        var before = fighter.Position;
        match.Rules.HandleRisen(fighter);
        match.Update(fighter, isCarried: fighter.Position != before);
    }

    /// <summary>
    /// A server cannot turn a player's view, which stays as it was at the fall. So the player is put where that way leads to the fight.
    /// </summary>
    public void PutBeforeFight(Fighter risen)
    {
        var foes = match.Fighters.Where(other => !other.Unit.dead && !other.IsFriendOf(risen));
        if (Match.Nearest(foes, risen.Position) is not { } foe)
            return;
        var distance = Vector3.Distance(foe.Position, risen.Position);
        if (
            distance > DistanceOfOtherFights
            || distance > DistanceToFight / 2 && Vector3.Dot(risen.WayTo(foe.Position), risen.View) > CosineOfView
        )
            return;
        var wish = foe.Position - risen.View * DistanceToFight;
        var position = match
            .Plan.Free.Where(free => match.Places.HasRoom(free) && match.Plan.IsOpen(free, foe.Position))
            .DefaultIfEmpty(risen.Position)
            .MinBy(free => Vector3.DistanceSquared(free, wish));
        risen.PutAt(position, default);
    }

    /// <summary>Another player helps somebody up who has a rescue delay, and has taken that long already.</summary>
    public void HelpUp(Fighter helper, long unitID)
    {
        if (
            match.Fighters.Find(fighter => fighter.Unit.id == unitID) is not { Unit: { dead: true, rescueDelay: >= 0 } } fallen
            || helper.Unit.dead
            || Vector3.Distance(helper.Position, fallen.Position) > DistanceToHelp
        )
            return;
        helper.Score.Rescues++;
        Rise(fallen);
    }

    /// <summary>Offers a fallen player the paid revival.</summary>
    public void OfferRevival(Fighter fallen)
    {
        match.Update(fallen); // or the client would think that its player stands
        fallen.Edge?.Send(new ShowUnitDead { canRespawn = true, cnt = fallen.Score.Falls });
    }

    /// <summary>Takes back the offers of a paid revival, once nobody needs them any more.</summary>
    public void WithdrawRevivals()
    {
        if (!match.Rules.Settings.SellsRevivals)
            return;
        foreach (var fallen in match.People.Where(static person => person.Unit.dead))
            fallen.Edge?.Send(new ShowUnitDead { close = true });
    }

    /// <param name="receipt">Empty for a vaccine, which the bag has counted already; "FREE" for a soup that costs nothing.</param>
    public void Revive(Fighter fallen, string receipt)
    {
        var isPaid = receipt == fallen.PaidRevival?.Hash;
        if (
            !match.IsPlaying
            || !fallen.Unit.dead
            || !isPaid && receipt != "" && (receipt != "FREE" || !PaidRevival.IsNeedless(fallen, match.Record.mode))
        )
            return;
        var isForAll = isPaid && fallen.PaidRevival!.IsForAll;
        fallen.PaidRevival = null;
        foreach (var fighter in isForAll ? match.People.Where(static person => person.Unit.dead).ToArray() : [fallen])
        {
            Rise(fighter);
            if (fighter != fallen)
                match.Talk.ShowCaption(RevivedBy.With(fallen.Name), Priority.News, fighter);
        }
    }

    /// <summary>Where it costs nothing, a player may get up before the time.</summary>
    public bool RiseEarly(Fighter fallen)
    {
        if (!match.IsPlaying || !fallen.Unit.dead || match.Rules.Settings.SellsRevivals)
            return false;
        Rise(fallen);
        return true;
    }
}
