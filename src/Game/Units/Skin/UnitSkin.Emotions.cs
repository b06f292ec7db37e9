using Hubbub.Engine.Animation;

namespace Hubbub.Game.Units;

// Emotions: a movement, an expression and perhaps an effect. The animator decides when the movement is over.
public partial class UnitSkin
{
    /// <summary>The movement of those who have lost. Nobody smiles at it.</summary>
    public const int Mourns = 3;

    // Where an emotion's row wants its effect; anything else leaves it in the world
    private const int OnBody = 0;
    private const int OnHead = 1;

    /// <summary>Who walks on for longer will not begin: it would surprise everybody when the unit stands at last.</summary>
    private const float SecondsToBegin = 1;

    private static readonly int Emotion = StateMachine.Hash("Emotion");

    private Routine? _end;

    public GameObject? emotionEffect { get; private set; }

    /// <summary>What the figure does when it has nothing to do, instead of just standing there.</summary>
    public int restingEmotion { get; set; }

    /// <summary>Plays an emotion by the id of its item; anything else is no emotion.</summary>
    public void PlayEmotion(int emotionID)
    {
        if (ResourceItem.Get(emotionID) is not { type: ResourceItem.Type.AVATAR_EMOTION } emotion)
            return;
        SetAnimatorInteger(Emotion, emotion.actionID, forced: true);
        SetEmotionEffect(emotion);
        _faceDt = emotion.time;
        if (!isFacePiovt)
            SetFace(emotion.faceID, forced: true);
        _end?.Stop();
        _end = Run(EndEmotion(emotion));
    }

    public void SetEmotionEffect(ResourceItem resEmotion)
    {
        ClearEmotionEffect();
        var parent = resEmotion.emotionEffectPosType switch
        {
            OnBody => Transform,
            OnHead => GameObject.Find("head")?.Transform,
            _ => null,
        };
        emotionEffect = resEmotion.emotionEffectprefab.Get()?.Create(parent);
        emotionEffect?.SetLayerRecursively(GameObject.Layer);
        emotionEffect?.GetComponent<EmotionEffect>()?.SetEmotionEffect(resEmotion.emotionEffectNextEffectTime);
    }

    public void ClearEmotionEffect()
    {
        emotionEffect.OrNull()?.Destroy();
        emotionEffect = null;
    }

    /// <summary>A unit walks off when it has had enough. A figure that stands anyway stops with the emotion's face.</summary>
    private IEnumerator<Wait?> EndEmotion(ResourceItem emotion)
    {
        yield return Wait.Seconds(SecondsToBegin);
        if (animator.CurrentState.Tag != HumanFSM.EmotionTag)
            StopMoving();
        else if (restingEmotion == 0)
            yield break;
        yield return Wait.Seconds(Math.Max(0, emotion.time - SecondsToBegin));
        StopMoving();
        ClearEmotionEffect(); // it would follow who runs

        void StopMoving()
        {
            if (animator.GetFloat(Emotion) == emotion.actionID)
                SetAnimatorInteger(Emotion, 0, forced: true);
        }
    }

    private void Rest()
    {
        if (restingEmotion != 0 && animator.GetFloat(Emotion) == 0)
            SetAnimatorInteger(Emotion, restingEmotion, forced: true);
    }
}
