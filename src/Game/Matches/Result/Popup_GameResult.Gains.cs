/*
 * Builds the second page of the result in two steps. RefreshOnce calls RefreshGains,
 * RefreshAchievements and RefreshRewards, which write the fixed texts and icons, while OnNext
 * turns the page and starts the animations. FillGauge and CountExperience run side by side on one
 * Gain and bring the level and the experience in the player's record up to date on the way. In PvE
 * OnNext comes first, called while the verdict is made, so neither step may rely on the other
 * having run.
 */
using System.Globalization;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// The second page: what the player gained, and how far the next level is.
public sealed partial class Popup_GameResult
{
    private const int AchievementDone = 2;
    private const float GaugeSeconds = 0.5f,
        AchievementsStay = 0.5f,
        CheerSeconds = 0.8f;

    // Gains in most rooms
    public GameObject? normalHBox;
    public Text txtGotGameMoney = null!;
    public Text txtGotEXP = null!;
    public Text txtBonus = null!;

    // Items that make matches worth more
    public Cell_ResultBonus imgCoinBonus = null!;
    public Cell_ResultBonus imgExpBonus = null!;

    // Gains in PvE and on jump courses
    public GameObject? pvepHBox;
    public Text txt_pve_GotGameMoney = null!;
    public Text txt_pve_GotExp = null!;

    public Text txtLevel = null!;

    /// <summary>Says that the level is new.</summary>
    public GameObject newLevel = null!;

    public Text txtEXP = null!;
    public Text txtPercent = null!;
    public Bar sliderEXP = null!;

    // These two take turns in one place
    public CanvasGroup panelAchievements = null!;
    public CanvasGroup panelRewards = null!;

    public Cell_ResultAchievement[] achievementItems = [];
    public Cell_ResultReward[] rewardItems = [];

    // The names of achievements
    public Color openColor;
    public Color doneColor;

    /// <summary>
    /// Both tests need the player's game record. A NEW_ESCAPE room here, and a story below, count
    /// as having something even with an empty list, so the panel is shown all the same.
    /// </summary>
    private bool HasAchievements => _myTRoomPlayer!.game!.achievements.Count > 0 || _room!.mode == RoomMode.NEW_ESCAPE;
    private bool HasRewards => _myTRoomPlayer!.game!.rewards.Count > 0 || _room!.isStoryMode;

    /// <summary>Turns to the second page.</summary>
    public void OnNext()
    {
        PlayClick_Default();
        if (_room?.isPVEMode == false)
            GameManager.Get().HideAllPopups<Popup_Briefing>(); // how the others did: it would cover who stands on the podium now
        panelTeamResult.SetActive(false);
        panelPersonalResult.SetActive(true);
        Scene_Game.Get()?.FramePodium(isBesideTable: false);
        if (_myTRoomPlayer == null)
            return;
        var account = _myTRoomPlayer.@private ??= new TPlayerPrivate();
        // A snapshot taken before the animations, since CountExperience writes account.exp at
        // every step and FillGauge raises the level. OnNext counts on one call per match: another
        // would start from the raised figures.
        var gain = new Gain(account.exp, account.maxEXP, _myTRoomPlayer.game!.gotEXP, _myTRoomPlayer.@public!.level);
        txtLevel.Text = gain.Level.ToString(CultureInfo.InvariantCulture);
        newLevel.SetActive(false);
        if (gain.Amount > 0)
            PlayFX("SFX_UI_Result_EXP_Gauge");
        FillGauge(gain, _myTRoomPlayer.@public);
        CountExperience(gain, account);
        ShowAchievementsThenRewards();
    }

    public void RefreshEXP(int exp, int maxEXP) => txtEXP.Text = $"{Utility.ToMoneyNum(exp)} / {Utility.ToMoneyNum(maxEXP)}";

    private static void ShowBonus(Cell_ResultBonus cell, TItem item, ResourceItem row, double now)
    {
        cell.GameObject.SetActive(true);
        cell.GetComponent<Image>()!.Sprite = row.sprite;
        cell.txtRatio.Text = $"+{(int)(row.paramFloat * 100)}%";
        // With 30 hours left, 1.25 days are cut to 1, and one more makes D-2. An untilAt of 0
        // means no end, so there is nothing to count down.
        cell.txtDDay.Text = item.untilAt == 0 ? "" : $"D-{(int)((item.untilAt - now) / Utility.SecondsOfDay) + 1}";
    }

    private void RefreshGains(TPlayerGame me)
    {
        var isPlain = _room!.isPVEMode || _room.isJumpMode;
        normalHBox?.SetActive(!isPlain);
        pvepHBox?.SetActive(isPlain);
        (isPlain ? txt_pve_GotExp : txtGotEXP).Text = Utility.ToMoneyNum(me.gotEXP);
        (isPlain ? txt_pve_GotGameMoney : txtGotGameMoney).Text = Utility.ToMoneyNum(me.gotGameMoney);
        if (isPlain)
            return;
        txtBonus.Text = string.Create(CultureInfo.InvariantCulture, $"x{_troom!.bonusRatio:0.0}");
        txtBonus.SetActive(_troom.bonusRatio != 1); // it would say nothing
        imgCoinBonus.GameObject.SetActive(false);
        imgExpBonus.GameObject.SetActive(false);
        var now = WorldClient.Get().serverTime;
        // There is one cell for each kind, so of several running items the last one in the bag
        // stays. An item with both tags shows as a coin bonus only.
        foreach (var item in MyPlayer.Get()?.bag ?? [])
        {
            if (item.GetData() is not { } row || item.untilAt != 0 && item.untilAt < now)
                continue;
            if (row.ContainsTag(Tag.COIN_BONUS))
                ShowBonus(imgCoinBonus, item, row, now);
            else if (row.ContainsTag(Tag.EXP_BONUS))
                ShowBonus(imgExpBonus, item, row, now);
        }
    }

    private void RefreshAchievements(TPlayerGame me)
    {
        panelAchievements.SetActive(HasAchievements);
        // Goes by the slots and not by the tasks: tasks beyond the last slot are left out, and
        // slots without a task stay hidden.
        foreach (var (i, slot) in achievementItems.Index())
        {
            slot.GameObject.SetActive(false);
            if (_room!.mode == RoomMode.NEW_ESCAPE)
                ShowMapReward(slot, me.rewardIDs.ElementAtOrDefault(i));
            else if (me.achievements.ElementAtOrDefault(i) is { } task)
                ShowAchievement(
                    slot,
                    Utility.LoadResource<Sprite>($"Units/ModeAchievements/{task.id}.png"),
                    LocalizerUtility.L($"ModeAchievement_{task.id}"),
                    task.state >= AchievementDone
                );
        }
    }

    /// <summary>
    /// Looks the id up among the rewards of the map. If the map, the reward or its sprite is
    /// missing, the slot stays as the caller left it, hidden.
    /// </summary>
    private void ShowMapReward(Cell_ResultAchievement slot, int id)
    {
        if (
            ResourceMap.Get(_troom!.mapID)?.rewards.FirstOrDefault(each => each.id == id) is { } reward
            && reward.sprite.Get() is { } sprite
        )
            ShowAchievement(slot, sprite, reward.name, isDone: false);
    }

    private void ShowAchievement(Cell_ResultAchievement slot, Sprite? sprite, string name, bool isDone)
    {
        slot.GameObject.SetActive(true);
        slot.imgIcon.Sprite = sprite;
        slot.objDone.SetActive(isDone);
        slot.txtName.Text = name;
        slot.txtName.Color = isDone ? doneColor : openColor;
    }

    private void RefreshRewards(TPlayerGame me)
    {
        panelRewards.SetActive(HasRewards);
        foreach (var (i, slot) in rewardItems.Index())
        {
            slot.GameObject.SetActive(i < me.rewards.Count);
            if (i >= me.rewards.Count)
                continue;
            var reward = me.rewards[i];
            var row = ResourceItem.Get(reward.dataID);
            var isRedSoul = row?.id == ItemIDs.RED_SOUL;
            slot.imgIcon.Sprite = row?.sprite;
            slot.txtName.Text = row?.name ?? "";
            // Red souls are multiplied by the premium rate and cut to a whole number: 5 at a rate
            // of 1.5 are 7.5 and show as 7. Other rewards keep their count.
            slot.txtCount.Text = $"{(isRedSoul ? (int)(me.premiumRewardRate * reward.count) : reward.count)}";
            slot.imgPremium.SetActive(isRedSoul);
            if (isRedSoul)
                slot.imgPremium.Sprite = GlobalData.Get().GetPremiumSmallIcon(MyPlayer.Get()?.premiumLevel ?? 0);
        }
    }

    private void ShowAchievementsThenRewards()
    {
        var takeTurns = HasAchievements && HasRewards;
        panelAchievements.Alpha = 1;
        // With only one panel in use nothing has to wait. Otherwise the rewards are fully visible
        // after 2.5 seconds: 0.5 of rest, 1 of fading out and 1 of fading in.
        panelRewards.Alpha = takeTurns ? 0 : 1;
        if (takeTurns)
            panelAchievements
                .TweenAlpha(0, FadeSeconds)
                .Delay(AchievementsStay)
                .Ease(Ease.CubicIn) // can be read for most of that time
                .OnComplete(() => panelRewards.TweenAlpha(1, FadeSeconds));
    }

    /// <summary>Shows one new level at most, however large the gain.</summary>
    private void FillGauge(Gain gain, TPlayerPublic record)
    {
        // Say 80 of 100 with 50 gained at level 4, and 200 needed next. The bar goes from 0.8 to
        // 1, as 1.3 is clamped, then starts again at 0 and fills to 30 / 200 = 0.15, while the
        // level becomes 5.
        sliderEXP.GainFrom = gain.From;
        SetGauge(gain.From);
        Tween
            .Number(this, sliderEXP.Value, Math.Clamp(gain.To, 0, 1), GaugeSeconds, SetGauge)
            .OnComplete(() =>
            {
                if (!gain.IsLevelUp)
                    return;
                sliderEXP.GainFrom = 0;
                SetGauge(0);
                Tween.Number(this, 0, Math.Clamp(gain.ShareOfNextLevel, 0, 1), GaugeSeconds, SetGauge);
                record.level = gain.Level + 1;
                txtLevel.Text = record.level.ToString(CultureInfo.InvariantCulture);
                Cheer();
            });
    }

    /// <summary>A new level is easily overlooked.</summary>
    private void Cheer()
    {
        PlayFX("SFX_UI_Level_Up_Ingame");
        newLevel.SetActive(true);
        newLevel.Transform.LocalScale = new Vector3(2, 2, 1);
        newLevel.Transform.TweenScale(Vector3.One, CheerSeconds).Ease(Ease.ElasticOut);
    }

    private void SetGauge(double share)
    {
        sliderEXP.Value = (float)share;
        // Cut and not rounded, so that 100% appears only with a full bar: 0.996 still shows 99%.
        txtPercent.Text = $"({(int)(sliderEXP.Value * 100)}%)";
    }

    private void CountExperience(Gain gain, TPlayerPrivate account)
    {
        RefreshEXP(gain.Before, gain.Needed);
        // Stops at the need of this level; the rest is counted afterwards from 0. For 80 + 50 out
        // of 100 the label runs up to 100 / 100, then from 0 / 200 to 30 / 200.
        var end = gain.IsLevelUp ? gain.Needed : gain.Before + gain.Amount;
        Tween
            .Number(this, gain.Before, end, GaugeSeconds, value => RefreshEXP(account.exp = (int)Math.Round(value), account.maxEXP))
            .OnComplete(() =>
            {
                if (!gain.IsLevelUp)
                    return;
                // The final values are in the account before the second count starts, which
                // changes the label alone.
                account.exp = gain.Surplus;
                account.maxEXP = gain.NeededNext;
                RefreshEXP(account.exp, account.maxEXP);
                Tween.Number(this, 0, account.exp, GaugeSeconds, value => RefreshEXP((int)Math.Round(value), account.maxEXP));
            });
    }

    /// <summary>The experience of a match, added to what the player had before it.</summary>
    private sealed record Gain(int Before, int Needed, int Amount, int Level)
    {
        /// <summary>
        /// Where no need is known the share is 0. That avoids a division by zero and, as To is then
        /// 0 as well, rules out a level-up.
        /// </summary>
        public float From => Needed < 1 ? 0 : (float)Before / Needed;
        public float To => Needed < 1 ? 0 : (float)(Before + Amount) / Needed;
        public bool IsLevelUp => To >= 1;
        /// <summary>
        /// Read only after a level-up: 80 + 50 - 100 leaves 30. It may exceed NeededNext, which is
        /// why FillGauge clamps the share.
        /// </summary>
        public int Surplus => Before + Amount - Needed;
        public int NeededNext => GameData.Get().GetEXPToRise(Level + 1);
        public float ShareOfNextLevel => NeededNext < 1 ? 0 : (float)Surplus / NeededNext;
    }
}
