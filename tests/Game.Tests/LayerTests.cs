/*
 * Compares the type uses inside the game's assembly with an ordered list of layers. UpwardUses
 * collects, once for the whole class, the uses that point to a later layer. Two tests then hold it
 * against Exceptions from both sides: an upward use without an exception fails, and so does an
 * exception that no use needs any more. The third test keeps the list of layers complete, since
 * types in an unranked namespace would slip past the other two.
 */
namespace Hubbub.Game.Tests;

/// <summary>The folders of the game are layers: each uses only those before it.</summary>
public class LayerTests
{
    /// <summary>
    /// The position in this array is the rank that RankOf returns, so the order is the rule itself.
    /// The array must stay above UpwardUses, whose initializer already calls RankOf: static fields
    /// are initialised in the order in which they are written.
    /// </summary>
    private static readonly string[] Layers =
    [
        "Core",
        "Network",
        "Data",
        "Session",
        "Voxel",
        "Units",
        "Items",
        "Social",
        "Inventory",
        "Shop",
        "Matches",
        "PlayerGames",
        "Lobby",
    ];

    /// <summary>
    /// Session has rank 3 and Units rank 5, so a use of Units by Session is kept and the reverse is
    /// not. A used type without a layer has rank -1 and is never above its user.
    /// </summary>
    private static readonly (Type User, Type Used)[] UpwardUses =
    [
        .. TypeUses.Within(typeof(GameSetup).Assembly).Where(use => RankOf(use.User) >= 0 && RankOf(use.Used) > RankOf(use.User)),
    ];

    /// <summary>
    /// What a layer may use above itself. The session is the one knot: it holds the room and the running game, and opens what a server
    /// pushes in any scene.
    /// </summary>
    private static readonly (string Layer, string Used, string Reason)[] Exceptions =
    [
        ("Session", "Room", "GameManager holds the joined room"),
        ("Session", "MyPlayingGame", "GameManager holds the running game"),
        ("Session", "ZimoProject", "GameManager starts a game"),
        ("Session", "ProjectShelf", "GameManager starts a game"),
        ("Session", "Popup_BuyItem", "stamina is offered wherever it runs out"),
        ("Session", "Popup_GotItems", "a server gives items in any scene"),
        ("Session", "Popup_GlobalChats", "following a friend closes it"),
    ];

    [Fact]
    public void NoLayerUsesOneAboveIt()
    {
        var offences = UpwardUses
            .Where(use => !Exceptions.Any(known => known.Layer == LayerOf(use.User) && known.Used == use.Used.Name))
            .Select(use => $"{LayerOf(use.User)}.{use.User.Name} uses {LayerOf(use.Used)}.{use.Used.Name}")
            .Order()
            .ToList();
        Assert.True(offences.Count == 0, string.Join("\n", offences));
    }

    [Fact]
    public void EveryExceptionIsStillNeeded() =>
        Assert.Empty(
            Exceptions.Select(known => (known.Layer, known.Used)).Except(UpwardUses.Select(use => (LayerOf(use.User)!, use.Used.Name)))
        );

    [Fact]
    public void EveryNamespaceIsALayer() =>
        Assert.DoesNotContain(typeof(GameSetup).Assembly.GetExportedTypes(), type => type != typeof(GameSetup) && RankOf(type) < 0);

    /// <summary>
    /// The third part of the namespace counts and deeper parts are ignored; the bare Hubbub.Game
    /// gives null, which RankOf turns into -1.
    /// </summary>
    private static string? LayerOf(Type type) => type.Namespace?.Split('.') is ["Hubbub", "Game", var layer, ..] ? layer : null;

    private static int RankOf(Type type) => Array.IndexOf(Layers, LayerOf(type));
}
