namespace Hubbub.Game.Matches;

// In PvE a player may stop the world for a while.
public sealed partial class Scene_Game
{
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
            .Ask<SetPause.Result>(new SetPause { isPause = value }, judge: Judge.None, onReply: answer =>
            {
                if (!IsAlive)
                    return;
                // The world stops only on an answer. It runs again also without one, or it would stand for ever.
                if (value && answer == null)
                    return;
                EdgeClient.Get().OnPauseServerTime(value, answer?.time ?? EdgeClient.Get().pauseTime);
                Time.Scale = value ? 0 : 1;
                callback?.Invoke();
            });
    }

    public void OnClickToPauseButton()
    {
        if (room is not { isPVEMode: true, isPlaying: true } || AdvertisementManager.Get().isShowAd)
            return;
        OnPause(true, () =>
        {
            GameManager.Get().Play_Open();
            if (GameManager.Get().GetPopup<Popup_Pause>() == null)
                GameManager.Get().SpawnPopup_Normal<Popup_Pause>();
        });
    }

    void IMatchScene.HandleMyBuffs() => GameManager.Get().GetPopup<Popup_PlayerInfoPVE>()?.Refresh();

    /// <summary>Says how strong the player is.</summary>
    public void OnClickToInfoButton()
    {
        if (room.isPVEMode && GameManager.Get().GetPopup<Popup_PlayerInfoPVE>() == null)
            GameManager.Get().SpawnPopup_Normal<Popup_PlayerInfoPVE>();
    }

    /// <summary>Whoever looks elsewhere should find his match as he left it.</summary>
    protected override void OnApplicationPause(bool paused)
    {
        if (isInRoom)
            OnClickToPauseButton();
        base.OnApplicationPause(paused);
    }
}
