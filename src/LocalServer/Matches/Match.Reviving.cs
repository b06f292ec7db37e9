using network;

namespace Hubbub.LocalServer.Matches;

// Reviving fallen players.
internal sealed partial class Match
{
    /// <summary>Offers a fallen player the paid revival.</summary>
    public void OfferRevival(Fighter fallen)
    {
        Update(fallen); // or his client would think that he stands
        fallen.Owner?.Edge?.Send(new ShowUnitDead { canRespawn = true, cnt = fallen.Score.Falls });
    }

    /// <summary>Nobody needs it any more.</summary>
    private void WithdrawRevivals()
    {
        if (!Rules.SellsRevivals)
            return;
        foreach (var fallen in People.Where(static person => person.Unit.dead))
            fallen.Owner?.Edge?.Send(new ShowUnitDead { close = true });
    }

    /// <param name="receipt">Empty for a vaccine, which his bag has counted already.</param>
    public void Revive(Fighter fallen, string receipt)
    {
        if (!IsPlaying || !fallen.Unit.dead || receipt != "" && receipt != fallen.Receipt?.Hash)
            return;
        var isForAll = receipt != "" && fallen.Receipt!.IsForAll;
        fallen.Receipt = null;
        foreach (var fighter in isForAll ? People.Where(static person => person.Unit.dead).ToArray() : [fallen])
            Rise(fighter);
    }

    /// <summary>Where it costs nothing, he may get up before the time.</summary>
    public bool RiseEarly(Fighter fallen)
    {
        if (!IsPlaying || !fallen.Unit.dead || Rules.SellsRevivals)
            return false;
        Rise(fallen);
        return true;
    }
}
