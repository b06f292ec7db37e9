using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>A clan rents goods for its shop with its own money, and its members buy them with the points that their help has earned.</summary>
internal static class ClanShop
{
    public const int PointItem = 69997;

    private const int DaySeconds = 86400;

    private static readonly Refusal NotThere =
            new(-28, new("The clan does not have this.", "클랜에 없는 물건이에요.", "クランにはない物です。")),
        NoPoints =
            new(
                -10,
                new(
                    "Not enough points. Gifts earn some.",
                    "포인트가 모자라요. 기부하면 생겨요.",
                    "ポイントがたりません。寄付するともらえます。"
                )
            ),
        NoMoney = new(-12, new("The cash box holds too little.", "금고에 돈이 모자라요.", "金庫のお金がたりません。")),
        HeadsOnly =
            new(
                -26,
                new(
                    "Only the clan's heads may buy this.",
                    "클랜장과 부클랜장만 살 수 있어요.",
                    "買えるのはリーダーとサブリーダーだけです。"
                )
            );

    public static void Buy(Session session, Item item, bool forClan)
    {
        var clan = session.Server.Society.ClanOf(session.Player.ID);
        var refusal =
            clan == null ? NotThere
            : forClan ? Rent(session, clan, item)
            : Charge(session, clan, item);
        var answer = Refusal.Answer<BuyCashItem.Result>(refusal, session.Player);
        if (refusal == null && !forClan)
            answer.addItems.AddRange(Delivery.Hand(session, item.Content));
        session.Reply(answer);
    }

    private static Refusal? Rent(Session session, Clan clan, Item item)
    {
        if (clan.Find(session.Player.ID)!.Role < Clan.SubMaster)
            return HeadsOnly;
        if (clan.Money < item.ClanRent.Money)
            return NoMoney;
        clan.Money -= item.ClanRent.Money;
        clan.Shop[item.ID] = (long)session.Server.Now + item.ClanRent.Days * DaySeconds;
        session.Server.Society.IsChanged = true;
        return null;
    }

    private static Refusal? Charge(Session session, Clan clan, Item item)
    {
        if (clan.Shop.GetValueOrDefault(item.ID) < session.Server.Now)
            return NotThere;
        if (session.Player.Bag.Find(static entry => entry.dataID == PointItem) is not { } points || points.count < item.ClanPointPrice)
            return NoPoints;
        points.count -= item.ClanPointPrice;
        session.Player.Changed(points);
        return null;
    }
}
