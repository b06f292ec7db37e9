/*
 * Plays the client against content served over the web instead of the content it ships with. The
 * first two tests pack a source folder, serve the result with a ContentServer and point
 * ServerAddresses.Content at it before the login scene starts. One walks from sign-up to the lobby
 * and looks at what the foreign content changed, one publishes a new version during a match, and
 * the last one holds the content back while a player returns from a match. Time passes just when
 * the test steps or awaits the host.
 */
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Network;
using Hubbub.Game.Tests.Session;
using Hubbub.LocalServer.Content;
using Hubbub.LocalServer.Web;

namespace Hubbub.Game.Tests.Data;

/// <summary>Somebody else's content: a few rows with ids of its own, in folders of its own, and hardly any tuning values.</summary>
public sealed class OtherContentTests
{
    [Fact]
    public void APlayerReachesTheLobbyWithIt()
    {
        // Using declarations end in reverse order: the world stops before the server it talks to,
        // and the server before the folder it serves.
        using var source = Write();
        using var packed = new TestContent();
        new ContentPacker(source.Folder).Pack(packed.Folder);
        using var server = new ContentServer(packed.Folder);
        using var world = new SignInWorld(withLobby: true);
        // Has to be set before the login scene is entered, because from there on the content is
        // fetched.
        ServerAddresses.Content = server.Address;
        world.Scene.GoScene(Scenes.Login, forced: true);
        // Item 900001 exists in this content alone, so finding it shows that the tables were
        // replaced.
        world.Host.Await(() => ResourceItem.Get(900001) != null, "the other tables were read");

        world.SignUp("Otter");
        world.Tap();
        world.Host.StepSeconds(3);

        Assert.IsType<Scene_NewLobby>(GameManager.Get().scene);
        // The keys keep the order of the rows in the file; 100 comes last although it is the
        // smallest.
        Assert.Equal([900001, 900002, 100], ResourceManager.Get().items.Keys);
        // Knight comes from the string table by the key Item_900001_Name, Iron from the Name in
        // the row itself.
        Assert.Equal(("Knight", "Iron"), (ResourceItem.Get(900001)!.name, ResourceItem.Get(100)!.name));
        // The unit asks for Actors/knight.model while the file is figures/knight.xml, so neither
        // the folder nor the extension has to agree.
        Assert.NotNull(ResourceItem.Get(900001)!.unit!.prefab.Get());
        Assert.Equal("a ****", BadWordFilter.FilterString("a toad"));
        Assert.Contains(world.Host.Host.Objects.FindAll<Text>(), text => text.Text == "Tourney");
        var help = GameManager.Get().ShowPopup<Popup_Help>();
        help.Initialize("Infection", null);
        Assert.Equal("1/1", help.txtPage.Text); // the built-in texts have a second page
        help.Hide(null);
        // Set before the click, so that the last input before Tap_Start is looked up is a touch.
        world.Host.UsesFinger = true;
        world.Host.Click(default);
        Assert.Equal("Enter", LocalizerUtility.L("Tap_Start"));
    }

    /// <summary>The lobby's shop would show other prices than the server takes.</summary>
    [Fact]
    public void WhatWasPublishedDuringAMatchComesBeforeTheLobby()
    {
        using var source = new TestContent().Write("Bundles.txt", "/ Commons").Write("Tips.txt", "old");
        using var packed = new TestContent();
        new ContentPacker(source.Folder).Pack(packed.Folder);
        using var server = new ContentServer(packed.Folder);
        using var world = new SignInWorld();
        ServerAddresses.Content = server.Address;
        world.Scene.GoScene(Scenes.Login, forced: true);
        // The old content has to be complete before the player signs up, or the later change would
        // not be a change during a match.
        world.Host.Await(() => AssetBundleManager.Get().loadedAll, "the content was there");
        world.SignUp("Otter");
        world.Tap();
        // Goes straight to the match scene, as the test needs no room or opponents, just a scene
        // that counts as a match.
        GameManager.Get().scene!.GoScene("Scene_Match");
        world.Host.StepSeconds(6);

        // Written into the folder that is being served, so the running server offers it as the new
        // version without being started again.
        packed.Write("status.json", """{"version":7}""");
        // The client notices the new version after its connection breaks; the outdated flag is
        // what the next scene change looks at.
        world.Network.Break();
        world.Host.Await(() => AssetBundleManager.Get().isOutdated, "the match had heard of it");
        // Being outdated must not throw the player out of a running match.
        Assert.True(GameManager.Get().scene!.isMatch);
        GameManager.Get().scene!.GoScene(Scenes.Lobby);
        world.Host.Step(2);
        // The lobby was asked for, but with outdated content the way leads through the login
        // scene, which fetches it first.
        Assert.IsType<Scene_Login>(GameManager.Get().scene);
        world.Host.Await(() => world.Scene.Complete, "the player was signed in again");
        world.Tap(); // and this time it is the lobby
    }

    /// <summary>The match still tried to reach the world server, and that signed the player in before the content was there.</summary>
    [Fact]
    public void WhoLeavesAMatchWithoutTheWorldServerWaitsForTheContent()
    {
        using var content = new TestWebServer();
        using var world = new SignInWorld(withLobby: true);
        world.SignUp("Otter");
        world.Tap();
        world.BeginMatch(RoomMode.TEMPLE);
        world.Host.StepSeconds(6);
        // The port is refused before the connection is closed, so that the client is still trying
        // to get back when the player leaves the room.
        world.Network.Refuse(TestWorld.WorldPort);
        WorldClient.Get().Close();
        // Paused before its address is made known, so the login scene can't get its content
        // however long it asks.
        content.Pause();
        ServerAddresses.Content = content.Address;
        Room.Get()!.LeaveRoom(returnToLobby: true, forced: false);
        world.Host.StepUntil(() => GameManager.Get().scene is Scene_Login, "the player was back at the start");
        // With the world server listening again a sign-in would be possible, and the paused
        // content is the one thing left to wait for.
        world.Servers.Listen();
        world.Host.StepSeconds(5);
        // Five seconds were enough time for a sign-in to slip through; the scene must still not be
        // complete.
        Assert.False(world.Scene.Complete);
    }

    /// <summary>
    /// The ids hang together: item 900001 names unit 800001, and MainModes lists mode 1, whose maps
    /// are in Mode_1_Maps and name map 700001. Rows are called Row and the tables lie in data/, so
    /// neither the usual element names nor the usual folder is required. Tables without rows are
    /// still written as empty files. Lines in Bundles.txt give a folder and then its bundle.
    /// </summary>
    private static TestContent Write() =>
        new TestContent()
            .Write("Bundles.txt", "figures/ Character\n/ Commons")
            .Write("figures/knight.xml", """<Use file="Models/Cast/Pip"/>""")
            .Write("data/BannedKeywords.txt", "toad")
            .Write(
                "Strings.xml",
                """
                <Texts>
                  <String Key="Item_900001_Name">Knight</String>
                  <String Key="Lobby_Play">Tourney</String>
                  <String Key="Tap_Start">Enter</String>
                  <String Key="Popup_Help_Desc_Infection_0">Run!</String>
                </Texts>
                """
            )
            .Write("data/Units.xml", """<Units><Row ID="800001"><Prefab>Actors/knight.model</Prefab><Tag>HUMAN</Tag></Row></Units>""")
            .Write(
                "data/Items.xml",
                """
                <Items>
                  <Row ID="900001"><Type>AVATAR</Type><UnitID>800001</UnitID></Row>
                  <Row ID="900002"><Type>HAT</Type><Name>Helmet</Name><Price>10</Price><Buyable>true</Buyable></Row>
                  <Row ID="100"><Type>MATERIAL</Type><Name>Iron</Name></Row>
                </Items>
                """
            )
            .Write("data/Maps.xml", """<Maps><Row ID="700001"><Name>Castle</Name><FileName>castle</FileName></Row></Maps>""")
            .Write("data/Tiles.xml", "<Tiles/>")
            .Write("data/MapObjects.xml", "<MapObjects/>")
            .Write("data/Buffs.xml", "<Buffs/>")
            .Write("data/Skills.xml", "<Skills/>")
            .Write("data/PVEPlayerData.xml", "<PVEPlayerData/>")
            .Write("data/Sounds.xml", "<Sounds/>")
            .Write("data/Achievements.xml", "<Achievements/>")
            .Write(
                "data/GameData.xml",
                """
                <GameData>
                  <IntArray Key="MainModes"><Int>1</Int></IntArray>
                  <IntArray Key="Mode_1_Maps"><Int>700001</Int></IntArray>
                </GameData>
                """
            );
}
