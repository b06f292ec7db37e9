using Hubbub.Engine.Animation;

namespace Hubbub.Game.Matches;

// The moments between the decision and the result: everybody stops, and shows what he thinks of it.
public sealed partial class Scene_Game
{
    private const int Neutral = 0,
        Mourns = 3,
        Cheers = 10;

    /// <summary>Not all at once, or it looks like a drill.</summary>
    private const float EmotionSpread = 1;

    private static readonly int Ending = StateMachine.Hash("Ending"),
        Emotion = StateMachine.Hash("Emotion");

    /// <summary>Everybody looks at the winners, not at the match.</summary>
    private bool _isOnPodium;

    private IEnumerable<MovableUnit> AnimatedUnits => _units.Where(static unit => unit.IsAlive && unit.animator != null);

    private IEnumerable<Animator> EndingZombies => (mapRoot?.endingZombies ?? []).Where(static zombie => zombie.IsAlive());

    /// <param name="cameraType">For whom it ended well. The same one again changes nothing.</param>
    public void InitEndScene(CameraType cameraType)
    {
        if (cameraType == this.cameraType)
            return;
        this.cameraType = cameraType;
        mapRoot?.BeginEnding();
        if (!room.isStoryMode)
            mapRoot?.air?.HasFog = false;
        ReactToMode();
        if (cameraType == CameraType.HUMAN_ESCAPE)
            ReactToEscape();
        else if (cameraType == CameraType.HUMAN_DEFEAT)
            ReactToDefeat();
    }

    /// <summary>Lets the unit show that emotion at some moment within the delay.</summary>
    public void PlayEmotionAfterRandomSeconds(MovableUnit unit, int key, float delay) =>
        this.Run(() => PlayEndEmotion(unit, key), Host.Current.Random.NextSingle() * delay);

    /// <summary>Only the best are left to look at. On a map without a podium everybody stays.</summary>
    public void ShowPodium(IReadOnlyList<TPlayer> best)
    {
        panelCenterLabel.Show(null, Color.White); // the last word of the match would show through the result
        CoverPopups();
        if (mapRoot?.podium is not { } podium)
            return;
        _isOnPodium = true;
        unitRoot.SetActive(false);
        RefreshCamera();
        podium.Show(best);
    }

    public void FramePodium(bool isBesideTable) => mapRoot?.podium?.Frame(isBesideTable);

    public void HidePodium()
    {
        if (!IsAlive)
            return;
        UncoverPopups();
        _isOnPodium = false;
        mapRoot?.podium?.Hide();
        unitRoot.SetActive(true);
        Refresh();
    }

    /// <summary>What was open in the match stays open below the result, but the result has no ground of its own to hide it.</summary>
    private void CoverPopups()
    {
        foreach (
            var popup in PopupRoot.Children.TakeWhile(static popup => popup.GameObject.GetComponent<Popup_GameResult>() == null).ToArray()
        )
            popup.SetParent(coveredLayer, keepWorldPlacement: false);
    }

    private void UncoverPopups()
    {
        foreach (var popup in coveredLayer.Children.Reverse().ToArray())
        {
            popup.SetParent(PopupRoot, keepWorldPlacement: false);
            popup.SetAsFirstSibling();
        }
    }

    private void ReactToMode()
    {
        switch (room.mode)
        {
            case var _ when room.isStoryMode:
                ReactByEndState(AnimatedUnits, Cheers, Mourns, otherwise: null, sparesTheDead: true);
                break;
            case var _ when room.isPVEMode:
                ReactByEndState(AnimatedUnits, Cheers, Mourns, otherwise: Mourns);
                break;
            case RoomMode.ZOMBIE_INFECTION:
                foreach (var zombie in EndingZombies)
                    zombie.SetTrigger("Open");
                ReactByEndState(AnimatedUnits.Where(static unit => !unit.isZombie), Cheers, Mourns, otherwise: Cheers);
                break;
            case RoomMode.HIDEANDSEEK:
                ReactInHideAndSeek();
                break;
            case RoomMode.TEMPLE or RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD or RoomMode.JUMP:
                if (room.mode == RoomMode.SQUIDGAME_HARD)
                {
                    observeCamera.Transform.LocalRotation = Quaternion.Identity;
                    observeCamera.isLock = true;
                }
                ReactByEndState(AnimatedUnits, Cheers, Mourns, otherwise: Neutral);
                break;
        }
    }

    /// <summary>All stop; those whose players the room lists show an emotion.</summary>
    private void ReactByEndState(IEnumerable<MovableUnit> reacting, int victory, int defeat, int? otherwise, bool sparesTheDead = false)
    {
        foreach (var unit in reacting)
        {
            unit.StopMove();
            if (sparesTheDead && unit.tunit.dead || room.GetTPlayerByID(unit.tunit.playerID) is not { } player)
                continue;
            var emotion = player.game?.endGameState switch
            {
                ZimoGameEndType.VICTORY => victory,
                ZimoGameEndType.DEFEAT => defeat,
                _ => otherwise,
            };
            if (emotion != null)
                PlayEmotionAfterRandomSeconds(unit, emotion.Value, EmotionSpread);
        }
    }

    private void ReactInHideAndSeek()
    {
        var living = _units.FindAll(static unit => !unit.tunit.dead);
        ReactByEndState(living.Where(static unit => unit.tunit.teamTag == Room.TEAM_HUMAN), Cheers, Mourns, otherwise: Mourns);
        foreach (var unit in living.Where(static unit => unit.tunit.teamTag != Room.TEAM_HUMAN))
        {
            unit.StopMove();
            if (unit.tunit.teamTag == Room.TEAM_ZOMBIE && room.GetTPlayerByID(unit.tunit.playerID) != null)
                unit.animator?.Set(Ending, 1);
        }
    }

    private void ReactToEscape()
    {
        foreach (var zombie in EndingZombies)
            zombie.Rebind();
        foreach (var unit in AnimatedUnits.Where(static unit => !unit.isZombie))
            StopAndShow(unit, Cheers);
    }

    private void ReactToDefeat()
    {
        foreach (var unit in AnimatedUnits)
            if (unit.isZombie)
                unit.animator!.Set(Ending, 1);
            else
                StopAndShow(unit, Mourns);
    }

    private void StopAndShow(MovableUnit unit, int emotion)
    {
        unit.StopMove();
        PlayEmotionAfterRandomSeconds(unit, emotion, EmotionSpread);
    }

    private static void PlayEndEmotion(MovableUnit unit, int key)
    {
        if (!unit.IsAlive || unit.animator is not { } animator)
            return;
        animator.Set(Emotion, key);
        if (unit.isLocalPlayer && key is Mourns or Cheers)
            GameManager.Get().PlayFX(key == Cheers ? unit.resUnit.cheerSound : unit.resUnit.defeatSound, unit.Transform);
    }
}
