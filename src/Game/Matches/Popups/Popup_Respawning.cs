/*
 * Runs the countdown and the player's score line independently of each other. Initialize starts a
 * tween that drives the bar and the remaining time, while Refresh rewrites place, name and score
 * on room updates and about every tenth of a second. The respawn button sends a request and stays
 * locked until the reply callback runs.
 */
using System.Globalization;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>How long the player still lies there, and the score so far.</summary>
public sealed class Popup_Respawning : UIPopup
{
    private const float SecondsBetweenLooks = 0.1f;

    // The player's place and score
    public Text txtRank = null!,
        txtName = null!,
        txtScore = null!;
    public Image imgMedal = null!;

    public Button btRespawnNow = null!;
    public Text txtTimer = null!;
    public Bar slider = null!;

    /// <summary>
    /// Starts below zero so that the first late update refreshes at once.
    /// </summary>
    private float _refreshTimer = -1;

    /// <param name="timer">Seconds.</param>
    public void Initialize(float timer) =>
        Tween
            .Number(this, 1, 0, timer, share =>
            {
                // The share falls from 1 to 0: with a timer of 5 seconds, 0.4 fills the bar to 0.4
                // and prints 2.00.
                slider.Value = (float)share;
                txtTimer.Text = (timer * share).ToString("0.00", CultureInfo.InvariantCulture);
            })
            .Ease(Ease.Linear);

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_ROOM_UPDATED)
            Refresh();
    }

    public override void Refresh()
    {
        // The place is the position in the room's list, which is not sorted here: index 2 gives
        // place 3.
        if (Room.Get() is { } room)
            Show(room.myTRoomPlayer, 1 + room.troom.players.FindIndex(player => player.id == MyPlayer.Get()?.id));
    }

    public void OnRespawnNow()
    {
        // Locked before asking, so that a second press cannot send another request meanwhile.
        btRespawnNow.Interactable = false;
        EdgeClient
            .Get()
            .Ask<RespawnNow.Result>(new RespawnNow(), onReply: answer =>
            {
                if (answer == null)
                    Prompts.ShowNoAnswer();
                // The popup may be gone when the reply comes. The button is unlocked with or
                // without an answer.
                this.OrNull()?.btRespawnNow.Interactable = true;
            });
    }

    protected override void OnLateUpdate()
    {
        _refreshTimer -= Time.Delta;
        if (_refreshTimer >= 0)
            return;
        _refreshTimer = SecondsBetweenLooks;
        Refresh();
    }

    private void Show(TPlayer player, int rank)
    {
        var (self, game) = (player.@public!, player.game!);
        txtRank.Text = rank.ToString(CultureInfo.InvariantCulture);
        GlobalUtility.ShowName(txtName, $"Lv.{self.level} {self.name}", self.nameColor);
        txtScore.Text = $"{game.kills}/{game.deads}/{game.assists}";
        imgMedal.Sprite = GameManager.Get().GetMedalSprite(self.level);
    }
}
