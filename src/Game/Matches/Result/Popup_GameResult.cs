using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// The end of a match: the best three on their podium, what the player did and what he gets for it. He stays for the next match or goes home.
/// </summary>
public sealed class Popup_GameResult : UIPopup
{
    private const int Places = 3;

    private static readonly HostLocal<Popup_GameResult?> Current = new();

    public Text txtHeader = null!;
    public Text txtTime = null!;
    public Text txtMode = null!;

    /// <summary>What he did: the numbers, and what they count.</summary>
    public Text[] numbers = [];

    public Text[] columns = [];
    public Icon[] icons = [];

    public Text txtLevel = null!;
    public Text txtGotEXP = null!;
    public Bar sliderEXP = null!;
    public Text txtGotGameMoney = null!;

    /// <summary>How many times the usual this room gives.</summary>
    public Text txtBonus = null!;

    public Panel_Bonuses panelBonuses = null!;

    /// <summary>Stays hidden; each reward is a copy of it.</summary>
    public GameObject prefabReward = null!;

    /// <summary>What stands behind a reward, by its grade.</summary>
    public Color[] grades = [];

    /// <summary>Everybody else, when the player asks.</summary>
    public Panel_TeamResult panelTeamResult = null!;

    public Button btOK = null!;
    public Particles confetti = null!;

    private int _shownSeconds;

    /// <summary>The one on the screen.</summary>
    public static Popup_GameResult? Open => Current.Value.OrNull();

    /// <summary>On the server's clock: when the next match can begin. 0 until that is known.</summary>
    [RuntimeState]
    public double timerUntil { get; set; }

    public void InitializeWhenEnded(Room room)
    {
        Current.Value = this;
        if (room is { mode: RoomMode.CUSTOM, troom.playMode: false })
        {
            OnOK(); // whoever tries out his own map wants to go on building it
            return;
        }
        Fill(room);
        Scene_Game.Get()?.ShowPodium([.. room.troom.players.OrderByDescending(player => player.game?.gotEXP ?? 0).Take(Places)]);
    }

    /// <summary>Ready for the next one.</summary>
    public override void OnOK()
    {
        base.OnOK();
        if (Room.Get()?.mode == RoomMode.TUTORIAL)
            Room.Get()!.LeaveRoom(returnToLobby: true, forced: false);
        else
            EdgeClient.Get().SendPacket(new RoomPlayerReady());
    }

    /// <summary>Shows how the others did, or the podium again.</summary>
    public void OnNext()
    {
        GameManager.Get().Play_Sub();
        panelTeamResult.GameObject.SetActive(!panelTeamResult.GameObject.ActiveSelf);
    }

    /// <summary>Home.</summary>
    public override void OnCancel()
    {
        GameManager.Get().PlayClick_Default();
        Room.Get()?.LeaveRoom(returnToLobby: true, forced: false);
    }

    public override void Hide(Action? callback)
    {
        Current.Value = null;
        Scene_Game.Get()?.HidePodium();
        base.Hide(callback);
    }

    protected override void OnUpdate()
    {
        var left = timerUntil == 0 ? 0 : Math.Max(0, (int)(timerUntil - WorldClient.Get().serverTime + 0.99));
        if (left == _shownSeconds)
            return;
        _shownSeconds = left;
        var again = LocalizerUtility.L("Popup_GameResult_Again");
        btOK.Label = left > 0 ? $"{again} {left}" : again;
    }

    private static IEnumerator<Wait?> ShowPodium(Scene_Game scene)
    {
        while (scene.mapRoot == null)
            yield return null;
        yield return null;
        scene.panelGameUI.SetActive(false);
        scene.mapRoot.BeginEnding();
        var players = scene.room.troom.players;
        scene.ShowPodium([players[0], players[2], players[1]]);
    }

    private void Fill(Room room)
    {
        var me = room.myTRoomPlayer.game!;
        var hasWon = HasWon(room, me);
        var isZombie = me.team == Room.TEAM_ZOMBIE;
        GameManager.Get().PlayFX(hasWon ? "fx_human_win" : "fx_zombie_win");
        txtHeader.Text = LocalizerUtility.L(HeaderOf(room, isZombie, hasWon));
        txtMode.Text = LocalizerUtility.L($"Mode_{room.mode}");
        txtTime.Text = string.Create(CultureInfo.InvariantCulture, $"{room.troom.completeTime / 60}:{room.troom.completeTime % 60:00}");
        confetti.SetActive(hasWon);

        var labels = isZombie ? room.modeManager.resultZombieColumns : room.modeManager.resultSurvivorColumns;
        var counts = room.modeManager.GetCounts(me);
        for (var i = 0; i < numbers.Length; i++)
            (numbers[i].Text, columns[i].Text, icons[i].Shape) = (
                counts[i],
                LocalizerUtility.L(labels[i]),
                room.modeManager.resultIcons[i]
            );

        txtGotEXP.Text = $"+{Utility.ToMoneyNum(me.gotEXP)}";
        txtGotGameMoney.Text = Utility.ToMoneyNum(me.gotGameMoney);
        txtBonus.SetActive(room.troom.bonusRatio != 1);
        txtBonus.Text = string.Create(CultureInfo.InvariantCulture, $"×{room.troom.bonusRatio:0.0}");
        panelBonuses.Show(room);
        panelTeamResult.Show(room);
        foreach (var reward in me.rewards)
            AddReward(reward);
        if (MyPlayer.Get() is { tplayer.@private: { maxEXP: > 0 } account } player)
            ShowLevel(
                player.@public.level,
                Math.Max(0, (float)(account.exp - me.gotEXP) / account.maxEXP),
                (float)account.exp / account.maxEXP
            );
    }

    private static string HeaderOf(Room room, bool isZombie, bool hasWon) =>
        room.mode switch
        {
            RoomMode.HIDEANDSEEK => $"Hide_{(isZombie ? "Zombie" : "Human")}_{(hasWon ? "Victory" : "Lose")}",
            RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD or RoomMode.JUMP or RoomMode.TEMPLE => hasWon
                ? "Mode_Human_Win"
                : "Mode_Race_Lose",
            _ when room.isPVEMode => hasWon ? "Chapter_Win" : "Chapter_End",
            _ => $"Mode_{(isZombie ? "Zombie" : "Human")}_{(hasWon ? "Win" : "Lose")}",
        };

    private static bool HasWon(Room room, TPlayerGame me) =>
        room.mode switch
        {
            RoomMode.ZOMBIE_INFECTION when me.team != Room.TEAM_ZOMBIE => me.endGameState == ZimoGameEndType.ESCAPE,
            RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD or RoomMode.JUMP => me.endGameState == ZimoGameEndType.VICTORY,
            _ when room.isPVEMode || room.isStoryMode => me.endGameState == ZimoGameEndType.VICTORY,
            _ => room.troom.winnerTeam == me.team,
        };

    private void AddReward(TItem reward)
    {
        if (reward.GetData() is not { } row)
            return;
        var chip = Utility.Clone(prefabReward);
        chip.GetComponent<Panel>()!.Color = grades[Math.Clamp(row.grade, 0, grades.Length - 1)];
        chip.Get<Image>("Icon")!.Sprite = row.sprite;
        chip.Get<Text>("Count")!.Text = $"×{reward.count}";
    }

    /// <summary>The bar with what was just won in a lighter colour.</summary>
    private void ShowLevel(int level, float before, float now)
    {
        txtLevel.Text = LocalizerUtility.L("Popup_GameResult_Level", level);
        sliderEXP.Value = now;
        sliderEXP.GainFrom = before;
    }
}
