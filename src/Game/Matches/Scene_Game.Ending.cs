using Hubbub.Engine.Animation;

namespace Hubbub.Game.Matches;

// The moments between the decision and the result: everybody stops, and shows what he thinks of it.
public sealed partial class Scene_Game
{
    private const int Mourns = 3,
        Cheers = 10,
        Neutral = 0;

    private static readonly int Ending = StateMachine.Hash("Ending"),
        Opens = StateMachine.Hash("Open");

    /// <param name="cameraType">For whom it ended well. The same one again changes nothing.</param>
    public void InitEndScene(CameraType cameraType)
    {
        if (cameraType == this.cameraType)
            return;
        mapRoot?.BeginEnding();
        SetMoveEnabled(false);
        if (!room.isStoryMode && mapRoot?.air is { } air)
            air.HasFog = false;
        if (room.mode == RoomMode.ZOMBIE_INFECTION)
            foreach (var zombie in mapRoot?.endingZombies ?? [])
                zombie.Set(Opens, true);
        foreach (var unit in _units)
            Show(unit, cameraType);
        SetCamera(cameraType);
    }

    /// <summary>Everybody looks at the winners, not at the match.</summary>
    private bool _isOnPodium;

    /// <summary>Only the best are left to look at. On a map without a podium everybody stays.</summary>
    public void ShowPodium(IReadOnlyList<TPlayer> best)
    {
        if (mapRoot?.podium is not { } podium)
            return;
        _isOnPodium = true;
        unitRoot.SetActive(false);
        RefreshCamera();
        podium.Show(best);
    }

    public void HidePodium()
    {
        if (!IsAlive)
            return;
        _isOnPodium = false;
        mapRoot?.podium?.Hide();
        unitRoot.SetActive(true);
        Refresh();
    }

    private void Show(MovableUnit unit, CameraType cameraType)
    {
        if (unit.unitSkin == null || unit.tunit.dead && room.isStoryMode || room.GetTPlayerByID(unit.tunit.playerID)?.game is not { } game)
            return;
        if (unit.isZombie && cameraType == CameraType.HUMAN_DEFEAT)
            unit.animator?.Set(Ending, 1);
        else
            PlayEmotionSoon(
                unit,
                unit.isZombie || cameraType == CameraType.HUMAN_DEFEAT && game.endGameState != ZimoGameEndType.VICTORY
                    ? Mourns
                    : game.endGameState switch
                    {
                        ZimoGameEndType.DEFEAT => Mourns,
                        0 when room.mode is RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD or RoomMode.TEMPLE or RoomMode.JUMP => Neutral,
                        _ => Cheers,
                    }
            );
    }

    /// <summary>Not all at once, or it looks like a drill.</summary>
    private void PlayEmotionSoon(MovableUnit unit, int emotion) =>
        this.Run(
            () =>
            {
                if (!unit.IsAlive() || unit.unitSkin == null)
                    return;
                unit.unitSkin!.restingEmotion = emotion;
                if (unit.isLocalPlayer && emotion != Neutral)
                    PlayFX(emotion == Cheers ? unit.resUnit.cheerSound : unit.resUnit.defeatSound);
            },
            Random.Shared.NextSingle()
        );
}
