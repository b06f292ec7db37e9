/*
 * Fills the lobby with made-up data so that it can be shown with no sign-in. FillWithStandIns
 * loads the resource tables if needed, hands over the LoginResult that MakeSignIn builds, then
 * adds mails, rooms, friends and a chat line, and initializes the map last. The order matters,
 * since MakeSignIn reads the tables. Much of the data goes into shared managers and Preferences,
 * not just into this scene.
 */
using Hubbub.Engine.Services;

namespace Hubbub.Game.Lobby;

// A lobby to look at, without any server.
public partial class Scene_NewLobby
{
    private const int EggBeret = 51001,
        WindUpKey = 53001,
        Pencil = 32001;

    public void FillWithStandIns()
    {
        _isShowcase = true;
        // Must come before MakeSignIn, which looks up the emotions in these tables; tables already
        // loaded are kept.
        if (!ResourceManager.Get().loaded)
            ResourceManager.Get().Reload();
        GameManager.Get().HandleLoginResult(MakeSignIn());
        GameManager.Get().loginEdgeResult = new LoginEdge.Result { serverName = "Fountain" };
        // Dereferences the player without a null check, so it has to stay behind
        // HandleLoginResult.
        MyPlayer.Get()!.mails = [new TMail(), new TMail(), new TMail()];
        Preferences.Set(Constants.Key.NEW_INVENTORY_ITEM, 2);
        SetRooms([.. LobbySamples.Rooms]);
        FriendManager.Get().Take(SocialSamples.Friends);
        chat.AddChat("민아", LocalizerUtility.L("Lobby_Chat_Sample"), Panel_LobbyChat.UserChatColor);
        map_Manager.Initialize(this);
    }

    private static LoginResult MakeSignIn()
    {
        var player = new TPlayer
        {
            id = 1001,
            @public = new TPlayerPublic
            {
                name = "Pip",
                level = 27,
                clanName = "Tofu Club",
                avatar = new TItem { dataID = ItemIDs.AVATAR_1 },
                zombieAvatar = new TItem { dataID = ItemIDs.ZOMBIE_AVATAR_1 },
            },
            @private = new TPlayerPrivate
            {
                gameMoney = 12_480,
                exp = 64,
                maxEXP = 100,
            },
            clothes = new TUnitClothes
            {
                hat = new TItem { dataID = EggBeret },
                back = new TItem { dataID = WindUpKey },
                weapon = new TItem { dataID = Pencil },
            },
            privateBag = new TPlayerPrivateBag(),
        };
        // The expiry is counted from the server time at this call: at 1000 it would be 1125.
        player.privateBag.items.Add(
            new TItem
            {
                id = 1,
                dataID = ItemIDs.STAMINA,
                count = 42,
                untilAt = (uint)WorldClient.Get().serverTime + 125,
            }
        );
        // Gives one of each emotion in the tables, with the table's id serving as both item id and
        // dataID.
        foreach (var emotion in ResourceManager.Get().GetItemsByType(ResourceItem.Type.AVATAR_EMOTION))
            player.privateBag.items.Add(
                new TItem
                {
                    id = emotion.id,
                    dataID = emotion.id,
                    count = 1,
                }
            );

        var signIn = new LoginResult { player = player };
        signIn.currencies.Add(new TCurrency { type = (int)CurrencyType.RED_SOUL, amount = 350 });
        // Left in progress, at 2 of 3, beside the five completed ones below.
        signIn.achievements.Add(
            new TAchievement
            {
                id = 102,
                param1 = 2,
                completeParam1 = 3,
            }
        );
        for (var id = 1; id <= 5; id++)
            signIn.achievements.Add(new TAchievement { id = id, state = ResourceAchievement.State.COMPLETED });
        return signIn;
    }
}
