namespace Hubbub.Game.Matches;

// In PvE a player may stop the world for a while.
public sealed partial class Scene_Game
{
    /// <summary>In an offer that is none.</summary>
    private const int NoBuff = -1;

    /// <summary>The world stands still, or will as soon as the server agrees.</summary>
    public bool isPause { get; private set; }

    /// <param name="callback">Called when the world stands or runs, as asked.</param>
    public void OnPause(bool value, Action? callback)
    {
        if (value == isPause)
        {
            callback?.Invoke();
            return;
        }
        isPause = value;
        EdgeClient
            .Get()
            .SendPacket(new SetPause { isPause = value }, reply =>
            {
                if (!IsAlive)
                    return;
                // Without an answer the world must not stand still for ever.
                var answer = reply?.Get<SetPause.Result>();
                if (value && answer is not { status: >= 0 })
                    isPause = false;
                else
                {
                    EdgeClient.Get().OnPauseServerTime(value, answer?.time ?? 0);
                    Time.Scale = value ? 0 : 1;
                    callback?.Invoke();
                }
            });
    }

    public void OnMenu()
    {
        if (room is { isPVEMode: true, isPlaying: true })
            OnClickToPauseButton();
        else
        {
            PlayClick();
            GameManager.Get().SpawnPopup_Normal<Popup_Menu>();
        }
    }

    void IMatchScene.HandleMyBuffs() => GameManager.Get().GetPopup<Popup_PlayerInfoPVE>()?.Refresh();

    /// <summary>Says how strong the player is.</summary>
    public void OnClickToInfoButton()
    {
        GameManager.Get().PlayClick_Default();
        if (GameManager.Get().GetPopup<Popup_PlayerInfoPVE>() == null)
            GameManager.Get().SpawnPopup_Normal<Popup_PlayerInfoPVE>();
    }

    /// <summary>Whoever looks elsewhere should find his match as he left it.</summary>
    protected override void OnApplicationPause(bool paused)
    {
        if (Room.Get() is { isPVEMode: true, isPlaying: true })
            OnClickToPauseButton();
        base.OnApplicationPause(paused);
    }

    private void OfferBuffs(ClearStage offer)
    {
        OnPause(true, callback: null);
        var popup = GameManager.Get().GetPopup<Popup_LevelUp>() ?? GameManager.Get().SpawnPopup_Normal<Popup_LevelUp>();
        popup?.Init(offer.isLevelUp, offer.buff_1, offer.buff_2, offer.buff_3, callback: null, isFirst: offer.level == 1);
    }

    private void OnClickToPauseButton() => OnPause(true, () =>
        {
            GameManager.Get().Play_Open();
            if (GameManager.Get().GetPopup<Popup_Pause>() == null)
                GameManager.Get().SpawnPopup_Normal<Popup_Pause>();
        });
}
