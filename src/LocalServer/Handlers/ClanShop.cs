using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>
/// A clan rents goods for its shop with its own money, and its members buy them with gold, souls or the points that their donations earned.
/// </summary>
internal static class ClanShop
{
    /// <summary>A clan grows by what it spends, not by its gifts: after a purchase its members' clients ask for it anew.</summary>
    private const int MoneyForExperience = 5;

    private static readonly Refusal NotThere = new(StatusCode.NOT_BUYABLE, "Server_ClanShop_NotThere");
    private static readonly Refusal NoPoints = new(StatusCode.NOT_ENOUGH_ITEM, "Server_ClanShop_NoPoints");
    private static readonly Refusal NoMoney = new(StatusCode.NOT_ENOUGH_GAME_MONEY, "Server_ClanShop_NoMoney");
    private static readonly Refusal HeadsOnly = new(StatusCode.CANNOT_DO_NOW, "Server_ClanShop_HeadsOnly");
    private static readonly Text HasGoods = new("Server_ClanShop_HasGoods");

    public static void Buy(Session session, Item item, bool forClan)
    {
        var clan = session.Server.SocialStore.ClanOf(session.Player.ID);
        var refusal =
            clan == null ? NotThere
            : forClan ? Rent(session.Server, clan, session.Player, item)
            : Charge(session, clan, item);
        var answer = new BuyCashItem.Result();
        if (refusal == null && !forClan)
        {
            answer.addItems.AddRange(Delivery.Hand(session, item.Content));
            Achievements.Count(session.Player, AchievementAction.BUY);
        }
        session.Reply(answer, refusal);
    }

    /// <summary>The members read of it.</summary>
    public static Refusal? Rent(Server server, Clan clan, Player payer, Item item)
    {
        if (clan.Find(payer.ID)!.Role < ClanRole.SUB_MASTER)
            return HeadsOnly;
        if (clan.Money < item.ClanRent.Money)
            return NoMoney;
        clan.Money -= item.ClanRent.Money;
        clan.Experience += item.ClanRent.Money / MoneyForExperience;
        var start = Math.Max((long)server.Now, clan.Shop.GetValueOrDefault(item.ID)); // two leaders may pay at the same time
        clan.Shop[item.ID] = start + item.ClanRent.Days * Calendar.SecondsOfDay;
        Chats.Announce(server, clan, HasGoods.With(payer.Name));
        return null;
    }

    private static Refusal? Charge(Session session, Clan clan, Item item)
    {
        if (clan.Shop.GetValueOrDefault(item.ID) < session.Server.Now)
            return NotThere;
        if (item.Price > 0)
            return session.Player.Pay(CurrencyType.GOLD, item.Price) ? null : Refusal.NoGold;
        if (item.CashPrice > 0)
            return session.Player.Pay(CurrencyType.RED_SOUL, item.CashPrice) ? null : Refusal.NoSouls;
        if (item.ClanPointPrice <= 0)
            return null;
        if (
            session.Player.Bag.Find(static entry => entry.dataID == ItemIDs.CLAN_POINT) is not { } points
            || points.count < item.ClanPointPrice
        )
            return NoPoints;
        points.count -= item.ClanPointPrice;
        session.Player.Changed(points);
        return null;
    }
}
