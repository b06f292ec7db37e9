/*
 * Opens the level-up offer and the stat sheet of a PvE match and checks what they show, send and
 * leave behind. The constructor enters the match and waits until the room is playing. A test then
 * spawns a popup itself or lets the server push a packet, lets time pass through _preview.Test,
 * and reads the texts, Me.pvebuffLsit or the packets that reach EdgeClient's callback. xUnit makes
 * a new instance for each test, so no two tests share a match.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.UI;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The level-up offer and the stat sheet of a PvE match.</summary>
public sealed class PveChoiceTests : IDisposable
{
    private readonly Preview _preview = new();

    public PveChoiceTests()
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.PVE_01_1));
        _preview.Test.StepUntil(() => Hubbub.Game.Matches.Room.Get()!.isPlaying, "the match began");
        _preview.Server.IsClockStopped = true;
    }

    public void Dispose() => _preview.Dispose();

    private static MyPlayerUnit Me => MyPlayerUnit.Get()!;

    [Fact]
    public void AnUnansweredOfferDoesNotStayOverTheResult()
    {
        var popup = GameManager.Get().SpawnPopup_Normal<Popup_LevelUp>();
        popup.Init(isLevelup: false, BuffIDs.PVE_EVASION, BuffIDs.PVE_ATTACK_UP, BuffIDs.PVE_MAXHP_UP, callback: null, isFirst: false);
        // Nothing was pressed in the popup, so the offer is still unanswered when the result
        // opens. Its middle button must then be out of the focus's reach.
        _preview.PlayToTheResult();
        _preview.Test.StepSeconds(1);
        Assert.NotNull(Popup_GameResult.Open);
        Assert.False(_preview.Host.Interface.Focus.IsReachable(popup.cells[1].btn_Select));
        Assert.False(Scene_Game.Get()!.mapRoot!.podium!.steps.ActiveSelf); // the player has lost
    }

    [Fact]
    public void APickIsAlwaysSentButOnlyOrdinaryBuffsAreListed()
    {
        List<int> picks = [];
        EdgeClient.Get().sendCallback = packet =>
        {
            if (packet.type == Packet.Type.SetAddBuff)
                picks.Add(packet.Get<SetAddBuff>()!.buffID);
        };
        // All four picks must be sent, but only the first and the third end up in Me.pvebuffLsit.
        // 80199 and 80200 are neighbours on either side of that limit.
        int[] offers = [BuffIDs.PVE_ATTACK_UP, 80012, 80199, 80200];
        var closed = 0;
        foreach (var buff in offers)
        {
            var popup = GameManager.Get().SpawnPopup_Normal<Popup_LevelUp>();
            popup.Init(isLevelup: false, BuffIDs.PVE_EVASION, buff, BuffIDs.PVE_MAXHP_UP, () => closed++, isFirst: false);
            Assert.False(popup.img_Levelup.ActiveSelf || popup.btn_Reroll_Ad.IsActive() || popup.txt_Tooltip.IsActive());
            // This press must do nothing. If it counted, PVE_EVASION from cell 0 would turn up in
            // picks, and the comparison with offers would fail.
            popup.cells[0].btn_Select.Press(); // still spinning
            _preview.Test.StepUntil(() => popup.cells[0].btn_Select.Interactable, "the reels stood still", seconds: 2.1f);
            _preview.Click("Details");
            Assert.Equal(
                ("Dodge +10%", "10% more of the monsters’ attacks miss you."),
                (popup.cells[0].txt_BuffName.Text, popup.txt_Tooltip.Text)
            );
            popup.cells[1].btn_Select.Press();
            _preview.Test.StepSeconds(0.2f);
        }
        Assert.Equal(offers, picks);
        Assert.Equal([BuffIDs.PVE_ATTACK_UP, 80199], Me.pvebuffLsit);
        Assert.Equal(offers.Length, closed);
    }

    [Fact]
    public void AnEarlyKeyCountsOnceTheReelsStand()
    {
        var popup = GameManager.Get().SpawnPopup_Normal<Popup_LevelUp>();
        popup.Init(isLevelup: false, BuffIDs.PVE_EVASION, BuffIDs.PVE_ATTACK_UP, BuffIDs.PVE_MAXHP_UP, callback: null, isFirst: false);
        _preview.Test.StepSeconds(0.5f);
        _preview.Test.Press(Key.Digit1);
        // Nothing is picked during the spin, and once the reels stand the later key wins. Digit2
        // means cells[1], hence PVE_ATTACK_UP; the PVE_EVASION of Digit1 must not be added as
        // well.
        _preview.Test.Press(Key.Digit2);
        Assert.Empty(Me.pvebuffLsit);
        _preview.Test.StepSeconds(2);
        Assert.Equal([BuffIDs.PVE_ATTACK_UP], Me.pvebuffLsit);
    }

    [Fact]
    public void ANewOfferLiesAboveTheOneThatWaits()
    {
        int[] offers = [BuffIDs.PVE_ATTACK_UP, BuffIDs.PVE_EVASION];
        foreach (var buff in offers)
            _preview.Server.Push(
                new ClearStage
                {
                    level = 2,
                    buff_1 = buff,
                    buff_2 = BuffIDs.PVE_MAXHP_UP,
                    buff_3 = BuffIDs.PVE_CRITICAL_UP,
                }
            );
        _preview.Test.StepSeconds(3);
        // The offer pushed last lies on top, so the buffs come back in reverse: PVE_EVASION first,
        // then PVE_ATTACK_UP once the upper popup has been answered.
        foreach (var buff in offers.Reverse())
        {
            var cell = GameManager.Get().GetPopup<Popup_LevelUp>()!.cells[0];
            Assert.True(_preview.Host.Interface.Focus.IsReachable(cell.btn_Select));
            Assert.Equal(buff, cell.buffId);
            cell.btn_Select.Press();
            _preview.Test.StepSeconds(0.3f);
        }
        Assert.Null(GameManager.Get().GetPopup<Popup_LevelUp>());
    }

    [Fact]
    public void ABonusThatWasPickedTwiceSaysSo()
    {
        Me.pvebuffLsit.AddRange([BuffIDs.PVE_ATTACK_UP, BuffIDs.PVE_EVASION, BuffIDs.PVE_ATTACK_UP]);
        // Level 3 differs from the two picks, so a mark of 2 must come from counting pvebuffLsit.
        // Assert.Single also requires that PVE_EVASION, picked once, shows no mark.
        Update(new TBuff { dataID = BuffIDs.PVE_ATTACK_UP, level = 3 }, new TBuff { dataID = BuffIDs.PVE_EVASION, level = 1 });
        var marks = _preview.Host.Objects.FindFirst<Panel_Buffs>()!.GameObject.GetComponentsInChildren<Text>();
        Assert.Equal("2", Assert.Single(marks, static mark => mark.IsActiveAndEnabled).Text);
    }

    [Fact]
    public void TheOpenSheetFollowsTheBuffs()
    {
        var sheet = GameManager.Get().SpawnPopup_Normal<Popup_PlayerInfoPVE>();
        var attack = int.Parse(sheet.textAttack.Text);
        Assert.Equal("10% 150% 0% 0%", Read());

        Update(
            new TBuff { dataID = BuffIDs.PVE_CRITICAL_UP, level = 2 },
            new TBuff { dataID = BuffIDs.PVE_EVASION },
            new TBuff { dataID = BuffIDs.PVE_HPREGEN_UP, level = 1 },
            new TBuff { dataID = BuffIDs.PVE_ATTACK_UP, level = 4 }
        );
        // Critical level 2 adds 15 points to the 10% and 30 to the 150%. Evasion gives 5% even
        // with its level left at the default. Attack grows by half in whole numbers, so 25 would
        // become 37.
        Assert.Equal("25% 180% 5% +20%", Read());
        Assert.Equal($"{attack * 3 / 2}", sheet.textAttack.Text);

        string Read() =>
            $"{sheet.textCriticalPercent.Text} {sheet.textCriticalDamage.Text} {sheet.textEvasion.Text} {sheet.textHealingRegen.Text}";
    }

    private void Update(params TBuff[] buffs)
    {
        foreach (var buff in buffs)
            buff.untilAt = uint.MaxValue;
        // Decoding the encoded unit gives a separate copy, so Me.tunit keeps its old buffs until
        // the pushed update is handled. The new list replaces the former buffs instead of adding
        // to them.
        var unit = networkSerializer.Decode<TUnit>(networkSerializer.Encode(Me.tunit));
        unit.buffs = new TUnitBuffs();
        unit.buffs.buffs.AddRange(buffs);
        _preview.Server.Push(new UnitUpdated { unit = unit });
        _preview.Test.StepSeconds(0.5f);
    }
}
