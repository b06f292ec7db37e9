/*
 * Pushes server messages into a running field and checks what the client shows, stores and sends
 * back. Enter, Push, Wait and SentOf come from the base class: a test enters a room, pushes one or
 * more messages, lets time pass, then reads the scene and the packets sent. Several tests push a
 * message twice or out of range on purpose, to pin down that repeats and unknown ids cause no
 * extra answer. OfferRevival is the common start of the tests about a fallen player.
 */
using System.Numerics;
using Hubbub.Engine.Objects;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>What any server may say in a field, and what the client answers.</summary>
public sealed class FieldMessageTests : MatchWorld
{
    [Theory]
    [InlineData("", false)]
    [InlineData("nonsense", false)]
    [InlineData("prevcomplete", true)]
    [InlineData("2", true)]
    public void ALabelsStepsRunTogetherOrInTurn(string playType, bool waits)
    {
        Enter(RoomMode.TOWN);
        // Both steps last one second. After 0.5 s the fade is half done, and the move has begun
        // only if the steps run together. After 1.5 s a label with joint steps is gone, while one
        // in turn is still moving. After 2.5 s both are gone.
        var fade = new TDirectingLabelValue { duration = 1, end_value = 1 };
        var move = new TDirectingLabelValue
        {
            directing_type = "MOVE",
            play_type = playType,
            duration = 1,
            end_vector_x = 100,
        };
        Push(new SendDirectingLabel { text = "Go", directings = { fade, move } });
        Wait(0.5f);
        var label = GameManager.Get().GetPopupNew<Popup_DirectingLabel>()!;
        Assert.InRange(label.canvasGroup.Alpha, 0.1f, 0.99f);
        Assert.Equal(waits, label.contentsRT.AnchoredPosition.X == 0);
        Wait(1);
        Assert.Equal(waits, label.IsActiveAndEnabled);
        Wait(1);
        Assert.False(label.IsActiveAndEnabled);
    }

    /// <summary>
    /// Two different messages that each end an open offer of revival.
    /// </summary>
    public static TheoryData<Message> EndsOfAnOffer =>
        [new ShowUnitDead { close = true }, new SetCamera { freeze = true, camera = "Arrival" }];

    [Theory]
    [MemberData(nameof(EndsOfAnOffer))]
    public void ARevivalThatTheServerInterruptsIsDeclinedOnce(Message interruption)
    {
        OfferRevival();
        // The interruption comes twice, yet the offer may be declined just once.
        Push(interruption, interruption);
        Assert.Null(Popup_Dead.Open);
        Assert.False(Assert.Single(SentOf<SelectUnitDeadReply>()).respawn);
    }

    [Fact]
    public void ANewOfferReplacesTheOldOneAndAVaccineNeedsNoReceipt()
    {
        OfferRevival();
        Push(new ShowUnitDead { canRespawn = true, cnt = 2 });
        Popup_Dead.Open!.OnUseVaccine();
        // Single also shows that the first offer, replaced by the second, sent no answer of its
        // own.
        var answer = Assert.Single(SentOf<SelectUnitDeadReply>());
        Assert.Equal((true, ""), (answer.respawn, answer.hashID));
    }

    [Fact]
    public void OneSectionOfAMapShowsAtATime()
    {
        Enter(RoomMode.TOWN);
        // The numeric orders pick from this list by index: 0 is the yard and 1 the roof.
        var sections = Scene.mapRoot!.blockObjects = [new GameObject("Yard"), new GameObject("Roof")];
        foreach (
            var (order, shown) in ((Message, string)[])
                [
                    (new SetPVERandomBlock { block = 1 }, "Roof"),
                    (new SetPVEBlock { block = "Roof" }, "Roof"),
                    (new SetPVEBlock { block = "Yard" }, "Yard"),
                    (new SetPVEBlock { block = "Cellar" }, ""),
                    (new SetPVERandomBlock { block = 0 }, "Yard"),
                    (new SetPVERandomBlock { block = 2 }, ""),
                    (new SetPVERandomBlock { block = -1 }, ""),
                ]
        )
        {
            Push(order);
            // Joining the names catches two sections shown at once, as "YardRoof", and gives an
            // empty text when none is shown. The orders build on each other, so "Yard" after an
            // unknown name also proves that a hidden section can return.
            Assert.Equal(shown, string.Concat(sections.Where(static each => each.ActiveSelf).Select(static each => each.Name)));
        }
    }

    [Fact]
    public void OnlyOwnChangesOfKnownVariablesAreSent()
    {
        Enter(RoomMode.TOWN);
        // Two values make ids 0 and 1 known; id 2 is not.
        var variables = Zlib.Compress(networkSerializer.Encode(new TFieldVariables { values = { 0, 5 } }));
        Push(new WelcomeField { field = Copy(Room.tfield!), variablesData = variables });
        Wait(1);
        Push(new FieldVariableUpdated { id = 0, value = 3 }, new FieldVariableUpdated { id = 2, value = 3 });
        // Variable 1 already holds 5, so this is no change and must not be sent. The 6 on the next
        // line is.
        Scene.SetFieldVar(1, 5, send: true);
        Scene.SetFieldVar(1, 6, send: true);
        // The server's change to id 0 is taken over, and the one to the unknown id 2 leaves it
        // reading 0. Neither is sent back, as the next line shows.
        Assert.Equal((3, 6, 0), (Scene.GetFieldVar(0), Scene.GetFieldVar(1), Scene.GetFieldVar(2)));
        Assert.Equal([(1, 6L)], SentOf<FieldVariableUpdated>().Select(static change => (change.id, change.value)));
    }

    [Fact]
    public void WhatIsBuiltWhileAMapLoadsStandsOnIt()
    {
        Enter(RoomMode.CUSTOM, isWaiting: true);
        var map = new TGameMap
        {
            sizeX = 2,
            sizeY = 2,
            sizeZ = 2,
        };
        // Two blocks each way make eight tiles. One shared instance will do, because the map is
        // encoded before it is sent.
        map.tiles.AddRange(Enumerable.Repeat(new TGameMapTile(), 8));
        // Both messages go in one push, so the tile arrives before the map has had time to load.
        // The client has to keep it and set it afterwards, or the loaded map would overwrite it.
        Push(
            new WelcomeField { field = Copy(Room.tfield!), mapData = Zlib.Compress(networkSerializer.Encode(map)) },
            new UpdateMapTile
            {
                posY = 1,
                tile = new TGameMapTile { tileID = 17 },
            }
        );
        Wait(1);
        Assert.Equal(17, (int?)Scene.terrain.GetMapTile(Vector3i.up)?.tileID);
    }

    [Fact]
    public void AnEmptySlotPutsTheWeaponAwayAndOneBeyondTheBagDoesNothing()
    {
        Enter(RoomMode.ESCAPE_EASY);
        var player = Copy(Room.myTRoomPlayer);
        player.gameBag = new()
        {
            items =
            {
                new TItem { id = 8, dataID = ItemIDs.VACCINE },
                new TItem { id = 9 },
            },
        };
        Push(new RoomPlayerUpdated { player = player });
        // Slot 0 holds item 8. Slot 1 holds an item without a dataID, which counts as empty and
        // sends 0. Slot 2 lies beyond the bag and sends nothing.
        for (var slot = 0; slot < 3; slot++)
            Scene.panelShortcut.OnClickItem(slot);
        Assert.Equal([8, 0], SentOf<SwitchWeapon>().Select(static choice => choice.itemID));
    }

    [Fact]
    public void AZombieReadsWhyTheKeysOfTheBagDoNothing()
    {
        Preview.EnterMatch(new RoomChoice(RoomMode.TOWN, "picnic"));
        Scene.OnTownChangeTeam();
        Me.position = new Vector3(-10, 0.5f, -12);
        Wait(1);
        // Makes sure that the player is a zombie and carries something, since an empty bag could
        // also explain a key that does nothing.
        Assert.Equal((true, 1), (Me.isZombie, Room.CountGameItems()));
        Scene.panelShortcut.OnClickItem(0);
        Wait(0.5f);
        Assert.Equal(["Zombies have to open the bag to use things."], Read(Scene.panelCenterLabel.GameObject));
    }

    [Fact]
    public void AnOwnCastThatComesBackIsNotMadeAgain()
    {
        const int banana = 1002; // two charges
        Enter(RoomMode.TOWN);
        Me.UseSkill(banana);
        var cast = Assert.Single(SentOf<UnitShotSkill>());
        cast.unitID = Me.tunit.id;
        // The first return of the own cast is taken as an echo: the count of packets stays 1 and
        // one charge is left. A second return finds no cast waiting for its echo, so it is carried
        // out, which gives two packets and no charge.
        Push(cast);
        Assert.Equal((1, 1), (CountSent(Packet.Type.UnitShotSkill), Me.GetSkillStackCount(banana)));
        Push(cast); // the server's own wish
        Assert.Equal((2, 0), (CountSent(Packet.Type.UnitShotSkill), Me.GetSkillStackCount(banana)));
    }

    [Fact]
    public void OnlyTheOwnUnitIsPushed()
    {
        Enter(RoomMode.TOWN);
        // The id belongs to some other unit, so the own motor must stay untouched.
        Push(new UnitKnockbacked3D { unitID = Me.tunit.id + 1, duration = 1 });
        Assert.Null(Me.starter.motor.knockbacked3D);
        Push(new UnitKnockbacked3D { unitID = Me.tunit.id, duration = 1 });
        Assert.NotNull(Me.starter.motor.knockbacked3D);
        Wait(1.1f);
        Assert.Null(Me.starter.motor.knockbacked3D);
    }

    [Fact]
    public void AnAchievementOfTheModeIsReplacedOrAppended()
    {
        Enter(RoomMode.TOWN);
        // The second 901 replaces the first in its place, so two entries remain in order of
        // arrival.
        Push([.. ((int[])[901, 902, 901]).Select(static id => new ModeAchievementUpdated { achievement = new TAchievement { id = id } })]);
        Assert.Equal([901, 902], Room.myTRoomPlayer.game!.achievements.Select(static each => each.id));
    }

    private void OfferRevival()
    {
        Enter(RoomMode.STORY1);
        MyPlayer
            .Get()!
            .bag.Add(
                new TItem
                {
                    id = 9000,
                    dataID = ItemIDs.VACCINE,
                    count = 1,
                }
            );
        // Works on a copy, so the client learns of the death from the message alone. The death is
        // pushed before the offer, as the offer is made to a fallen player.
        var fallen = Copy(Me.tunit);
        fallen.dead = true;
        Push(new UnitUpdated { unit = fallen }, new ShowUnitDead { canRespawn = true, cnt = 3 });
        Assert.NotNull(Popup_Dead.Open);
    }
}
