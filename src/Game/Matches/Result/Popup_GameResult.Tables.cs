/*
 * Lays out the first page and has the second one filled. InitializeWhenEnded stores the room and
 * calls RefreshOnce, which splits the players into two lists, sets the row height, copies a
 * template row for each entry and adapts it to the mode. SetColumns should have written the
 * headings by then, since a statistic under an empty heading is left blank. The isZombie argument
 * stands for the first table, which in a race holds victorious runs and not a side. Rows are added
 * and none are removed, so RefreshOnce is meant for one call on each popup.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// The first page: everybody who took part, in two tables.
public sealed partial class Popup_GameResult
{
    private const uint VictoryColor = 0xFFFFCA28,
        DefeatColor = 0xFFFF8A76;
    private const float LowestRow = 36,
        HighestRow = 104;

    /// <summary>Until the tables are laid out, and it is known where each row is.</summary>
    private const float LayoutSeconds = 0.05f;

    // The rows of the first table and of the second are copies of these
    public Cell_ResultPlayer cellZombie = null!;
    public Cell_ResultPlayer cellHuman = null!;

    public ScrollView scrollRectPlayer = null!;

    /// <summary>
    /// The height that the rows of both tables share. Only when the lowest ones do not fit in it do they scroll in every mode.
    /// </summary>
    public float rowSpace;

    public GameObject zombieTitle = null!;
    public GameObject survivorTitle = null!;
    public GameObject zombieColumnEXP = null!;
    public GameObject survivorColumnEXP = null!;

    // Over what was earned; stories do not say it
    public GameObject zombieEarned = null!;
    public GameObject survivorEarned = null!;

    /// <summary>Between the two tables of a race.</summary>
    public GameObject ownRunGap = null!;
    public Text[] zombieColumns = [];
    public Text[] survivorColumns = [];
    public GameObject objClearTime = null!;
    public Text txtTeamTimer = null!;

    public List<GameObject> squidGameOffUIs = [];
    public List<GameObject> hideandseekOffUIs = [];
    public List<GameObject> jumpModeGameOffUIs = [];
    public List<GameObject> jumpModeGameShowUIs = [];

    /// <summary>
    /// The last row made for the player. In a race he may stand in both tables, and this is then
    /// his row in the second.
    /// </summary>
    private Cell_ResultPlayer? _myRow;
    private int _rowCount;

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
        // In a race the first list has the victors and the second the player alone, so he is in
        // both if he won, and others who did not win are in neither. Elsewhere the side decides,
        // and a player without a game record goes to the second.
        var first = Array.FindAll(players, player => isRace ? player.game?.endGameState == ZimoGameEndType.VICTORY : IsZombie(player));
        var second = Array.FindAll(players, player => isRace ? IsMine(player) : !IsZombie(player));
        _rowCount = first.Length + second.Length;
        // Needs the row count from above, and has to come before the copies are made: it also sets
        // the height of the templates, which the clones take over.
        FitRows();
        InitTableView(cellZombie, first, isZombie: true);
        // Moves to the top in a race, or when somebody in it has won and its share of winners is
        // at least as large. IsSecondFirst multiplies crosswise, so an empty side causes no
        // division by zero: 2 winners of 4 against 1 of 3 gives 2 * 3 >= 1 * 4.
        InitTableView(cellHuman, second, isZombie: false);
        if (isRace || IsSecondFirst(first, second))
            PutSecondTableFirst();

        txtMode.Text = LocalizerUtility.L($"Mode_{(_room.isPVEMode ? RoomMode.PVE_01_1 : _troom.mode)}");
        txtMapName.Text = NameMap(_troom);
        var me = _myTRoomPlayer!.game!;
        RefreshGains(me);
        RefreshAchievements(me);
        RefreshRewards(me);
        this.Run(ShowMyRow, LayoutSeconds);
    }

    /// <param name="isZombie">It is the first table.</param>
    public void InitTableView(Cell_ResultPlayer cell, TPlayer[] players, bool isZombie)
    {
        var isStory = _room!.isStoryMode;
        (isZombie ? zombieEarned : survivorEarned).SetActive(!isStory);
        // Overrules SetColumns, which may have shown the title: it would stand over an empty
        // table.
        if (players.Length == 0)
            (isZombie ? zombieTitle : survivorTitle).SetActive(false);
        objClearTime.SetActive(isStory);
        txtTeamTimer.SetActive(isStory);
        txtTeamTimer.Text = Utility.BeautyTime(_troom!.completeTime);
        foreach (var (i, player) in players.Index())
        {
            var row = cell.Clone(cell.Transform.Parent, active: true);
            var game = player.game ?? new TPlayerGame();
            FillPlayer(row, player, game, isZombie);
            row.ShowNumbers(game, isSecret: isStory && !game.isMVP && !IsMine(player));
            // The first heading has no statistic below it and is skipped. In a row without
            // txtGetParts, the second heading belongs to the kills, the third to the deads and the
            // fourth to the assists.
            foreach (var (number, heading) in row.Statistics.Zip((isZombie ? zombieColumns : survivorColumns).Skip(1)))
                if (heading.Text == "")
                    number.Text = "";
            row.txtReward.SetActive(!isStory);
            row.txtReward.Text = $"{Utility.ToMoneyNum(game.gotEXP)} EXP";
            row.txtPlace.SetActive(_room.mode is RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD);
            row.txtPlace.Text = Utility.ToMoneyNum(i + 1);
            FillButtons(row, player);
            // Has to follow the steps above, because for a runner it writes over the numbers and
            // the end state that they have set.
            AdaptToMode(row, player.id, game, isZombie);
            if (IsMine(player))
                _myRow = row;
        }
    }

    /// <summary>The side of which more have won stands above the other. Between equals the second does: it got through, and was not bitten.</summary>
    internal static bool IsSecondFirst(TPlayer[] first, TPlayer[] second) =>
        Array.Exists(second, HasWon) && second.Count(HasWon) * first.Length >= first.Count(HasWon) * second.Length;

    /// <summary>In a race, the player's own run stands above all runs.</summary>
    private void PutSecondTableFirst()
    {
        // Each call moves its object to the very front, so the order on the screen reads from the
        // last line up: title, table, gap.
        ownRunGap.Transform.SetAsFirstSibling();
        cellHuman.Transform.Parent!.SetAsFirstSibling();
        survivorTitle.Transform.SetAsFirstSibling();
    }

    /// <summary>
    /// Runs on a timer after the rows were made, so it asks again whether there is one. A list that
    /// does not scroll is left alone.
    /// </summary>
    private void ShowMyRow()
    {
        if (_myRow.OrNull() is { } row && scrollRectPlayer.Vertical)
            scrollRectPlayer.ScrollTo(row.GameObject.Rectangle!);
    }

    private static void SetTitle(GameObject title, bool isShown, Text[] headings, string[] keys)
    {
        title.SetActive(isShown);
        if (!isShown)
            return;
        // The loop below ends with the shorter list, so headings without a key keep the text they
        // had. The warning is the only sign of that.
        if (keys.Length < headings.Length)
            Log.Warning($"The result has {headings.Length} headings, but the mode names only {keys.Length}.");
        // An empty key empties its heading, which InitTableView takes as the sign to blank the
        // numbers under it.
        foreach (var (heading, key) in headings.Zip(keys))
            heading.Text = key == "" ? "" : LocalizerUtility.L(key);
    }

    private static IEnumerable<TPlayer> ByExperience(IEnumerable<TPlayer> players) =>
        players.OrderByDescending(static player => player.game?.gotEXP ?? 0);

    private static bool IsZombie(TPlayer player) => player.game?.team == TEAM_ZOMBIE;

    /// <summary>A mode may have several maps; the first has the mode's number. Those of players have names of their own.</summary>
    private static string NameMap(TRoom room) =>
        room.customMapName != "" ? room.customMapName : ResourceMap.Get(room.mapID)?.name ?? LocalizerUtility.L($"Map_{room.mode}_Name");

    /// <summary>
    /// An escape in the first table has no word, nor has a state that is not listed. For a winner
    /// among these, FillPlayer shows objWon instead.
    /// </summary>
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

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.SCREEN_ORIENTATION_CHANGED)
            FitRows();
    }

    /// <summary>They share the room that there is for them, as do those that are made from them.</summary>
    private void FitRows()
    {
        // With a rowSpace of 600, 10 rows get 60 each. For 20 it would be 30, so they are held at
        // 36, and as 720 is more than 600, the list scrolls. Counting at least one row avoids a
        // division by zero.
        var height = Math.Clamp(rowSpace / Math.Max(1, _rowCount), LowestRow, HighestRow);
        // Only ever switches scrolling on, so the modes for which OnCreate did so keep it, even
        // with few rows.
        scrollRectPlayer.Vertical |= _rowCount * LowestRow > rowSpace;
        foreach (var row in scrollRectPlayer.GameObject.GetComponentsInChildren<Cell_ResultPlayer>(includeInactive: true))
            row.GameObject.Rectangle!.Height = MathF.Floor(height);
    }

    private void FillPlayer(Cell_ResultPlayer row, TPlayer player, TPlayerGame game, bool isZombie)
    {
        row.txtEndGameState.Text = EndStateText(game.endGameState, isZombie);
        row.objWon.SetActive(HasWon(player) && row.txtEndGameState.Text == "");
        row.objMVP.SetActive(game.isMVP);
        row.objMine.SetActive(IsMine(player));
        row.txtName.Text = $"Lv.{player.@public?.level} {player.@public?.name}";
        // Only rows of the second table go on to the weapon's icon, and an id of 0 hides it.
        if (isZombie)
            return;
        row.imgJob.SetActive(game.storyWeaponDataID != 0);
        row.imgJob.Sprite = ResourceItem.Get(game.storyWeaponDataID)?.sprite;
    }

    private void FillButtons(Cell_ResultPlayer row, TPlayer player)
    {
        var friends = FriendManager.Get();
        var isStranger = !IsMine(player) && !friends.IsFollowing(player.id) && !friends.IsFriend(player.id);
        Offer(row.btRateFame, !IsMine(player), _ratedFames, RateFame);
        Offer(row.btAddFriend, isStranger, _addedFriends, AddFriend);

        // Ties a button to its request. The act decides when to call finish: RateFame does so
        // before it sends, AddFriend only when FriendManager calls back. The row may be gone by
        // then, so the id is noted in any case and the button touched only while it is alive.
        void Offer(Button button, bool isShown, HashSet<long> done, Action<TPlayer, Action> act)
        {
            button.SetActive(isShown);
            button.Interactable = !done.Contains(player.id);
            button.SetOnClick(() => act(player, () =>
                {
                    done.Add(player.id);
                    if (button.IsAlive)
                        button.Interactable = false;
                }));
        }
    }

    /// <summary>Who changes his mind, or is refused, may ask again.</summary>
    private static void AddFriend(TPlayer player, Action finish)
    {
        var friends = FriendManager.Get();
        friends.AddFriend(player, TellOfRequest, loading: null);

        void TellOfRequest()
        {
            finish();
            // A player among the followers has already asked, so the text speaks of accepting and
            // not of a new request.
            var isAccepted = friends.followerIDs.Contains(player.id);
            Tell(LocalizerUtility.L(isAccepted ? "Popup_GlobalChats_FriendAccepted" : "Popup_GlobalChats_FriendRequested"));
        }
    }

    /// <summary>In passing: the next match may begin meanwhile.</summary>
    private static void Tell(string text) => GameManager.Get().ShowPopup<Popup_CenterLabel>().Initialize(text, Color.White);

    private static void RateFame(TPlayer player, Action finish)
    {
        finish();
        Tell(LocalizerUtility.L("System_Request_RateFamed_F", player.@public?.name ?? ""));
        var request = new RatePlayerFame
        {
            playerID = player.id,
            up = true,
            inGame = true,
        };
        WorldClient.Get().Ask<RatePlayerFame.Result>(request);
    }

    private void AdaptToMode(Cell_ResultPlayer row, long playerID, TPlayerGame game, bool isZombie)
    {
        var mode = _room!.mode;
        if (mode == RoomMode.JUMP)
            FillRunner(row, playerID, game, isZombie);
        else if (mode is RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD or RoomMode.HIDEANDSEEK)
        {
            foreach (var number in row.Statistics)
                number.Transform.Parent!.GameObject.SetActive(false);
            row.txtName.GameObject.Rectangle!.MaxWidth = float.PositiveInfinity; // the names have the room of the numbers
            SetAllActive(mode == RoomMode.HIDEANDSEEK ? hideandseekOffUIs : squidGameOffUIs, false);
        }
    }

    /// <summary>A runner's row has the place, the time and the gold instead of the statistics.</summary>
    private void FillRunner(Cell_ResultPlayer row, long playerID, TPlayerGame game, bool isZombie)
    {
        // The two tables use different labels: the first hides the kills and writes the time over
        // the deads, the second does the reverse, and both have the gold in the assists. A
        // clearTime of 0 shows as a dash, and labels that a row lacks are skipped.
        row.txtGetParts?.SetActive(false);
        (isZombie ? row.txtKills : row.txtDeads)?.SetActive(false);
        Write(isZombie ? row.txtDeads : row.txtKills, game.clearTime == 0 ? "-" : Utility.BeautyTime(game.clearTime));
        Write(row.txtAssists, Utility.ToMoneyNum(game.gotGameMoney));
        if (_room!.modeManager is ModeManagerJump race)
            Write(row.txtEndGameState, race.GetPlayerRank(playerID));
        // These lists belong to the page and not to the row, so setting them again for the next
        // runner changes nothing.
        SetAllActive(jumpModeGameOffUIs, false);
        SetAllActive(jumpModeGameShowUIs, true);

        void Write(Text? label, string text)
        {
            label?.Text = text;
            label?.Color = row.txtReward.Color;
        }
    }
}
