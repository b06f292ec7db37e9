/*
 * Checks which recommended players FriendManager keeps between sessions: it saves lists, loads
 * them back from the preferences and compares the IDs.
 */
using Hubbub.Engine.Services;
using Hubbub.Game.Tests.Core;
using network;

namespace Hubbub.Game.Tests.Social;

public sealed class RecommendationTests : IDisposable
{
    private readonly GameWorld _world = new();

    public RecommendationTests()
    {
        ResourceManager.Get().Reload();
        // Signs in player 7, whose ID ends the preference keys below.
        _world.Game.HandleLoginResult(new LoginResult { player = new TPlayer { id = 7 } });
    }

    public void Dispose() => _world.Dispose();

    [Fact]
    public void TheNewestTwentyAreKeptWithoutThoseWhoAreKnown()
    {
        FriendManager.Get().SaveRecommendFriends(Players(1, 25)); // one of them is the player
        // IDs 1 to 20 are taken and 7, the player, is left out, so 19 remain.
        Assert.Equal([1, 2, 3, 4, 5, 6, .. Enumerable.Range(8, 13)], Load());

        FriendManager.Get().SaveRecommendFriends(Players(30, 3));
        // 19 and 3 make 22, so the oldest two, 1 and 2, give way.
        Assert.Equal([3, 4, 5, 6, .. Enumerable.Range(8, 13), 30, 31, 32], Load());

        FriendManager.Get().friends.AddRange(Players(30, 1));
        // Spoils the entry of player 3. With 30 now a friend, 18 of 20 remain, and the count is
        // written back.
        Preferences.Set("RecommendFriend_1_7", "who knows");
        Assert.Equal([4, 5, 6, .. Enumerable.Range(8, 13), 31, 32], Load());
        Assert.Equal(18, Preferences.GetInt("RecommendFriendsCount_7"));
    }

    private static List<int> Load()
    {
        FriendManager.Get().InitRecommendFriends();
        return FriendManager.Get().recommendedFriends.ConvertAll(player => (int)player.id);
    }

    private static List<TPlayer> Players(int first, int count) =>
        [
            .. Enumerable
                .Range(first, count)
                .Select(id => new TPlayer
                {
                    id = id,
                    @public = new TPlayerPublic { name = $"{id}" },
                }),
        ];
}
