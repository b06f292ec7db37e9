/*
 * Enters a lobby or a match, lets the server or a caller do something unusual, and checks that the
 * client copes. Packets go in through Server.Push, and time only moves on when the test steps it,
 * so each check comes after steps or after StepUntil has seen the effect. Where the server's own
 * clock would interfere, IsClockStopped holds it still.
 */
using Hubbub.LocalServer;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Content;

/// <summary>What the monkey found. A logged error fails each of these, too.</summary>
public sealed class OddServerTests : IDisposable
{
    private readonly Preview _preview = new();

    public void Dispose() => _preview.Dispose();

    [Fact]
    public void ARefusedChatEmptiesThePage()
    {
        _preview.EnterLobby();
        var window = _preview.Open(nameof(Popup_GlobalChats)).GetComponent<Popup_GlobalChats>()!;
        _preview.Test.StepSeconds(1);
        window.SelectEdgeChat();
        window.OnEndEdit("Anybody?");
        // A line has to be there first, or the empty table at the end would prove nothing.
        _preview.Test.StepUntil(() => window.tableMessages.totalRows > 0, "a line was shown");

        window.SelectChat(null);
        _preview.Test.Step(2);
        Assert.Equal(0, window.tableMessages.totalRows);
    }

    /// <summary>
    /// The first two are no numbers to place anything at, so no drop may appear. 3e38 is still a
    /// finite float, below the largest of about 3.4e38, though its square is not; that drop must
    /// exist and have a position of finite length.
    /// </summary>
    [Theory]
    [InlineData(float.NaN, false)]
    [InlineData(float.PositiveInfinity, false)]
    [InlineData(3e38f, true)]
    public void ADropAtNoPlaceLeavesTheFieldWhole(float x, bool isNumber)
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.TOWN));
        _preview.Server.Push(
            new DropItemAdded
            {
                dropItem = new TDropItem
                {
                    id = 987,
                    posX = x,
                    item = new TItem { dataID = 3301 },
                },
            }
        );
        _preview.Test.StepSeconds(1);
        var drop = Scene_Game.Get()!.GetDropItemByID(987);
        // Without a drop the length counts as 0, which is finite, so in those cases only the first
        // half of the pair decides.
        Assert.Equal((isNumber, true), (drop != null, float.IsFinite(drop?.Transform.Position.Length() ?? 0)));
    }

    [Fact]
    public void AnOfferOfDisguisesInAnotherModeGoesAway()
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.TOWN));
        _preview.Server.Push(new ChangeObject { playerID = MyPlayerUnit.Get()!.tunit.id });
        _preview.Test.StepUntil(() => Popup_Slot.Get() != null, "the reels turned");
        // Popup_Slot was seen open just before, so finding none after these seconds means that it
        // went away by itself.
        _preview.Test.StepSeconds(11);
        Assert.Null(Popup_Slot.Get());
    }

    [Fact]
    public void ARentWithoutEndStillFitsOnACard()
    {
        _preview.EnterLobby();
        var card = Card_Item.Spawn(GameManager.Get().scene!.Transform);
        // So many days are millions of years, far past the year 9999 where DateTime ends. The card
        // must still find some text for them.
        card.Initialize(new TItem { dataID = 3301, days = int.MaxValue });
        Assert.NotEmpty(card.text_day!.GetComponent<Engine.UI.Text>()!.Text);
    }

    [Fact]
    public void AClanThatTheServerDoesNotDescribeHasNoCard()
    {
        _preview.EnterLobby();
        var card = _preview.Show<Popup_ClanInfo>();
        card.Initialize(clanID: 987_654);
        // The answer takes a while. Checking the card before the alert is up could judge it too
        // early.
        _preview.Test.StepUntil(() => _preview.Host.Objects.FindFirst<Popup_Alert>() != null, "the player was told");
        Assert.False(card.IsActiveAndEnabled);
    }

    [Fact]
    public void AServerNeedNotKnowPremiumTiers()
    {
        _preview.EnterLobby();
        GameManager.Get().HandleLoginResult(GameManager.Get().loginResult!); // what was asked before is forgotten
        var tiers = GameManager.Get().SpawnPopup_Normal<Popup_RedSoul_PremiumInfo>()!;
        Assert.Equal("50% to the next tier", tiers.txtRemainPercent.Text);
        Assert.Equal(0, MyPlayer.PercentOf(0, tier: 4)); // but one that does means the very top
    }

    [Fact]
    public void TheWorldChatGoesOnAfterTheServersClockWasSetBack()
    {
        _preview.EnterLobby();
        _preview.Test.StepUntil(Popup_GlobalChats.CanOpen, "the world's chat was there");
        var window = Popup_GlobalChats.Open();
        window.OnEndEdit("Anybody?");
        _preview.Server.IsClockStopped = true; // it would set the clock again
        _preview.Server.Push(new Ping { time = WorldClient.Get().serverTime - 3600 }, ServerKind.World);
        // Time for the earlier clock to arrive before the next line is said.
        _preview.Test.StepSeconds(2);
        // It differs from the first line, so that the search below can't be satisfied by what was
        // said before the clock changed.
        window.OnEndEdit("Hello?");
        _preview.Test.StepUntil(
            static () => ChatManager.Get().edgeServerChat!.messages.Values.Any(static line => line.text == "Hello?"),
            "it was said"
        );
    }

    [Fact]
    public void AFieldWithUnreadableVariablesStillLoads()
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.TOWN));
        var scene = Scene_Game.Get()!;
        var sent = new List<Packet>();
        // Listens only once the match is running, so both FieldReady packets awaited below are
        // sent after this point, not while entering.
        EdgeClient.Get().sendCallback += sent.Add;
        _preview.Server.Push(
            new WelcomeField
            {
                field = new TField { dataID = Room.Get()!.troom.mapID },
                me = scene.myPlayerUnit!.tunit,
                variablesData = [1, 2, 3],
            }
        );
        _preview.Test.StepUntil(() => sent.Count(static packet => packet.type == Packet.Type.FieldReady) == 2, "it came and was built");
    }

    [Theory]
    [InlineData(Room.State.IDLE)]
    [InlineData(Room.State.FINDING_MATCH)]
    public void ARoomWhoseFieldNeverComesIsGivenUp(int state)
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.TOWN));
        _preview.Server.IsClockStopped = true;
        // A copy, so that the new state reaches the client by the packet and not by changing the
        // room it already holds.
        var room = networkSerializer.Clone(Room.Get()!.troom);
        room.state = state;
        _preview.Server.Push(new JoinRoom.Result { room = room });
        _preview.Test.StepSeconds(1);
        _preview.Server.Push(new FieldUpdated { field = new TField() }); // news of a field is not the field
        // 110 seconds at 0.25 each make 440 frames, with a ping before every one, so a lost
        // connection can't be what ends the wait.
        for (var seconds = 0f; seconds < 110; seconds += 0.25f)
        {
            _preview.Server.Push(new Ping()); // the connection holds
            _preview.Test.StepFrame(0.25f); // the longest frame that counts in full
        }
        Assert.Null(_preview.Host.Objects.FindFirst<Popup_Loading>());
        Assert.Null(Room.Get());
    }
}
