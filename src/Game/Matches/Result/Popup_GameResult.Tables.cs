using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// The first page: everybody who took part, in two tables.
public sealed partial class Popup_GameResult
{
    private const uint VictoryColor = 0xFFFFCA28,
        DefeatColor = 0xFFFF8A76;
    private const float LowestRow = 40,
        HighestRow = 72;

    private static readonly string[] Statistics = ["Kills", "Deads", "Assists", "GetParts"];

    // The rows of the first table and of the second are copies of these
    public GameObject cellZombie = null!;
    public GameObject cellHuman = null!;

    public ScrollView scrollRectPlayer = null!;

    /// <summary>The height that the rows of both tables share. Most modes do not scroll, so all of them must fit.</summary>
    public float rowSpace;

    public GameObject zombieTitle = null!;
    public GameObject survivorTitle = null!;
    public GameObject zombieColumnEXP = null!;
    public GameObject survivorColumnEXP = null!;
    public Text[] zombieColumns = [];
    public Text[] survivorColumns = [];
    public Text? txtTeamTimer;

    public List<GameObject> squidGameOffUIs = [];
    public List<GameObject> hideandseekOffUIs = [];
    public List<GameObject> jumpModeGameOffUIs = [];
    public List<GameObject> jumpModeGameShowUIs = [];

    private readonly HashSet<long> _ratedFames = [],
        _addedFriends = [];

    /// <summary>Writes the mode's headings over both tables.</summary>
    public void SetColumns(ModeManagerBase mode)
    {
        SetTitle(zombieTitle, mode.resultZombieTitle, zombieColumns, mode.resultZombieColumns);
        SetTitle(survivorTitle, mode.resultSurvivorTitle, survivorColumns, mode.resultSurvivorColumns);
    }

    public void RefreshOnce()
    {
        if (_troom == null)
            return;
        zombieColumnEXP.SetActive(_room!.isStoryMode);
        survivorColumnEXP.SetActive(_room.isStoryMode);
        var players = ByExperience(_troom.players).ToArray();
        var isRace = _troom.mode == RoomMode.JUMP;
        var first = Array.FindAll(players, player => isRace ? player.game?.endGameState == ZimoGameEndType.VICTORY : IsZombie(player));
        var second = Array.FindAll(players, player => isRace ? IsMine(player) : !IsZombie(player));
        FitRows(first.Length + second.Length);
        InitTableView(cellZombie, first, isZombie: true);
        InitTableView(cellHuman, second, isZombie: false);

        txtMode.Text = LocalizerUtility.L($"Mode_{(_room.isPVEMode ? RoomMode.PVE_01_1 : _troom.mode)}");
        txtMapName.Text = LocalizerUtility.L($"Map_{_troom.mode}_Name");
        var me = _myTRoomPlayer!.game!;
        RefreshGains(me);
        RefreshAchievements(me);
        RefreshRewards(me);
    }

    /// <param name="isZombie">It is the first table.</param>
    public void InitTableView(GameObject cell, TPlayer[] players, bool isZombie)
    {
        var isStory = _room!.isStoryMode;
        (isZombie ? zombieTitle : survivorTitle).Get("EXP")?.SetActive(!isStory);
        if (survivorTitle.Get("ClearTime") is { } clearTime && txtTeamTimer != null)
        {
            clearTime.SetActive(isStory);
            txtTeamTimer.SetActive(isStory);
            txtTeamTimer.Text = Utility.BeautyTime(_troom!.completeTime);
        }
        foreach (var player in players)
        {
            var row = Utility.Clone(cell);
            var game = player.game ?? new TPlayerGame();
            FillPlayer(row, player, game, isZombie);
            FillNumbers(row, game, isSecret: isStory && !game.isMVP && !IsMine(player));
            FillButtons(row, player);
            AdaptToMode(row, player.id, game, isZombie);
        }
    }

    private static void SetTitle(GameObject title, bool isShown, Text[] headings, string[] keys)
    {
        title.SetActive(isShown);
        if (!isShown)
            return;
        if (keys.Length < headings.Length)
            Log.Warning($"The result has {headings.Length} headings, but the mode names only {keys.Length}.");
        foreach (var (heading, key) in headings.Zip(keys))
            heading.Text = key == "" ? "" : LocalizerUtility.L(key);
    }

    private static IEnumerable<TPlayer> ByExperience(IEnumerable<TPlayer> players) =>
        players.OrderByDescending(static player => player.game?.gotEXP ?? 0);

    private static bool IsZombie(TPlayer player) => player.game?.team == TEAM_ZOMBIE;

    private static string EndStateText(int state, bool isZombie) =>
        state switch
        {
            ZimoGameEndType.VICTORY => Utility.ColorText(LocalizerUtility.L("Victory"), VictoryColor),
            ZimoGameEndType.ESCAPE when !isZombie => Utility.ColorText(LocalizerUtility.L("Escape"), VictoryColor),
            ZimoGameEndType.DEFEAT => Utility.ColorText(LocalizerUtility.L("Defeat"), DefeatColor),
            _ => "",
        };

    private static void SetAllActive(List<GameObject> objects, bool isActive)
    {
        foreach (var each in objects)
            each.SetActive(isActive);
    }

    private bool IsMine(TPlayer player) => player.id == _myTRoomPlayer!.id;

    private void FitRows(int count)
    {
        var height = scrollRectPlayer.Vertical ? HighestRow : Math.Clamp(rowSpace / Math.Max(1, count), LowestRow, HighestRow);
        cellZombie.Rectangle!.Height = cellHuman.Rectangle!.Height = MathF.Floor(height);
    }

    private void FillPlayer(GameObject row, TPlayer player, TPlayerGame game, bool isZombie)
    {
        row.Get<Text>("EndGameState")!.Text = EndStateText(game.endGameState, isZombie);
        row.Get("MVP")!.SetActive(game.isMVP);
        row.Get("Mine")!.SetActive(IsMine(player));
        row.Get<Text>("Name")!.Text = $"Lv.{player.@public?.level} {player.@public?.name}";
        if (isZombie)
            return;
        var job = row.Get<Image>("Job")!;
        job.SetActive(game.storyWeaponDataID != 0);
        job.Sprite = ResourceItem.Get(game.storyWeaponDataID)?.sprite;
    }

    /// <param name="isSecret">In a story nobody is shown up for having done little.</param>
    private void FillNumbers(GameObject row, TPlayerGame game, bool isSecret)
    {
        foreach (var (name, number) in Statistics.Zip([game.kills, game.deads, game.assists, game.getParts]))
            row.Get<Text>(name)?.Text = isSecret ? "-" : Utility.ToMoneyNum(number);
        var reward = row.Get<Text>("Reward")!;
        reward.SetActive(!_room!.isStoryMode);
        reward.Text = $"{Utility.ToMoneyNum(game.gotEXP)} EXP";
    }

    private void FillButtons(GameObject row, TPlayer player)
    {
        var friends = FriendManager.Get();
        var isStranger = !IsMine(player) && !friends.IsFollowing(player.id) && !friends.IsFriend(player.id);
        Offer("RateFame", !IsMine(player), _ratedFames, () => RateFame(player));
        Offer("AddFriend", isStranger, _addedFriends, () => friends.AddFriend(player, callback: null, loading: null));

        void Offer(string name, bool isShown, HashSet<long> done, Action act)
        {
            var button = row.Get<Button>(name)!;
            button.SetActive(isShown);
            button.Interactable = !done.Contains(player.id);
            button.SetOnClick(() =>
            {
                button.Interactable = false;
                done.Add(player.id);
                act();
            });
        }
    }

    private void RateFame(TPlayer player)
    {
        ShowPopup<Popup_CenterLabel>()
            .Initialize(LocalizerUtility.L("System_Request_RateFamed_F", player.@public?.name ?? ""), Color.White);
        var request = new RatePlayerFame
        {
            playerID = player.id,
            up = true,
            inGame = true,
        };
        WorldClient.Get().Ask<RatePlayerFame.Result>(request);
    }

    private void AdaptToMode(GameObject row, long playerID, TPlayerGame game, bool isZombie)
    {
        var mode = _room!.mode;
        if (mode == RoomMode.JUMP)
            FillRunner(row, playerID, game, isZombie);
        else if (mode is RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD or RoomMode.HIDEANDSEEK)
        {
            foreach (var name in Statistics)
                row.Get(name)?.SetActive(false);
            SetAllActive(mode == RoomMode.HIDEANDSEEK ? hideandseekOffUIs : squidGameOffUIs, false);
        }
    }

    /// <summary>A runner's row has his place, his time and his gold instead of the statistics.</summary>
    private void FillRunner(GameObject row, long playerID, TPlayerGame game, bool isZombie)
    {
        var color = row.Get<Text>("Reward")!.Color;
        row.Get("GetParts")?.SetActive(false);
        row.Get(isZombie ? "Kills" : "Deads")?.SetActive(false);
        Write(isZombie ? "Deads" : "Kills", game.clearTime == 0 ? "-" : Utility.BeautyTime(game.clearTime));
        Write("Assists", Utility.ToMoneyNum(game.gotGameMoney));
        if (_room!.modeManager is ModeManagerJump race)
            Write("EndGameState", race.GetPlayerRank(playerID));
        SetAllActive(jumpModeGameOffUIs, false);
        SetAllActive(jumpModeGameShowUIs, true);

        void Write(string name, string text)
        {
            if (row.Get<Text>(name) is not { } label)
                return;
            label.Text = text;
            label.Color = color;
        }
    }
}
