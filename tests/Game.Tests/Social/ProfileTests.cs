/*
 * Plays a signed-in player, Otter, against a local server and checks what profiles, guestbooks,
 * name changes, pictures and premium places show and send. Most tests open a popup, call its
 * handlers or click texts on it, and then step the host until the answer can be seen, because a
 * reply needs further frames to arrive. Where somebody else has to act, Join adds a second player
 * who talks to the server in plain packets through Ask, so the server's view can be compared with
 * the popup. OpenOwn is the common way to the player's own profile and returns once its contents
 * are there.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Session;
using Hubbub.LocalServer.Web;
using network;
using SkiaSharp;

namespace Hubbub.Game.Tests.Social;

/// <summary>What players show of themselves, and what others write to them.</summary>
public sealed class ProfileTests : IDisposable
{
    /// <summary>
    /// xUnit creates this class anew for each test case, so no test sees the purchases, friends or
    /// guestbook entries of another.
    /// </summary>
    private readonly SocialWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void ThePlayerChangesTheOwnProfile()
    {
        var profile = OpenOwn();
        // The own profile offers the change of name, while reporting and befriending, which make
        // sense only for others, stay hidden.
        Assert.Equal((true, false, false), (profile.btNameChange.IsActive(), profile.btReport.IsActive(), profile.btAddFriend.IsActive()));

        _world.World.Host.StepSeconds(1);
        // After a second of frames the figure must still face the viewer, give or take one degree.
        Assert.Equal(0, _world.Find<UnitStage>().place.LocalEuler.Y, 1f);
        // The argument is a place in the list of titles: 1 puts on the title with data ID 4601,
        // and 0 takes any title off. Both changes are awaited in MyPlayer, not in the popup.
        profile.OnChooseTitle(1);
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.@public.title?.dataID == 4601, "the title was on");
        profile.OnChooseTitle(0);
        _world.World.Host.StepUntil(() => MyPlayer.Get()!.@public.title == null, "it was off again");

        profile.OnChangeIntroduction();
        // The tags are part of what the player typed and must come back as characters, not vanish
        // as formatting.
        _world.Find<Popup_Input>().input.Text = "Likes <b>fish</b>.";
        _world.Click("OK");
        _world.Read(profile, "Likes <b>fish</b>.");

        // One soul short of the price: OnOK has to answer with the alert and leave the dialog
        // usable, since the same instance is confirmed again below.
        MyPlayer.Get()!.wallet.UpdateCurrency(new TCurrency { type = (int)CurrencyType.RED_SOUL, amount = 49 });
        profile.OnChangeName();
        var change = _world.Find<Popup_ChangeName>();
        change.inputName.Text = "Heron";
        change.OnOK();
        _world.ReadAlert(LocalizerUtility.L("-118"));

        // Exactly the price is enough. The purchase takes 50 of 50 souls, so the wallet ends at 0
        // together with the new name.
        MyPlayer.Get()!.wallet.UpdateCurrency(new TCurrency { type = (int)CurrencyType.RED_SOUL, amount = 50 });
        change.OnOK();
        _world.Click("Buy");
        _world.World.Host.StepUntil(() => profile.txtName.Text.Contains("Heron"), "the new name was there");
        Assert.Equal((0, "Heron"), (MyPlayer.Get()!.wallet.redSoul, MyPlayer.Get()!.@public.name));
    }

    /// <summary>No server has to say that there is a list of friends.</summary>
    [Fact]
    public void AFriendIsNoStrangerAfterANewStart()
    {
        _world.Befriend("Heron", out var id);
        // This must be set before Start, so that the new start and its sign-in already run under
        // it.
        _world.World.Network.Sparing = new SparingServer(repliesFirst: true);
        _world.World.Start();
        _world.World.Tap();
        Popup_PlayerInfo.OpenAlone(id);
        var profile = _world.Find<Popup_PlayerInfo>();
        _world.World.Host.StepUntil(() => profile.txtName.Text.Contains("Heron"), "the profile was there");
        // The test never asks for the list of friends itself. That Heron can be messaged and not
        // added shows that the client knew about the friendship anyway.
        Assert.Equal((false, true), (profile.btAddFriend.IsActive(), profile.btMessageFriend.IsActive()));
    }

    [Fact]
    public void TheLongestIntroductionLeavesRoomForTheEmblems()
    {
        var profile = OpenOwn();
        profile.OnChangeIntroduction();
        var dialog = _world.Find<Popup_Input>();
        // Full-width characters up to the field's own limit take up the most room. Reading the
        // limit from the field keeps this the longest text if the limit changes.
        dialog.input.Text = new string('夜', dialog.input.Limit);
        _world.Click("OK");
        _world.World.Host.StepUntil(() => profile.txtIntroduction.Text.StartsWith('夜'), "the introduction was there");
        // The text is there, but the sizes below depend on the layout that follows it, so one more
        // frame is stepped before measuring.
        _world.World.Host.Step();
        // Taller than one row means that at least one whole row of emblems fits under the
        // introduction.
        Assert.True(profile.tableEmblems.GameObject.Rectangle!.Size.Y > profile.tableEmblems.rowHeight, "no emblem can be seen");
    }

    [Fact]
    public void TheTallestHatFitsIntoThePicture()
    {
        OpenOwn();
        var stage = _world.Find<UnitStage>();
        var figure = stage.Skin!;
        figure.SetAccessory(figure.hatTarget, ResourceItem.Type.HAT, new TItem { dataID = 51014 }); // a traffic light
        // The hat was put straight on the figure, past the profile, so the stage has to be told to
        // adjust its view before anything is measured.
        stage.MakeRoomForHat();
        // Makes sure that the hat really is a tall one. With a flat hat the check of the picture
        // would prove little.
        Assert.InRange(figure.HatHeight, 0.9f, 1.2f);
        var top = figure.hatTarget!.Transform.Position + Vector3.UnitY * figure.HatHeight;
        // The tip of the hat, projected into the picture, must lie in its upper fifth: with a
        // target 500 high, between 400 and 500. Above that it would be cut off, and below it the
        // figure would be smaller than needed.
        Assert.InRange(stage.view.WorldToScreen(top).Y, stage.view.Target!.Height * 0.8f, stage.view.Target.Height);
    }

    [Fact]
    public void TheLobbyShowsThePremiumTierAtOnceAndAfterANewStart()
    {
        // Sent as a bare packet, so no popup is involved that could refresh the lobby. The first
        // ReadTier then shows that the card follows the purchase, the second that the tier comes
        // back with a new sign-in.
        WorldClient.Get().SendPacket(new BuyChangeName { name = "Egret" }, null); // for all souls of the player
        ReadTier();
        GameManager.Get().scene!.RestartSignIn();
        _world.World.PlayAsGuest();
        _world.World.Tap();
        ReadTier();

        // The card is looked up again at each step, because the lobby is left and entered anew in
        // between. A missing lobby or card only counts as not yet.
        void ReadTier() =>
            _world.World.Host.StepUntil(
                static () =>
                    Scene_NewLobby.instance?.GameObject.GetComponentInChildren<Lobby_UserInfo>() is { } card
                    && card.premiumLevel.Sprite == GlobalData.Get().GetPremiumSmallIcon(1),
                "the lobby showed the tier"
            );
    }

    [Fact]
    public void SoulsThatArePlentifullyUsedBringABetterPlace()
    {
        var heron = _world.Join("Heron", out var id);
        heron.Ask<BuyChangeName.Result>(heron.World, new BuyChangeName { name = "Egret" }); // for all 50 souls of the player
        var place = heron.Ask<GetPremiumServiceInfo.Result>(heron.World, new GetPremiumServiceInfo());
        // The rate is in hundredths of a percent: 5000 here is what the profile below words as
        // "top 50%".
        Assert.Equal((1, 5000, 50, 0), (place.premiumLevel, place.premiumRate, place.premiumScore, place.todayBonusReward));

        Popup_PlayerInfo.Open(id);
        // Otter looks at Heron's profile, so the figures must be those of the profile's owner and
        // not of the one who looks.
        _world.Read(_world.Find<Popup_PlayerInfo>(), "50 souls spent, top 50%");

        // The player's own place comes from the server, too
        GameManager.Get().SpawnPopup_Normal<Popup_RedSoul_PremiumInfo>();
        _world.Read(_world.Find<Popup_RedSoul_PremiumInfo>(), "0 souls spent, top 100%");
        var overview = _world.Find<Popup_RedSoul_PremiumInfo>();
        // The list also fixes the order, best place first. There are five ranges but only four
        // premium levels in the list of rewards below.
        Assert.Equal(["Top 3%", "Top 3–10%", "Top 10–20%", "Top 20–50%", "Top 50–100%"], Texts(overview, "txtFirst"));

        _world.Click("Tier rewards");
        var benefits = _world.Find<Popup_RedSoul_PremiumInfo_Benefit>();
        Assert.Equal(["Premium 4", "Premium 3", "Premium 2", "Premium 1"], Texts(benefits, "txtName"));
        // Escape must close only the popup on top: the rewards go and the overview beneath them
        // stays.
        _world.World.Host.Press(Key.Escape);
        Assert.Equal((false, true), (benefits.IsActiveAndEnabled, overview.IsActiveAndEnabled));

        var notice = GameManager.Get().SpawnPopup_Normal<Popup_RedSoul_Premium_Notice>();
        _world.Read(notice, "0 souls spent, top 100%");
        Assert.Equal(["Premium 4", "Premium 3", "Premium 2", "Premium 1"], Texts(notice, "txtName"));

        // Finds texts by the name of their object, in the order of the hierarchy, so the lists
        // compared above check the order of the rows as well as their wording.
        static IEnumerable<string> Texts(Component popup, string name) =>
            popup.GameObject.GetComponentsInChildren<Text>().Where(text => text.GameObject.Name == name).Select(text => text.Text);
    }

    [Fact]
    public void AnOwnPictureIsSmallWhenItGoesOut()
    {
        using var folder = new TestContent();
        using var service = new LogoServer(folder.Folder, _world.World.Servers.Server);
        // Both addresses must point to the local service before a picture is chosen, since the
        // upload and the test's look into the folder have to meet there.
        Config.fixWebHost = ServerAddresses.Images = service.Address;
        using (var large = SKSurface.Create(new SKImageInfo(1000, 500)))
        using (var picture = large.Snapshot())
            File.WriteAllBytes(Path.Combine(folder.Folder, "pond.png"), picture.Encode().ToArray());
        File.WriteAllText(Path.Combine(folder.Folder, "pond.txt"), "A pond.");
        var desktop = (HeadlessDesktop)_world.World.Host.Host.Desktop;

        var profile = OpenOwn();
        // Without a file dialog the player still gets the usual warning first, and only after it
        // the alert that nothing can be chosen.
        desktop.HasFileDialog = false;
        profile.OnChangeLogo();
        _world.ReadAlert(LocalizerUtility.L("Popup_Profile_Warring"));
        _world.World.Host.Await(() => SignInWorld.Alert != null, "the player read something");
        _world.ReadAlert(LocalizerUtility.L("AlertNoFileDialog"));

        desktop.HasFileDialog = true;
        // Pairs a file with the alert it should cause. The text file is refused as no picture;
        // null stands for success, which shows itself by the file that arrives below.
        foreach (var (file, alert) in ((string, string?)[])[("pond.txt", LocalizerUtility.L("AlertNoPicture")), ("pond.png", null)])
        {
            // The choice has to be queued before the handler runs, because it is the answer the
            // dialog gives as soon as it opens.
            desktop.Choices.Enqueue(Path.Combine(folder.Folder, file));
            profile.OnChangeLogo();
            _world.ReadAlert(LocalizerUtility.L("Popup_Profile_Warring"));
            if (alert == null)
                continue;
            _world.World.Host.Await(() => SignInWorld.Alert != null, "the player read something");
            _world.ReadAlert(alert);
        }
        // The service keeps the picture under the player's ID and as a JPEG, although a PNG was
        // chosen.
        var kept = Path.Combine(folder.Folder, "players", $"{_world.Otter}.jpg");
        _world.World.Host.Await(() => File.Exists(kept), "the picture had arrived");
        // 1000 x 500 became 250 x 125: both sides are a quarter, so the proportions are kept.
        Assert.Equal(new Size(250, 125), ImageTexture.SizeOf(File.ReadAllBytes(kept)));
    }

    [Fact]
    public void ThePictureOfAnotherIsOnlyShownLarge()
    {
        _world.Join("Heron", out var id);
        Popup_PlayerInfo.Open(id);
        var profile = _world.Find<Popup_PlayerInfo>();
        // The handler is called only after the profile has arrived, as the picture and the
        // knowledge whose profile it is come with it.
        _world.World.Host.StepUntil(() => profile.contents!.ActiveSelf, "the profile was there");
        profile.OnChangeLogo();
        Assert.Null(SignInWorld.Alert);
        // The same handler that changes the own picture opens the zoom here, with the very sprite
        // the profile already shows and without the warning.
        Assert.Same(profile.imgLogo.Sprite, _world.Find<Popup_Zoom>().image.Sprite);
    }

    [Fact]
    public void AReusedChoiceMenuReportsBeforeItClosesAndKeepsNoOldChoices()
    {
        var game = GameManager.Get();
        var heard = new List<(int, bool)>();
        Open("Tea", "Cake");
        _world.Click("Cake");
        var menu = Open("Milk");
        // Tea and Cake must be gone from the second menu. Cancel is added by the menu itself and
        // is not among the choices passed in.
        Assert.Equal(["Milk", "Cancel"], menu.GameObject.GetComponentsInChildren<Button>().Select(button => button.Label));
        _world.Click("Cancel");
        // Cake is the second choice and reports index 1, counted from zero; Cancel reports -1. The
        // true beside each says that the menu was still open when it reported.
        Assert.Equal([(1, true), (-1, true)], heard);
        Assert.False(game.IsOpen(menu));

        Popup_Tooltip_Select Open(params string[] choices)
        {
            var opened = game.SpawnPopup_Normal<Popup_Tooltip_Select>();
            // Whether the menu is open is asked inside the callback, at the moment of the report.
            // Asked later, it would say nothing about the order of reporting and closing.
            opened.Initialize(choices, index => heard.Add((index, game.IsOpen(opened))));
            return opened;
        }
    }

    [Fact]
    public void AGuestbookHasItsWritersAndItsOwner()
    {
        var heron = _world.Join("Heron", out var id);
        Write("Nice pond!");
        // The owner has not opened the guestbook yet, so the news has to reach the client by
        // itself.
        _world.World.Host.StepUntil(Popup_PlayerInfo.HasNew, "the owner knew that somebody wrote");

        var profile = OpenOwn();
        _world.Click("Guestbook");
        _world.Read(profile, "Nice pond!");
        // Reading the page is what clears the mark; nothing else is clicked for it.
        _world.World.Host.StepUntil(() => !Popup_PlayerInfo.HasNew(), "it was no news any more");
        _world.Click("Nice pond!");
        _world.Click("Reply");
        _world.Find<Popup_Input>().input.Text = "Come in!";
        _world.Click("OK");
        _world.Read(profile, "Come in!");

        // Heron reads the book from the server. Single also proves that the reply hangs on the
        // entry and is not an entry of its own.
        var entry = heron.Ask<GetGuestbook.Result>(heron.World, new GetGuestbook { playerID = _world.Otter }).guestbooks.Single();
        Assert.Equal("Come in!", entry.reply!.text);
        var forged = new TGuestbook
        {
            parentID = entry.id,
            text = "No!",
            player = new TPlayer { id = _world.Otter },
        };
        // Only the owner of a guestbook may reply in it. Heron wrote the entry, but the book is
        // Otter's, so the server answers with a negative status.
        Assert.True(heron.Ask<PostGuestbook.Result>(heron.World, new PostGuestbook { guestbook = forged }).status < 0);

        _world.Click("Nice pond!");
        _world.Click("Delete");
        _world.World.Host.StepUntil(() => profile.objNoGuestbook.ActiveSelf, "the page was blank");

        // What comes while it is open joins the others
        profile.inputGuestbook!.Text = "Dear";
        Write("Back again!");
        _world.Read(profile.tableGuestbooks, "Back again!");
        // The new entry rebuilds the list while a draft stands in the field, and the draft must
        // survive that.
        Assert.Equal("Dear", profile.inputGuestbook.Text);

        // Also while the owner edits an entry
        _world.Click("Post");
        _world.Click("Dear");
        _world.Click("Edit");
        // Arrives while the dialog for "Dear" is open. The edit must still reach its own entry
        // afterwards, although the list has changed behind it.
        Write("Hello!");
        _world.Read(profile.tableGuestbooks, "Hello!");
        _world.Find<Popup_Input>().input.Text = "Dear diary";
        _world.Click("OK");
        _world.Read(profile.tableGuestbooks, "Dear diary");

        // Nothing is left of a writer who is no more
        heron.Ask<RemoveRegistration.Result>(heron.World, new RemoveRegistration { playerID = id, nickname = "Heron" });
        // The removal happens on the server, so the open page is asked to load its entries again.
        profile.RequestGetGuestbook();
        _world.World.Host.StepUntil(
            () => !profile.tableGuestbooks.GameObject.GetComponentsInChildren<Text>().Exists(text => text.Text == "Hello!"),
            "only the own entry was there"
        );

        // In an entry that is sent, player names whose guestbook it goes to. In one that is read,
        // it is the writer.
        void Write(string text) =>
            heron.Ask<PostGuestbook.Result>(
                heron.World,
                new PostGuestbook
                {
                    guestbook = new TGuestbook
                    {
                        text = text,
                        player = new TPlayer { id = _world.Otter },
                    },
                }
            );
    }

    [Fact]
    public void AVisitorWritesAnEntryAndEditsItWhole()
    {
        var heron = _world.Join("Heron", out var id);
        Popup_PlayerInfo.Open(id);
        var profile = _world.Find<Popup_PlayerInfo>();
        _world.Click("Guestbook");
        // The field exists only once the page is built, hence the null check, and it must be ready
        // for typing without a click.
        _world.World.Host.StepUntil(() => profile.inputGuestbook?.IsEditing == true, "there was a field to write in");
        profile.inputGuestbook!.Text = "You BASTARD";
        _world.Click("Post");
        _world.ReadAlert(LocalizerUtility.L("AlertContainsBadWord"));
        // Typed with spaces around it, but looked up without them from here on.
        profile.inputGuestbook.Text = " Nice nest! ";
        _world.Click("Post");
        _world.Read(profile.tableGuestbooks, "Nice nest!");

        // Taken from the server before the edit, to have the ID and the time of writing to compare
        // with.
        var entry = ReadBook();
        var answer = new TGuestbook
        {
            parentID = entry.id,
            text = "Thanks!",
            player = new TPlayer { id = id },
        };
        heron.Ask<PostGuestbook.Result>(heron.World, new PostGuestbook { guestbook = answer });
        profile.RequestGetGuestbook();
        _world.Read(profile, "Thanks!");

        // Recording starts after the first post, so the edit must be the one packet in the list.
        var sent = _world.RecordSent();
        Edit("Nice nest!", "Lovely nest!");
        _world.Read(profile.tableGuestbooks, "Lovely nest!");
        // An edit sends the whole entry, not only the new text. ID, writer, time and reply must
        // come along unchanged, or the edit would wipe them out.
        var edited = Assert.Single(sent).Get<PostGuestbook>()!.guestbook!;
        Assert.Equal(
            (entry.id, _world.Otter, "Otter", entry.createdAt, "Thanks!"),
            (edited.id, edited.player!.id, edited.player.@public!.name, edited.createdAt, edited.reply!.text)
        );
        Assert.Equal("Lovely nest!", ReadBook().text);

        // What is gone can't be edited, and the list no longer has it
        heron.Ask<DeleteGuestbook.Result>(heron.World, new DeleteGuestbook { guestbookID = entry.id });
        // The client still shows the entry that the server has dropped. The refusal has to lead to
        // an alert and to a reloaded, now blank page; the dialog stays open until Cancel.
        Edit("Lovely nest!", "Still there?");
        _world.ReadAlert(LocalizerUtility.L("Server_Profiles_NoEntry"));
        _world.World.Host.StepUntil(() => profile.objNoGuestbook.ActiveSelf, "the page was blank");
        _world.Click("Cancel");

        // Nor deleted again
        profile.inputGuestbook.Text = "Hello again";
        _world.Click("Post");
        _world.Read(profile.tableGuestbooks, "Hello again");
        heron.Ask<DeleteGuestbook.Result>(heron.World, new DeleteGuestbook { guestbookID = ReadBook().id });
        _world.Click("Hello again");
        _world.Click("Delete");
        _world.ReadAlert(LocalizerUtility.L("Server_Profiles_NoEntry"));
        _world.World.Host.StepUntil(() => profile.objNoGuestbook.ActiveSelf, "the page was blank");

        // What nobody took can be sent again
        WorldClient.Get().CloseSilently();
        profile.inputGuestbook.Text = "Hello?";
        _world.Click("Post");
        // Read straight after the click: with the connection closed, the text has to stay in the
        // field.
        Assert.Equal("Hello?", profile.inputGuestbook.Text);

        TGuestbook ReadBook() => heron.Ask<GetGuestbook.Result>(heron.World, new GetGuestbook { playerID = id }).guestbooks.Single();

        void Edit(string shown, string text)
        {
            _world.Click(shown);
            _world.Click("Edit");
            _world.Find<Popup_Input>().input.Text = text;
            _world.Click("OK");
        }
    }

    [Theory]
    [InlineData("Heron")]
    [InlineData("Otter")] // the player's own: nobody pays for no change
    public void ARefusedNameStillSignsInAgainAndReloadsTheProfile(string name)
    {
        // Takes the name "Heron", which is what makes the first case a refusal.
        _world.Join("Heron", out _);
        var profile = OpenOwn();
        profile.OnChangeName();
        var change = _world.Find<Popup_ChangeName>();
        change.inputName.Text = name;
        change.OnOK();
        // Recording begins between OK and Buy, so the purchase is the first packet in the list.
        var sent = _world.RecordSent();
        _world.Click("Buy");
        _world.World.Host.StepUntil(() => SignInWorld.Alert != null, "the player read why");
        // Even a refused purchase is followed by a new login at the edge server and a fresh
        // profile, in this order. Take(3) leaves out whatever is sent later.
        Assert.Equal(
            [Packet.Type.BuyChangeName, Packet.Type.LoginEdge, Packet.Type.GetPlayerInfo],
            sent.Take(3).Select(packet => packet.type)
        );
        // The player keeps the old name, and the refused one stays in the open dialog to be
        // corrected.
        Assert.Equal(("Otter", name), (MyPlayer.Get()!.@public.name, change.inputName.Text));
        Assert.True(GameManager.Get().IsOpen(change));
    }

    /// <summary>
    /// Clicks the player's name, so it works only where "Otter" can be clicked. It waits for the
    /// contents, because the popup exists before its data and callers read the fields at once.
    /// </summary>
    private Popup_PlayerInfo OpenOwn()
    {
        _world.Click("Otter");
        var profile = _world.Find<Popup_PlayerInfo>();
        _world.World.Host.StepUntil(() => profile.contents!.ActiveSelf, "the profile was there");
        return profile;
    }
}
