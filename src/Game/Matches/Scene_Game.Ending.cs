namespace Hubbub.Game.Matches;

// The end of a match, and the winners on their podium.
public sealed partial class Scene_Game
{
    public MatchEnding ending = null!;

    /// <param name="cameraType">For whom it ended well. The same one again changes nothing.</param>
    public void InitEndScene(CameraType cameraType)
    {
        if (cameraType == cameras.cameraType)
            return;
        cameras.cameraType = cameraType;
        if (room.mode == RoomMode.SQUIDGAME_HARD)
        {
            observeCamera.Transform.LocalRotation = Quaternion.Identity;
            observeCamera.isLock = true;
        }
        ending.Begin(cameraType, room, units, mapRoot);
    }

    /// <summary>Only the best are left to look at. On a map without a podium everybody stays.</summary>
    public void ShowPodium(IReadOnlyList<TPlayer> best)
    {
        panelCenterLabel.Show(null, Color.White); // the last word of the match would show through the result
        ending.CoverPopups(PopupRoot);
        MatchEnding.ClearView(room, mapRoot); // who comes back to the result has missed the last scene
        if (mapRoot?.podium is not { } podium)
            return;
        ending.ShowPodium(podium, best, units);
        unitRoot.SetActive(false);
        RefreshCamera();
    }

    public void FramePodium(bool isBesideTable) => mapRoot?.podium?.Frame(isBesideTable);

    /// <summary>Until the field is ready for the next match it stays: behind it is still the last one, as it ended.</summary>
    public void HidePodium()
    {
        if (!IsAlive)
            return;
        ending.UncoverPopups(PopupRoot);
        if (_room?.state == Room.State.ENDED)
            return;
        ending.HidePodium();
        unitRoot.SetActive(true);
        Refresh();
    }
}
