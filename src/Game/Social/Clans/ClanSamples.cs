/*
 * Builds made-up clan data in the types that the clan screens take from the server, so they can be
 * filled without a connection. Own is a whole clan reply, All a list of clans to search and Gifts
 * a donation history. Each read of a property builds its result anew, so entries added to one do
 * not turn up in the next.
 */
namespace Hubbub.Game.Social;

/// <summary>A clan to look at, without a server.</summary>
internal static class ClanSamples
{
    public static GetClan.Result Own
    {
        get
        {
            var clan = new TClan
            {
                id = 7,
                name = "Tofu Club",
                level = 3,
                exp = 2450,
                rank = 2,
                maxPlayers = 20,
                joinType = 1,
                clanMoney = 1350,
                notice = "Meeting at four. There is cake.",
                desc = "Soft outside, soft inside. Everybody is welcome.",
            };
            // Master, sub-master and an offline member are included, so the role icons and the
            // online mark appear in their different states. Popup_Clan sorts the members when it
            // takes a reply, so this order need not hold on screen.
            clan.players.AddRange([
                SocialSamples.Person(1001, "Pip", ItemIDs.AVATAR_1, 27, role: ClanRole.MASTER),
                SocialSamples.Person(1, "Bao", 101, 12, role: ClanRole.SUB_MASTER),
                SocialSamples.Mina,
                SocialSamples.Person(3, "Grub", 2001, 7),
                SocialSamples.Person(4, "Otto", 103, 23, isOnline: false),
            ]);
            var result = new GetClan.Result { clan = clan };
            // One applicant and one shop item, so that neither list of the reply is empty.
            result.joinRequests.Add(SocialSamples.Person(5, "ジュノ", 104, 31));
            result.clanItems.Add(new TItem { dataID = 69001 });
            return result;
        }
    }

    /// <summary>
    /// Ranks 1 and 2 appear as "#1" and "#2" in Cell_Clan, while the third clan leaves its rank
    /// unset.
    /// </summary>
    public static IReadOnlyList<TClanStub> All =>
        [
            new()
            {
                id = 7,
                rank = 1,
                name = "Tofu Club",
                players = 12,
                maxPlayers = 20,
                desc = "Soft outside, soft inside. Everybody is welcome.",
                masterPlayerName = "Bao",
            },
            new()
            {
                id = 8,
                rank = 2,
                name = "Night Owls",
                players = 7,
                maxPlayers = 20,
                desc = "We start when others yawn. Please knock.",
                joinType = 1,
                masterPlayerName = "민아",
            },
            new()
            {
                id = 9,
                name = "비둘기당",
                players = 3,
                maxPlayers = 20,
                desc = "구구.",
                joinType = 2,
                masterPlayerName = "구구",
            },
        ];

    public static ClanDonateHistory Gifts
    {
        get
        {
            // The same sum as in Own, because Popup_Clan overwrites the clan's money with that of
            // a history that holds names.
            var gifts = new ClanDonateHistory { clanMoney = 1350 };
            foreach (var name in (string[])["Pip", "민아", "Bao", "Pip", "Otto"])
            {
                // Each pass has to add one value to all four lists; a skipped one would shift the
                // later entries onto the wrong names.
                gifts.playerNames.Add(name);
                // Bao gives 20 in cash and no gold, the others 500 gold each, so Cell_ClanDonation
                // shows both of its kinds.
                gifts.gameMoney.Add(name == "Bao" ? 0 : 500);
                gifts.cashMoney.Add(name == "Bao" ? 20 : 0);
                gifts.createdAt.Add(1_800_000_000);
            }
            return gifts;
        }
    }
}
