using Hubbub.Engine.Animation;

namespace Hubbub.Game.Units;

// Emotions: a movement, an expression and perhaps something around the figure, for a while.
public partial class UnitSkin
{
    private const string EmotionTag = "Emotion";
    private const float UsualSeconds = 4;

    private static readonly int Emotion = StateMachine.Hash("Emotion");

    private GameObject? _emotionEffect;
    private float _emotionSeconds;

    /// <summary>What the figure does when it has nothing to do, instead of just standing there.</summary>
    public int restingEmotion
    {
        get;
        set
        {
            field = value;
            if (_emotionSeconds <= 0)
                animator.Set(Emotion, value);
        }
    }

    /// <summary>Plays an emotion by the id of its item; anything else is no emotion.</summary>
    public void PlayEmotion(int emotionID)
    {
        if (ResourceItem.Get(emotionID) is not { type: ResourceItem.Type.AVATAR_EMOTION } emotion)
            return;
        ClearEmotionEffect();
        animator.Set(Emotion, emotion.actionID);
        SetFace(emotion.faceID);
        _emotionSeconds = emotion.time > 0 ? emotion.time : UsualSeconds;
        _emotionEffect = emotion
            .emotionEffectprefab.Get()
            ?.Create(
                emotion.emotionEffectPosType switch
                {
                    0 => Transform,
                    1 => GameObject.Find("head")?.Transform,
                    _ => null,
                }
            );
    }

    public void ClearEmotionEffect()
    {
        _emotionEffect.OrNull()?.Destroy();
        _emotionEffect = null;
    }

    private void RunEmotion()
    {
        if (_emotionSeconds <= 0)
            return;
        _emotionSeconds -= Time.Delta;
        if (_emotionSeconds <= 0)
            EndEmotion();
    }

    private void EndEmotion()
    {
        _emotionSeconds = 0;
        animator.Set(Emotion, restingEmotion);
        SetFace(0);
        ClearEmotionEffect();
    }

    /// <summary>A wave ends by itself, and whoever begins to run has stopped dancing.</summary>
    private void OnStateEntered(AnimationState state)
    {
        if (_emotionSeconds > 0 && state.Tag != EmotionTag)
            EndEmotion();
    }
}
