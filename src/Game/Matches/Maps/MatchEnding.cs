using Hubbub.Engine.Animation;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>
/// The moments between the decision and the way on: all players stop and show what they think of it. Then the best stand on a podium.
/// </summary>
public sealed class MatchEnding : Component
{
    // Emotions
    public const int Mourns = UnitSkin.Mourns,
        Cheers = 10;
    private const int Neutral = 0;

    /// <summary>Not all at once, or it looks like a drill.</summary>
    private const float EmotionSpread = 1;

    private static readonly int Ending = StateMachine.Hash("Ending"),
        Emotion = StateMachine.Hash("Emotion");

    /// <summary>Cannot be seen.</summary>
    public RectTransform coveredLayer = null!;

    private readonly Dictionary<MovableUnit, int> _emotions = [];

    private Podium? _podium;

    /// <summary>Everybody looks at the winners, not at the match.</summary>
    public bool IsOnPodium => _podium != null;

    /// <param name="cameraType">For whom it ended well.</param>
    public void Begin(CameraType cameraType, Room room, IReadOnlyList<MovableUnit> units, MapRoot? map)
    {
        ClearView(room, map);
        var zombies = (map?.endingZombies ?? []).Where(static zombie => zombie.IsAlive());
        var animated = units.Where(static unit => unit.IsAlive && unit.animator != null);
        _emotions.Clear();
        ReactToMode(room, units, animated, zombies); // knows best who has won: the camera tells only whether it was the first side
        if (cameraType == CameraType.HUMAN_ESCAPE)
            ReactToEscape(animated, zombies);
        else if (cameraType == CameraType.HUMAN_DEFEAT)
            ReactToDefeat(animated);
        foreach (var (unit, emotion) in _emotions)
            PlayEmotion(unit, emotion, EmotionSpread);
    }

    /// <summary>Nothing of the map is in the way of the last looks at it.</summary>
    public static void ClearView(Room room, MapRoot? map)
    {
        map?.BeginEnding();
        if (!room.isStoryMode)
            map?.air?.HasFog = false;
    }

    /// <summary>Lets the unit show that emotion at some moment within the delay.</summary>
    public void PlayEmotion(MovableUnit unit, int key, float delay) =>
        this.Run(() => PlayEmotion(unit, key), Host.Current.Random.NextSingle() * delay);

    /// <summary>Only the best are left to look at.</summary>
    public void ShowPodium(Podium podium, IReadOnlyList<TPlayer> best, IReadOnlyList<MovableUnit> units)
    {
        _podium = podium;
        podium.Show(best, units);
    }

    public void HidePodium()
    {
        _podium.OrNull()?.Hide();
        _podium = null;
    }

    /// <summary>
    /// What was open in the match stays open below the result, but the result has no ground of its own to hide it. A briefing has its place
    /// beside the result.
    /// </summary>
    public void CoverPopups(Transform popups)
    {
        foreach (
            var popup in popups.Children.TakeWhile(static popup => popup.GameObject.GetComponent<Popup_GameResult>() == null).ToArray()
        )
            if (popup.GameObject.GetComponent<Popup_Briefing>() == null)
                popup.SetParent(coveredLayer, keepWorldPlacement: false);
    }

    public void UncoverPopups(Transform popups)
    {
        foreach (var popup in coveredLayer.Children.Reverse().ToArray())
        {
            popup.SetParent(popups, keepWorldPlacement: false);
            popup.SetAsFirstSibling();
        }
    }

    private void ReactToMode(
        Room room,
        IEnumerable<MovableUnit> units,
        IEnumerable<MovableUnit> animated,
        IEnumerable<Animator> endingZombies
    )
    {
        switch (room.mode)
        {
            case var _ when room.isStoryMode:
                ReactByEndState(room, animated, otherwise: null, sparesTheDead: true);
                break;
            case var _ when room.isPVEMode:
                ReactByEndState(room, animated, otherwise: Mourns);
                break;
            case RoomMode.ZOMBIE_INFECTION:
                foreach (var zombie in endingZombies)
                    zombie.SetTrigger("Open");
                ReactByEndState(room, animated.Where(static unit => !unit.isZombie), otherwise: Cheers);
                break;
            case RoomMode.HIDEANDSEEK:
                ReactInHideAndSeek(room, units);
                break;
            case RoomMode.TEMPLE or RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD or RoomMode.JUMP:
                ReactByEndState(room, animated, otherwise: Neutral);
                break;
        }
    }

    /// <summary>All stop; those whose players the room lists show an emotion.</summary>
    private void ReactByEndState(Room room, IEnumerable<MovableUnit> reacting, int? otherwise, bool sparesTheDead = false)
    {
        foreach (var unit in reacting)
        {
            unit.StopMove();
            if (sparesTheDead && unit.tunit.dead || room.GetTPlayerByID(unit.tunit.playerID) is not { } player)
                continue;
            var emotion = player.game?.endGameState switch
            {
                ZimoGameEndType.VICTORY => Cheers,
                ZimoGameEndType.DEFEAT => Mourns,
                _ => otherwise,
            };
            if (emotion != null)
                _emotions.TryAdd(unit, emotion.Value);
        }
    }

    private void ReactInHideAndSeek(Room room, IEnumerable<MovableUnit> units)
    {
        var living = units.Where(static unit => !unit.tunit.dead).ToList();
        ReactByEndState(room, living.Where(static unit => unit.tunit.teamTag == Room.TEAM_HUMAN), otherwise: Mourns);
        foreach (var unit in living.Where(static unit => unit.tunit.teamTag != Room.TEAM_HUMAN))
        {
            unit.StopMove();
            if (unit.tunit.teamTag == Room.TEAM_ZOMBIE && room.GetTPlayerByID(unit.tunit.playerID) != null)
                unit.animator?.Set(Ending, 1);
        }
    }

    private void ReactToEscape(IEnumerable<MovableUnit> animated, IEnumerable<Animator> endingZombies)
    {
        foreach (var zombie in endingZombies)
            zombie.Rebind();
        foreach (var unit in animated.Where(static unit => !unit.isZombie))
            StopAndShow(unit, Cheers);
    }

    private void ReactToDefeat(IEnumerable<MovableUnit> animated)
    {
        foreach (var unit in animated)
            if (unit.isZombie)
                unit.animator!.Set(Ending, 1);
            else
                StopAndShow(unit, Mourns);
    }

    private void StopAndShow(MovableUnit unit, int emotion)
    {
        unit.StopMove();
        _emotions.TryAdd(unit, emotion);
    }

    private static void PlayEmotion(MovableUnit unit, int key)
    {
        if (!unit.IsAlive || unit.animator is not { } animator)
            return;
        animator.Set(Emotion, key);
        if (unit.isLocalPlayer && key is Mourns or Cheers)
            GameManager.Get().PlayFX(key == Cheers ? unit.resUnit.cheerSound : unit.resUnit.defeatSound, unit.Transform);
    }
}
