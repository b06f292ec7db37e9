using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

// Reviving fallen players.
internal sealed partial class Match
{
    private static readonly Text RevivedBy = new("Server_Match_RevivedBy");

    /// <summary>In blocks: how far from a fight one gets up, and how near it must be to matter.</summary>
    private const float DistanceToFight = 6,
        DistanceOfOtherFights = 16;

    /// <summary>From farther away nobody helps a fallen one up; with 2.2 bots do not get there through a crowd.</summary>
    public const float DistanceToHelp = 3.5f;

    /// <summary>The cosine of the angle within which a player sees the fight without turning.</summary>
    private const float CosineOfView = 0.8f;

    /// <summary>
    /// A server cannot turn a player's view, which stays as it was at the fall. So the player is put where that way leads to the fight.
    /// </summary>
    public void PutBeforeFight(Fighter risen)
    {
        var foes = _fighters.Where(other => !other.Unit.dead && !other.IsFriendOf(risen));
        if (Nearest(foes, risen.Position) is not { } foe)
            return;
        var distance = Vector3.Distance(foe.Position, risen.Position);
        if (
            distance > DistanceOfOtherFights
            || distance > DistanceToFight / 2 && Vector3.Dot(risen.WayTo(foe.Position), risen.View) > CosineOfView
        )
            return;
        var wish = foe.Position - risen.View * DistanceToFight;
        var position = Plan
            .Free.Where(free => Places.HasRoom(free) && Plan.IsOpen(free, foe.Position))
            .DefaultIfEmpty(risen.Position)
            .MinBy(free => Vector3.DistanceSquared(free, wish));
        risen.PutAt(position, default);
    }

    /// <summary>Another player helps somebody up who has a rescue delay, and has taken that long already.</summary>
    public void HelpUp(Fighter helper, long unitID)
    {
        if (
            _fighters.Find(fighter => fighter.Unit.id == unitID) is not { Unit: { dead: true, rescueDelay: >= 0 } } fallen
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
        Update(fallen); // or the client would think that its player stands
        fallen.Edge?.Send(new ShowUnitDead { canRespawn = true, cnt = fallen.Score.Falls });
    }

    /// <summary>Takes back the offers of a paid revival, once nobody needs them any more.</summary>
    private void WithdrawRevivals()
    {
        if (!Rules.Settings.SellsRevivals)
            return;
        foreach (var fallen in People.Where(static person => person.Unit.dead))
            fallen.Edge?.Send(new ShowUnitDead { close = true });
    }

    /// <param name="receipt">Empty for a vaccine, which the bag has counted already; "FREE" for a soup that costs nothing.</param>
    public void Revive(Fighter fallen, string receipt)
    {
        var isPaid = receipt == fallen.PaidRevival?.Hash;
        if (
            !IsPlaying
            || !fallen.Unit.dead
            || !isPaid && receipt != "" && (receipt != "FREE" || !PaidRevival.IsNeedless(fallen, Record.mode))
        )
            return;
        var isForAll = isPaid && fallen.PaidRevival!.IsForAll;
        fallen.PaidRevival = null;
        foreach (var fighter in isForAll ? People.Where(static person => person.Unit.dead).ToArray() : [fallen])
        {
            Rise(fighter);
            if (fighter != fallen)
                Talk.ShowCaption(RevivedBy.With(fallen.Name), Priority.News, fighter);
        }
    }

    /// <summary>Where it costs nothing, a player may get up before the time.</summary>
    public bool RiseEarly(Fighter fallen)
    {
        if (!IsPlaying || !fallen.Unit.dead || Rules.Settings.SellsRevivals)
            return false;
        Rise(fallen);
        return true;
    }
}
