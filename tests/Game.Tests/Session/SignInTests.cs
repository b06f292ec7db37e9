/*
 * Plays the way from the start screen to the lobby, a room or a match on a stepped host and
 * network, and checks what the player reads and which account comes out. Most tests begin with the
 * servers of their SignInWorld, where SignUp makes an account and Tap goes on to the lobby. To
 * make a server misbehave they call Serve, which puts scripted peers on the world port, with
 * replies built by Answer and SignedIn; Servers.Listen brings the usual ones back. Servers,
 * addresses and preferences are set first, then the host is stepped until a condition holds.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Network;
using Hubbub.LocalServer.Content;
using Hubbub.LocalServer.Web;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Session;

public sealed class SignInTests : IDisposable
{
    /// <summary>
    /// In an alert, NoAnswer can be followed by advice and the server's address, so tests compare
    /// the beginning or the first lines, not the whole text.
    /// </summary>
    private const string NoAnswer = "The server does not answer.",
        Lost = "The connection was lost.";

    private readonly SignInWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void ANewcomerPlaysAsAGuestAndIsKnownTheNextTime()
    {
        _world.SignUp("Otter");
        _world.Tap();
        var id = MyPlayer.Get()!.id;
        Assert.Equal("Otter", MyPlayer.Get()!.@public.name);
        Assert.Equal(GameData.Get().GetEXP(1), MyPlayer.Get()!.@private.maxEXP); // the profile goes by the table, the lobby by the record

        // The stored guest id signs the player in by itself after a new start, whereas
        // RestartSignIn below stops at the choice and needs PlayAsGuest. Both ways must end in the
        // same account.
        _world.Start();
        _world.Tap(); // nothing else to click
        Assert.Equal((id, "Otter"), (MyPlayer.Get()!.id, MyPlayer.Get()!.@public.name));

        GameManager.Get().scene!.RestartSignIn();
        _world.PlayAsGuest();
        _world.Tap();
        Assert.Equal(id, MyPlayer.Get()!.id);
    }

    /// <summary>The lobby behind such a room would stay dark: it has nobody to show.</summary>
    [Fact]
    public void ARoomThatOpensTooLateIsNotEnteredWithoutAPlayer()
    {
        // The packet is handed to the manager while nobody is signed in, as if an earlier request
        // had been answered late. No room may come of it, and SignUp at the end shows that the
        // start screen still works.
        var late = new JoinRoom.Result
        {
            room = new TRoom { mapID = -1 },
            me = new TPlayer(),
        };
        GameManager.Get().DispatchEvent(GameEventType.SOCKET_GOT_PACKET, Packet.For(late));
        _world.Host.StepSeconds(1);
        Assert.Null(Room.Get());
        _world.SignUp("Otter");
    }

    /// <summary>What happens between a guest's visits, and with which id each begins.</summary>
    public static TheoryData<string, Visit[]> Wanderings
    {
        get
        {
            // A visit's first id is what the login must send, the second what the server answers.
            // After first, a plain next therefore means that GUEST_1 was kept. The cases below
            // string visits together under changed circumstances, so that each Sent tests what the
            // visits before it left behind.
            var first = new Visit("", "GUEST_1");
            var next = new Visit("GUEST_1", "GUEST_1");
            // An empty host stands for the game's own server, which has a separate account: the
            // player comes with no id, gets GUEST_2, and finds GUEST_1 again back at the usual
            // host. Another host, channel or language in the string table, by contrast, keeps
            // GUEST_1.
            var own = new Visit("", "GUEST_2") { Host = "" };
            // A server named through Server has accounts of its own, and so has another Content
            // address. An id stored with an empty Realm belongs to no server yet, so it is offered
            // even here, and still the usual server gets GUEST_1 again afterwards.
            var stranger = new Visit("", "GUEST_2") { Server = "stranger:20001" };
            // At first the new address counts as a new server and gives GUEST_3. Once Formerly
            // names the old one, though spelled with a capital, GUEST_2 from there takes over,
            // stays when the same is told again, and is still sent in the last visit, when
            // Formerly is gone.
            var moved = new Visit("GUEST_2", "GUEST_2") { Server = "moved:20001" };
            // The server no longer knows GUEST_1 and offers GUEST_2 without a name. As long as the
            // player chooses none, GUEST_1 stays and is sent the next time; with the name Otter,
            // GUEST_2 takes its place.
            var emptied = new Visit("GUEST_1", "GUEST_2") { HasName = false };
            return new()
            {
                { "the string table names another address", [first, next with { Host = "two:20001" }] },
                { "the player chooses another channel", [first, next with { Channel = 5, Host = "five:20001" }] },
                { "the player's new language has another server", [first, next with { Language = "Korean", Host = "korea:20001" }] },
                { "the game's own server is another one", [first, own, own with { Sent = "GUEST_2" }, next] },
                { "the content is another publisher's", [first, stranger with { Server = null, Content = "http://two/" }, next] },
                { "a server that the player names is a stranger's", [first, stranger, stranger with { Sent = "GUEST_2" }, next] },
                {
                    "that one moves",
                    [
                        stranger,
                        moved with
                        {
                            Sent = "",
                            Answer = "GUEST_3",
                        },
                        moved with
                        {
                            Formerly = "Stranger:20001",
                        },
                        moved with
                        {
                            Formerly = "Stranger:20001",
                        },
                        moved,
                    ]
                },
                { "the database is empty for a day", [first, emptied, next] },
                { "it stays empty", [first, emptied with { NewName = "Otter" }, next with { Sent = "GUEST_2", Answer = "GUEST_2" }] },
                { "the server has another account with a name", [first, next with { Answer = "GUEST_2" }, new("GUEST_2", "GUEST_2")] },
                { "an older version had one id for all servers", [first, stranger with { Sent = "GUEST_1", Realm = "" }, next] },
                { "an older version named the realm by the server's address", [first, next with { Realm = "one:20001" }] },
                {
                    "an older version named it so, and the server has moved since",
                    [
                        first,
                        new("", "GUEST_2") { Realm = "one:20001", Host = "two:20001" },
                        next with
                        {
                            Host = "two:20001",
                            Server = "two:20001",
                            Formerly = "one:20001",
                        },
                    ]
                },
                { "a player-made game has accounts of its own", [first, next with { Answer = "GUEST_2", IsInGame = true }, next] },
            };
        }
    }

    /// <summary>
    /// Each visit sets its circumstances, logs in as a guest and compares the ids that reached the
    /// two servers: the world server sees what was stored, the edge server what the world server
    /// answered. For first that is an empty id and then GUEST_1. Preferences are not cleared
    /// between visits, since what they keep is the thing tested.
    /// </summary>
    [Theory, MemberData(nameof(Wanderings))]
    public void AGuestsAccountSurvivesWhateverServersDo(string happening, Visit[] visits)
    {
        var ids = new List<string>();
        var answer = new LoginResult();
        // The replies are built anew for each packet because answer is replaced for each visit; an
        // Answer made once out here would go on sending the first result.
        Serve(_world, (peer, packet) =>
        {
            if (packet.type == Packet.Type.Login)
                ids.Add(packet.Get<Login>()!.snsID);
            Answer<Login>(answer)(peer, packet);
            Answer<Signup>(new Signup.Result())(peer, packet);
        });
        _world.Network.Listen(TestWorld.EdgePort, () => new Peer
            {
                Got = (peer, packet) =>
                {
                    // This is the second entry in ids: the edge login has to carry the id from the
                    // world server's answer.
                    if (packet.type == Packet.Type.LoginEdge)
                        ids.Add(packet.Get<LoginEdge>()!.snsID);
                    Answer<LoginEdge>(new LoginEdge.Result())(peer, packet);
                },
            });
        foreach (var visit in visits)
        {
            (ServerAddresses.World, ServerAddresses.FormerWorld, ServerAddresses.Content) = (null, null, null);
            // The start screen comes up without address overrides; the visit's own are set once
            // the panel shows, and before the login.
            GameManager.Get().scene!.RestartSignIn();
            _world.Host.Step(2);
            _world.Host.StepUntil(() => _world.Scene.panelLoginAndroid.ActiveSelf, "the player could sign in");
            Localizer.Get().SetLanguage(visit.Language);
            Localizer.Get().AddString($"ServerHost_{visit.Channel}", visit.Host);
            Preferences.Set(Constants.Key.SELECTED_SERVER_ID, visit.Channel);
            // An empty realm is written too; null leaves what the visit before has stored.
            if (visit.Realm != null)
                Preferences.Set(Constants.Key.GUEST_SERVER, visit.Realm);
            (ServerAddresses.World, ServerAddresses.FormerWorld, ServerAddresses.Content) = (visit.Server, visit.Formerly, visit.Content);
            GameManager.Get().myGame = visit.IsInGame ? new MyPlayingGame() : null;
            answer = SignedIn($":{TestWorld.EdgePort}");
            (answer.snsID, answer.didSignup) = (visit.Answer, visit.HasName);
            // Drops the ids of the visit before, so that the count and the comparison below cover
            // this one alone.
            ids.Clear();
            _world.Scene.Login((int)LoginType.GUEST);
            if (!visit.HasName)
            {
                _world.Host.StepUntil(() => Host.Current.Objects.FindFirst<Popup_CreateAccount>() != null, "a name was asked for");
                Assert.True(Host.Current.Objects.FindFirst<Popup_CreateAccount>()!.txtMissing.GameObject.ActiveSelf); // a name gives the old account up
            }
            if (visit.NewName != null)
                _world.EnterName(visit.NewName);
            // A nameless account without a new name stops at the dialog, so one id arrives, the
            // one sent to the world server. Otherwise the edge login adds a second: emptied alone
            // gives [GUEST_1], with the name Otter [GUEST_1, GUEST_2].
            var isLetIn = visit.HasName || visit.NewName != null;
            _world.Host.StepUntil(() => ids.Count > (isLetIn ? 1 : 0), $"the player was there when {happening}");
            Assert.Equal(isLetIn ? [visit.Sent, visit.Answer] : [visit.Sent], ids);
            _world.Host.StepSeconds(1);
            GameManager.Get().myGame = null;
        }
        // The file is read straight from the disk, so the preferences have to be written out
        // first.
        Host.Current.Preferences.Flush();
        var file = File.ReadAllText(Path.Combine(Host.Current.Options.DataFolder!, "preferences.json"));
        // Ids that were given up have to stay in the file as well, such as GUEST_3 after the move.
        // Left out are visits whose account had no name at login and those in a player-made game.
        Assert.All(visits.Where(static visit => visit is { HasName: true, IsInGame: false }), visit => Assert.Contains(visit.Answer, file));
    }

    /// <summary>An older version has kept its id under the server's address, too.</summary>
    [Fact]
    public void WhoHasLoggedOutIsNotSignedInAgainAfterAVisitElsewhere()
    {
        // The old layout is written by hand: one id and the address of its server. The first
        // TurnTo has to take it over with GUEST_1 still in place.
        ServerAddresses.World = null;
        Preferences.Set(Constants.Key.GUEST_SERVER, "one:20001");
        Preferences.Set(Constants.Key.GUEST_SNS_ID, "GUEST_1");
        GuestAccounts.TurnTo("one:20001", formerServer: null);
        Assert.Equal("GUEST_1", Preferences.GetText(Constants.Key.GUEST_SNS_ID));
        WorldClient.Get().Connect("one", 20001);
        GameManager.Get().scene!.SignOut();
        // Going to another server and back is the test. On the way back the empty id left by
        // SignOut has to be found, not the GUEST_1 that was known before under the server's
        // address.
        ServerAddresses.World = "stranger:20001";
        GuestAccounts.TurnTo("one:20001", formerServer: null);
        ServerAddresses.World = null;
        GuestAccounts.TurnTo("one:20001", formerServer: null);
        Assert.Equal("", Preferences.GetText(Constants.Key.GUEST_SNS_ID));
    }

    /// <summary>It holds the keys to the accounts on all other servers. An id is also kept when the player has got a name.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AServerCannotFillThePlayersFile(bool hasName)
    {
        // One login brings 300 answers with different ids, the first about a million characters
        // long and the others about a thousand. Keeping them all would take some 1.3 million
        // characters, against the 10,000 bytes allowed below. Without a name, a sign-up result
        // follows each, so that these ids count as taken, too.
        Serve(_world, (peer, packet) =>
        {
            for (var i = 0; packet.type == Packet.Type.Login && i < 300; i++)
            {
                var answer = SignedIn();
                answer.snsID = $"{i}{new string('9', i == 0 ? 1_000_000 : 1_000)}";
                answer.didSignup = hasName;
                peer.Send(answer);
                if (!hasName)
                    peer.Send(new Signup.Result());
            }
        });
        _world.PlayAsGuest();
        _world.Host.StepSeconds(3);
        Host.Current.Preferences.Flush();
        // The lower bound makes sure that something was written at all.
        Assert.InRange(new FileInfo(Path.Combine(Host.Current.Options.DataFolder!, "preferences.json")).Length, 1, 10_000);
    }

    /// <param name="Sent">The id with which the player comes.</param>
    /// <param name="Answer">The id that the server gives back.</param>
    public sealed record Visit(string Sent, string Answer)
    {
        /// <summary>
        /// Goes into didSignup of the login result; without it the game asks for a name before it
        /// goes on to the edge server.
        /// </summary>
        public bool HasName { get; init; } = true;

        /// <summary>What the player without one then chooses.</summary>
        public string? NewName { get; init; }

        /// <summary>What the string table says of the server.</summary>
        public string Host { get; init; } = "one:20001";
        /// <summary>
        /// Serves both as the stored server id and as the number in the ServerHost key that gets
        /// Host.
        /// </summary>
        public int Channel { get; init; }
        public string Language { get; init; } = "English";

        // What the program was told
        public string? Server { get; init; }
        /// <summary>
        /// The address that Server had before; upper and lower case do not matter.
        /// </summary>
        public string? Formerly { get; init; }
        public string? Content { get; init; }

        /// <summary>
        /// Sets myGame for the length of the visit; the id answered there must not replace the
        /// guest's own.
        /// </summary>
        public bool IsInGame { get; init; }

        /// <summary>What another version has written about the last id.</summary>
        public string? Realm { get; init; }
    }

    /// <summary>
    /// Other tests call this one to get to the open name dialog. The hint about a missing account
    /// has to be hidden here because this player came with no id;
    /// AGuestsAccountSurvivesWhateverServersDo checks the opposite for a guest whose account is
    /// gone.
    /// </summary>
    [Fact]
    public void ReturnAloneLeadsANewcomerToTheQuestionForAName()
    {
        _world.Host.StepUntil(() => Host.Current.Objects.FindAll<Button>().Exists(button => button.IsDefault), "Play was offered");
        _world.Host.StepSeconds(1);
        _world.Host.Press(Key.Return); // Play now
        _world.Host.StepUntil(() => Host.Current.Objects.FindFirst<Popup_CreateAccount>() != null, "the player was asked for a name");
        Assert.False(Host.Current.Objects.FindFirst<Popup_CreateAccount>()!.txtMissing.GameObject.ActiveSelf);
    }

    [Fact]
    public void TheQuestionForANameTakesTypingUntilEscapeCancelsIt()
    {
        ReturnAloneLeadsANewcomerToTheQuestionForAName();
        var field = Host.Current.Objects.FindFirst<Popup_CreateAccount>()!.inputName;
        _world.Host.StepUntil(() => field.IsEditing, "the field had the caret");
        // The field is still empty, so this must be refused on the spot, with an error at the
        // field and the caret still in it.
        _world.Click("Use this name");
        Assert.True(field.IsEditing && field.Error != "");
        _world.Host.Press(Key.Escape);
        Assert.Null(Host.Current.Objects.FindFirst<Popup_CreateAccount>());
        Assert.Contains(Host.Current.Objects.FindAll<Text>(), static text => text.Text == "You need a name to play");
        // After the cancelling, the whole way to the question must work a second time, again by
        // key alone.
        _world.Host.Press(Key.Return); // Start again
        ReturnAloneLeadsANewcomerToTheQuestionForAName();
    }

    [Fact]
    public void TheServerJudgesHowLongANameMayBe()
    {
        ReturnAloneLeadsANewcomerToTheQuestionForAName();
        var dialog = Host.Current.Objects.FindFirst<Popup_CreateAccount>()!;
        // The dialog must not cut or refuse a long name itself. After the server's refusal it is
        // still open with all 40 letters, and the player still has no name.
        var name = new string('o', 40);
        dialog.inputName.Text = name;
        dialog.OnOK();
        _world.Host.StepUntil(() => !GameManager.Get().IsLoadingShown, "the server had answered");
        Assert.Equal((true, name, ""), (dialog.IsAlive, dialog.inputName.Text, MyPlayer.Get()!.@public.name));
    }

    [Fact]
    public void AServerMayWelcomeANewcomer()
    {
        // This login result lacks didSignup, so the name question comes; the message of the
        // successful sign-up then has to appear in the label.
        Serve(
            _world,
            Answer<Login>(new LoginResult { player = new TPlayer { id = 1 } }) + Answer<Signup>(new Signup.Result { message = "Welcome!" })
        );
        _world.PlayAsGuest();
        _world.EnterName("Otter");
        _world.Host.StepUntil(() => Host.Current.Objects.FindFirst<Popup_CenterLabel>()?.text.Text == "Welcome!", "the player read it");
    }

    [Fact]
    public void ANameThatIsRefusedWithoutAWordIsToldToThePlayer()
    {
        // The sign-up is refused with a status and no message, so the text at the field has to
        // come from the game itself.
        Serve(_world, Answer<Login>(new LoginResult()) + Answer<Signup>(new Signup.Result { status = StatusCode.ALREADY_EXIST_NAME }));
        _world.PlayAsGuest();
        _world.EnterName("Otter");
        _world.Host.StepUntil(() => !GameManager.Get().IsLoadingShown, "the server had answered");
        Assert.NotEqual("", Host.Current.Objects.FindFirst<Popup_CreateAccount>()!.inputName.Error);
    }

    [Fact]
    public void ANameThatGoesToNobodyLeavesNoCover()
    {
        // The connection is closed while the dialog is open, so no answer to the name can come.
        // The cover goes up all the same and has to go by itself within 30 seconds, or the player
        // would be stuck behind it.
        ReturnAloneLeadsANewcomerToTheQuestionForAName();
        WorldClient.Get().CloseSilently();
        var dialog = Host.Current.Objects.FindFirst<Popup_CreateAccount>()!;
        dialog.inputName.Text = "Otter";
        dialog.OnOK();
        Assert.True(GameManager.Get().IsLoadingShown);
        _world.Host.StepUntil(static () => !GameManager.Get().IsLoadingShown, "the cover was gone", seconds: 30);
    }

    [Fact]
    public void EscapeOnTheStartScreenOffersToQuit()
    {
        _world.Host.StepUntil(() => Host.Current.Objects.FindAll<Button>().Exists(button => button.IsDefault), "Play was offered");
        _world.Host.StepSeconds(1);
        // The first Escape opens the question, the second closes it without quitting, which leaves
        // no dialog open.
        _world.Host.Press(Key.Escape);
        Assert.Equal(LocalizerUtility.L("AlertExitGame"), SignInWorld.Alert);
        _world.Host.StepSeconds(1);
        _world.Host.Press(Key.Escape);
        _world.Host.StepSeconds(1);
        Assert.False(DialogKeys.Get().IsAnyOpen);

        // Escape must lead to the question about quitting also when such an alert is on the
        // screen.
        GameManager.Get().AlertThen("No entry", static () => { });
        _world.Host.Press(Key.Escape);
        Assert.Equal(LocalizerUtility.L("AlertExitGame"), SignInWorld.Alert);
    }

    [Fact]
    public void WhoWritesTheNameCanDeleteTheAccount()
    {
        _world.SignUp("Otter");
        _world.Tap();
        var popup = GameManager.Get().SpawnPopup_Withdrawal("")!;
        // The name must match in case, so otter deletes nothing; spaces around it do not count, as
        // the second try shows. A match leads on to one more question, which Yes answers.
        popup.inputName.Text = "otter";
        _world.Click("OK");
        Assert.Equal("The name does not match. Nothing was deleted.", SignInWorld.Alert);
        // The alert goes first, since the OK that is clicked next has to be the one in the dialog
        // below.
        GameManager.Get().GetPopup<Popup_Alert>()!.OnClickToOK();

        popup.inputName.Text = " Otter ";
        _world.Click("OK");
        _world.Click("Yes");
        _world.Host.StepUntil(
            () => SignInWorld.Alert == "Your account was deleted. Thank you for playing!",
            "the player was back at the start"
        );
        _world.Click("OK");
        _world.SignUp("Otter"); // somebody new, and the name is free
        _world.Tap();
    }

    [Fact]
    public void AClansLeaderHasToStay()
    {
        _world.SignUp("Otter");
        _world.Tap();
        // Founding a clan makes the player its leader; the second that follows lets the answer
        // arrive before the account is to be deleted.
        WorldClient.Get().Ask<CreateClan.Result>(new CreateClan { name = "Ponders" });
        _world.Host.StepSeconds(1);
        // The name is right, so the refusal can come from nothing but the clan.
        GameManager.Get().SpawnPopup_Withdrawal("").inputName.Text = "Otter";
        _world.Click("OK");
        Assert.Equal(LocalizerUtility.L("Popup_DeleteAccount_6"), SignInWorld.Alert);
    }

    [Fact]
    public void ANameIsAskedForUntilItIsWelcome()
    {
        _world.SignUp("Otter");
        _world.Tap();
        Engine.Services.Preferences.Delete(Constants.Key.GUEST_SNS_ID); // another player on the same machine
        GameManager.Get().scene!.RestartSignIn();

        _world.PlayAsGuest();
        // Names that differ only in case count as the same here, so otter is refused while Otter
        // exists, and the reason is shown at the field.
        _world.EnterName("otter");
        _world.Host.StepUntil(
            () => _world.Host.Host.Objects.FindFirst<Popup_CreateAccount>() is { inputName.Error: not "" },
            "the player read why not"
        );
        _world.Click("Cancel");
        _world.Click("Start again");
        _world.PlayAsGuest(); // the account waited
        _world.EnterName("Newt");
        _world.Tap();
        Assert.Equal("Newt", MyPlayer.Get()!.@public.name);
    }

    [Fact]
    public void OtherAccountsAreOfferedWithTheirServiceAndNeverTakeTheGuestsPlace()
    {
        _world.SignUp("Otter");
        _world.Tap();
        var guest = MyPlayer.Get()!.id;
        var wallet = new Wallet();
        var accounts = new Accounts();
        OutsideServices.Wallet = wallet;
        // One double serves both, and with the wallet all three give the same bare id 7. The
        // prefix of the service is what keeps the accounts apart: ETH_7, FB_7, APPLE2_7.
        OutsideServices.Accounts[LoginType.FACEBOOK] = OutsideServices.Accounts[LoginType.APPLE2] = accounts;
        foreach (
            var (label, name, id) in new[] { ("Wallet", "Rich", "ETH_7"), ("Facebook", "Known", "FB_7"), ("Apple", "Ripe", "APPLE2_7") }
        )
        {
            GameManager.Get().scene!.RestartSignIn();
            // The first click in each round meets a service that returns null, as when the player
            // cancels. The button must still be there for the second click, which signs in.
            wallet.Address = accounts.Id = null; // the player thinks better of it, and then does it
            _world.Click(label);
            wallet.Address = accounts.Id = "7";
            _world.Click(label);
            _world.EnterName(name);
            _world.Tap();
            Assert.Equal(id, GameManager.Get().GetSNSID());
            Assert.NotEqual(guest, MyPlayer.Get()!.id);
        }
        OutsideServices.Wallet = null; // guests are for where there is no other way
        OutsideServices.Accounts.Clear();
        // Three other accounts have been signed in since, and the guest's id must have outlasted
        // them.
        GameManager.Get().scene!.RestartSignIn();
        _world.PlayAsGuest();
        _world.Tap();
        Assert.Equal(guest, MyPlayer.Get()!.id);
    }

    [Fact]
    public void AServiceThatNeverAnswersCanBeGivenUp()
    {
        // A silent service leaves the game waiting. Start again has to be within reach during that
        // time, and a second try must lead to the name question as usual.
        var accounts = new Accounts("7") { IsSilent = true };
        OutsideServices.Accounts[LoginType.FACEBOOK] = accounts;
        _world.Click("Facebook");
        _world.Click("Start again");
        accounts.IsSilent = false;
        _world.Click("Facebook");
        _world.EnterName("Known");
    }

    [Fact]
    public void TheServerLearnsWhatTheOutsideServicesKnow()
    {
        using var folder = new TestContent().Write("json", """{"countryCode":"NZ"}""");
        using var location = new ContentServer(folder.Folder);
        ServerAddresses.Location = location.Address + "live/";
        var services = new AppServices();
        OutsideServices.AppServices = services;
        OutsideServices.Attribution = services;
        FireBaseManager.Instance.GameObject.Destroy(); // it has looked for the services already
        _world.Host.Step();
        // Reading the property brings a new manager into being, which then finds the services set
        // above; the steps give it time to do so.
        _ = FireBaseManager.Instance;
        _world.Host.Step(3);
        // This token comes before the player is signed in and has to be kept until then: early is
        // the first of the tokens compared at the end.
        services.BringToken("early");
        var sent = new List<Packet>();
        WorldClient.Get().sendCallback = sent.Add;

        _world.PlayAsGuest();
        // Await instead of StepUntil, as the login depends on the country code from the web
        // server.
        _world.Host.Await(() => MyPlayer.Get() != null, "the world server had answered");
        var login = sent.Single(packet => packet.type == Packet.Type.Login).Get<Login>()!;
        // The country comes from the location server and the install id from the outside services,
        // while the empty snsID marks a newcomer.
        Assert.Equal(("NZ", "install-1", "", 3), (login.countryCode, login.appsFlyerID, login.snsID, login.loginType));
        _world.EnterName("Otter");
        _world.Tap();
        // An empty token must cause no message, so the list below goes from early straight to new.
        services.BringToken("");
        services.BringToken("new");
        _world.Host.Step(2);
        var tokens = sent.Where(packet => packet.type == Packet.Type.UpdatePushToken);
        Assert.Equal(["early", "new"], tokens.Select(packet => packet.Get<UpdatePushToken>()!.pushToken));
    }

    /// <summary>
    /// A stored choice goes before DefaultServerID: 0 leads to zero although the default is 5. A
    /// negative one counts as no choice and gives five, a default that is no number counts as 0,
    /// and a server without a host in the table, as 2 here, ends at 127.0.0.1.
    /// </summary>
    [Theory]
    [InlineData("5", null, "five"), InlineData("5", 0, "zero"), InlineData("none", null, "zero"), InlineData("5", -1, "five")]
    [InlineData("none", 2, "127.0.0.1")]
    public void TheStringTableNamesTheWorldServer(string usual, int? stored, string host)
    {
        _world.Host.StepUntil(() => _world.Scene.panelLoginAndroid.ActiveSelf, "the player could sign in");
        // A World address would go before the string table, so it has to be gone.
        ServerAddresses.World = null;
        Localizer.Get().AddString("DefaultServerID", usual);
        Localizer.Get().AddString("ServerHost_0", "zero:20001");
        Localizer.Get().AddString("ServerHost_5", "five:20001");
        if (stored is { } id)
            Engine.Services.Preferences.Set(Constants.Key.SELECTED_SERVER_ID, id);
        _world.Scene.ConnectNow();
        Assert.Equal((host, 20001), (WorldClient.Get().address, WorldClient.Get().port));
    }

    [Fact]
    public void TheGameSpeaksTheLanguageThatThePlayerChose()
    {
        _world.Host.StepUntil(() => _world.Scene.panelLoginAndroid.ActiveSelf, "the player could sign in");
        // The change has to take effect at once, for item names as for the buttons, and has to
        // survive the new start below.
        _world.Scene.language.Value = 1;
        Assert.Equal("빌린 왕관", ResourceItem.Get(51009)!.name);
        _world.Click("바로 플레이");
        _world.Start();
        Assert.Equal("Korean", Localizer.Get().GetLanguage());
    }

    [Fact]
    public void AnAlertOverTheNameDialogTakesReturn()
    {
        Serve(_world, (peer, packet) =>
        {
            // One login gets two messages in this order: the first opens the name dialog, the
            // second lays an alert over it. The type argument names the request that is answered,
            // not the reply, which is why the alert stands under Login as well.
            Answer<Login>(new LoginResult { player = new TPlayer { id = 1 } })(peer, packet);
            Answer<Login>(new network.Alert { text = "Your save is gone." })(peer, packet);
        });
        _world.PlayAsGuest();
        _world.Host.StepUntil(() => SignInWorld.Alert == "Your save is gone.", "the alert came");
        _world.Host.StepSeconds(1);
        // Return must close the alert alone; the dialog below stays open and gets the caret back.
        _world.Host.Press(Engine.Input.Key.Return);
        _world.Host.StepSeconds(1);
        Assert.Null(SignInWorld.Alert);
        Assert.True(_world.Host.Host.Objects.FindFirst<Popup_CreateAccount>()!.inputName.IsEditing);
    }

    /// <summary>What goes wrong; what the player reads. Afterwards everything works, and the guest still has the same account.</summary>
    public static TheoryData<string, Action<SignInWorld>, string> Setbacks =>
        new()
        {
            {
                "nobody is there",
                world => ServerAddresses.World = "server:9",
                NoAnswer + "\nCheck your connection and try again.\nServer: server:9"
            },
            { "accepts and closes", world => Serve(world, opened: peer => peer.Link!.Close()), Lost },
            { "says nothing", world => Serve(world), Lost },
            {
                "only pings",
                world => Serve(world, (peer, packet) => peer.Send(new Ping { time = 1 }), peer => peer.Send(new Ping { time = 1 })),
                NoAnswer
            },
            {
                "refuses",
                world => Serve(world, Answer<Login>(new LoginResult { status = -18, message = "See you on Monday." })),
                "See you on Monday."
            },
            {
                "wants a newer game",
                world => Serve(world, Answer<Login>(new LoginResult { status = StatusCode.LOW_VERSION })),
                "This version of the game is too old"
            },
            { "refuses without a word", world => Serve(world, Answer<Login>(new LoginResult { status = -1 })), NoAnswer },
            { "has no edge server", world => Serve(world, Answer<Login>(SignedIn())), NoAnswer },
            { "has an edge server that is down", world => Serve(world, Answer<Login>(SignedIn(":9"))), NoAnswer },
            { "has an edge server without an address", world => Serve(world, Answer<Login>(SignedIn("nowhere"))), NoAnswer },
            {
                "has an edge server that refuses",
                world =>
                {
                    // The login itself succeeds and points to port 3, where the second listener
                    // turns the player away. In the cases above, port 9 is left without a
                    // listener, and nowhere names no port at all.
                    Serve(world, Answer<Login>(SignedIn(":3")));
                    world.Network.Listen(3, () =>
                        new Peer { Got = Answer<LoginEdge>(new LoginEdge.Result { status = -43, message = "Full house!" }) }
                    );
                },
                "Full house!"
            },
            { "lets the player in twice", world => Serve(world, Answer<Login>(new Disconnected { reason = 1 })), "You were signed out" },
            {
                "goes away before the tap",
                world =>
                {
                    // Here the usual servers do their work; the loss comes between the finished
                    // sign-in and the tap.
                    world.Host.StepUntil(() => world.Scene.Complete, "the player was signed in");
                    world.Network.Break();
                },
                Lost
            },
        };

    /// <summary>
    /// Each case starts from an existing account, meets its setback after a new start, and ends
    /// with the usual servers back. The id at the end must be the first one: none of these failures
    /// may cost the guest the account.
    /// </summary>
    [Theory, MemberData(nameof(Setbacks))]
    public void WhateverTheServerDoesThePlayerReadsItAndGoesOn(string server, Action<SignInWorld> happen, string text)
    {
        _world.SignUp("Otter");
        _world.Tap();
        var id = MyPlayer.Get()!.id;
        _world.Start();
        happen(_world);

        _world.Host.StepUntil(() => SignInWorld.Alert != null, $"the player read about a server that {server}", 40);
        Assert.StartsWith(text, SignInWorld.Alert);
        // Further tries or late failures during this time must not pile up a second alert.
        _world.Host.StepSeconds(20);
        Assert.Single(_world.Host.Host.Objects.FindAll<Popup_Alert>());

        // Undoes the case that points to port 9; Listen then takes the world port back from the
        // scripted peers.
        ServerAddresses.World = $"server:{TestWorld.WorldPort}";
        _world.Servers.Listen();
        _world.Click("OK");
        _world.Tap();
        Assert.Equal(id, MyPlayer.Get()!.id);
        Assert.Null(_world.Host.Host.Objects.FindFirst<Popup_Loading>());
    }

    /// <summary>Who comes to a full one is asked again, also if it only closes the door.</summary>
    [Theory]
    [InlineData(2, false, "Full house!"), InlineData(30, true, Lost)]
    public void AmongSeveralChannelsThePlayerChoosesAndIsRemembered(int count, bool scrolls, string refusal)
    {
        // SignedIn without an address starts with no edge servers, so the list holds just the
        // channels added here, on the ports from 101 up. Two of them get listeners: channel 1
        // turns the player away, channel 2 lets the player in.
        var result = SignedIn();
        for (var id = 1; id <= count; id++)
            result.edgeServers.Add(
                new TEdgeServer
                {
                    id = id,
                    name = $"Channel {id}",
                    host = $":{100 + id}",
                }
            );
        Serve(_world, Answer<Login>(result));
        _world.Network.Listen(101, () =>
            refusal == Lost
                ? new Peer { Got = static (peer, _) => peer.Link!.Close() }
                : new Peer { Got = Answer<LoginEdge>(new LoginEdge.Result { status = -43, message = refusal }) }
        );
        _world.Network.Listen(102, () => new Peer { Got = Answer<LoginEdge>(new LoginEdge.Result { serverID = 2 }) });
        _world.PlayAsGuest();
        Wait();
        var list = Picker()!.GameObject.GetComponentInChildren<ScrollView>()!;
        // The list is as high as its content up to 600 and scrolls beyond that: two channels fit,
        // thirty do not.
        var height = list.GameObject.Rectangle!.Height;
        Assert.InRange(height, 100, 600);
        Assert.Equal(Math.Min(600, list.Content!.Height), height);
        Assert.Equal(scrolls, list.Content.Height > height);

        _world.Click("Channel 1");
        _world.Host.StepUntil(() => SignInWorld.Alert == refusal, "the player read it");
        _world.Click("OK");
        // A refusal must lead back to the choice, whether it came with a message or as a closed
        // connection.
        Wait();
        _world.Click("Channel 2");
        _world.Host.StepUntil(() => _world.Scene.Complete, "the player was signed in there");
        // The id is stored under the key from which a later sign-in takes its server.
        Assert.Equal(2, Preferences.GetInt(Constants.Key.SELECTED_SERVER_ID));

        Popup_SelectChannel? Picker() => _world.Host.Host.Objects.FindFirst<Popup_SelectChannel>();

        void Wait()
        {
            _world.Host.StepUntil(() => Picker() != null, "the player was asked");
            _world.Host.StepSeconds(0.5f);
        }
    }

    [Fact]
    public void AConnectionLostInTheLobbyLeadsToANewSignInByItself()
    {
        _world.SignUp("Otter");
        _world.Tap();
        _world.Network.Break();
        // From the lobby the way leads to the start without a question: a toast gives the reason,
        // and no alert has to be closed. Tap then needs no other click, since the guest is signed
        // in by the stored id.
        _world.Host.StepUntil(() => GameManager.Get().scene is Scene_Login, "the player was back at the start");
        _world.Host.Step(2);
        Assert.Equal(Lost, _world.Host.Host.Objects.FindFirst<Popup_Toast>()?.text.Text); // or it would look like a crash
        Assert.Null(SignInWorld.Alert);
        _world.Tap();
    }

    /// <summary>
    /// The news comes before the reason for the end, each on a line of its own, and if both are the
    /// same the text appears once. In a match the game first tries to get back, so the wait is
    /// longer and the reason is NoAnswer instead of Lost.
    /// </summary>
    [Theory]
    [InlineData(false, "Back at five.", $"Back at five.\n{Lost}")]
    [InlineData(true, "Back at five.", $"Back at five.\n{NoAnswer}")]
    [InlineData(false, Lost, Lost)]
    public void WhyAServerClosesIsReadBeforeTheWayLeadsToTheStart(bool isInMatch, string news, string read)
    {
        _world.SignUp("Otter");
        _world.Tap();
        if (isInMatch)
        {
            GameManager.Get().scene!.GoScene("Scene_Match");
            _world.Host.StepUntil(() => GameManager.Get().scene is MatchScene, "the match had begun");
            _world.Host.StepSeconds(6);
        }
        // New connections are closed at once from here on, while the existing ones last until
        // Break. The news is dispatched in between, as if the server had sent it just before its
        // end.
        Serve(_world, opened: peer => peer.Link!.Close());
        GameManager.Get().DispatchEvent(GameEventType.SOCKET_GOT_PACKET, Packet.For(new network.Alert { text = news }));
        _world.Network.Break();
        _world.Host.StepSeconds(isInMatch ? 25 : 3);
        // Drops what follows after the second line, such as advice. In the third case the alert
        // must have a single line, or a second one would show up in the comparison.
        Assert.Equal(read, string.Join('\n', SignInWorld.Alert!.Split('\n').Take(2)));

        _world.Servers.Listen();
        _world.Host.Press(Key.Return); // the news is still open below
        _world.Tap();
    }

    /// <summary>It had to wait, since something else covered the screen.</summary>
    [Fact]
    public void WhyAServerClosesIsReadAlsoWhenItComesDuringARequest()
    {
        _world.SignUp("Otter");
        _world.Tap();
        _world.Host.StepSeconds(1);
        // The cover keeps the alert from opening, and the connection breaks while it is up. The
        // waiting news must not get lost with the connection.
        GameManager.Get().ShowLoading();
        GameManager.Get().DispatchEvent(GameEventType.SOCKET_GOT_PACKET, Packet.For(new network.Alert { text = "Back at five." }));
        _world.Network.Break();
        _world.Host.StepSeconds(3);
        Assert.StartsWith("Back at five.", SignInWorld.Alert);
    }

    /// <summary>
    /// The first half breaks the connection three times and expects a return to the match after
    /// each. The second lets nobody back: the door shuts either on arrival or, with
    /// isBehindTheDoor, after a login that looked successful. In both cases the game has to give up
    /// and say so.
    /// </summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void AMatchComesBackAfterEachLossAndDoesNotKnockForEver(bool isBehindTheDoor)
    {
        _world.SignUp("Otter");
        _world.Tap();
        var sent = new List<Packet.Type>();
        EdgeClient.Get().sendCallback = packet => sent.Add(packet.type);
        GameManager.Get().scene!.GoScene("Scene_Match");
        _world.Host.StepUntil(() => GameManager.Get().scene is MatchScene, "the match had begun");
        for (var losses = 1; losses <= 3; losses++)
        {
            _world.Host.StepSeconds(6);
            _world.Network.Break();
            // Lets the clients notice the break; right after it their signedIn could still be true
            // from before, and the wait below would end too soon.
            _world.Host.Step(2);
            _world.Host.StepUntil(() => EdgeClient.Get().signedIn && WorldClient.Get().signedIn, "the player was signed in again");
            // The list is not cleared in the loop, so the count equals the losses when each return
            // asks for the last room just once.
            Assert.Equal((true, losses), (GameManager.Get().scene is MatchScene, sent.Count(type => type == Packet.Type.JoinLastRoom)));
        }

        var knocks = 0;
        _world.Host.StepSeconds(6);
        Serve(
            _world,
            (peer, packet) =>
            {
                if (packet.type != Packet.Type.Login)
                    return;
                peer.Send(SignedIn());
                peer.Link!.Close();
            },
            peer =>
            {
                knocks++;
                if (!isBehindTheDoor)
                    peer.Link!.Close();
            }
        );
        _world.Network.Break();
        _world.Host.StepSeconds(30);
        Assert.StartsWith(NoAnswer, SignInWorld.Alert);
        // At least one further try, but no endless ones. A login that is answered before the link
        // closes must not make the game begin its tries afresh, or the second case could go past
        // 10.
        Assert.InRange(knocks, 2, 10);
    }

    /// <summary>A server that ends takes connections up to its last moment.</summary>
    [Fact]
    public void AMatchWaitsForAServerThatStillSlamsTheDoor()
    {
        _world.SignUp("Otter");
        _world.Tap();
        GameManager.Get().scene!.GoScene("Scene_Match");
        _world.Host.StepSeconds(7);
        // For eight seconds new connections are opened and closed at once, which must not yet end
        // the match. Then the usual servers listen again, and five seconds have to do for both
        // logins.
        Serve(_world, opened: peer => peer.Link!.Close());
        _world.Network.Break();
        _world.Host.StepSeconds(8);
        _world.Servers.Listen();
        _world.Host.StepSeconds(5);
        Assert.Equal((true, true), (WorldClient.Get().signedIn, EdgeClient.Get().signedIn));
        Assert.IsType<MatchScene>(GameManager.Get().scene);
    }

    /// <summary>No other message tells a server of a new language.</summary>
    [Fact]
    public void ANewLoginInAMatchIsNoNewConnection()
    {
        _world.SignUp("Otter");
        _world.Tap();
        var sent = new List<Packet.Type>();
        EdgeClient.Get().sendCallback = packet => sent.Add(packet.type);
        GameManager.Get().scene!.GoScene("Scene_Match");
        _world.Host.StepUntil(() => GameManager.Get().scene is MatchScene, "the match had begun");
        _world.Host.StepSeconds(6);
        // This login goes over a connection that still stands, so it must not ask for the last
        // room. After the break below there is a new connection, and then exactly one JoinLastRoom
        // is due.
        GameManager.Get().scene!.LoginEdge(withLoading: false);
        _world.Host.StepSeconds(1);
        Assert.DoesNotContain(Packet.Type.JoinLastRoom, sent); // the player is in the room

        _world.Network.Break();
        _world.Host.Step(2);
        _world.Host.StepUntil(() => EdgeClient.Get().signedIn && WorldClient.Get().signedIn, "the player was signed in again");
        Assert.Equal((true, 1), (GameManager.Get().scene is MatchScene, sent.Count(type => type == Packet.Type.JoinLastRoom)));
    }

    [Fact]
    public void WhoCannotBeFollowedInTimeIsNotFollowedLater()
    {
        Peer? edge = null;
        Serve(_world, Answer<Login>(SignedIn(":3")) + KeepAlive);
        _world.Network.Listen(3, () => edge = new Peer
            {
                Got = (peer, packet) =>
                {
                    KeepAlive(peer, packet);
                    // Received holds the present packet already, so 1 means the first edge login;
                    // later ones get a ping and no result.
                    if (peer.Received.Count(static each => each.type == Packet.Type.LoginEdge) == 1)
                        Answer<LoginEdge>(new LoginEdge.Result())(peer, packet);
                },
            });
        _world.PlayAsGuest();
        _world.Tap();
        MyPlayer.Get()!.tplayer = new TPlayer { id = 1 }; // of which the edge server has to hear first
        var hasFollowed = false;
        // The callback may run only after the edge login has been answered, which does not happen
        // in time. The alert ends the attempt, and the late result sent below must not set off the
        // callback any more.
        GameManager.Get().scene!.GoToEdge(0, () => hasFollowed = true);
        _world.Host.StepUntil(() => SignInWorld.Alert != null, "the player heard that nobody answers", 16);
        Assert.StartsWith(NoAnswer, SignInWorld.Alert);
        Assert.False(GameManager.Get().IsLoadingShown);

        edge!.Send(new LoginEdge.Result());
        _world.Host.StepSeconds(1);
        Assert.False(hasFollowed);

        // Among the setbacks, a server that says nothing counts as Lost and one that pings as
        // NoAnswer. These pings keep the connection up, so that the missing edge result is what
        // the player hears about.
        static void KeepAlive(Peer peer, Packet packet)
        {
            if (packet.type is Packet.Type.Ping or Packet.Type.Login or Packet.Type.LoginEdge)
                peer.Send(new Ping { time = 1 });
        }
    }

    [Fact]
    public void TheStartShowsNothingOfTheMatchThatGoesOnWithoutThePlayer()
    {
        _world.SignUp("Otter");
        _world.Tap();
        _world.BeginMatch(RoomMode.JUMP);
        // The program starts anew while the match goes on at the server, whose news must not reach
        // the start screen.
        _world.Start();
        _world.Host.StepUntil(() => _world.Scene.Complete, "the player was signed in");
        // At a quarter of a second per frame these are 1,040 frames. Each is checked, since a
        // briefing that came and went within a longer step would be missed.
        for (var seconds = 0f; seconds < 260; seconds += 0.25f) // until all have read how far the others got
        {
            _world.Host.StepFrame(0.25f);
            Assert.Null(_world.Host.Host.Objects.FindFirst<Popup_Briefing>());
        }
    }

    [Fact]
    public void AMatchThatEndsDuringANewLoginDoesNotStopIt()
    {
        _world.SignUp("Otter");
        _world.Tap();
        GameManager.Get().scene!.GoScene("Scene_Match");
        _world.Host.StepUntil(() => GameManager.Get().scene is MatchScene, "the match had begun");
        _world.Host.StepSeconds(6);
        using var location = new TestWebServer();
        // The paused location server holds the new login between connected and signedIn, which
        // opens the gap in which the match can end.
        location.Pause();
        ServerAddresses.Location = location.Address;
        _world.Network.Break();
        _world.Host.Step(2);
        _world.Host.StepUntil(() => WorldClient.Get().connected, "the world server was there again");
        GameManager.Get().scene!.GoScene(Scenes.Lobby);
        _world.Host.StepUntil(() => Host.Current.Scenes.IsLoaded(Scenes.Lobby), "the match was over");
        // Makes sure that the lobby came up during the login and not after it; otherwise the rest
        // would prove nothing.
        Assert.False(WorldClient.Get().signedIn);

        location.Resume();
        _world.Host.Await(() => WorldClient.Get().signedIn, "the player was signed in again");
    }

    [Fact]
    public void DuringMaintenanceThePlayerReadsTheNoticeAndTriesAgain()
    {
        using var folder = new TestContent().Write("status.json", """{"version":1,"inspection":"Back at five."}""");
        using var server = new ContentServer(folder.Folder);
        ServerAddresses.Content = server.Address;
        // The login scene is open already, so it has to be forced to load again, now with the
        // content address set.
        _world.Scene.GoScene(Scenes.Login, forced: true);
        _world.Host.Await(() => SignInWorld.Alert == "Back at five.", "the player read the notice");
        // Cleared before OK, so that the new try meets no notice.
        ServerAddresses.Content = null;
        _world.Click("OK");
        _world.SignUp("Otter");
        _world.Tap();
    }

    [Fact]
    public void AnUnreadableManifestIsReportedUntilThePlayerHasReadIt()
    {
        using var folder = new TestContent().Write("status.json", """{"version":1}""").Write("android/Sounds.json", "oops");
        using var server = new ContentServer(folder.Folder);
        ServerAddresses.Content = server.Address;
        _world.Scene.GoScene(Scenes.Login, forced: true);
        _world.Host.Await(() => SignInWorld.Alert != null, "the player was told");
        var scene = _world.Scene;
        // The same scene object after ten seconds shows that the game does not start over by
        // itself under the alert.
        _world.Host.StepSeconds(10);
        Assert.Same(scene, _world.Scene);
        Assert.StartsWith("The update could not be", SignInWorld.Alert);
    }

    [Fact]
    public void ALargeUpdateIsAskedAboutUntilThePlayerAgrees()
    {
        // 2 << 20 is 2,097,152 letters. Random ones out of 26 carry about 4.7 bits each and pack
        // to a little over half, which gives the 1 MB in the question; the fixed seed keeps the
        // text the same in each run.
        var letters = new Random(1).GetItems("abcdefghijklmnopqrstuvwxyz".AsSpan(), 2 << 20);
        using var source = new TestContent().Write("Bundles.txt", "/ Commons").Write("Letters.txt", new string(letters));
        using var packed = new TestContent();
        new ContentPacker(source.Folder).Pack(packed.Folder);
        using var server = new ContentServer(packed.Folder);
        ServerAddresses.Content = server.Address;
        _world.Scene.GoScene(Scenes.Login, forced: true);
        // No must bring the same question again, and Yes lets the sign-in go on.
        foreach (var answer in (string[])["No", "Yes"])
        {
            _world.Host.Await(() => SignInWorld.Alert?.StartsWith("An update is available (1 MB)") == true, "the player was asked");
            _world.Click(answer);
        }
        _world.Host.Await(() => _world.Scene.panelLoginAndroid.ActiveSelf, "the update was there");
        _world.SignUp("Otter");
    }

    /// <summary>The first screen and its alerts never hang on what was downloaded.</summary>
    [Fact]
    public void AfterABrokenUpdateThePlayerReadsItAndTriesAgain()
    {
        // Items.xml breaks off in the middle of a tag. The other two pages would replace the start
        // screen and the alert, the very things needed to report the failure.
        using var source = new TestContent()
            .Write("Bundles.txt", "/ Commons")
            .Write("Items.xml", "<Items><Row")
            .Write("Scenes/Scene_Login.xml", "")
            .Write("Prefabs/Popup/System/Popup_Alert.xml", "<Popup_Alert");
        using var packed = new TestContent();
        new ContentPacker(source.Folder).Pack(packed.Folder);
        using var server = new ContentServer(packed.Folder);
        ServerAddresses.Content = server.Address;
        // Twice, because one failed load must not spoil the report of the next.
        for (var i = 0; i < 2; i++)
        {
            _world.Scene.GoScene(Scenes.Login, forced: true);
            _world.Host.Await(() => SignInWorld.Alert?.StartsWith("The update could not be") == true, "the player was told");
            _world.Host.ExpectError("FailedLoad");
        }
        ServerAddresses.Content = null;
        _world.Click("OK");
        _world.SignUp("Otter");
    }

    [Fact]
    public void ANewcomerNeedsNoMouse()
    {
        _world.Host.StepUntil(() => _world.Scene.panelLoginAndroid.ActiveSelf, "the player could sign in");
        // Return does for each screen in turn what a click would: Play, the name, and the way into
        // the lobby. The name itself is set directly, without typing.
        PressReturn(); // play now
        _world.Host.StepUntil(() => _world.Host.Host.Objects.FindFirst<Popup_CreateAccount>() != null, "the player was asked for a name");
        _world.Host.Host.Objects.FindFirst<Popup_CreateAccount>()!.inputName.Text = "Otter";
        PressReturn();
        _world.Host.StepUntil(() => _world.Scene.Complete, "the player was signed in");
        PressReturn();
        _world.Host.StepUntil(() => Scenes.IsInLobby, "the lobby was there");

        void PressReturn()
        {
            _world.Host.StepSeconds(1);
            _world.Host.Press(Engine.Input.Key.Return);
        }
    }

    [Fact]
    public void InvitationsAreForThoseWhoHaveTime()
    {
        _world.SignUp("Otter");
        var sent = new List<Packet>();
        // Both clients write into one list, so the last entry is the latest packet whichever way
        // it went.
        WorldClient.Get().sendCallback = EdgeClient.Get().sendCallback = sent.Add;
        _world.Host.StepUntil(() => _world.Scene.Complete, "the player was signed in");
        Invite(1);
        // The player is signed in but not yet in the lobby, so the refusal goes out without a
        // question. Declined gives (0, false) when the last packet is no reply, so it is the
        // sender's number that tells a real refusal.
        Assert.Equal((1, false), Declined());

        _world.Tap();
        Invite(2);
        Invite(3);
        Assert.Equal("Mina invites you to a room", SignInWorld.Alert);
        _world.Click("No");
        Assert.Equal((3, false), Declined());
        Assert.Null(SignInWorld.Alert); // the newer one had taken the place of the older

        // Escape answers an invitation with No, whereas Return, tried next, must leave it open.
        Invite(5);
        _world.Host.StepSeconds(0.5f);
        _world.Host.Press(Engine.Input.Key.Escape);
        Assert.Equal((5, false), Declined());

        Invite(4);
        _world.Host.StepSeconds(0.5f);
        _world.Host.Press(Engine.Input.Key.Return); // meant for the chat
        Assert.NotNull(SignInWorld.Alert);
        _world.Click("Yes");
        // Room 40 is ten times sender 4, so the number and the secret are those of the invitation
        // that was accepted, not of an earlier one.
        Assert.Equal((40, "psst"), sent[^1].Get<JoinRoom>() is { } join ? (join.id, join.secret) : default);
        _world.Host.StepUntil(() => SignInWorld.Alert != null, "the player heard that there is no such room", 20);
        _world.Host.StepSeconds(1);
        Assert.Null(_world.Host.Host.Objects.FindFirst<Popup_Loading>());

        // Passes the invitation to the world client as a received packet. The room number is ten
        // times the sender's, which tells the invitations apart later.
        void Invite(long sender) =>
            WorldClient
                .Get()
                .DispatchEvent(
                    GameEventType.SOCKET_GOT_PACKET,
                    Packet.For(
                        new GotInvite
                        {
                            senderID = sender,
                            senderName = "Mina",
                            serverID = 1,
                            roomID = sender * 10,
                            roomSecret = "psst",
                        },
                        0
                    )
                );

        (long, bool) Declined() => sent[^1].Get<GotInviteReply>() is { } reply ? (reply.targetID, reply.answer) : default;
    }

    [Fact]
    public void WhoLeftATownForAnotherServerAndIsRefusedThereComesToTheLobby()
    {
        const int port = 103;
        // This edge server accepts the login and refuses the room, so the failure comes after the
        // town has been left.
        _world.Network.Listen(port, () =>
            new Peer
            {
                Got =
                    Answer<LoginEdge>(new LoginEdge.Result { serverID = 2 })
                    + Answer<JoinRoom>(new JoinRoom.Result { status = StatusCode.FAILED, message = "This room is full." }),
            }
        );
        _world.SignUp("Otter");
        _world.Tap();
        _world.EnterRoom(RoomMode.TOWN);
        GameManager.Get().loginResult!.edgeServers.Add(new TEdgeServer { id = 2, host = $":{port}" });
        // The room is asked for in the callback, since that has to wait for the login at server 2.
        GameManager.Get().scene!.ConnectEdge(2, static () => GameManager.Get().JoinRoom(10));
        _world.Host.StepUntil(() => SignInWorld.Alert != null, "the player heard of it");
        _world.Click("OK");
        // There is no town to go back to, so OK has to lead to the lobby.
        _world.Host.StepUntil(() => _world.Host.Host.Scenes.IsLoaded(Scenes.Lobby), "the lobby was there");
    }

    [Fact]
    public void WhoLeavesATownForARoomOnAnotherServerStaysThere()
    {
        _world.SignUp("Otter");
        _world.Tap();
        _world.EnterRoom(RoomMode.TOWN);
        var town = Room.Get()!.id;
        var servers = GameManager.Get().loginResult!.edgeServers;
        // Server 2 gets the address of the first one: for the game it is another server, while the
        // usual one answers and can create the room.
        servers.Add(new TEdgeServer { id = 2, host = servers[0].host });
        GameManager
            .Get()
            .scene!.ConnectEdge(2, static () => GameManager.Get().CreateRoom("Melons", RoomMode.TOWN, "", 1, 0, playMode: true));
        // Room.Get can still give the town for a while, so the id is compared with the one noted
        // above.
        _world.Host.StepUntil(
            () => Room.Get() is { } room && room.id != town && MyPlayerUnit.Get() != null,
            "the player was in the room",
            20
        );
        // Something left over from the town could still pull the player out of the new room; three
        // seconds must pass without that and without an alert.
        _world.Host.StepSeconds(3);
        Assert.Equal((true, null), (GameManager.Get().scene is Scene_Game, SignInWorld.Alert));
    }

    /// <summary>
    /// Takes the world port over from whoever listened there, with a new Peer for each connection.
    /// Without got, packets are not answered; without opened, nothing happens on arrival.
    /// Connections that exist already go on until Break, which is why tests with a player in the
    /// lobby or a match call both.
    /// </summary>
    private static void Serve(SignInWorld world, Action<Peer, Packet>? got = null, Action<Peer>? opened = null) =>
        world.Network.Listen(TestWorld.WorldPort, () => new Peer { Got = got, Opened = opened });

    /// <summary>
    /// Replies when a packet is a request of type T, whose packet type is read from an empty T.
    /// Handlers can be joined with +; each then sees every packet and passes over the types of the
    /// others.
    /// </summary>
    private static Action<Peer, Packet> Answer<T>(Message answer)
        where T : Message, new() =>
        (peer, packet) =>
        {
            if (packet.type == Packet.TypeOf(new T()))
                peer.Send(answer);
        };

    /// <summary>
    /// Gives a finished account with player 1, so no name is asked for. Without edge the server
    /// list stays empty; with ":9" it holds one server, at port 9 and with no host of its own.
    /// </summary>
    private static LoginResult SignedIn(string? edge = null)
    {
        var result = new LoginResult
        {
            didSignup = true,
            player = new TPlayer { id = 1 },
        };
        if (edge != null)
            result.edgeServers.Add(new TEdgeServer { id = 1, host = edge });
        return result;
    }
}
